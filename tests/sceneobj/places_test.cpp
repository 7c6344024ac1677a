#include "character/player_root.h"
#include "core/event/listen.h"
#include "core/ui/head_talk.h"
#include "data/fields/unit.h"
#include "engine/nav/ground.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "sceneobj/event_area.h"
#include "sceneobj/full_screen_plot.h"
#include "sceneobj/scene_obj_root.h"
#include "support/played_test.h"

#include <glm/geometric.hpp>

namespace {

constexpr int HOME = 1, STEEPWOOD = 4, LIDD = 25, ROAD_TO_LIDD = 1002, COMFREY = 40003, COMFREY_ITEM = 7202,
              CROSSING = 40001;

// The game's own places, entered by somebody who tries what stands in them.
class PlacesTest : public PlayedTest {
protected:
    static CGameWorld& World() { return *CGameWorld::Active(); }
    static CSceneObj& Thing(int id) { return *CSceneObj::Find(id); }
    void StandAt(glm::vec2 place)
    {
        Ines().SetPlayerPos(place, true);
        Frames(3);
    }
};

TEST_F(PlacesTest, EveryThingOfEveryPlaceCanBeFoundThere)
{
    for (const sSceneConfig* place : Table<CSceneConfigLoader>().GetAllConfig()) {
        SCOPED_TRACE(place->szTemplate);
        const engine::log::Recorder log;
        ASSERT_TRUE(World().GoToScene(place->nID, place->nSpawnPointID));
        Frames(2);
        EXPECT_EQ(log.Count(engine::log::Level::Error), 0);
        for (const CSceneObj* thing : World().GetCurScene()->GetEntities<CSceneObj>()) {
            const bool isHidden = thing->GetPositionByConfig() == glm::vec2(0) || !thing->GetGameObjRoot();
            if (!isHidden) {
                EXPECT_LT(glm::distance(thing->GetTransform()->Position(), thing->GetPositionByConfig()), 1)
                    << thing->GetConfigID() << " stands elsewhere than on the map";
            }
        }
        for (const CMonster* who : World().GetCurScene()->GetEntities<CMonster>()) {
            if (who->GetTransform() && !who->IsDead()) {
                EXPECT_TRUE(engine::Paths::Here()->Nearest(who->GetTransform()->Position(), 0.5f))
                    << who->GetConfigID() << " can't take a step";
            }
        }
    }
}

// Whoever looks round before anybody has asked for it isn't punished.
TEST_F(PlacesTest, WhatWasMendedEarlyCountsForTheTask)
{
    constexpr int GOING_DOWN = 1005, WINCH = 230004, MEND = 230013;
    CTaskPart& tasks = *Director().GetPart<CTaskPart>();
    const CTaskTrigger& goal = *tasks.GetTask(GOING_DOWN)->GetTriggerList().front();
    Thing(WINCH).Trigger();
    EXPECT_FALSE(goal.IsReach());
    Thing(WINCH).GotoNextState(nullptr, MEND);
    tasks.AcceptTask(GOING_DOWN, true);
    EXPECT_TRUE(goal.IsReach());
}

// Picking takes its time, and she looks at it; what was picked is in the bag and gone from the wood, until it has grown again.
TEST_F(PlacesTest, WhatIsPickedIsGoneAndGrowsAgain)
{
    ASSERT_TRUE(World().GoToScene(STEEPWOOD, STEEPWOOD));
    CSceneObj& comfrey = Thing(COMFREY);
    COperatePointView& sign = *comfrey.GetGameObjRoot()->GetPointView();
    EXPECT_TRUE(sign.IsCanShow());
    StandAt(comfrey.GetTransform()->Position() - glm::vec2(0, 1));
    sign.OnClick();
    Seconds(1);
    EXPECT_FALSE(comfrey.IsAtEnd());
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 5);
    Seconds(1);
    EXPECT_TRUE(comfrey.IsAtEnd());
    EXPECT_GE(Director().GetPart<CPackPart_Director>()->GetBag().GetMaterielNum(COMFREY_ITEM), 2);
    EXPECT_FALSE(sign.IsRunning());

    Director().GetPart<CClockPart>()->AddTime(CGameTime(2 * CGameTime::DAY));
    ASSERT_TRUE(World().GoToScene(HOME, 999));
    ASSERT_TRUE(World().GoToScene(STEEPWOOD, STEEPWOOD));
    EXPECT_TRUE(comfrey.GetGameObjRoot()->CanShowOperate());
}

// Whoever is there before he was asked to be is there all the same.
TEST_F(PlacesTest, AGoalIsReachedOnFoot)
{
    auto& tasks = *Director().GetPart<CTaskPart>();
    ASSERT_TRUE(World().GoToScene(LIDD, STEEPWOOD));
    StandAt({41.5f, 7.5f});
    EXPECT_FALSE(tasks.IsFinishTask(ROAD_TO_LIDD));
    tasks.AcceptTask(ROAD_TO_LIDD, true);
    Seconds(1);
    EXPECT_TRUE(tasks.IsFinishTask(ROAD_TO_LIDD));
}

TEST_F(PlacesTest, ADoorOpensForThePlayerAndFallsShutBehindHer)
{
    constexpr int TRIVET = 5;
    ASSERT_TRUE(World().GoToScene(TRIVET, TRIVET));
    const engine::Object& leaf = *World().GetCurScene()->GetSceneGameObjRoot()->Find("AutoDoor")->Find("Leaf");
    const auto isOpenWithHerAt = [&](glm::vec2 place) {
        StandAt(place);
        Seconds(1);
        return leaf.LocalRotation() > 45;
    };
    EXPECT_FALSE(isOpenWithHerAt({26, 44}));
    EXPECT_TRUE(isOpenWithHerAt({26, 35}));
    EXPECT_FALSE(isOpenWithHerAt({26, 44}));

    CPlayerRoot::Get()->GetObject().SetPosition({26, 35}); // as a scene does
    Seconds(1);
    EXPECT_GT(leaf.LocalRotation(), 45);
}

TEST_F(PlacesTest, ADoorCanSayThatItCannotBeUsed)
{
    Make("<template name='t'><o><CSceneObjRoot_Door/></o></template>").Get<COperateRoot>()->OnClickUnOperation();
    Frames();
    EXPECT_EQ(TextOf("UI_Common_Tips"), "This door can't be used now");
}

// She may go down by it; the way stays open.
TEST_F(PlacesTest, WhoPressesOnAsTheFlapOpensKeepsTheStairs)
{
    constexpr int HANDLE_STATION = 90, FLAP = 900005, STAIRS = 900014;
    ASSERT_TRUE(World().GoToScene(HANDLE_STATION, HANDLE_STATION));
    StandAt({45.1f, 49});
    Seconds(1);
    Press(engine::input::Key::E);
    for (int i = 0; i < 200 && Thing(FLAP).GetCurStateID() != STAIRS; ++i)
        Frames();
    for (int i = 0; i < 3; ++i) {
        Press(engine::input::Key::E);
        EXPECT_EQ(Thing(FLAP).GetCurStateID(), STAIRS);
    }
}

TEST_F(PlacesTest, WhoWalksOffBeforeTheFerryComesRingsAgain)
{
    constexpr int LANDING = 60, BELL = 609810, SITS_DOWN = 600034, STAYS = 600035, HEARD = 600036;
    ASSERT_TRUE(World().GoToScene(LANDING, LANDING));
    StandAt({70, 14.5f});
    Thing(BELL).GotoNextStateWithoutTrigger(&Ines(), SITS_DOWN);
    Thing(BELL).Trigger(&Ines());
    Seconds(1);
    engine::input::Push(engine::input::SteerInput{{-1, 0}});
    Frames(3);
    engine::input::Push(engine::input::SteerInput{{0, 0}});
    Seconds(4);
    EXPECT_EQ(Thing(BELL).GetCurStateID(), STAYS);
    Thing(BELL).Trigger(&Ines());
    Seconds(6);
    EXPECT_EQ(Thing(BELL).GetCurStateID(), HEARD);
}

TEST_F(PlacesTest, TheTelephoneFromTheBridgeCanBeUsed)
{
    constexpr int TELEPHONE = 10022;
    EXPECT_TRUE(Thing(TELEPHONE).GetGameObjRoot()->GetPointView()->IsRunning());
}

TEST_F(PlacesTest, SomeThingsAreThereForATask)
{
    auto& tasks = *Director().GetPart<CTaskPart>();
    engine::Object& props = Make(R"(<template name="props"><o>
        <o name="While"><CTaskObjActivator m_listBindTaskID="1006"/></o>
        <o name="Kept"><CTaskObjActivator m_listBindTaskID="1006" m_bKeep="yes"/></o></o></template>)");
    const auto shown = [&] { return std::pair(props.Find("While")->IsActive(), props.Find("Kept")->IsActive()); };
    EXPECT_EQ(shown(), std::pair(false, false));
    tasks.AcceptTask(1006, true);
    EXPECT_EQ(shown(), std::pair(true, true));
    tasks.FinishTask(1006, true);
    EXPECT_EQ(shown(), std::pair(false, true));
}

TEST_F(PlacesTest, FarThingsSleepAndAPlaceCanSayItselfWhereOneAppears)
{
    World().GoToScene(STEEPWOOD, STEEPWOOD);
    StandAt({4, 8});
    engine::Object& marks = Make("<template name='t'><o><o name='Near' pos='5 8'><CWorldObjActivator/></o>"
                                 "<o name='Far' pos='60 8'><CWorldObjActivator/></o>"
                                 "<o pos='59 9'><CPlayerSpawnPoint nID='77'/></o></o></template>");
    marks.SetParent(World().GetCurScene()->GetSceneGameObjRoot());
    const auto awake = [&] { return std::pair(marks.Find("Near")->IsActive(), marks.Find("Far")->IsActive()); };
    Frames();
    EXPECT_EQ(awake(), std::pair(true, false));
    Fire<eMSG::Game_Character_Enter_Scene>({STEEPWOOD, 77, false});
    EXPECT_EQ(Ines().GetPlayerPos(), glm::vec2(59, 9));
    Frames();
    EXPECT_EQ(awake(), std::pair(false, true));
}

// One notices an area, learns what it is about, and reaches its goals one by one; whoever leaves sees them no more.
TEST_F(PlacesTest, AnAreaIsNoticedLearnedAndDone)
{
    struct Hearer : engine::Tracked {
        void OnShow() { heard += "show "; }
        void OnUpdate() { heard += "update "; }
        void OnHide() { heard += "hide "; }
        void OnFinish() { heard += "finish "; }
        std::string heard;
    } screen;
    On<eMSG::Game_Input_ShowEventAreaUI>(screen, &Hearer::OnShow);
    On<eMSG::Game_Input_UpdateEventAreaUI>(screen, &Hearer::OnUpdate);
    On<eMSG::Game_Input_HideEventAreaUI>(screen, &Hearer::OnHide);
    On<eMSG::Game_Input_FinishEventArea>(screen, &Hearer::OnFinish);
    ASSERT_TRUE(World().GoToScene(STEEPWOOD, STEEPWOOD));
    const auto& area = *EntitySystem().FindFirst<CEventArea>(CEntitySystem::EventArea, CROSSING);
    using eState = CEventArea::eAreaState;
    StandAt({26, 20});
    EXPECT_EQ(area.GetState(), eState::Unknow);
    StandAt({42, 27});
    EXPECT_EQ(area.GetState(), eState::Show);
    Thing(40002).ForceGoToEndState();
    EXPECT_EQ(std::exchange(screen.heard, {}), "show update ");
    ASSERT_TRUE(World().GoToScene(HOME, 999));
    Frames(2);
    EXPECT_EQ(std::exchange(screen.heard, {}), "hide ") << "also who leaves the whole place";

    Thing(40001).ForceGoToEndState();
    auto* passenger = EntitySystem().FindFirst<CEntityUnit>(CEntitySystem::Monster, 40103);
    ASSERT_TRUE(passenger);
    passenger->SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 0);
    Fire<eMSG::Game_Unit_Dead>({passenger->GetUID(), 40103, 0});
    EXPECT_EQ(area.GetState(), eState::Finish);
    EXPECT_EQ(screen.heard, "finish ");
}

// A prepared scene takes the place of the game, and leaves the player at home.
TEST_F(PlacesTest, AFullScreenPlotPlaysAndLeadsOn)
{
    ASSERT_TRUE(World().GoToScene(STEEPWOOD, STEEPWOOD));
    CFullScreenPlotMgr::PlayFullScreenPlot(1005);
    EXPECT_TRUE(IsSeen("UI_Game_Input"));
    CFullScreenPlotMgr::PlayFullScreenPlot(1004);
    EXPECT_FALSE(IsSeen("UI_Game_Input"));
    Seconds(55);
    EXPECT_TRUE(engine::Object::FindRoot("Opening_plot"));
    EXPECT_EQ(World().GetCurScene()->GetConfigID(), STEEPWOOD);
    Seconds(8);
    EXPECT_FALSE(engine::Object::FindRoot("Opening_plot"));
    EXPECT_TRUE(IsSeen("UI_Game_Input"));
    EXPECT_EQ(World().GetCurScene()->GetConfigID(), HOME);
}

} // namespace
