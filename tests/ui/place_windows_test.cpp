#include "combat/fight_part.h"
#include "core/platform/account_util.h"
#include "core/platform/ad_util.h"
#include "core/ui/ui_mgr.h"
#include "data/vote_config.h"
#include "engine/audio/mixer.h"
#include "engine/ui/button.h"
#include "entity/travel.h"
#include "parts/clock_part.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "sceneobj/go_out_root.h"
#include "sceneobj/scene_obj_root.h"
#include "sceneobj/scene_windows.h"
#include "script/action_group.h"
#include "script/dialog.h"
#include "support/played_test.h"

namespace {

constexpr int PELL = 10005, ILL = 10019, RESTS = 10020, OUT = 10035, AMPOULE = 6203;

// Who has the cure heals Pell, who rests a little and then goes out to talk. Without it nothing happens.
TEST_F(PlayedTest, AFriendIsHealedAndGoesOut)
{
    const auto& pell = *CSceneObj::Find(PELL);
    const auto heal = [&] {
        pell.GetGameObjRoot()->GetPointView()->OnClick();
        CUIBase* window = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_SaveBodeng);
        ASSERT_TRUE(window->IsVisable());
        window->GetNode<engine::Button>("Bt_Solve")->clicked();
        Seconds(4.2f);
        window->Hide();
    };
    heal();
    EXPECT_EQ(pell.GetCurStateID(), ILL);
    auto& pack = *Director().GetPart<CPackPart_Director>();
    pack.AddMateriel(ePackType::Warehouse, AMPOULE, 1);
    heal();
    EXPECT_EQ(pell.GetCurStateID(), RESTS);
    EXPECT_EQ(pack.GetMaterielNum(ePackType::Warehouse, AMPOULE), 0);
    Seconds(5.2f);
    EXPECT_EQ(pell.GetCurStateID(), OUT);
}

TEST_F(PlayedTest, NobodyIsSavedDead)
{
    constexpr int HOME = 1;
    m_save.autoSave = true;
    Ines().GetPart<CFightPart>()->ReduceHP(10000); // on the way
    CGameWorld::Active()->GoToScene(HOME, 999);
    Seconds(1);
    EXPECT_FALSE(m_save.record);
    Ines().GetPart<CFightPart>()->FillHP();
    Seconds(1);
    EXPECT_TRUE(m_save.record);
}

// Otto makes room for Ines at once.
TEST_F(PlayedTest, WhoeverIsPlayedIsHeardToDieAndNotAgainWhenTheGameGoesOn)
{
    constexpr int OTTO = 2;
    const CCharacter& otto = *EntitySystem().FindFirst<CCharacter>(CEntitySystem::Character, OTTO);
    Director().GetPart<ITeamPart>()->SetCurrentCharacter(otto.GetUID());
    engine::Mixer::Get().ForgetPlayed();
    for (const CCharacter* pCharacter : {&otto, &std::as_const(Ines())})
        pCharacter->GetPart<CFightPart>()->ReduceHP(10000);
    SaveAndLoad();
    Seconds(1);
    EXPECT_TRUE(IsSeen("UI_Game_Dead"));
    for (const char* szSound : {"sound_person_oldman_dead.mp3", "sound_person_woman_dead.mp3"})
        EXPECT_EQ(std::ranges::count(engine::Mixer::Get().Played(), szSound, &engine::PlayedSound::sound), 1)
            << szSound;
}

TEST_F(PlayedTest, AStormOfQuillsIsOneCry)
{
    engine::Mixer::Get().ForgetPlayed();
    const auto hurt = [&](eFightStrength eStrength) {
        Ines().GetPart<CFightPart>()->Hit({.nAttackValue = 1, .eStrength = eStrength});
        Seconds(0.04f);
    };
    for (int i = 0; i < 9; ++i)
        hurt(eFightStrength::Normal);
    hurt(eFightStrength::Heavy);
    Seconds(0.5f);
    hurt(eFightStrength::Heavy);
    hurt(eFightStrength::Normal);
    hurt(eFightStrength::Heavy);
    const auto countCries = [](std::string_view szSound) {
        return std::ranges::count(engine::Mixer::Get().Played(), szSound, &engine::PlayedSound::sound);
    };
    EXPECT_EQ(countCries("sound_person_woman_normal.mp3"), 2) << "the second one is another blow";
    EXPECT_EQ(countCries("sound_person_woman_heavy.mp3"), 1) << "what is worse is heard at once, and to its end";
}

TEST_F(PlayedTest, WhatWasDoneIsInTheSaveOnceItsSceneIsOver)
{
    constexpr int HOME = 1, HEALING_PELL = 1105, TASK = 10;
    m_save.autoSave = true;
    Leave();
    LaunchNew();
    CPlotCommandMgr::BreakOffCurPlot();
    Seconds(1);
    EXPECT_FALSE(m_save.record) << "nobody goes on from the first morning";
    CGameWorld::Active()->GoToScene(HOME, 999);
    EXPECT_TRUE(m_save.record);
    Load();
    EXPECT_TRUE(CPlotCommandMgr::IsPlaying()) << "the scene that was left begins again";
    CPlotCommandMgr::BreakOffCurPlot();
    Seconds(1);

    m_save.record.reset();
    CPlotCommandMgr::Play(HEALING_PELL);
    Seconds(1);
    EXPECT_FALSE(m_save.record);
    CPlotCommandMgr::BreakOffCurPlot();
    Seconds(1);
    EXPECT_TRUE(m_save.record);
    m_save.record.reset();
    Director().GetPart<CTaskPart>()->AcceptTask(TASK);
    Seconds(1);
    EXPECT_TRUE(m_save.record);
}

TEST_F(PlayedTest, ABedGivesBackWhatAFightTook)
{
    constexpr int BED = 10003, TO_BUILD = 10014;
    auto& bed = *CSceneObj::Find(BED);
    const auto& fight = *Ines().GetPart<CFightPart>();
    const auto& clock = *Director().GetPart<CClockPart>();
    const int nBuilt = clock.GetTime().GetHour();
    bed.GotoNextState(&Ines(), TO_BUILD);
    Seconds(13);
    EXPECT_EQ(clock.GetTime().GetHour(), nBuilt) << "building isn't going to bed";
    for (int i = 0; i < 2; ++i) {
        Ines().GetPart<CFightPart>()->ReduceHP(100);
        const int nHour = clock.GetTime().GetHour();
        bed.Trigger(&Ines());
        Seconds(13);
        EXPECT_EQ(fight.GetCurHP(), fight.GetMaxHP());
        EXPECT_EQ(clock.GetTime().GetHour() - nHour, 4);
    }

    // Who keeps pressing doesn't sleep until there is nothing left to eat.
    const int nHour = clock.GetTime().GetHour();
    bed.Trigger(&Ines());
    Seconds(13);
    EXPECT_EQ(clock.GetTime().GetHour(), nHour);
    Ines().SetPlayerPos(Ines().GetPlayerPos() + glm::vec2(0.3f, 0), true);
    bed.Trigger(&Ines());
    Seconds(13);
    EXPECT_NE(clock.GetTime().GetHour(), nHour);
}

TEST_F(PlayedTest, WhoeverIsLeftInTheMiddleOfATalkHoldsUpNothing)
{
    constexpr int VAIL_COMES = 1202, OUT_TRAY = 99;
    CGameWorld::Active()->GoToScene(OUT_TRAY, OUT_TRAY);
    Seconds(1);
    CActionFactory::ExAction(VAIL_COMES, 0);
    Seconds(1);
    ASSERT_TRUE(CActionFactory::IsBusy());
    CGameWorld::Active()->GoToScene(1, 1);
    Seconds(10); // what is still to come
    EXPECT_FALSE(CActionFactory::IsBusy());
}

TEST_F(PlayedTest, NobodyLeavesAPlaceOverAWall)
{
    constexpr int LIDD = 25, HANDLE_STATION = 90;
    CGameWorld::Active()->GoToScene(LIDD, LIDD);
    const auto listWay = CGameWorld::ActiveScene()->GetSceneGameObjRoot()->GetAllBelow<CGoOutRoot_Scene>();
    const auto way = std::ranges::find(listWay, HANDLE_STATION, &COperateRoot::GetRootID);
    ASSERT_NE(way, listWay.end());
    const glm::vec2 v2Way = (*way)->GetObject().Position();
    Ines().SetPlayerPos(v2Way - glm::vec2(0.7f, 2.2f), true);
    EXPECT_FALSE((*way)->CanShowOperate()) << "from the garden beside the lane";
    Ines().SetPlayerPos(v2Way - glm::vec2(1, 0), true);
    EXPECT_TRUE((*way)->CanShowOperate());
}

TEST_F(PlayedTest, TheCageIsHeardUntilItHasArrived)
{
    constexpr int NUMBER_NINE = 23, LOWER_GALLERY = 24;
    CGameWorld::Active()->GoToScene(NUMBER_NINE, LOWER_GALLERY);
    for (CGoOutRoot_Scene* pWay : CGameWorld::ActiveScene()->GetSceneGameObjRoot()->GetAllBelow<CGoOutRoot_Scene>()) {
        if (pWay->GetRootID() == LOWER_GALLERY)
            pWay->OnClickOperate();
    }
    Seconds(2);
    EXPECT_EQ(CGameWorld::ActiveScene()->GetConfigID(), LOWER_GALLERY);
    const engine::Object* pSound = engine::Object::FindRoot("one shot audio");
    ASSERT_TRUE(pSound);
    EXPECT_TRUE(pSound->Get<engine::AudioSource>()->IsPlaying());
}

TEST_F(PlayedTest, TheWayHomeEndsWhereAnotherBegins)
{
    constexpr int STEEPWOOD = 4, TRIVET = 5;
    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
    Seconds(1);
    Tap("Bt_GoHome");
    Seconds(4.9f); // of five
    TravelTo(TRIVET);
    Seconds(5);
    EXPECT_EQ(CGameWorld::ActiveScene()->GetConfigID(), TRIVET);
}

TEST_F(PlayedTest, AnAdvertHealsTheLivingOnly)
{
    Make("<template name='screen'><o><CADRoot_HP AD_Flag='ad_hp'/></o></template>");
    auto& fight = *Ines().GetPart<CFightPart>();
    fight.ReduceHP(fight.GetCurHP() - 1);
    Fire<eMSG::Game_AD_Reward>({"ad_hp", "5"});
    EXPECT_EQ(fight.GetCurHP(), 6);
    EXPECT_TRUE(IsSeen("UI_Common_TipsWnd"));
    Tap("UI_Common_TipsWnd/Bt_Yes");

    fight.ReduceHP(6); // behind the next film
    Fire<eMSG::Game_AD_Reward>({"ad_hp", "5"});
    EXPECT_EQ(fight.GetCurHP(), 0);
    EXPECT_FALSE(IsSeen("UI_Common_TipsWnd"));
}

TEST_F(PlayedTest, AnAdvertOnTheWayHomeCounts)
{
    Fire<eMSG::Game_AD_Reward>({"ad_lobby", ""});
    EXPECT_FALSE(CADUtil::CanPlayWithMaxCount("ad_lobby", CAccountUtil::user_id(), 1));
}

TEST_F(PlayedTest, AWayOutThatShowsTheMapOffersItsGoalToo)
{
    auto& way =
        *Make("<template name='way'><o><CGoOutRoot_Scene m_nRootID='4' m_nSpawnPointID='1' m_bCanShowMap='yes'/>"
              "</o></template>")
             .Get<CGoOutRoot_Scene>();
    Frames();
    way.OnClickOperate();
    const CUIBase* window = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Lift);
    ASSERT_TRUE(window->IsVisable());
    EXPECT_EQ(window->GetNode("Panel_Content")->GetAllBelow<engine::Button>().size(), 2);
}

TEST_F(PlayedTest, NothingStopsTheClock)
{
    const auto& clock = *Director().GetPart<CClockPart>();
    const auto pass = [&] {
        const int nBefore = clock.GetTime().GetMin();
        Seconds(4);
        return clock.GetTime().GetMin() - nBefore;
    };
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
    EXPECT_NEAR(pass(), 4, 1);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Character);
    ShowWnd(sDialogData{100001});
    EXPECT_NEAR(pass(), 4, 1);
}

TEST_F(PlayedTest, ASurveyAsksWhoCanAnswer)
{
    const int nGroup = Table<CVoteConfigLoader>().GetAllConfig().front()->nGroupID;
    ShowWnd(sVoteData{nGroup});
    EXPECT_FALSE(IsSeen("UI_Common_Vote")) << "nobody would get the answers";
    Tap("UI_Common_TipsWnd/Bt_Yes");
    CAccountUtil::SetServerIP_DB("http://127.0.0.1:1/");
    ShowWnd(sVoteData{nGroup});
    EXPECT_TRUE(IsSeen("UI_Common_Vote"));
    Ines().GetPart<CFightPart>()->ReduceHP(1000);
    Seconds(1);
    EXPECT_FALSE(IsSeen("UI_Common_Vote"));
    CAccountUtil::SetServerIP_DB({});
}

// Nothing that a scene has taken stays away, and the one window that leads on shows.
TEST_F(PlayedTest, DeathEndsASceneAtAnyMoment)
{
    constexpr int MEETING_PELL = 1101;
    for (const float fSeconds : {2.0f, 8.0f}) { // on the way, and in the talk
        CPlotCommandMgr::Play(MEETING_PELL);
        Seconds(fSeconds);
        EXPECT_FALSE(IsSeen("UI_Game_Input"));
        EXPECT_EQ(IsSeen("UI_Game_Dialog"), fSeconds > 6);
        Ines().GetPart<CFightPart>()->ReduceHP(1000);
        EXPECT_FALSE(CPlotCommandMgr::IsPlaying());
        Seconds(1);
        EXPECT_TRUE(IsSeen("UI_Game_Dead"));
        EXPECT_TRUE(IsSeen("UI_Game_Input"));
        EXPECT_FALSE(IsSeen("UI_Game_Dialog"));
        EXPECT_FALSE(IsSeen("UI_Common_Cinematic/Img_Up"));
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Dead);
        Ines().GetPart<CFightPart>()->FillHP();
    }
}

} // namespace
