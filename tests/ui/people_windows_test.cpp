#include "ai/monster_root.h"
#include "combat/fight_part.h"
#include "core/ui/ui_mgr.h"
#include "data/exchange_config.h"
#include "data/scene_config.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/canvas_group.h"
#include "entity/monster.h"
#include "entity/npc.h"
#include "parts/pack_part.h"
#include "parts/promise_part.h"
#include "parts/task_part.h"
#include "parts/window_data.h"
#include "sceneobj/scene_windows.h"
#include "script/action_group.h"
#include "script/dialog.h"
#include "support/played_test.h"
#include "support/tables.h"

namespace {

constexpr int SAY_SOMETHING = 10, PROPER_MEAL = 1101, BOAR = 1103, NAMES = 1104;
constexpr int DORRIT = 250010, STEEPWOOD = 4;
constexpr int TICKET = 7310, BANDAGE = 6201, JACKET = 3103, CROWBAR = 1102, DRAWING = 9101, ROLL_BOOK = 8103,
              AMPOULE = 6203;

class PeopleWindowsTest : public PlayedTest {
protected:
    static CTaskPart& Tasks() { return *Director().GetPart<CTaskPart>(); }
    static CNPC& Dorrit() { return *EntitySystem().FindFirst<CNPC>(CEntitySystem::NPC, DORRIT); }
    static void SellsOnlyAJacket()
    {
        SetTable<CExchangeConfigLoader>("ID,MaterielID,MaterielNum,NPC,Value", "1,3103,1,250010,70\n");
    }
    // Away from home, with a bag of ten places.
    void GoOut()
    {
        CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
        Frames(3);
        Pack().GetBag().DeleteAllMateriel();
    }
    static void Click(std::string_view path, size_t which)
    {
        engine::FindShown(path)->GetAllBelow<engine::Button>()[which]->clicked();
    }
    void Accept(int task)
    {
        Tasks().AcceptTask(task, true);
        CUIMgr::GetInstance().HideOpened(); // a lesson comes with the first one
        Frames(2);
    }
    static int RowsOf(std::string_view path)
    {
        int rows = 0;
        for ([[maybe_unused]] const engine::Object& row : engine::FindShown(path)->Children())
            ++rows;
        return rows;
    }
};

TEST_F(PeopleWindowsTest, ThePanelShowsWhatIsFollowedUntilItIsFolded)
{
    EXPECT_FALSE(IsSeen("TaskPanel")) << "nothing is to be done";
    Accept(BOAR);
    EXPECT_EQ(TextOf("TaskPanel/ui_task_item/Lb_Title"), "Boar for the Pot");
    Accept(PROPER_MEAL);
    EXPECT_EQ(RowsOf("TaskPanel/Content"), 1) << "one group is followed";

    Tap("TaskPanel/Bt_Fold");
    Accept(SAY_SOMETHING);
    EXPECT_EQ(TextOf("TaskPanel/ui_task_item/Lb_Title"), "Boar for the Pot") << "folded, it rests";
    Tap("TaskPanel/Bt_Fold");
    EXPECT_EQ(TextOf("TaskPanel/ui_task_item/Lb_Title"), "Say Something") << "main tasks come first";

    for (const int task : {BOAR, SAY_SOMETHING})
        Tasks().FinishTask(task, true);
    Frames(2);
    EXPECT_FALSE(IsSeen("TaskPanel"));
}

TEST_F(PeopleWindowsTest, ThePanelCutsNoText)
{
    constexpr int THE_WIRE = 1007, FOUR_IN_INK = 1107;
    for (const int task : {THE_WIRE, FOUR_IN_INK, BOAR})
        Accept(task);
    const engine::Object& view = *engine::FindSeen("TaskPanel/SV_Task");
    for (const int followed : {FOUR_IN_INK, BOAR}) { // the list stays as high
        Tasks().AddTrackTask(followed);
        Frames(1);
        const float fEnd = view.GetRect()->Corners()[0].y;
        for (const engine::Text* pText : view.GetAllBelow<engine::Text>()) {
            const auto arrayCorner = pText->GetObject().GetRect()->Corners();
            EXPECT_TRUE(arrayCorner[0].y >= fEnd - 0.1f || arrayCorner[2].y <= fEnd + 0.1f) << pText->GetText();
        }
        EXPECT_TRUE(IsSeen("TaskPanel/Img_More"));
    }
}

TEST_F(PeopleWindowsTest, WhoHasFoundWhatWasAskedForIsToldWhoWaitsForIt)
{
    constexpr int NAMES_FOR_THE_WALL = 1104, BOOK_OF_NAMES = 8103;
    Accept(NAMES_FOR_THE_WALL);
    EXPECT_EQ(RowsOf("TaskPanel/Goals"), 0);
    Director().GetPart<CPackPart_Director>()->AddMateriel(ePackType::Auto, BOOK_OF_NAMES, 1);
    Seconds(0.5f);
    EXPECT_EQ(TextOf("TaskPanel/Goals/ui_task_triggeritem"), "See Wick");
}

TEST_F(PeopleWindowsTest, AnotherLanguageIsReadAtOnce)
{
    Accept(BOAR);
    const sTaskConfig& kept = Tasks().GetTask(BOAR)->GetConfig();
    CLanguageMgr::Instance().ChangeLanguage(eSystemLanguage::ChineseSimplified);
    Frames(1);
    EXPECT_NE(kept.szStringTitle, "Boar for the Pot");
    EXPECT_EQ(TextOf("TaskPanel/ui_task_item/Lb_Title"), kept.szStringTitle);
    constexpr int MINE = 23, LOWER_GALLERY = 24;
    const auto& scenes = Table<CSceneConfigLoader>();
    EXPECT_EQ(scenes.GetRootScene(LOWER_GALLERY), scenes.GetConfig(MINE)) << "a place lies where it lay";
    EXPECT_EQ(scenes.GetAllChildScene(MINE), std::vector{scenes.GetConfig(LOWER_GALLERY)});
    CLanguageMgr::Instance().ChangeLanguage(eSystemLanguage::English);
}

TEST_F(PeopleWindowsTest, TheJournalFollowsAnotherTask)
{
    Accept(SAY_SOMETHING);
    Accept(PROPER_MEAL);
    Accept(BOAR);
    Tap("UI_Game_Input/Bt_Task");
    Frames(2);
    EXPECT_EQ(TextOf("Panel_TaskDetail/Lb_Title"), "Say Something");
    EXPECT_FALSE(IsSeen("Bt_Trace")) << "a main task is always followed";

    Click("Panel_TaskList/View", 2);
    EXPECT_EQ(TextOf("Panel_TaskDetail/Lb_Title"), "Boar for the Pot");
    Tap("Bt_Trace");
    EXPECT_TRUE(Tasks().IsTaskTracking(BOAR));
    EXPECT_FALSE(Tasks().IsTaskTracking(PROPER_MEAL));
    Tap("Bt_Trace");
    EXPECT_FALSE(Tasks().IsTaskTracking(BOAR));
}

TEST_F(PeopleWindowsTest, APromiseStaysWithWhoMadeIt)
{
    auto& promises = *Director().GetPart<CPromisePart>();
    promises.AcceptPromise(2);
    promises.AcceptPromise(3);
    ShowWnd(sTaskDetailData{sTaskDetailData::ePanelType::Promise, 3});
    Frames(2);
    EXPECT_TRUE(IsSeen("Panel_PromiseDetail/Promise_3/Panel_Finger"));
    Tap("Panel_PromiseList/Promise_2");
    EXPECT_TRUE(IsSeen("Panel_PromiseDetail/Promise_2"));
    EXPECT_FALSE(IsSeen("Panel_PromiseList/Promise_1")) << "that one wasn't made";

    constexpr int FOUR_IN_INK = 1107, UNPUNCHED = 8104;
    const auto state = [] {
        ShowWnd(sTaskDetailData{sTaskDetailData::ePanelType::Promise, 1});
        const std::string text = TextOf("Panel_PromiseDetail/Promise_1/Lb_State");
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_TaskDetail);
        return text;
    };
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_TaskDetail);
    promises.AcceptPromise(1);
    EXPECT_EQ(state(), "Promised");
    Tasks().FinishTask(FOUR_IN_INK, true);
    Pack().AddMateriel(ePackType::Warehouse, UNPUNCHED, 1);
    EXPECT_EQ(state(), "Kept");
}

// Asked twice, it is still one task.
TEST_F(PeopleWindowsTest, WhatATaskAsksForIsHandedInOnce)
{
    GoOut();
    Accept(NAMES);
    Tasks().FinishTask(NAMES);
    Frames(2);
    Tap("UI_Game_Condition_Com/Bt_Do");
    Seconds(5);
    EXPECT_FALSE(Tasks().IsFinishTask(NAMES)) << "there is nothing to hand in";
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Condition_Com);

    Pack().AddMateriel(ePackType::Auto, ROLL_BOOK, 1);
    Tasks().FinishTask(NAMES);
    Tasks().FinishTask(NAMES);
    Frames(2);
    Tap("UI_Game_Condition_Com/Bt_Do");
    Seconds(5);
    EXPECT_EQ(Pack().GetMaterielNum(ePackType::BagAndWarehouse, ROLL_BOOK), 0);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog); // what is said about it
    Frames(2);
    EXPECT_TRUE(Tasks().IsFinishTask(NAMES));
    EXPECT_EQ(Pack().GetMaterielNum(ePackType::BagAndWarehouse, AMPOULE), 2);
}

TEST_F(PeopleWindowsTest, ABoardIsEmptiedTaskByTask)
{
    ShowWnd(sTaskBoardData{{NAMES, PROPER_MEAL, BOAR}});
    Frames(2);
    Click("Panel_TaskList/View", 1);
    Tap("Bt_Accept"); // it isn't its time yet: the board is done with it all the same
    EXPECT_FALSE(Tasks().IsAcceptTask(PROPER_MEAL));
    EXPECT_EQ(TextOf("Panel_TaskDetail/Lb_Title"), "Names for the Wall");
    Tap("Bt_Accept");
    EXPECT_TRUE(Tasks().IsAcceptTask(NAMES));
    Tap("Bt_Accept");
    EXPECT_FALSE(IsSeen("UI_Game_TaskBoard"));
}

TEST_F(PeopleWindowsTest, ATradeTakesWhatWasOfferedAndNothingElse)
{
    constexpr int JACKET_PRICE = 70;
    const int crowbar = Table<CMaterielConfigLoader>().GetConfig(CROWBAR)->nExchangePriceSale * 55 / 100;
    SellsOnlyAJacket();
    GoOut();
    Pack().AddMateriel(ePackType::Bag, TICKET, JACKET_PRICE - 13);
    Pack().AddMateriel(ePackType::Bag, CROWBAR, 1, 55);
    ASSERT_TRUE(ShowWnd(sExchangeData{Dorrit().GetUID()}));
    Frames(2);
    Click("Panel_NPC/Cells", 0);
    Tap("Panel_Character/ui_slot");
    Tap("UI_Game_PickNumber/Bt_All");
    EXPECT_EQ(TextOf("Bt_Exchange/Lb_Text"), "57 of 70: not enough");
    Tap("Bt_Exchange");
    EXPECT_FALSE(IsSeen("UI_Common_TipsWnd"));
    Tap("Panel_Character/ui_slot");
    EXPECT_EQ(TextOf("Bt_Exchange/Lb_Text"), fmt::format("Trade: {} for 70", 57 + crowbar))
        << "worn things are worth less";

    Tap("UI_Game_Exchange_new/Bt_Close");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TICKET), JACKET_PRICE - 13) << "no trade, nothing lost";
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(CROWBAR), 1);

    Pack().AddMateriel(ePackType::Bag, TICKET, 13 + 5);
    ShowWnd(sExchangeData{Dorrit().GetUID()});
    Frames(2);
    Click("Panel_NPC/Cells", 0);
    Tap("Panel_Character/ui_slot");
    Type("UI_Game_PickNumber/InputField_Num", std::to_string(JACKET_PRICE));
    Tap("UI_Game_PickNumber/Bt_Confirm");
    Tap("Bt_Exchange");
    Tap("UI_Common_TipsWnd/Bt_Yes");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(JACKET), 1);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TICKET), 5) << "what was typed took the place of the 1";
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(CROWBAR), 1);
    EXPECT_TRUE(Dorrit().GetExchangeList().empty()) << "she had only one";
}

// With tickets on offer, and while one is saying how many more, anything may happen.
TEST_F(PeopleWindowsTest, WhateverEndsATradeNothingIsLost)
{
    constexpr int TICKETS = 50, CROWBARS = 2;
    SellsOnlyAJacket();
    const std::pair<const char*, std::function<void()>> ENDS[] = {
        {"she dies", [] { Ines().GetPart<CFightPart>()->ReduceHP(10000); }},
        {"she is somewhere else", [] { CGameWorld::Active()->GoToScene(1, 999); }},
        {"the window is closed", [] { CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Exchange); }},
        {"the trader dies", [] { Dorrit().GetPart<CFightPart>()->ReduceHP(10000); }},
    };
    for (const auto& [szEnd, end] : ENDS) {
        SCOPED_TRACE(szEnd);
        GoOut();
        Pack().GetWarehouse().DeleteAllMateriel();
        Pack().AddMateriel(ePackType::Bag, TICKET, TICKETS);
        Pack().AddMateriel(ePackType::Bag, CROWBAR, CROWBARS, 55);
        ASSERT_TRUE(ShowWnd(sExchangeData{Dorrit().GetUID()}));
        Frames(2);
        Click("Panel_NPC/Cells", 0);
        Click("Panel_Character/Cells", 1);
        Tap("Panel_Character/ui_slot");
        ASSERT_TRUE(IsSeen("UI_Game_PickNumber"));
        end();
        Seconds(1);
        if (IsSeen("UI_Game_PickNumber"))
            Tap("UI_Game_PickNumber/Bt_All");
        Seconds(1);
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Exchange);
        EXPECT_EQ(Pack().GetMaterielNum(ePackType::BagAndWarehouse, TICKET), TICKETS);
        EXPECT_EQ(Pack().GetMaterielNum(ePackType::BagAndWarehouse, CROWBAR), CROWBARS);
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Dead);
        Ines().GetPart<CFightPart>()->AddHP(1000);
    }
}

TEST_F(PeopleWindowsTest, OnlyWhoLooksForAWayOutIsLeftInPeace)
{
    GoOut();
    const auto isHeld = [this] {
        Frames(2);
        const auto listMonster = CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>();
        return !listMonster.empty() && std::ranges::all_of(listMonster, [](const CMonster* pMonster) {
            const auto* pRoot = dynamic_cast<const CMonsterRoot*>(pMonster->GetMonsterRoot());
            return !pRoot || pRoot->IsPause();
        });
    };
    CUIMgr& windows = CUIMgr::GetInstance();
    windows.ShowWnd(CUIDefine::UI_Game_Character);
    EXPECT_FALSE(isHeld()) << "a bag is read at one's own risk";
    windows.HideWnd(CUIDefine::UI_Game_Character);
    for (const auto& show :
         {std::function([&] { return windows.ShowWnd(CUIDefine::UI_Game_GoOutMap); }), std::function([] {
              return ShowWnd(sLiftWndData{{STEEPWOOD}, {}, true});
          })}) {
        ASSERT_TRUE(show());
        EXPECT_TRUE(isHeld());
        Press(engine::input::Key::Escape);
        EXPECT_FALSE(isHeld());
        ASSERT_TRUE(show());
        ShowWnd(sDialogData{100001});
        EXPECT_FALSE(isHeld()) << "a talk says itself whom it holds";
        windows.HideWnd(CUIDefine::UI_Common_Dialog);
        EXPECT_FALSE(isHeld());
    }
}

TEST_F(PeopleWindowsTest, APromiseShowsOnceItWasSaid)
{
    constexpr int PROMISE_JUNE = 1015;
    CActionFactory::ExAction(PROMISE_JUNE, 0);
    Seconds(6);
    ASSERT_TRUE(IsSeen("UI_Game_Dialog"));
    EXPECT_FALSE(IsSeen("UI_Game_TaskDetail"));
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog); // with all that comes of it
    Seconds(1);
    EXPECT_TRUE(IsSeen("Panel_PromiseDetail/Promise_2/Panel_Finger"));
}

// She may die over anything that is open. What comes then can be pressed, and none of it is there when she wakes.
TEST_F(PeopleWindowsTest, NothingLiesOverTheEnd)
{
    constexpr int HOME = 1, SCISSORS = 1102, PROMISE_JUNE = 1015;
    Accept(SCISSORS);
    Pack().AddMateriel(ePackType::Warehouse, AMPOULE, 2);
    const std::pair<const char*, std::function<bool()>> WINDOWS[] = {
        {"trade", [] { return ShowWnd(sExchangeData{Dorrit().GetUID()}); }},
        {"reward", [] { return ShowWnd(sTaskRewardData{Dorrit().GetUID()}); }},
        {"meeting", [] { return ShowWnd(sNPCOptionData{Dorrit().GetUID()}); }},
        {"tasks", [] { return ShowWnd(sTaskDetailData{}); }},
        {"board", [] { return ShowWnd(sTaskBoardData{{BOAR}}); }},
        {"map", [] { return CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SmallMap); }},
        {"valley", [] { return CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_GoOutMap); }},
        {"packing",
         [] {
             return ShowWnd(sGoOutPackData{STEEPWOOD, {}});
         }},
        {"lift",
         [] {
             return ShowWnd(sLiftWndData{{STEEPWOOD, HOME}, {}, true});
         }},
        {"clock", [] { return CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Save); }},
        {"transmitter", [] { return CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_End); }},
        {"paper", [] { return ShowWnd(sPaperData{"Good morning"}); }},
        {"hand in",
         [] {
             return ShowWnd(sConditionComData{1003, "", "", {}, {}});
         }},
        {"ampoule",
         [this] {
             const bool bShown = ShowWnd(sSaveBodengData{AMPOULE, "", {}});
             Seconds(1);
             Tap("UI_Game_SaveBodeng/Bt_Solve"); // it takes four seconds
             return bShown;
         }},
        {"promise",
         [this] {
             CActionFactory::ExAction(PROMISE_JUNE, 0);
             Seconds(1); // it opens when she has said why
             return true;
         }},
    };
    for (const auto& [szName, show] : WINDOWS) {
        SCOPED_TRACE(szName);
        ASSERT_TRUE(show());
        Seconds(0.5f);
        Ines().GetPart<CFightPart>()->ReduceHP(10000);
        Seconds(3);
        ASSERT_TRUE(IsSeen("UI_Game_Dead"));
        EXPECT_FALSE(IsSeen("UI_Game_TaskDetail"));
        Tap("UI_Game_Dead/Bt_Main");
        Seconds(0.5f);
        EXPECT_TRUE(IsSeen("UI_Common_TipsWnd"));
        Tap("UI_Common_TipsWnd/Bt_Yes");
        Seconds(6);
        EXPECT_FALSE(IsSeen("UI_Game_Dead"));
        EXPECT_FALSE(CUIMgr::GetInstance().IsEscapeBlocked());
        EXPECT_FALSE(CUIMgr::GetInstance().HaveEscapeAction()) << "something is still open";
        EXPECT_FALSE(IsSeen("UI_Game_SaveBodeng"));
        EXPECT_FALSE(IsSeen("UI_Game_End"));
        Ines().GetPart<CFightPart>()->AddHP(1000);
    }
}

TEST_F(PeopleWindowsTest, ARewardThatFindsNoRoomWaits)
{
    GoOut();
    auto& dorrit = *Dorrit().GetPart<CPackPart>();
    dorrit.AddMaterielToContainer(eContainerType::Reward, BANDAGE, 4);
    dorrit.AddMaterielToContainer(eContainerType::Reward, DRAWING, 1);
    const int stack = Table<CMaterielConfigLoader>().GetConfig(BANDAGE)->nCoverNum;
    Pack().AddMateriel(ePackType::Bag, BANDAGE, 10 * stack - 3, 100); // room for three more
    ASSERT_TRUE(ShowWnd(sTaskRewardData{Dorrit().GetUID()}));
    Frames(2);
    EXPECT_TRUE(engine::IsTweening(*engine::FindSeen("Panel_Talk/Lb_Text"))) << "she is still saying it";
    Tap("Bt_CollectAll");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(BANDAGE), 10 * stack);
    EXPECT_EQ(dorrit.GetContainer(eContainerType::Reward)->GetMaterielNum(BANDAGE), 1);
    Pack().GetBag().TakeMateriel(BANDAGE, stack);
    Click("Panel_NPC/Bt_CollectAll", 0); // the drawing lies over it
    EXPECT_TRUE(dorrit.GetContainer(eContainerType::Reward)->GetAllMateriel().empty());
    EXPECT_TRUE(IsSeen("UI_Game_TaskReward"));
}

} // namespace
