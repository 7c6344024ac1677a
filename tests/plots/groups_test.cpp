#include "core/space/scene_grid_mgr.h"
#include "core/ui/head_talk.h"
#include "core/ui/layout.h"
#include "engine/audio/mixer.h"
#include "engine/draw/camera_control.h"
#include "entity/game_world.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "parts/team_part.h"
#include "script/action_group.h"
#include "script/condition_group.h"
#include "script/plot.h"
#include "support/game_test.h"
#include "support/memory_save.h"
#include "support/tables.h"

namespace {

constexpr int32_t PLANK = 7102, CLOTH = 7103, TICKET = 7310, TASK_ITEM = 8101, DRAWING = 9102, CROWBAR = 1102;
constexpr int32_t LIDD = 25, FROM_THE_WOOD = 4, BRANDT = 250011;

// A new world with groups of the test's own.
class GroupsTest : public GameTest {
protected:
    GroupsTest()
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal& game = *CClientGlobal::CreateClientGlobal();
        Actions(""); // those of a first visit would go on while the table changes
        game.GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Survival);
        Pack().GetBag().DeleteAllMateriel();
        Pack().GetWarehouse().DeleteAllMateriel();
    }
    static void Actions(const std::string& rows)
    {
        SetTable<CActionConfigLoader>("GroupId,Type,Param_1,Param_2,Param_3", rows);
    }
    static void Conditions(const std::string& rows)
    {
        SetTable<CConditionConfigLoader>("GroupID,Type,Param_1,Param_2,Param_3,Destroy,FailReason", rows);
    }
    static CPackPart_Director& Pack() { return *EntitySystem().GetDirector()->GetPart<CPackPart_Director>(); }
    static int32_t Held(int32_t item) { return Pack().GetMaterielNum(ePackType::BagAndWarehouse, item); }

    MemorySave m_save;
};

TEST_F(GroupsTest, RowsFollowEachOtherAndWaitForEachOther)
{
    Actions("7,20,1,7102,2\n8,20,1,7103,1\n7,5,2,,\n7,5,1.5,,\n7,20,1,7102,3\n7,,,,\n7,20,1,7102,100\n");
    CActionFactory::ExAction(7, 0);
    CActionFactory::ExAction(7, 0);
    EXPECT_EQ(Held(PLANK), 4) << "all that needs no time is done at once";
    Seconds(1.9f);
    EXPECT_EQ(Held(PLANK), 4);
    Seconds(0.2f);
    EXPECT_EQ(Held(PLANK), 10) << "a row without a kind ends its group";
    EXPECT_TRUE(m_log.Has("动作表配置，等待几秒等待下一次动作，出错 7")) << "and one that can't be read doesn't";
    EXPECT_EQ(Held(CLOTH), 0);
}

TEST_F(GroupsTest, ThePlayerSaysHisLinesBeforeTheGroupGoesOn)
{
    Actions("7,6,160004+160005,2+1,\n7,20,1,7102,1\n");
    CActionFactory::ExAction(7, 0);
    const engine::Object& bubble = EntitySystem().GetDirector()->GetHeadTalk()->GetObject();
    EXPECT_TRUE(bubble.IsActiveInTree());
    Seconds(2.5f);
    EXPECT_TRUE(bubble.IsActiveInTree());
    EXPECT_EQ(Held(PLANK), 0);
    Seconds(1);
    EXPECT_FALSE(bubble.IsActiveInTree());
    EXPECT_EQ(Held(PLANK), 1);
}

TEST_F(GroupsTest, AGroupEndsThoughItsLastLineIsCutOff)
{
    CGameWorld::Active()->GoToScene(LIDD, FROM_THE_WOOD);
    Actions(fmt::format("7,6,160004,2,\n7,6,160005,2,\n8,7,{},160004,2\n", BRANDT));
    CActionFactory::ExAction(7, 0);
    CDirector::Say({{"Who goes there?"}});
    EXPECT_FALSE(CActionFactory::IsBusy());
    CActionFactory::ExAction(8, 0);
    CGameWorld::Active()->GoToScene(1, 999); // he stays behind
    Frames(2);
    EXPECT_FALSE(CActionFactory::IsBusy());
}

struct LongPlot : CPlotCommandGroup {
    LongPlot() : CPlotCommandGroup(60) {}
};
const CPlotMaker<LongPlot> s_longPlot(9002001);

TEST_F(GroupsTest, WhatIsStillToComeComesThoughASceneIsBrokenOffOrTheWorldIsSaved)
{
    Actions("7,6,160004+160005,9+9,\n7,20,1,7102,1\n"
            "8,5,20,,\n8,17,sound_telephone.mp3,,\n8,20,1,7102,2\n8,6,160004,9,\n8,20,1,7102,4\n");
    CPlotCommandMgr::Play(9002001);
    CActionFactory::ExAction(7, 0);
    CPlotCommandMgr::BreakOffCurPlot();
    Frames(2);
    EXPECT_EQ(Held(PLANK), 1) << "whoever was silenced has spoken";

    CActionFactory::ExAction(8, 0);
    CGameWorld::Active()->Save({});
    EXPECT_EQ(Held(PLANK), 7);
    Seconds(30);
    EXPECT_EQ(Held(PLANK), 7) << "once";
    EXPECT_EQ(std::ranges::count(engine::Mixer::Get().Played(), "sound_telephone.mp3", &engine::PlayedSound::sound), 0);
}

TEST_F(GroupsTest, AGroupEndsWithItsWorld)
{
    Actions("7,5,1,,\n7,20,1,7102,1\n");
    CActionFactory::ExAction(7, 0);
    CGameWorldSystem& system = *CClientGlobal::Instance()->GetGameWorldSystem();
    system.ShutDownCurGameWorld();
    ASSERT_TRUE(system.LaunchGameWorld(1, true, eGameDiffculty::Survival));
    const int32_t before = Held(PLANK);
    Seconds(2);
    EXPECT_EQ(Held(PLANK), before);
}

TEST_F(GroupsTest, ActionsChangeTheWorld)
{
    const auto play = [](const std::string& row) {
        Actions("7," + row + "\n");
        CActionFactory::ExAction(7, EntitySystem().GetDirector()->GetMainCharacter()->GetUID());
    };
    CDirector& director = *EntitySystem().GetDirector();

    play("20,2,7102,5");
    play("22,2,7102,3");
    EXPECT_EQ(Held(PLANK), 2);
    play("22,2,7102,9");
    EXPECT_EQ(Held(PLANK), 0) << "as many as there are";
    play("20,1,8101,1");
    play("22,2,8101,1");
    EXPECT_EQ(Held(TASK_ITEM), 0) << "task items are taken from the warehouse, whatever the row says";

    play("1,1,1,");
    EXPECT_FALSE(CGameWorld::Active()->GetScene(1)->IsReached());
    play("1,1,0,");
    EXPECT_TRUE(CGameWorld::Active()->GetScene(1)->IsReached());

    play("13,2,,");
    EXPECT_EQ(director.GetPart<CTeamPart>()->GetAllRecruitCharacter().size(), 2U);
    play("10,2,,");
    EXPECT_EQ(director.GetMainCharacter()->GetConfigID(), 2);
    play("10,4711,,");
    EXPECT_EQ(director.GetMainCharacter()->GetConfigID(), 2);

    play("4,,,");
    EXPECT_FALSE(CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout)->IsVisable());
    play("3,,,");
    EXPECT_TRUE(CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout)->IsVisable());

    play("2,4711,1,1");
    EXPECT_TRUE(m_log.Has("CAction_CameraCinematics ExAction error7")) << "no point to go to holds nobody up";
    play("16,UI_Nowhere,,");
    EXPECT_TRUE(m_log.Has("CAction_ShowUIWnd OnExAction error : 7"));
}

TEST_F(GroupsTest, WhoeverTheCameraLooksAtIsAwake)
{
    constexpr int32_t AT_THE_FENCE = 2502;
    engine::Object::Make("Camera").Add<engine::CameraControl>();
    CGameWorld::Active()->GoToScene(LIDD, FROM_THE_WOOD);
    const engine::Object& brandt = CMonster::Find(BRANDT)->GetMonsterRoot()->GetRootObject();
    Seconds(0.5f);
    EXPECT_FALSE(brandt.IsActiveInTree());
    Actions(fmt::format("7,2,{},1,1\n", AT_THE_FENCE));
    CActionFactory::ExAction(7, 0);
    Seconds(1.5f);
    EXPECT_TRUE(brandt.IsActiveInTree());
    Seconds(1);
    EXPECT_TRUE(CSceneGridMgr::Instance().GetVisibleState(Played::Character()->GetPlayerPos()));
}

TEST_F(GroupsTest, ActionsConcernPeople)
{
    constexpr int32_t DORRIT = 250010;
    CGameWorld::Active()->GoToScene(LIDD, FROM_THE_WOOD);
    const auto play = [](const std::string& row) {
        Actions("7," + row + "\n");
        CActionFactory::ExAction(7, 0);
    };
    const auto isOpen = [](CUIDefine::eUIWnd eWnd) { return CUIMgr::GetInstance().GetWnd(eWnd)->IsVisable(); };
    play(fmt::format("7,{},160004,2", BRANDT));
    EXPECT_TRUE(CMonster::Find(BRANDT)->GetHeadTalk()->GetObject().IsActiveInTree());
    play(fmt::format("9,{},7102,3", BRANDT));
    play(fmt::format("14,{},,", BRANDT));
    EXPECT_TRUE(isOpen(CUIDefine::UI_Game_TaskReward));
    play(fmt::format("18,{},,", DORRIT));
    EXPECT_TRUE(isOpen(CUIDefine::UI_Game_Exchange));
    play("16,UI_Game_Exchange,,");
    EXPECT_FALSE(m_log.Has("CAction_ShowUIWnd OnExAction error")) << "it shows already";
    play("16,UI_Game_WorkTable,,");
    EXPECT_TRUE(m_log.Has("CAction_ShowUIWnd OnExAction error : 7")) << "a row can't say which table";
}

TEST_F(GroupsTest, ThingsAreAskedForAndTaken)
{
    Conditions("7,,1,7102,3,1,\n7,1,1,7102,4,2,\n7,1,1,7103,1,0,\n8,1,1,x,1,1,\n9,1,2,8101,1,,\n10,3,,,,,\n");
    std::string reason;
    Pack().AddMateriel(ePackType::Warehouse, PLANK, 6);
    Pack().AddMateriel(ePackType::Warehouse, CLOTH, 1);
    EXPECT_FALSE(CConditionGroup::Judge(7, reason)) << "two rows want seven of one thing";
    EXPECT_NE(reason, "");
    Pack().AddMateriel(ePackType::Warehouse, PLANK, 1);
    EXPECT_TRUE(CConditionGroup::Judge(7, reason));
    EXPECT_EQ(reason, "");
    EXPECT_FALSE(CConditionGroup::Judge(7, reason, 1.1f));
    CConditionGroup::Execute(7);
    EXPECT_EQ(Held(PLANK), 0);
    EXPECT_EQ(Held(CLOTH), 1) << "shown, not taken";

    EXPECT_FALSE(CConditionGroup::Judge(8, reason));
    EXPECT_TRUE(m_log.Has("条件表配置错误:8"));
    Pack().AddMateriel(ePackType::Warehouse, TASK_ITEM, 1);
    EXPECT_TRUE(CConditionGroup::Judge(9)) << "task items lie in the warehouse";
    for (const int32_t free : {0, 10, 4711})
        EXPECT_TRUE(CConditionGroup::Judge(free));
}

TEST_F(GroupsTest, AToolWorksFromTheHand)
{
    Conditions("7,1,3,1102,1,0,\n8,1,3,1102,1,1,\n");
    CContainer& warehouse = Pack().GetWarehouse();
    Pack().AddMateriel(ePackType::Warehouse, CROWBAR, 1);
    Played::CharacterPart<CEquipmentPart_Character>()->Equip(
        warehouse.TakeOut(warehouse.FindMateriel(CROWBAR), 1)->GetUID());
    EXPECT_TRUE(CConditionGroup::Judge(7));
    EXPECT_FALSE(CConditionGroup::Judge(8)) << "what is given away must lie in a pack";
    EXPECT_EQ(Pack().GetOwnedNum(ePackType::Auto, CROWBAR), 1);
}

TEST_F(GroupsTest, ADrawingMustBeKnown)
{
    Conditions("7,6,9102,,,,\n");
    std::string reason;
    EXPECT_FALSE(CConditionGroup::Judge(7, reason));
    EXPECT_NE(reason, "");
    Pack().AddMateriel(ePackType::Bag, DRAWING, 1);
    EXPECT_TRUE(CConditionGroup::Judge(7));
}

} // namespace
