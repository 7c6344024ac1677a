#include "core/singleton.h"

#include "support/world_test.h"

namespace {

class CLedger : public CSingleton<CLedger> {};

using SingletonTest = WorldTest;

TEST_F(SingletonTest, OneStaysAcrossScenesAndDoesNotComeBackFromTheDead)
{
    CLedger* ledger = CLedger::Instance();
    EXPECT_EQ(ledger->GetObject().Name(), "CLedger");
    engine::Bundle bundle(
        engine::ArchiveEntries{{"Template/next", "<template name='next'><o name='next'/></template>"}});
    engine::World::Get().LoadScene("next");
    engine::Object::Make("old");
    Frames();
    EXPECT_EQ(engine::Object::FindRoot("old"), nullptr);
    EXPECT_NE(engine::Object::FindRoot("next"), nullptr);
    EXPECT_EQ(CLedger::Instance(), ledger);
    ledger->GetObject().DestroyNow();
    EXPECT_EQ(CLedger::Instance(), nullptr);
    engine::World::Get().Clear();
    EXPECT_NE(CLedger::Instance(), nullptr);
}

} // namespace
