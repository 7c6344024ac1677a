/*
 * Checks how objects and their components live: the order of hooks, changes to the tree while it
 * is being walked, destruction, scenes, searches, places in the world, delayed calls and routines.
 * Most tests build objects from markup or by hand, let frames pass and compare what was written to
 * s_heard. Teller writes each hook there and then runs s_then, through which a test acts in the
 * middle of a walk. Walker does the same job for routines, with its steps kept in a string of its
 * own.
 */
#include "support/world_test.h"

#include <malloc.h>

namespace {

using namespace engine;

std::string s_heard; // what all components told, in order

// Tells every hook, with its object's name, and does what the test asks for in one of them.
class Teller : public Component {
public:
    void OnCreated() override { Tell("created"); }
    void OnEnabled() override { Tell("enabled"); }
    void OnStart() override { Tell("start"); }
    void OnFrame() override { Tell("frame"); }
    void OnLate() override { Tell("late"); }
    void OnDisabled() override { Tell("disabled"); }
    void OnDestroyed() override { Tell("destroyed"); }
    void Ring() { Tell("ring"); }

    // Shared by all Tellers. Tests put lambdas here that hold references to their locals, so it
    // must be emptied when a test ends.
    static inline std::function<void(Teller&, std::string_view hook)> s_then;

private:
    // Writes before it acts, so a hook stands in s_heard ahead of whatever its action sets off,
    // and also when the action throws.
    void Tell(std::string_view hook)
    {
        s_heard += fmt::format("{}.{} ", GetObject().Name(), hook);
        if (s_then)
            s_then(*this, hook);
    }
    // Delayed calls name their operation by a string, and this is where "Ring" gets its meaning.
    friend void Register(ClassOf<Teller>& c) { c.Operation("Ring", &Teller::Ring); }
};
// Registered before the tests run, so that markup can say <Teller/>.
const Registered<Teller> s_teller;

class ObjectTest : public WorldTest {
protected:
    ObjectTest() { s_heard.clear(); }
    // Runs before the destructor of WorldTest, so objects that go after this no longer call into a
    // test that is over.
    ~ObjectTest() override { Teller::s_then = nullptr; }
    // Hands over the text and empties it, so each check covers only the hooks since the last one.
    std::string Heard() { return std::exchange(s_heard, {}); }

    // Here c is switched off, so its Teller hears nothing, not even created, until somebody
    // switches it on.
    static constexpr std::string_view FAMILY =
        "<template name='a'><o><Teller/><o name='b'><Teller/></o><o name='c' active='no'><Teller/></o></o></template>";
};

TEST_F(ObjectTest, HooksComeInOrderParentsFirst)
{
    Object& a = Make(FAMILY);
    EXPECT_EQ(Heard(), "a.created a.enabled b.created b.enabled ");
    Frames(2);
    // Each pass goes through the whole tree before the next begins: all starts, then all frames,
    // then all lates. The second frame has no start.
    EXPECT_EQ(Heard(), "a.start b.start a.frame b.frame a.late b.late a.frame b.frame a.late b.late ");
    a.Find("c")->SetActive(true);
    EXPECT_EQ(Heard(), "c.created c.enabled ");
    a.SetActive(false);
    // Switching off twice tells it once.
    a.SetActive(false);
    Frames();
    EXPECT_EQ(Heard(), "a.disabled b.disabled c.disabled ");
    a.SetActive(true);
    Frames();
    // Only c has a start here: it was switched off before its first frame, while a and b had
    // theirs long ago.
    EXPECT_EQ(Heard(), "a.enabled b.enabled c.enabled c.start a.frame b.frame c.frame a.late b.late c.late ");
    a.SetActive(false);
    Heard();
    a.Destroy();
    Frames();
    // No disabled comes before destroyed, as all three were already off.
    EXPECT_EQ(Heard(), "a.destroyed b.destroyed c.destroyed ");
}

TEST_F(ObjectTest, AHookMayChangeTheTreeThatIsBeingWalked)
{
    struct Case {
        const char* does;
        std::function<void(Teller&)> inCreatedOfA;
        const char* heard;
    };
    // The action runs inside the created hook of a, before a is enabled and before its children
    // are woken. A destroyed b is then never created, and a c that was switched on is told in full
    // first and not a second time by the walk.
    const Case cases[] = {
        {"destroys a child", [](Teller& a) { a.GetObject().Find("b")->Destroy(); }, "a.created a.enabled "},
        {"destroys itself", [](Teller& a) { a.GetObject().Destroy(); }, "a.created "},
        {"switches itself off", [](Teller& a) { a.GetObject().SetActive(false); }, "a.created "},
        {"switches a child on", [](Teller& a) { a.GetObject().Find("c")->SetActive(true); },
         "a.created c.created c.enabled a.enabled b.created b.enabled "},
        {"moves a child away", [](Teller& a) { a.GetObject().Find("b")->SetParent(nullptr); },
         "a.created a.enabled b.created b.enabled "},
        {"makes another", [](Teller& a) { Object::Make("d", &a.GetObject()).Add<Teller>(); },
         "a.created d.created d.enabled a.enabled b.created b.enabled "},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.does);
        // Reacts only to a, so that the Teller that is added as d doesn't add another in turn.
        Teller::s_then = [&](Teller& teller, std::string_view hook) {
            if (hook == "created" && teller.GetObject().Name() == "a")
                one.inCreatedOfA(teller);
        };
        Make(FAMILY);
        EXPECT_EQ(Heard(), one.heard);
        World::Get().Clear();
        // Throws away what Clear made the Tellers say, so the next case starts empty.
        Heard();
    }
}

TEST_F(ObjectTest, AHookMayDestroyTheNextOneInTheFrame)
{
    Make(FAMILY);
    Frames();
    Heard();
    // b stands next in the same frame pass. It must get neither its frame nor its late, and
    // DestroyNow tells its end at once, in the middle of the pass.
    Teller::s_then = [](Teller& teller, std::string_view hook) {
        if (hook == "frame" && teller.GetObject().Name() == "a")
            teller.GetObject().Find("b")->DestroyNow();
    };
    Frames();
    EXPECT_EQ(Heard(), "a.frame b.disabled b.destroyed a.late ");
}

TEST_F(ObjectTest, AWalkOverChildrenOutlivesWhatTheyDoToEachOther)
{
    Object& list = Object::Make("list");
    for (const char* name : {"a", "b", "c", "d", "e"})
        Object::Make(name, &list).Add<Teller>();
    // The loop over the children is under way when b is destroyed and d gets another parent. It
    // has to pass over both and still reach c and e.
    Teller::s_then = [&](Teller& teller, std::string_view hook) {
        if (hook == "disabled" && teller.GetObject().Name() == "a")
            list.Find("b")->Destroy();
        if (hook == "disabled" && teller.GetObject().Name() == "c")
            list.Find("d")->SetParent(nullptr);
    };
    Heard();
    for (Object& child : list.Children())
        child.SetActive(false);
    // b says nothing yet, because Destroy leaves its hooks for later, unlike DestroyNow. d stays
    // on, as it was no longer a child when its turn came.
    EXPECT_EQ(Heard(), "a.disabled c.disabled e.disabled ");
}

TEST_F(ObjectTest, NothingComesBeforeTheStart)
{
    Make("<template name='a'><o><Teller/></o></template>");
    Teller::s_then = [](Teller& teller, std::string_view hook) {
        // Asks whether b is there already, or each frame would make another.
        if (hook == "frame" && teller.GetObject().Name() == "a" && !Object::FindRoot("b"))
            Object::Make("b").Add<Teller>();
    };
    Heard();
    Frames();
    // b is created and enabled at once, but takes no part in the late pass of this frame, since it
    // hasn't started.
    EXPECT_EQ(Heard(), "a.start a.frame b.created b.enabled a.late ");
    Frames();
    EXPECT_EQ(Heard(), "b.start a.frame b.frame a.late b.late ");
}

TEST_F(ObjectTest, ASceneLeavesAsAWholeButForWhatIsKept)
{
    for (const char* name : {"a", "b", "c", "kept"})
        Object::Make(name).Add<Teller>();
    // What is kept stays through the change of scene, while the other roots go.
    World::Get().Keep(*Object::FindRoot("kept"));
    Teller::s_then = [](Teller& teller, std::string_view hook) {
        if (hook != "destroyed")
            return;
        if (teller.GetObject().Name() == "a")
            Object::FindRoot("b")->Destroy(); // the next one
        // Each object makes a new one as it is destroyed. Those made this way are left out, or it
        // would never end.
        if (teller.GetObject().Name() != "last words")
            Object::Make("last words").Add<Teller>();
    };
    const Bundle bundle(
        ArchiveEntries{{"Template/valley", "<template name='v'><o name='hut'/><o name='well'/></template>"}});
    // No template has this name, so the old scene has to stay, as the check for c shows.
    World::Get().LoadScene("vally");
    Frames();
    EXPECT_TRUE(Object::FindRoot("c"));
    Object::Make("d").Add<Teller>();
    Object::FindRoot("d")->Destroy(); // tells it at the end of the frame
    World::Get().LoadScene("valley");
    // LoadScene only takes note of the request. The scene changes in the frame that follows, so a
    // caller may still use its objects until then.
    EXPECT_EQ(Object::FindRoot("well"), nullptr);
    Frames();
    EXPECT_EQ(Object::FindRoot("c"), nullptr);
    EXPECT_EQ(Object::FindRoot("last words"), nullptr) << "made while the scene went";
    EXPECT_TRUE(Object::FindRoot("kept") && Object::FindRoot("hut") && Object::FindRoot("well"));
}

TEST_F(ObjectTest, WhatIsDestroyedIsGoneAtOnceInEveryWay)
{
    const std::function<void(Object&)> ways[] = {[](Object& one) { one.Destroy(); },
                                                 [](Object& one) { one.DestroyNow(); }};
    // Destroy and DestroyNow differ in when the hooks come, but a destroyed object must be out of
    // reach at once with both.
    for (const auto& way : ways) {
        Object& a = Make(FAMILY);
        Object& child = *a.Find("b");
        Ref<Object> b = child;
        Ref<Teller> teller = b->Get<Teller>();
        way(child);
        way(child); // twice is the same as once
        // The Ref to the component turns empty along with the one to its object.
        EXPECT_FALSE(b || teller);
        EXPECT_EQ(a.Find("b", Need::Optional), nullptr);
        // Only c is left, and it counts although it is inactive.
        EXPECT_EQ(a.ChildCount(), 1);
        World::Get().Clear();
    }
}

TEST_F(ObjectTest, SearchesByTypeAskOnlyWhatStandsBetween)
{
    Object& outer = Make("<template name='outer'><o active='no'><o name='list'><Teller/>"
                         "<o name='on'><Teller/></o><o name='off' active='no'><Teller/></o></o></o></template>");
    Object& list = *outer.Find("list");
    // The object that is asked counts too: list, on and off make three. Inactive ones are found
    // unless the search says otherwise.
    EXPECT_EQ(list.GetAllBelow<Teller>().size(), 3u);
    // Two, although list lies under an inactive object: only switches between list and what is
    // found matter, so just off is left out.
    EXPECT_EQ(list.GetAllBelow<Component>(Search::ActiveOnly).size(), 2u);
    // Looking above begins with the object itself.
    EXPECT_EQ(list.Find("off")->GetAbove<Teller>(), list.Find("off")->Get<Teller>());
    EXPECT_TRUE(list.IsActive());
    EXPECT_FALSE(list.IsActiveInTree());
    EXPECT_EQ(Object::FindRoot("outer"), &outer);

    // The same failed search is logged and listed once, not three times, which keeps a search made
    // in every frame from flooding the log. An optional one isn't noted at all.
    for (int i = 0; i < 3; ++i)
        list.Find("nobody");
    list.Find("somebody", Need::Optional);
    EXPECT_EQ(World::Get().Missing(), std::vector<std::string>{"outer/list has no nobody"});
    EXPECT_EQ(m_log.Count(log::Level::Error), 1);
}

TEST_F(ObjectTest, ReParentingKeepsTheLocalPlaceOrTheWorldPlace)
{
    Object& parent = Object::Make("parent");
    parent.SetPosition({10, 0});
    parent.SetRotation(90);
    parent.SetLocalScale({2, 2});
    Object& child = Object::Make("child");
    child.SetPosition({1, 2});
    child.SetParentKeepWorldPlace(&parent);
    EXPECT_NEAR(child.Position().x, 1, 1e-4);
    EXPECT_NEAR(child.Position().y, 2, 1e-4);
    EXPECT_NEAR(child.Rotation(), 0, 1e-3);
    // The parent is turned by 90, so a world rotation of 0 needs -90, which is given as 270.
    EXPECT_NEAR(child.LocalRotation(), 270, 1e-3);
    child.SetParent(nullptr);
    child.SetLocalPosition({3, 0});
    child.SetParent(&parent);
    // The local place now counts: (3, 0) doubled is (6, 0), turned by 90 it is (0, 6), and from
    // the parent at (10, 0) it ends at (10, 6).
    EXPECT_NEAR(child.Position().y, 6, 1e-4);
    // An object can't go below its own child, as the tree would become a ring.
    parent.SetParent(&child); // refused
    EXPECT_EQ(parent.Parent(), nullptr);
    EXPECT_EQ(Normalized({0, -3}), glm::vec2(0, -1));
    // A vector without length has no direction and stays zero instead of being divided by zero.
    EXPECT_EQ(Normalized({0, 0}), glm::vec2(0, 0));
}

TEST_F(ObjectTest, ItStandsInItsWorldPlaceBeforeAnyHookRuns)
{
    Object& off =
        Make("<template name='off'><o active='no' pos='50 0'><o name='unit' pos='1 2'><Teller/></o></o></template>");
    Object& unit = *off.Find("unit");
    glm::vec2 seen{0, 0};
    Teller::s_then = [&](Teller& teller, std::string_view) { seen = teller.GetObject().Position(); };
    // Leaving the inactive parent wakes the Teller within this call. The place, (50, 0) plus (1,
    // 2), must be set before that, or the hook would see (1, 2).
    unit.SetParentKeepWorldPlace(nullptr);
    EXPECT_EQ(seen, glm::vec2(51, 2));
    EXPECT_EQ(unit.Position(), glm::vec2(51, 2));
}

TEST_F(ObjectTest, AMirroredParentChangesNoRotationThatIsAskedFor)
{
    // The first two scales mirror one axis, which makes turns below them run the other way. The
    // third flips both, which is a half turn and no mirror.
    for (const glm::vec2 scale : {glm::vec2(-1, 1), glm::vec2(1, -1), glm::vec2(-2, -2)}) {
        Object& parent = Object::Make("parent");
        parent.SetLocalRotation(20);
        parent.SetLocalScale(scale);
        Object& child = Object::Make("child", &parent);
        child.SetRotation(30);
        EXPECT_NEAR(child.Rotation(), 30, 1e-3);

        Object& other = Object::Make("other");
        other.SetRotation(30);
        const Matrix before = other.WorldMatrix();
        other.SetParentKeepWorldPlace(&parent);
        EXPECT_NEAR(other.Rotation(), 30, 1e-3);
        // The rotation alone wouldn't show a flip or a changed size, so parts of the matrix are
        // compared as well.
        EXPECT_NEAR(other.WorldMatrix().x.x, before.x.x, 1e-4) << "and it looks as before";
        EXPECT_NEAR(other.WorldMatrix().y.x, before.y.x, 1e-4);
    }
}

TEST_F(ObjectTest, NamesGoWithThoseWhoHadThem)
{
    const auto nameMany = [](int first) {
        for (int i = first; i < first + 2000; ++i) {
            // A name padded with zeros to 1000 characters. The search below asks for another of
            // 1001, so 2000 turns pass about 4 MB of names through the world.
            Object& unit = Object::Make(fmt::format("{:01000}", i));
            unit.Find(fmt::format("{:01001}", i), Need::Optional);
            // After this no object bears the long name, so nothing should hold on to it.
            unit.SetName("unit");
            unit.DestroyNow();
        }
        World::Get().EndFrame();
        // The bytes that malloc has given out and not got back.
        return mallinfo2().uordblks;
    };
    const size_t before = nameMany(0);
    // Measured against a first round, so that tables which grow once don't count. Keeping the
    // names would add about 4 MB, far over the limit of 1 MB.
    EXPECT_LT(nameMany(2000), before + 1000000);
}

TEST_F(ObjectTest, DelayedCallsGoOnWhileInactiveAndEndWithTheirOwner)
{
    Object& object = Object::Make("o");
    Teller& teller = object.Add<Teller>();
    object.SetActive(false);
    Heard();
    teller.CallLater("Ring", 0.05f);
    teller.CallRepeating("Ring", 0.1f, 0.1f);
    Seconds(0.25f);
    // One ring at 0.05 and two from the repeated call, at 0.1 and 0.2, all while the object is
    // inactive.
    EXPECT_EQ(Heard(), "o.ring o.ring o.ring ");
    EXPECT_TRUE(teller.IsCallPending("Ring"));
    teller.CancelCalls("Ring");
    EXPECT_FALSE(teller.IsCallPending("Ring"));
    teller.CallLater("Ring", 0.05f);
    // An unknown name is reported by this call itself, not when its time comes.
    teller.CallLater("Wring", 0);
    EXPECT_TRUE(m_log.Has("no operation Wring"));
    object.Destroy();
    Seconds(0.1f);
    // The ring that was due at 0.05 went with its owner.
    EXPECT_EQ(Heard(), "o.destroyed ");
}

TEST_F(ObjectTest, WhatAHookThrowsIsLoggedAndTheFrameGoesOn)
{
    Make(FAMILY);
    Teller::s_then = [](Teller& teller, std::string_view hook) {
        if (hook == "frame" && teller.GetObject().Name() == "a")
            throw std::runtime_error("no food");
    };
    Heard();
    Frames();
    EXPECT_TRUE(m_log.Has("Teller of a: OnFrame failed: no food"));
    // Only the hook that threw is cut short. b still has its frame, and a itself goes on to its
    // late.
    EXPECT_EQ(Heard(), "a.start b.start a.frame b.frame a.late b.late ");
}

// --- Routines

struct Local {
    int& count;
    explicit Local(int& counted) : count(counted) { ++count; }
    ~Local() { --count; }
};

class Walker : public Component {
public:
    Routine Inner()
    {
        steps += 'i';
        co_await NextFrame();
        steps += 'j';
    }
    // Writes a letter after each kind of wait: a frame, another routine, a time and a condition.
    Routine Walk()
    {
        Local local(alive);
        steps += 'a';
        co_await NextFrame();
        steps += 'b';
        co_await Inner();
        co_await engine::Seconds(0.1f);
        steps += 'c';
        co_await Until([this] { return ready; });
        steps += 'd';
        // Doesn't cut the routine off on the spot: 'e' is still written, and the wait after it is
        // where the routine ends, so 'f' never comes.
        StopRoutines();
        steps += 'e';
        co_await NextFrame();
        steps += 'f';
    }
    // What it holds does something when it ends.
    Routine Hold(std::function<void()> atEnd)
    {
        // Built in place and never copied, so atEnd runs once, when the routine's locals are
        // destroyed.
        struct Held {
            std::function<void()> atEnd;
            ~Held() { atEnd(); }
        } held{std::move(atEnd)};
        // Never comes true, so the routine ends only by being stopped.
        co_await Until([] { return false; });
    }
    Routine Fail()
    {
        // The wait makes the error come out of a later frame and not out of StartRoutine.
        co_await NextFrame();
        throw std::runtime_error("lost");
    }

    std::string steps;
    bool ready = false;
    static inline int alive = 0;
};

TEST_F(ObjectTest, RoutinesTakeTheirStepsAndStopWhereTheyNextWait)
{
    Walker& walker = Object::Make("w").Add<Walker>();
    walker.StartRoutine(walker.Walk());
    // StartRoutine runs up to the first wait before it returns.
    EXPECT_EQ(walker.steps, "a");
    Frames();
    // Inner begins in the same frame in which Walk reaches it, so 'b' and 'i' come together.
    EXPECT_EQ(walker.steps, "abi");
    Frames();
    EXPECT_EQ(walker.steps, "abij");
    engine::Object::Make("x");
    Seconds(0.15f);
    EXPECT_EQ(walker.steps, "abijc");
    walker.ready = true;
    Frames(3);
    EXPECT_EQ(walker.steps, "abijcde");
    EXPECT_EQ(Walker::alive, 0);
}

TEST_F(ObjectTest, RoutinesEndWithTheirObject)
{
    Walker& walker = Object::Make("w").Add<Walker>();
    walker.StartRoutine(walker.Walk());
    walker.StartRoutine(walker.Fail());
    // Ends both routines at their first wait, so Fail never gets to throw.
    walker.GetObject().SetActive(false);
    walker.StartRoutine(walker.Walk());
    EXPECT_TRUE(m_log.Has("starts no routine"));
    walker.GetObject().SetActive(true);
    Frames(2);
    // One 'a' only: the routine refused while the object was off took no step, and switching on
    // again brings the first one not back.
    EXPECT_EQ(walker.steps, "a");
    EXPECT_EQ(Walker::alive, 0);

    walker.StartRoutine(walker.Walk());
    walker.StartRoutine(walker.Fail());
    Frames();
    EXPECT_TRUE(m_log.Has("a routine failed: lost"));
    walker.GetObject().Destroy();
    Frames();
    EXPECT_EQ(Walker::alive, 0);
}

TEST_F(ObjectTest, WhatARoutineHoldsMayEndOthersWhenItGoes)
{
    std::vector<Ref<Walker>> walkers;
    for (int i = 0; i < 20; ++i)
        walkers.emplace_back(Object::Make(fmt::format("w{}", i)).Add<Walker>());
    for (size_t i = 0; i < walkers.size(); ++i) {
        // Ending one routine ends the next walker's from within a destructor, in turn by switching
        // off, Destroy and DestroyNow: 0 switches off 1, 1 destroys 2, 2 destroys 3 at once. The
        // lists of running routines have to bear such nested changes.
        walkers[i]->StartRoutine(walkers[i]->Hold([&walkers, i] {
            s_heard += fmt::format("{} ", i);
            // The last has nobody after it, and a walker that is already destroyed is left alone.
            if (i + 1 == walkers.size() || !walkers[i + 1])
                return;
            Object& next = walkers[i + 1]->GetObject();
            i % 3 == 0 ? next.SetActive(false) : i % 3 == 1 ? next.Destroy() : next.DestroyNow();
        }));
    }
    walkers[0]->StopRoutines();
    Frames(3);
    // Each number once and in order: no routine is forgotten and none ends twice.
    EXPECT_EQ(Heard(), "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 ");
}

TEST_F(ObjectTest, ARoutineOfAComponentThatIsOffEndsWithItsObjectToo)
{
    Walker& walker = Object::Make("w").Add<Walker>();
    walker.SetEnabled(false);
    // A component that is off may still start routines, as long as its object is active.
    walker.StartRoutine(walker.Walk());
    walker.GetObject().SetActive(false);
    Frames(2);
    // Had the routine gone on, two frames would have made it "abij".
    EXPECT_EQ(walker.steps, "a");
}

} // namespace
