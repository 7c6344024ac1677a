#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/ray.h"
#include "support/world_test.h"

#include <glm/geometric.hpp>

#include <random>
#include <set>

namespace {

using namespace engine;

// Tells what it feels, and does what the test asks for then.
class Feeler : public Component {
public:
    void OnTriggerEnter(Collider& other) override { Tell("enter", other); }
    void OnTriggerStay(Collider& other) override { Tell("stay", other); }
    void OnTriggerExit(Collider& other) override { Tell("exit", other); }

    std::string heard;
    std::function<void(std::string_view what, Collider& other)> then;

private:
    void Tell(std::string_view what, Collider& other)
    {
        heard += fmt::format("{} {}, ", what, other.GetObject().Name());
        if (then)
            then(what, other);
    }
    friend void Register(ClassOf<Feeler>&) {}
};
const Registered<Feeler> s_feeler;

class PhysicsTest : public WorldTest {
protected:
    Object& Thing(std::string_view name, glm::vec2 position, std::string_view parts)
    {
        return Make(
            fmt::format("<template name='{}'><o pos='{} {}'>{}</o></template>", name, position.x, position.y, parts));
    }
    Object& Unit(std::string_view name, glm::vec2 position)
    {
        return Thing(name, position, "<Body/><Circle radius='0.5'/>");
    }
    static std::string Heard(Object& object) { return std::exchange(object.Get<Feeler>()->heard, {}); }
};

void ExpectAt(const Object& object, glm::vec2 point, float within = 0.02f)
{
    EXPECT_LT(glm::distance(object.Position(), point), within)
        << object.Name() << " is at " << object.Position().x << ' ' << object.Position().y;
}

TEST_F(PhysicsTest, ABodyMovesOnlyWhenAsked)
{
    Object& unit = Unit("unit", {1, 1});
    Body& body = *unit.Get<Body>();
    body.MoveTo({9, 9});
    body.MoveTo({4, 2}); // the last wish counts
    body.TurnTo(700);
    Frames();
    ExpectAt(unit, {4, 2}, 1e-4f);
    EXPECT_NEAR(unit.Rotation(), 340, 0.01f);
    Frames(5);
    ExpectAt(unit, {4, 2}, 1e-4f);

    body.MoveTo({0, 0});
    unit.SetPosition({6, 6}); // written by someone else
    Frames();
    EXPECT_EQ(unit.Position(), glm::vec2(6, 6));
    unit.SetPosition({60, -30});
    body.MoveTo({-20, 50}); // however far
    Frames();
    ExpectAt(unit, {-20, 50});
}

TEST_F(PhysicsTest, WallsStopAMoveButNotAJump)
{
    Thing("wall", {0, 0}, "<Polygon points='3 -5, 3 5' width='0.2'/>");
    Object& unit = Unit("unit", {0, 0});
    unit.Get<Body>()->MoveTo({50, 2}); // far beyond it, and a little up
    Frames();
    EXPECT_NEAR(unit.Position().x, 2.4f, 0.05f);
    EXPECT_GT(unit.Position().y, 0.1f) << "it slides";
    for (int i = 0; i < 30; ++i) {
        unit.Get<Body>()->MoveTo(unit.Position() + glm::vec2(0.1f, 0));
        Frames();
    }
    EXPECT_NEAR(unit.Position().x, 2.4f, 0.05f);
    unit.SetPosition({5, 0});
    Frames(2);
    EXPECT_EQ(unit.Position(), glm::vec2(5, 0));
}

TEST_F(PhysicsTest, WhoIsHeavierPushesHarder)
{
    float pushed[2];
    for (const bool isHeavy : {false, true}) {
        Object& one = Unit("one", {0, 0});
        Object& other = Unit("other", {1, 0});
        one.Get<Body>()->SetMass(3000);
        other.Get<Body>()->SetMass(isHeavy ? 10000 : 3000);
        for (int i = 0; i < 60; ++i) {
            one.Get<Body>()->MoveTo(one.Position() + glm::vec2(0.05f, 0));
            Frames();
        }
        EXPECT_GT(other.Position().x - one.Position().x, 0.9f);
        pushed[isHeavy] = other.Position().x - 1;
        World::Get().Clear();
    }
    EXPECT_GT(pushed[0], 1.2f);
    EXPECT_LT(pushed[1], pushed[0] / 1.5f);
}

TEST_F(PhysicsTest, TouchesOfATriggerAreHeardOnceAtEveryStepAndOnce)
{
    struct Case {
        const char* what;
        const char* trap;
        const char* other;
    };
    const Case cases[] = {
        {"a resting body", "<Circle trigger='yes'/>", "<Body/><Circle/>"},
        {"another trigger", "<Box trigger='yes'/>", "<Circle trigger='yes'/>"},
        {"a wall", "<Circle trigger='yes'/>", "<Box/>"},
        {"several pieces of one outline",
         "<Polygon trigger='yes' points='-2 -2, 2 -2, 2 2, 1 2, 1 -1, -1 -1, -1 2, -2 2'/>",
         "<Body/><Circle radius='1.5'/>"},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        Object& other = Thing("other", {10, 0}, one.other);
        Object& trap = Thing("trap", {10, 0}, fmt::format("{}<Feeler/>", one.trap));
        Collider& collider = *trap.Get<Collider>();
        collider.SetEnabled(false);
        Frames(60); // all of them sleep
        EXPECT_EQ(Heard(trap), "");
        collider.SetEnabled(true);
        Frames();
        EXPECT_EQ(Heard(trap), "enter other, stay other, ");
        Frames(60);
        EXPECT_EQ(Heard(trap).size(), 60 * std::string_view("stay other, ").size());
        other.Get<Collider>()->SetEnabled(false);
        Frames();
        EXPECT_EQ(Heard(trap), "exit other, ");
        other.Get<Collider>()->SetEnabled(true);
        Frames();
        EXPECT_EQ(Heard(trap), "enter other, stay other, ");
        other.SetPosition({20, 0});
        Frames();
        EXPECT_EQ(Heard(trap), "exit other, ");
        World::Get().Clear();
    }
}

TEST_F(PhysicsTest, EveryEnterHasItsExit)
{
    struct Case {
        const char* how;
        std::function<void(Object& zone, Object& guest)> leave;
        const char* zoneHears;
        const char* guestHears;
    };
    const Case cases[] = {
        {"the guest is destroyed", [](Object&, Object& guest) { guest.Destroy(); }, "exit guest, ", ""},
        {"the guest is destroyed at once", [](Object&, Object& guest) { guest.DestroyNow(); }, "exit guest, ", ""},
        {"the guest is switched off", [](Object&, Object& guest) { guest.SetActive(false); }, "exit guest, ",
         "exit zone, "},
        {"the zone is switched off", [](Object& zone, Object&) { zone.SetActive(false); }, "exit guest, ",
         "exit zone, "},
        {"the zone is off for a moment only",
         [](Object& zone, Object&) {
             zone.SetActive(false);
             zone.SetActive(true);
         },
         "stay guest, ", "stay zone, "},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.how);
        Object& zone = Thing("zone", {0, 0}, "<Circle trigger='yes'/><Feeler/>");
        Object& guest = Thing("guest", {0, 0}, "<Body/><Circle/><Feeler/>");
        const Ref<Object> stillThere = guest;
        Frames();
        EXPECT_EQ(Heard(zone), "enter guest, stay guest, ");
        EXPECT_EQ(Heard(guest), "enter zone, stay zone, ");
        one.leave(zone, guest);
        Frames();
        EXPECT_EQ(Heard(zone), one.zoneHears);
        if (stillThere) {
            EXPECT_EQ(Heard(guest), one.guestHears);
        }
        World::Get().Clear();
    }
}

TEST_F(PhysicsTest, WhoHearsOfATouchMayChangeEverything)
{
    Object& trap = Thing("trap", {0, 0}, "<Circle trigger='yes'/><Feeler/>");
    Object& first = Unit("first", {0, 0});
    Object& second = Unit("second", {0.2f, 0});
    const Ref<Object> secondOne = second;
    trap.Get<Feeler>()->then = [&](std::string_view what, Collider& other) {
        if (what == "enter" && &other.GetObject() == &first)
            secondOne->DestroyNow();
        if (what == "stay")
            trap.Destroy();
    };
    const Ref<Object> trapThere = trap;
    RunFrame(0.1f); // six steps
    EXPECT_FALSE(trapThere);
    EXPECT_FALSE(secondOne);
    EXPECT_EQ(CastRay({-2, 0}, {1, 0}, 4).size(), 1u);
}

// Things come, go, jump and switch each other off in the middle of it all, and still each hears of each touch in turn:
// enter, then stays, then exit.
TEST_F(PhysicsTest, WhateverHappensTheOrderHolds)
{
    std::mt19937 random(7);
    const auto upTo = [&](int most) { return int(random() % uint32_t(most)); };
    const auto somewhere = [&] { return glm::vec2(upTo(60), upTo(40)) * 0.1f; };
    std::vector<Ref<Object>> things;
    int enters = 0, exits = 0;

    const std::function<void()> doSomething = [&] {
        const Ref<Object> one = things.empty() ? nullptr : things[size_t(upTo(int(things.size())))];
        switch (one ? upTo(things.size() < 40 ? 14 : 9) : 8) {
        case 0: one->Destroy(); break;
        case 1: one->DestroyNow(); break;
        case 2: one->SetActive(!one->IsActive()); break;
        case 3: one->SetPosition(somewhere()); break;
        case 4: one->Get<Collider>()->SetEnabled(!one->Get<Collider>()->IsEnabled()); break;
        case 5:
            if (Body* body = one->Get<Body>())
                body->SetEnabled(!body->IsEnabled());
            break;
        case 6:
            if (Body* body = one->Get<Body>())
                body->MoveTo(somewhere());
            break;
        case 7: {
            Object* other = things[size_t(upTo(int(things.size())))].Get();
            if (other && other != one.Get() && !other->IsBelow(*one))
                one->SetParent(other);
            break;
        }
        default: {
            constexpr const char* KINDS[] = {"<Body/><Circle/>", "<Circle trigger='yes'/>", "<Box/>",
                                             "<Polygon trigger='yes' points='0 0, 2 0, 2 2, 1 0.5, 0 2'/>"};
            Object& made = Thing("thing", somewhere(), KINDS[upTo(4)]);
            Feeler& feeler = made.Add<Feeler>();
            feeler.then = [&, inside = std::make_shared<std::set<Collider*>>()](std::string_view what,
                                                                                Collider& other) {
                EXPECT_EQ(inside->contains(&other), what != "enter") << what;
                if (what == "exit")
                    inside->erase(&other);
                else
                    inside->insert(&other);
                enters += what == "enter";
                exits += what == "exit";
                if (upTo(30) == 0)
                    doSomething();
            };
            things.emplace_back(made);
        }
        }
    };
    for (int i = 0; i < 2000; ++i) {
        doSomething();
        RunFrame(upTo(20) ? 1 / 60.0f : 0.1f);
        std::erase_if(things, [](const Ref<Object>& one) { return !one; });
    }
    World::Get().Clear(); // while all that they tell is still there
    EXPECT_GT(enters, 300);
    EXPECT_GT(exits, 100);
}

TEST_F(PhysicsTest, AListenerThatComesLaterHearsToo)
{
    Object& zone = Thing("zone", {0, 0}, "<Circle trigger='yes'/>");
    Unit("guest", {0, 0});
    Frames(60);
    zone.Add<Feeler>();
    Frames();
    EXPECT_EQ(Heard(zone), "enter guest, stay guest, ");
}

TEST_F(PhysicsTest, CollidersBelowABodyMoveWithIt)
{
    Object& cart = Make("<template name='cart'><o scale='2'><Body mass='10000'/><Circle radius='0.1'/>"
                        "<o name='plough' pos='2 0'><Box size='0.2 2'/></o></o></template>");
    Unit("stone", {6, 0});
    cart.Get<Body>()->TurnTo(90);
    Frames();
    EXPECT_TRUE(CastRay({0, 3}, {0, 1}, 2).at(0).collider->GetObject().Name() == "plough");
    cart.Get<Body>()->TurnTo(0);
    cart.Get<Body>()->MoveTo({8, 0});
    Frames();
    ExpectAt(*Object::FindRoot("stone"), {12.7f, 0}, 0.1f);
    cart.Find("plough")->SetParent(nullptr);
    Frames();
    EXPECT_EQ(CastRay({1.5f, 0}, {1, 0}, 1).size(), 1u) << "it stands where it is now";
}

TEST_F(PhysicsTest, WhoLosesOneOfTwoCollidersIsStoppedByTheOther)
{
    Thing("wall", {2, 0}, "<Box size='0.2 4'/>");
    Object& unit = Thing("unit", {0, 0},
                         "<Body mass='10'/><Circle radius='0.5'/>"
                         "<o name='Hat'><Circle radius='0.2' trigger='yes'/></o>");
    Frames(2);
    unit.Find("Hat")->Destroy();
    Frames(2);
    for (int i = 0; i < 60; ++i) {
        unit.Get<Body>()->MoveTo(unit.Position() + glm::vec2(0.07f, 0));
        Frames();
    }
    EXPECT_LT(unit.Position().x, 1.5f);
}

TEST_F(PhysicsTest, RaysTellAllThatLiesOnTheWay)
{
    Thing("wall", {0, 0}, "<Polygon points='4 -2, 8 -2, 8 2, 4 2, 4 1, 7 1, 7 -1, 4 -1'/>");
    Thing("zone", {3, 0}, "<Circle trigger='yes' radius='1'/>");
    Unit("unit", {0, 0});
    const auto names = [](glm::vec2 from, glm::vec2 direction, float length) {
        std::string names;
        for (const RayHit& hit : CastRay(from, direction, length))
            names += fmt::format("{} {:.1f} ", hit.collider->GetObject().Name(), hit.distance);
        return names;
    };
    EXPECT_EQ(names({0, 0}, {3, 0}, 20), "unit 0.0 zone 2.0 wall 7.0 ");
    EXPECT_EQ(names({0, 0}, {3, 0}, 6), "unit 0.0 zone 2.0 ");
    EXPECT_EQ(names({20, 1.5f}, {-1, 0}, 20), "wall 12.0 ");
    EXPECT_EQ(names({0, 0}, {1, 0}, 0), "");
    EXPECT_EQ(names({0, 0}, {0, 0}, 5), "");
    EXPECT_EQ(names({0, 0}, {1, 0}, 1e-30f), "");
    Object::FindRoot("unit")->Destroy();
    EXPECT_EQ(names({0, 0}, {1, 0}, 2.5f), "zone 2.0 ");
}

TEST_F(PhysicsTest, WhatHasNoSizeOrNoPlaceIsHarmless)
{
    Thing("a", {0, 0},
          "<Circle radius='0'/><Box size='0 3'/><Polygon points='0 0, 1 1'/><Polygon points='0 0, 1 1, 2 2'/>"
          "<Polygon/><Polygon width='1' points='1 1'/><Polygon width='1' points='1 1, 1 1, 1 1'/>");
    Object& unit = Unit("unit", {0, 0});
    unit.SetLocalScale({0, 0});
    Frames();
    unit.SetLocalScale({1, -1});
    unit.Get<Body>()->MoveTo({NAN, 0});
    Frames();
    unit.SetPosition({NAN, 0});
    Frames();
    unit.SetPosition({3, 0});
    Frames();
    EXPECT_EQ(CastRay({0, 0}, {1, 0}, 5).size(), 1u);
}

} // namespace
