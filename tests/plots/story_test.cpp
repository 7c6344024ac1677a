#include "ai/monster_root.h"
#include "core/ui/head_talk.h"
#include "core/ui/layout.h"
#include "core/ui/ui_stage.h"
#include "creatures/summon.h"
#include "engine/app/time.h"
#include "engine/draw/camera_control.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "parts/task_part.h"
#include "plots/alive.h"
#include "plots/commands/screen.h"
#include "plots/commands/world.h"
#include "sceneobj/scene_obj.h"
#include "script/plot.h"
#include "support/game_test.h"
#include "support/memory_save.h"

namespace {

// 520 comes before 510 here: after that its door would begin 515 first.
constexpr int32_t PLOTS[] = {501,  505,  520,  510,  515,  701,   1001,  1002,  1003,  1004,  1005, 1100, 1101, 1105,
                             1110, 2500, 2501, 2505, 2506, 2510,  2511,  2515,  2601,  2605,  2610, 2615, 2701, 3000,
                             3505, 3510, 3515, 3700, 3705, 5001,  5005,  5010,  6000,  6005,  6010, 6801, 6805, 6810,
                             6815, 9001, 9901, 9905, 9910, 20201, 20301, 20305, 20401, 22201, 9920};

constexpr int32_t FIRST = 1001; // whoever waits on the bridge waits for the next one
constexpr int32_t LAST = 9920;  // after it comes the end of the game
constexpr int32_t TULL = 5001;

class StoryTest : public GameTest {
protected:
    StoryTest()
        : GameTest({"<template name='eye'><o><Camera/><CameraControl/><CCameraFollow size='4.25'/></o></template>"})
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal& game = *CClientGlobal::CreateClientGlobal();
        CAssetMgr::Load<engine::Object>("eye");
        engine::RunFrame(0.1f);
        game.GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Survival);
        SkipFirstMorning();
    }
    // By a camera that is switched on.
    static bool IsPlayerFollowed()
    {
        const engine::CameraControl* camera = engine::CameraControl::Get();
        return camera->GetObject().IsActiveInTree() && camera->IsFollowing(*FigureOf(Player()));
    }
    static bool IsAnybodyHeld()
    {
        const std::vector<CMonster*> people = CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>();
        return std::ranges::any_of(people, [](const CMonster* somebody) {
            const auto* root = dynamic_cast<CMonsterRoot*>(somebody->GetMonsterRoot());
            return root && root->IsPause();
        });
    }
    // What the player sees, and whether they and everybody else can move.
    static std::string Screen()
    {
        const auto says = [](bool is, const char* text) { return is ? text : ""; };
        const CLayoutBase* layout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout);
        const engine::Object* player = Played::Director()->GetPlayerWorldRoot();
        std::string screen =
            fmt::format("{}{}", says(layout->IsVisable(), "screen "), says(player->IsActive(), "player "));
        for (const auto wnd : {CUIDefine::UI_Game_Input, CUIDefine::UI_Common_Dialog, CUIDefine::UI_Common_TextIntro,
                               CUIDefine::UI_Common_ScreenFader, CUIDefine::UI_Game_StartStroyIntro})
            screen += says(CUIMgr::GetInstance().GetWnd(wnd)->IsVisable(), fmt::format("window {} ", int(wnd)).c_str());
        const engine::Object* bar = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_Cinematic)->GetNode("Img_Up");
        return screen + says(bar->IsActive(), "bars ") + says(IsPlayerFollowed(), "followed ") +
               says(IsAnybodyHeld(), "held ");
    }
    // The player hears a second of every talk.
    static void GoOn()
    {
        engine::RunFrame(0.1f);
        if (engine::time::Frame() % 10 != 0)
            return;
        for (const auto eWnd : {CUIDefine::UI_Common_Dialog, CUIDefine::UI_Game_TaskDetail})
            CUIMgr::GetInstance().HideWnd(eWnd);
    }
    static bool IsAnybodyHeard()
    {
        const engine::Object* place = CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot();
        return std::ranges::any_of(place->GetAllBelow<CUIHeadTalk>(),
                                   [](const auto* talk) { return talk->GetObject().IsActiveInTree(); });
    }

    MemorySave m_save;
};

TEST_F(StoryTest, EveryPlotPlaysToItsEndAndGivesBackWhatItTook)
{
    const std::string before = Screen();
    for (const int32_t plot : PLOTS) {
        Summon(TULL, "monster_tull", {4, 4}, {}); // whom it may hold
        bool ended = false;
        ASSERT_TRUE(CPlotCommandMgr::Play(plot, {*CGameWorld::Active(), [&] { ended = true; }})) << plot;
        for (int i = 0; i < 600 && !ended; ++i)
            GoOn();
        EXPECT_TRUE(ended) << plot;
        for (int i = 0; i < 30; ++i) // its last words fade
            GoOn();
        EXPECT_EQ(Screen(), plot == LAST ? "player held " : plot == FIRST ? before + "held " : before) << plot;
    }
    EXPECT_FALSE(m_log.Has("has no such row"));
    EXPECT_FALSE(m_log.Has("comes after its end"));
}

TEST_F(StoryTest, WhoNoTableKnowsIsToldOfOnce)
{
    const int before = m_log.Count(engine::log::Level::Error);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(FigureOf(Npc{12345678}), nullptr);
    EXPECT_TRUE(m_log.Has("a scene names 12345678, and NPC.csv has no such row"));
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), before + 1);
}

// The camera is still on its way to something in the Sough when the water has carried her out.
TEST_F(StoryTest, WhoIsCarriedToAnotherPlaceIsFollowedThere)
{
    constexpr int32_t SOUGH = 35, WATER = 3705;
    CGameWorld::Active()->GoToScene(SOUGH, SOUGH);
    CPlotCommandMgr::Play(WATER);
    for (int i = 0; i < 600 && CPlotCommandMgr::IsPlaying(); ++i)
        GoOn();
    EXPECT_TRUE(IsPlayerFollowed());
}

TEST_F(StoryTest, WhoeverIsInterruptedAtAnyMomentHasAllBack)
{
    const std::string before = Screen();
    for (const int32_t plot : PLOTS) {
        Summon(TULL, "monster_tull", {4, 4}, {});
        for (int moment = 5; moment > 0; moment += 20) {
            CPlotCommandMgr::Play(plot);
            for (int i = 0; i < moment && CPlotCommandMgr::IsPlaying(); ++i)
                GoOn();
            if (!CPlotCommandMgr::IsPlaying())
                break;
            CPlotCommandMgr::BreakOffCurPlot();
            CUIMgr::GetInstance().HideOpened(); // a second time Pell wants to talk
            EXPECT_EQ(Screen(), before) << plot << " at " << moment;
            EXPECT_FALSE(IsAnybodyHeard()) << plot << " at " << moment;
        }
    }
}

TEST_F(StoryTest, APromiseShowsRightAfterItsTalk)
{
    constexpr int JUNE_COMES_OUT = 2506;
    CUIMgr& windows = CUIMgr::GetInstance();
    Summon(TULL, "monster_tull", {4, 4}, {});
    for (const bool readsTasks : {false, true}) {
        if (readsTasks)
            windows.ShowWnd(CUIDefine::UI_Game_TaskDetail);
        CPlotCommandMgr::Play(JUNE_COMES_OUT);
        engine::RunFrame(0.1f);
        windows.HideWnd(CUIDefine::UI_Common_Dialog);
        engine::RunFrame(0.1f);
        EXPECT_TRUE(windows.IsVisable(CUIDefine::UI_Game_TaskDetail)) << readsTasks;
        EXPECT_TRUE(windows.GetWnd(CUIDefine::UI_Game_TaskDetail)->GetNode("Panel_Promise")->IsActive()) << readsTasks;
        EXPECT_TRUE(IsAnybodyHeld()) << readsTasks;
        windows.HideWnd(CUIDefine::UI_Game_TaskDetail);
        EXPECT_FALSE(IsAnybodyHeld()) << readsTasks;
    }
}

TEST_F(StoryTest, WhoIsPromisedSomethingLooksAtHer)
{
    constexpr int LIDD = 25, JUNE = 250016, JUNE_COMES_OUT = 2506;
    CGameWorld::Active()->GoToScene(LIDD, LIDD);
    SetAliveState(JUNE, eMonsterAliveState::Live);
    CPlotCommandMgr::Play(JUNE_COMES_OUT);
    engine::RunFrame(0.1f);
    const engine::Object& june = *FigureOf(Npc{JUNE});
    const glm::vec2 way = Played::Character()->GetPlayerPos() - june.Position();
    EXPECT_NEAR(glm::degrees(std::atan2(way.y, way.x)), std::remainder(june.Rotation(), 360), 1);
}

TEST_F(StoryTest, WhoComesFromFarAwayIsSeen)
{
    constexpr int TRIVET = 5, EXCUSE_ME = 510, SHUTTER = 59905;
    CGameWorld::Active()->GoToScene(TRIVET, TRIVET);
    CPlotCommand_SceneObjForceEnd{SceneObj{SHUTTER}}.OnTrigger();
    Played::Character()->SetPlayerPos({34.5f, 45.5f}, true);
    CPlotCommandMgr::Play(EXCUSE_ME);
    const auto isBehindHer = [] {
        const engine::Object& fenn = *FigureOf(Npc{3001});
        return fenn.IsActiveInTree() && glm::distance(fenn.Position(), Played::Character()->GetPlayerPos()) < 2;
    };
    for (int i = 0; i < 200 && !isBehindHer(); ++i)
        GoOn();
    EXPECT_TRUE(isBehindHer());
}

TEST_F(StoryTest, AFilmWhosePlaceIsLeftHoldsNobody)
{
    constexpr int HOME = 1, ARRIVAL = 999, STEEPWOOD = 4, GOOD_MORNING = 701;
    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
    CPlotCommandMgr::Play(GOOD_MORNING);
    for (int i = 0; i < 100; ++i)
        GoOn();
    ASSERT_TRUE(IsFilmPlaying());
    CGameWorld::Active()->GoToScene(HOME, ARRIVAL);
    for (int i = 0; i < 100; ++i)
        GoOn();
    EXPECT_FALSE(CPlotCommandMgr::IsPlaying());
}

TEST_F(StoryTest, WhoSkipsAFilmLosesOnlyTheFilm)
{
    constexpr int BRIDGE = 1001, STEEPWOOD = 4, TRAIN = 68, GOOD_MORNING = 701, BEGINNING = 1001, LAMPS = 6801;
    CUIMgr& windows = CUIMgr::GetInstance();
    for (const auto& [place, plot] : {std::pair{STEEPWOOD, GOOD_MORNING}, {TRAIN, LAMPS}, {BRIDGE, BEGINNING}}) {
        CGameWorld::Active()->GoToScene(place, place);
        CPlotCommandMgr::Play(plot);
        const CUIBase* pSkip = windows.GetWnd(sSkipData::WND);
        for (int i = 0; i < 120 && !pSkip->IsVisable(); ++i)
            engine::RunFrame(0.1f);
        windows.ExEscapeAction();
        EXPECT_FALSE(pSkip->IsVisable()) << plot;
        EXPECT_TRUE(windows.HaveEscapeAction()) << "who presses it twice is asked whether to leave";
        windows.ExEscapeAction();
        for (int i = 0; i < 12; ++i)
            engine::RunFrame(0.1f);
        EXPECT_FALSE(windows.GetWnd(CUIDefine::UI_Game_StartStroyIntro)->IsVisable());
        EXPECT_TRUE(CPlotCommandMgr::IsPlaying()) << plot;
        for (int i = 0; i < 400 && CPlotCommandMgr::IsPlaying(); ++i)
            GoOn();
        EXPECT_FALSE(CPlotCommandMgr::IsPlaying()) << plot;
        windows.HideOpened();
    }
}

// Else nobody would ever hand out the task, or open the shutter.
TEST_F(StoryTest, WhatAnInterruptedOneLeadsToHappensAllTheSame)
{
    constexpr int MEETING_PELL = 1101, HELP_PELL = 10, TULL_TALKS = 501, BUY_SOMETHING = 1105, SHUTTER_OPENS = 505,
                  SHUTTER = 59905;
    const auto& tasks = *Played::DirectorPart<CTaskPart>();
    const auto interrupt = [](int plot, int seconds) {
        CPlotCommandMgr::Play(plot);
        for (int i = 0; i < seconds * 10; ++i)
            engine::RunFrame(0.1f);
        CPlotCommandMgr::BreakOffCurPlot();
    };
    interrupt(MEETING_PELL, 2);
    EXPECT_TRUE(tasks.IsAcceptTask(HELP_PELL));
    interrupt(TULL_TALKS, 12); // in the first of two talks; the second one hands it out
    EXPECT_TRUE(tasks.IsAcceptTask(BUY_SOMETHING));
    interrupt(SHUTTER_OPENS, 1);
    EXPECT_TRUE(CSceneObj::Find(SHUTTER)->IsAtEnd());
    for (const auto& [plot, place] :
         {std::pair{3705, 60}, {5010, 90}, {9910, 90}}) { // the water, the ferry, the stairs
        interrupt(plot, 1);
        EXPECT_EQ(CGameWorld::Active()->GetCurScene()->GetConfigID(), place) << plot;
    }
}

TEST_F(StoryTest, SleepHeals)
{
    constexpr int FIVE_MINUTES = 1110, SLEPT = 4 * 60;
    auto& fight = *Played::CharacterPart<CFightPart>();
    const auto& clock = *Played::DirectorPart<IClockPart>();
    const int before = clock.GetGameMinutes();
    fight.ReduceHP(fight.GetMaxHP() / 2);
    CPlotCommandMgr::Play(FIVE_MINUTES);
    for (int i = 0; i < 400 && CPlotCommandMgr::IsPlaying(); ++i)
        GoOn();
    EXPECT_EQ(fight.GetCurHP(), fight.GetMaxHP());
    EXPECT_GE(clock.GetGameMinutes(), before + SLEPT);

    fight.ReduceHP(fight.GetMaxHP());
    CPlotCommand_Sleep{4}.OnMissed();
    EXPECT_TRUE(fight.IsDead()) << "but not who bled to death meanwhile";
}

} // namespace
