#include "engine/object/callback.h"

#include <gtest/gtest.h>

namespace {

using namespace engine;

struct Thing : Tracked {
    int calls = 0;
    void Count(int by) { calls += by; }
};

TEST(Ref, TurnsFalseWithItsTargetAndStaysFalseWhenTheSlotIsTakenAgain)
{
    auto thing = std::make_unique<Thing>();
    Ref<Thing> ref = *thing;
    Ref<Tracked> base = ref;
    EXPECT_TRUE(ref && base);
    thing.reset();
    Thing next;
    EXPECT_FALSE(ref || base);
    EXPECT_EQ(ref, nullptr);
}

TEST(Event, CallsThoseWhoStillListen)
{
    const log::Recorder log;
    Event<int> event;
    Thing stays, hearsOnce;
    auto leaves = std::make_unique<Thing>();
    event.Add(stays, [](int) { throw std::runtime_error("the others hear it all the same"); });
    event.Add(stays, &Thing::Count);
    event.Add(*leaves, [&](int) { FAIL() << "its owner is gone"; });
    Token once;
    once = event.Add(hearsOnce, [&](int by) {
        hearsOnce.Count(by);
        once.End();
        event.Add(stays, [](int) {}); // heard from the next call on
    });
    leaves.reset();

    event(2);
    event(3);

    EXPECT_EQ(stays.calls, 5);
    EXPECT_EQ(hearsOnce.calls, 2);
    EXPECT_FALSE(once.IsActive());
    EXPECT_TRUE(log.Has("Thing failed: the others hear it all the same"));
}

TEST(Event, ThatIsNeverToldForgetsThoseWhoHaveEnded)
{
    Event<> event;
    Thing stays;
    const auto held = std::make_shared<int>();
    for (int i = 0; i < 100; ++i)
        event.Add(stays, [held] {}).End();
    EXPECT_LT(held.use_count(), 10);
}

} // namespace
