#include "engine/app/input.h"
#include "engine/draw/screen.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointers.h"
#include "support/world_test.h"

#include <random>

// Components that do anything to anyone from inside every hook. Whatever comes of it, nobody hears a hook out of turn, and
// after every frame the tree is whole. The sanitizers see what else breaks.
namespace {

using namespace engine;

constexpr size_t FEW = 50; // objects; then there come more
constexpr int MOST_NESTED = 4;

std::mt19937 s_random;
int s_nested = 0;

int Random(int below)
{
    return int(s_random() % unsigned(below));
}

void ForEachBelow(Object& object, const std::function<void(Object&)>& visit)
{
    visit(object);
    for (Object& child : object.Children())
        ForEachBelow(child, visit);
}

std::vector<Object*> All()
{
    std::vector<Object*> all;
    for (Object& root : World::Get().Roots())
        ForEachBelow(root, [&](Object& object) { all.push_back(&object); });
    return all;
}

void DoSomething(int onceIn);

class Wild : public Component {
public:
    void OnCreated() override { Hear(!std::exchange(m_created, true)); }
    void OnEnabled() override { Hear(m_created && !std::exchange(m_on, true)); }
    void OnStart() override { Hear(m_on && !std::exchange(m_started, true)); }
    void OnFrame() override { Hear(m_on && m_started); }
    void OnLate() override { Hear(m_on && m_started); }
    void OnDisabled() override { Hear(std::exchange(m_on, false)); }
    void OnDestroyed() override { Hear(!m_on && std::exchange(m_created, false)); }
    void OnPointerDown(const PointerEvent&) override { Hear(m_on); }
    void OnPointerUp(const PointerEvent&) override { Hear(m_on); }
    void OnPointerClick(const PointerEvent&) override { Hear(m_on); }
    void OnDrag(const PointerEvent&) override { Hear(m_on); }
    void Ring() { DoSomething(4); }
    Routine Walk()
    {
        for (int i = 0; i < 3; ++i) {
            DoSomething(4);
            co_await NextFrame();
        }
    }

private:
    static void Hear(bool isInTurn)
    {
        EXPECT_TRUE(isInTurn);
        DoSomething(8);
    }
    friend void Register(ClassOf<Wild>& c) { c.Operation("Ring", &Wild::Ring); }

    bool m_created = false;
    bool m_started = false;
    bool m_on = false;
};
const Registered<Wild> s_wild;

const std::function<void(Object& one, Object& other, Wild& wild)> ACTIONS[] = {
    [](Object& one, Object&, Wild&) { one.Destroy(); },
    [](Object& one, Object&, Wild&) { one.DestroyNow(); },
    [](Object& one, Object&, Wild&) { one.DestroyAfter(0.05f); },
    [](Object& one, Object&, Wild&) { one.SetActive(false); },
    [](Object& one, Object&, Wild&) { one.SetActive(true); },
    [](Object& one, Object& other, Wild&) { one.SetParent(&other == &one || other.IsBelow(one) ? nullptr : &other); },
    [](Object& one, Object&, Wild&) { one.SetSiblingIndex(Random(4)); },
    [](Object& one, Object&, Wild&) { RebuildLayout(one); },
    [](Object& one, Object& other, Wild&) {
        TweenTo(one, TweenKind::Scale, 2, 0.05f).Then(other, [] { DoSomething(1); });
    },
    [](Object&, Object&, Wild& wild) { wild.SetEnabled(!wild.IsEnabled()); },
    [](Object&, Object&, Wild& wild) { wild.StartRoutine(wild.Walk()); },
    [](Object&, Object&, Wild& wild) { wild.StopRoutines(); },
    [](Object&, Object&, Wild& wild) { wild.CallLater("Ring", 0.03f); },
    [](Object&, Object&, Wild& wild) { Object::Remove(wild); },
};

void DoSomething(int onceIn)
{
    const std::vector<Object*> all = All();
    if (s_nested == MOST_NESTED || all.empty() || Random(onceIn) != 0)
        return;
    Object& one = *all[size_t(Random(int(all.size())))];
    Object& other = *all[size_t(Random(int(all.size())))];
    ++s_nested;
    Wild& wild = one.GetOrAdd<Wild>(); // which may have destroyed them both
    if (!one.IsGone() && !other.IsGone() && !wild.IsGone())
        ACTIONS[Random(int(std::size(ACTIONS)))](one, other, wild);
    --s_nested;
}

void ExpectWhole(Object& object)
{
    int children = 0;
    for (Object& child : object.Children()) {
        EXPECT_EQ(child.Parent(), &object);
        ++children;
    }
    EXPECT_EQ(children, object.ChildCount());
    EXPECT_EQ(object.IsActiveInTree(), object.IsActive() && (!object.Parent() || object.Parent()->IsActiveInTree()));
    for (const auto& component : object.Components())
        EXPECT_EQ(component->IsRunning(), component->IsEnabled() && object.IsActiveInTree());
}

TEST_F(WorldTest, NothingThatHooksDoBreaksTheWorld)
{
    const auto makeWindow = [this] {
        Make(
            R"(<template name="window"><o at="fill"><Canvas/><Wild/><o name="list" at="center" size="600 600"><Image/><Wild/>
                <VerticalGroup/><SizeFitter/><o size="400 100"><Image/><Wild/></o><o size="400 90"><Image/><Wild/></o></o></o></template>)");
    };
    Screen::SetSize({1334, 750});
    for (unsigned seed = 0; seed < 60 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        s_random.seed(seed);
        for (int frame = 0; frame < 100; ++frame) {
            if (All().size() < FEW)
                makeWindow();
            for (int finger = 0; finger < 2; ++finger) {
                const glm::vec2 place(400 + Random(500), 100 + Random(500));
                input::Push(input::PointerInput{input::PointerInput::Kind(Random(3)), finger, place});
            }
            Frames();
            for (Object* object : All())
                ExpectWhole(*object);
        }
        s_nested = MOST_NESTED; // let them go in peace
        World::Get().Clear();
        s_nested = 0;
        Pointers::Get().Reset();
    }
}

} // namespace
