/*
 * Walks the running components of one kind while objects are switched, reweighted, added and
 * destroyed, and compares the names in the order of the visits. The order comes from IsBefore, and
 * equal weights keep the order of the template.
 */
#include "engine/object/running.h"
#include "support/world_test.h"

namespace {

using namespace engine;

// A kind that a system visits by itself.
class Pulse : public Listed<Pulse> {
public:
    bool IsBefore(const Pulse& other) const { return weight < other.weight; }
    void Weigh(int given)
    {
        weight = given;
        // The list doesn't see that the weight changed, so it has to be told to sort again.
        NeedOrder();
    }
    int weight = 0;

private:
    friend void Register(ClassOf<Pulse>&) {}
};
const Registered<Pulse> s_pulse;

TEST_F(WorldTest, ASystemWalksThoseOfItsKindThatRun)
{
    std::function<void()> atFirst; // once, at the first one that is visited
    const auto walk = [&] {
        std::string names;
        for (Pulse& pulse : Pulse::Running()) {
            names += pulse.GetObject().Name();
            // Emptied before the call, so that the walk inside it doesn't start it once more.
            if (const auto call = std::exchange(atFirst, nullptr))
                call();
        }
        return names;
    };
    Object& all = Make(R"(<template name="all"><o><o name="a"><Pulse/></o><o name="b"><Pulse/></o>
        <o name="c"><Pulse/></o><o name="off" active="no"><Pulse/></o></o></template>)");
    EXPECT_EQ(walk(), "abc");
    all.Find("a")->SetActive(false);
    EXPECT_EQ(walk(), "bc");
    all.Find("a")->SetActive(true);
    EXPECT_EQ(walk(), "abc") << "back in its place";
    all.Find("b")->Get<Pulse>()->Weigh(1);
    EXPECT_EQ(walk(), "acb");

    atFirst = [&] {
        all.Find("c")->Destroy();
        Object::Make("new", &all).Add<Pulse>();
        // New ones wait at the end while a walk is going on: "new" weighs 0 and b weighs 1, yet b
        // still comes first. The next walk from outside sorts them to "anewb".
        EXPECT_EQ(walk(), "abnew") << "in the middle of a walk";
        all.Find("b")->Get<Pulse>()->SetEnabled(false);
        all.Find("b")->Get<Pulse>()->SetEnabled(true);
    };
    EXPECT_EQ(walk(), "a") << "who came, or came again, is visited from the next walk on";
    EXPECT_EQ(walk(), "anewb");
    all.Destroy();
    EXPECT_EQ(walk(), "") << "at once";
}

} // namespace
