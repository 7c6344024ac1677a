#include "character/character_states.h"
#include "character/game_camera.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/event/listen.h"
#include "engine/object/template.h"
#include "entity/player.h"
#include "parts/equipment_part.h"
#include "script/plot.h"
#include "support/played_test.h"

#include <glm/geometric.hpp>

namespace {

using State = eCharacterState;
using engine::input::PointerInput;

class ControlsTest : public PlayedTest {
protected:
    ControlsTest()
        : PlayedTest({"<template name='eye'><o><Camera/><CameraControl/><CCameraFollow size='4.25'/></o></template>"})
    {
        CPlayer::create(sEntityBaseBuild(0));
        Steer({0, 0});
    }
    static CCharacterStates& States() { return *Ines().GetPart<CCharacterStates>(); }
    static void Finger(PointerInput::Kind kind, glm::vec2 pixel, int id = 0)
    {
        engine::input::Push(PointerInput{kind, id, pixel});
    }
    static void Steer(glm::vec2 way) { engine::input::Push(engine::input::SteerInput{way}); }
    // What it did in that time, in units of the world.
    glm::vec2 WayIn(int frames)
    {
        const glm::vec2 from = Ines().GetPlayerPos();
        Frames(frames);
        return Ines().GetPlayerPos() - from;
    }
    void Work(float seconds)
    {
        States().SetCurState(sOperateData{.fRealTime = seconds,
                                          .onEndCallback = {m_listener, [this] { ++m_done; }},
                                          .onBreakOffCallback = {m_listener, [this] { ++m_brokenOff; }}});
    }

    // Into the hand.
    static CMateriel& Take(int32_t nID, int32_t nNum)
    {
        CMateriel& taken = *CMateriel::create(sEntityMaterielBuild(nID));
        taken.SetPropNum(CPropValue::Original, MaterielField_Num, nNum);
        taken.SetPropNum(CPropValue::Original, MaterielField_Endurance, 100);
        auto* pEquipment = Ines().GetPart<CEquipmentPart_Character>();
        pEquipment->Equip(taken.GetUID());
        for (int32_t i = 0; i < 3; ++i) {
            if (pEquipment->GetShortcutNode(i)->GetUID() == taken.GetUID())
                pEquipment->SetCurrentShortcut(i);
        }
        return taken;
    }

    int m_done = 0;
    int m_brokenOff = 0;
    engine::Tracked m_listener;
    static constexpr glm::vec2 LEFT{190, 180};
    static constexpr glm::vec2 RIGHT{1334 - 176, 180};
    static constexpr float SPEED = 310 * 1.3f / 100; // of Ines
};

TEST_F(ControlsTest, KeysWalkAtTheSpeedOfTheCharacterAndStopWithTheKey)
{
    Steer({1, 0});
    Frames(2);
    EXPECT_NEAR(WayIn(30).x, SPEED / 2, 0.05f);
    EXPECT_EQ(States().GetCurState(), State::Run);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 0, 0.1f);
    Steer({0, 0});
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(ControlsTest, KeysRestBehindWindowsAndWhileTheGameIsLeft)
{
    Steer({1, 0});
    Finger(PointerInput::Down, RIGHT);
    Frames(2);
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Normal, "", "Stay?");
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
    Finger(PointerInput::Up, RIGHT);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_TipsWnd);
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Run);
    engine::input::Push(engine::input::FocusLost());
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(ControlsTest, TheStickTurnsAsThePlayerLikesIt)
{
    struct Case {
        eJoystickOperateType mode;
        glm::vec2 first, last; // where the finger goes, from where it touched
        float angle;
    };
    for (const Case& c : {Case{eJoystickOperateType::Default, {80, 0}, {40, 69.28f}, 60},
                          {eJoystickOperateType::EightDir, {80, 0}, {40, 69.28f}, 45},
                          {eJoystickOperateType::EightDir, {80, 0}, {80, 10}, 0},
                          // the ring has come after it, so a short way back turns round
                          {eJoystickOperateType::Free, {200, 0}, {120, 0}, 180}}) {
        EntitySystem().GetPlayer()->SetJoysotickOperateType(c.mode);
        Finger(PointerInput::Down, LEFT);
        Finger(PointerInput::Move, LEFT + c.first);
        Frames(3);
        Finger(PointerInput::Move, LEFT + c.last);
        Frames(3);
        EXPECT_EQ(States().GetCurState(), State::Run);
        EXPECT_NEAR(std::remainder(Ines().GetPlayerDirection() - c.angle, 360), 0, 0.5f) << int(c.mode);
        Finger(PointerInput::Down, LEFT + glm::vec2(40, 0), 1); // another one changes nothing
        Finger(PointerInput::Up, LEFT, 1);
        Frames(2);
        EXPECT_EQ(States().GetCurState(), State::Run);
        Finger(PointerInput::Up, LEFT);
        Frames(2);
        EXPECT_EQ(States().GetCurState(), State::Idle);
    }
}

TEST_F(ControlsTest, WorkGoesOnWhateverIsHeldWhenItBeginsAndEndsWithTheNextStep)
{
    Steer({1, 0});
    Finger(PointerInput::Down, LEFT);
    Finger(PointerInput::Move, LEFT + glm::vec2(60, 0));
    Frames(3);
    Work(0.5f);
    Frames(20);
    EXPECT_EQ(States().GetCurState(), State::Operate);
    EXPECT_TRUE(IsSeen("Slider_OperateBar"));
    Frames(15);
    EXPECT_EQ(m_done, 1);
    EXPECT_EQ(States().GetCurState(), State::Run) << "the key is still held";
    EXPECT_FALSE(IsSeen("Slider_OperateBar"));

    Steer({0, 0});
    Frames(2);
    Work(0.5f);
    Steer({0, 1});
    Frames(40);
    EXPECT_EQ(m_done, 1);
    EXPECT_EQ(m_brokenOff, 1);
}

TEST_F(ControlsTest, AHeldStickDrawsBackAndStrikesWhenItIsLetGo)
{
    Finger(PointerInput::Down, RIGHT);
    Frames(3);
    Finger(PointerInput::Up, RIGHT);
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle) << "a tap";

    Finger(PointerInput::Down, RIGHT);
    Finger(PointerInput::Move, RIGHT + glm::vec2(0, 60));
    Frames(12);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 0.5f);
    EXPECT_TRUE(IsSeen("Operation/Near"));
    Steer({1, 0}); // the feet go their own way, slower
    Frames(2);
    EXPECT_NEAR(WayIn(30).x, 200 * 1.3f / 100 / 2, 0.05f);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 0.5f);
    Steer({0, 0});
    Finger(PointerInput::Up, RIGHT + glm::vec2(0, 60));
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    Seconds(1.5f);
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(ControlsTest, AStickThatIsLetGoOverItsCrossStrikesNobody)
{
    Finger(PointerInput::Down, RIGHT);
    Frames(12);
    Finger(PointerInput::Move, RIGHT + glm::vec2(17, 354));
    Frames(2);
    Finger(PointerInput::Up, RIGHT + glm::vec2(17, 354));
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
    EXPECT_FALSE(IsSeen("Area_Cancel"));

    // So does one that is taken away.
    Finger(PointerInput::Down, RIGHT);
    Frames(12);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Input);
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(ControlsTest, EveryDisplayShowsTheSameWalkAndTheSameBlow)
{
    for (const int rate : {20, 60, 144}) {
        const auto seconds = [&](float time) {
            for (int i = 0; i < int(time * float(rate)); ++i)
                engine::RunFrame(1 / float(rate));
        };
        Steer({0, 1});
        seconds(0.2f);
        const glm::vec2 from = Ines().GetPlayerPos();
        seconds(0.5f);
        EXPECT_NEAR(glm::distance(Ines().GetPlayerPos(), from), SPEED / 2, SPEED / 20) << rate;
        Steer({0, 0});
        Finger(PointerInput::Down, RIGHT);
        seconds(0.4f);
        Finger(PointerInput::Up, RIGHT);
        seconds(0.1f);
        EXPECT_EQ(States().GetCurState(), State::Attack) << rate;
        seconds(0.6f);
        EXPECT_EQ(States().GetCurState(), State::Idle) << rate;
        Ines().SetPlayerPos(from, true);
    }
}

TEST_F(ControlsTest, WhoeverIsLedElsewhereForgetsWhatWasToBeDone)
{
    constexpr int32_t STEEPWOOD = 4;
    Finger(PointerInput::Down, RIGHT);
    Frames(12);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    CGameWorld::Active()->GoToScene(STEEPWOOD, 4);
    EXPECT_EQ(States().GetCurState(), State::Idle);
    States().SetCurState(sAutoRunData{Ines().GetPlayerPos() + glm::vec2(3, 0)});
    Frames(5);
    CGameWorld::Active()->GoToScene(1, 1);
    const glm::vec2 from = Ines().GetPlayerPos();
    Frames(20);
    EXPECT_EQ(Ines().GetPlayerPos(), from);
    Leave(); // with a finger on the stick
    Finger(PointerInput::Up, RIGHT);
    Frames(2);
}

TEST_F(ControlsTest, TheDeadStandStill)
{
    Steer({1, 0});
    Frames(3);
    Ines().SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 0);
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
    EXPECT_EQ(WayIn(10), glm::vec2(0));
}

TEST_F(ControlsTest, ARemedyTakesItsTimeAndIsUsedUp)
{
    constexpr int32_t BANDAGE = 6101;
    const engine::Ref<CMateriel> bandage = Take(BANDAGE, 1);
    Finger(PointerInput::Down, RIGHT);
    Frames(2);
    Finger(PointerInput::Up, RIGHT);
    Seconds(1);
    EXPECT_EQ(States().GetCurState(), State::Operate);
    EXPECT_TRUE(bandage);
    Seconds(0.7f);
    EXPECT_EQ(States().GetCurState(), State::Idle);
    EXPECT_FALSE(bandage);
}

TEST_F(ControlsTest, WhoThrowsOnTheRunRunsOn)
{
    constexpr int32_t BOTTLE = 5402;
    const CMateriel& bottles = Take(BOTTLE, 2);
    Steer({1, 0});
    Finger(PointerInput::Down, RIGHT);
    Finger(PointerInput::Move, RIGHT + glm::vec2(0, 40));
    Frames(12);
    Finger(PointerInput::Up, RIGHT);
    Frames(2);
    EXPECT_NEAR(WayIn(15).x, SPEED / 4, 0.05f);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 5) << "the body looks after the bottle";
    EXPECT_EQ(bottles.GetNum(), 1);
    Frames(15);
    EXPECT_EQ(States().GetCurState(), State::Run);
}

TEST_F(ControlsTest, ATrapThatIsSetOnTheRunIsSet)
{
    constexpr int32_t SNARE = 5301;
    const CMateriel& snares = Take(SNARE, 2);
    engine::input::Push(engine::input::SteerInput{{1, 0}, true});
    Finger(PointerInput::Down, RIGHT);
    Finger(PointerInput::Move, RIGHT + glm::vec2(0, 20));
    Frames(12);
    Finger(PointerInput::Up, RIGHT);
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::AutoRun);
    Seconds(2.5f);
    EXPECT_EQ(snares.GetNum(), 1);
    EXPECT_EQ(States().GetCurState(), State::Run) << "the key is still held";
}

TEST_F(ControlsTest, AGunSaysWhatItLacks)
{
    constexpr int32_t REVOLVER = 2411, NO_AMMO = 1089;
    CMateriel& revolver = Take(REVOLVER, 1);
    Frames(2);
    EXPECT_TRUE(IsSeen("Panel_NoAmmo"));
    std::string reason;
    EXPECT_FALSE(States().CanEnterState(State::Attack, &reason));
    EXPECT_EQ(reason, CLanguageMgr::Instance().GetString(NO_AMMO));
    revolver.SetPropNum(CPropValue::Original, MaterielField_Endurance, 0);
    EXPECT_FALSE(States().CanEnterState(State::Attack, &reason));
    EXPECT_NE(reason, CLanguageMgr::Instance().GetString(NO_AMMO));
}

TEST_F(ControlsTest, WhoIsOutOfBreathSprintsWithTheNextPress)
{
    constexpr int32_t BOOTS = 3106;
    constexpr glm::vec2 SPRINT{1334 - 330, 309};
    auto* pLife = Ines().GetPart<CLifePart>();
    Take(BOOTS, 1);
    Steer({1, 0});
    Finger(PointerInput::Down, SPRINT);
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::RunFast);
    pLife->ReduceCurEnergy(pLife->GetCurEnergy());
    Seconds(1.5f);
    EXPECT_GT(pLife->GetCurEnergy(), 0);
    EXPECT_EQ(States().GetCurState(), State::Run);
    Finger(PointerInput::Up, SPRINT);
    Finger(PointerInput::Down, SPRINT);
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::RunFast);
    Finger(PointerInput::Up, SPRINT);

    engine::input::Push(engine::input::SteerInput{{1, 0}, true});
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::RunFast) << "by key";
    Work(0.3f);
    Frames(10);
    EXPECT_EQ(States().GetCurState(), State::Operate);
    Frames(15);
    EXPECT_EQ(States().GetCurState(), State::RunFast) << "both keys are still held";
}

TEST_F(ControlsTest, OneSeesMoreOfWhatLiesAhead)
{
    constexpr int32_t REVOLVER = 2411, CROWBAR = 1102;
    engine::Object& camera = engine::FindAsset<engine::Template>("eye")->Instantiate();
    camera.Get<IGameCamera>()->FollowPlayer();
    const auto ahead = [&] { return camera.Position() - Ines().GetPlayerPos(); };
    Steer({1, 0});
    Seconds(0.8f);
    EXPECT_GT(ahead().x, 0.1f) << "it isn't behind";
    Steer({0, 0});
    Seconds(3);
    EXPECT_LT(glm::length(ahead()), 0.05f);
    for (const int32_t nID : {CROWBAR, REVOLVER}) {
        Take(nID, 1);
        States().SetCurState(State::Attack, true);
        Ines().SetPlayerDirection(90);
        Seconds(2);
        EXPECT_NEAR(ahead().y, nID == REVOLVER ? 1.5f : 0, 0.1f);
        States().SetCurState(State::Idle, true);
    }
}

TEST_F(ControlsTest, WhoIsPutDownWhileWalkingStandsWhenTakenUpAgain)
{
    auto* pTeam = Director().GetPart<ITeamPart>();
    const uint64_t uInes = Ines().GetUID();
    uint64_t uOther = 0;
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Character))
        uOther = uUID;
    ASSERT_NE(uOther, uInes);
    Steer({1, 0});
    Frames(3);
    pTeam->SetCurrentCharacter(uOther);
    Frames(3);
    EXPECT_EQ(Director().GetCurrentCharacter()->GetPart<CCharacterStates>()->GetCurState(), State::Run);
    Steer({0, 0});
    Frames(2);
    pTeam->SetCurrentCharacter(uInes);
    EXPECT_EQ(States().GetCurState(), State::Idle);
    Finger(PointerInput::Down, RIGHT);
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::Idle) << "nobody holds the other stick";
    Finger(PointerInput::Up, RIGHT);
    Frames(2);
}

// Whatever one is in the middle of, and whatever comes between: afterwards nobody is held, nothing is left on the screen, and one
// can do all that one could before.
TEST_F(ControlsTest, NothingIsLeftOfWhatWasBrokenOff)
{
    constexpr int CROWBAR = 1102, RIFLE = 2401, ROUNDS = 5201, BANDAGE = 6201, TRAP = 5301, BOTTLE = 5402, BOOTS = 3106;
    constexpr int HOME = 1, STEEPWOOD = 4, A_SCENE = 1101;
    constexpr glm::vec2 OPEN{4, 8}, SPRINT{1334 - 330, 309};
    struct Case {
        const char* name;
        std::function<void()> happens;
    };
    const auto key = [&] { Steer({1, 0}), Seconds(0.2f); };
    const auto stick = [&] {
        Finger(PointerInput::Down, LEFT, 1), Finger(PointerInput::Move, LEFT + glm::vec2(0, 60), 1), Seconds(0.2f);
    };
    const auto sprint = [&] { key(), Finger(PointerInput::Down, SPRINT, 2), Seconds(0.2f); };
    const auto draw = [&](int32_t nID, int32_t nNum = 3, float pull = 60) {
        Take(nID, nNum);
        Finger(PointerInput::Down, RIGHT), Finger(PointerInput::Move, RIGHT + glm::vec2(pull, 0)), Seconds(0.3f);
    };
    const auto letGo = [&](float seconds) { Finger(PointerInput::Up, RIGHT), Seconds(seconds); };
    const auto load = [&] {
        Take(RIFLE, 1);
        CMateriel& rounds = *CMateriel::create(sEntityMaterielBuild(ROUNDS));
        rounds.SetPropNum(CPropValue::Original, MaterielField_Num, 5);
        auto& worn = *Ines().GetPart<CEquipmentPart_Character>();
        worn.GetAmmoNode(worn.GetCurrentShortcut()->GetIndex())->Add(rounds.GetUID());
    };
    const auto work = [&] { States().SetCurState(sOperateData{.fRealTime = 1}), Seconds(0.2f); };
    const Case DOES[] = {
        {"walks by key", key},
        {"walks by stick", stick},
        {"sprints", sprint},
        {"draws back", [&] { draw(CROWBAR); }},
        {"strikes", [&] { draw(CROWBAR), letGo(0.05f); }},
        {"aims on the move", [&] { load(), key(), draw(RIFLE); }},
        {"shoots", [&] { load(), draw(RIFLE), letGo(0.05f); }},
        {"searches", [&] { States().SetCurState(sCollectData{.fRealTime = 1}), Seconds(0.2f); }},
        {"works", work},
        {"dresses a wound", [&] { draw(BANDAGE), letGo(0.2f); }},
        {"chooses where to set a trap", [&] { draw(TRAP); }},
        {"goes there", [&] { draw(TRAP), letGo(0.1f); }},
        {"sets it", [&] { draw(TRAP, 1, 6), letGo(0.5f); }},
        {"throws", [&] { draw(BOTTLE), letGo(0.05f); }},
        {"throws the last one", [&] { draw(BOTTLE, 1), letGo(0.05f); }},
        {"throws on the run", [&] { key(), draw(BOTTLE), letGo(0.05f); }},
        {"dresses a wound on the run", [&] { key(), draw(BANDAGE), letGo(0.2f); }},
        {"sets a trap on the run", [&] { key(), draw(TRAP), letGo(0.2f); }},
        {"strikes on the run", [&] { key(), draw(CROWBAR), letGo(0.05f); }},
        {"talks", [&] { States().SetCurState(sTalkData{}), Seconds(0.2f); }},
    };
    const auto fight = [&] { return Ines().GetPart<CFightPart>(); };
    const auto play = [&](uint64_t uUID) { Director().GetPart<ITeamPart>()->SetCurrentCharacter(uUID); };
    const Case COMES[] = {
        {"nothing", [&] {}},
        {"a window",
         [&] {
             CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
             Seconds(0.3f);
             CUIMgr::GetInstance().HideOpened();
         }},
        {"a save", [&] { CGameWorld::Active()->Save({}); }},
        {"a blow",
         [&] {
             fight()->Hit({.nAttackValue = 10, .v2AttackDir = {1, 0}});
         }},
        {"death",
         [&] {
             fight()->ReduceHP(fight()->GetCurHP());
             Seconds(0.3f);
             CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Dead);
             fight()->FillHP();
         }},
        {"a scene", [&] { CPlotCommandMgr::Play(A_SCENE), Seconds(0.3f), CPlotCommandMgr::BreakOffCurPlot(); }},
        {"the end of the place", [&] { CGameWorld::Active()->GoToScene(HOME, 1); }},
        {"the end of the game", [&] { Leave(), Launch(), Take(BOOTS, 1); }},
        {"somebody else's turn",
         [&] {
             for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Character))
                 play(uUID);
         }},
        {"another program", [&] { engine::input::Push(engine::input::FocusLost()); }},
        {"an empty hand", [&] { Ines().GetPart<IEquipmentPart>()->ChangeToDefaultShortcut(); }},
    };

    Take(BOOTS, 1);
    const auto speed = [&] { return Ines().GetPropNum(CPropValue::AfterCul, UnitField_MoveSpeed_Fast); };
    const int32_t nSpeed = speed();
    for (const Case& does : DOES) {
        for (const Case& comes : COMES) {
            SCOPED_TRACE(fmt::format("{}, then {}", does.name, comes.name));
            play(Ines().GetUID());
            if (CGameWorld::Active()->GetCurScene()->GetConfigID() != STEEPWOOD)
                CGameWorld::Active()->GoToScene(STEEPWOOD, 4);
            Ines().SetPlayerPos(OPEN, true);
            Ines().GetPart<CLifePart>()->AddCurEnergy(1000);
            for (CEquipmentSlot_ShortCut& slot : Ines().GetPart<CEquipmentPart_Character>()->GetShortcutArray())
                slot.DestroySelf();

            does.happens();
            comes.happens();
            Seconds(0.2f);
            Steer({0, 0});
            for (const int finger : {0, 1, 2})
                Finger(PointerInput::Up, LEFT, finger);
            Seconds(2.5f);

            play(Ines().GetUID());
            EXPECT_TRUE(States().GetCurState() == State::Idle || States().GetCurState() == State::Talk);
            EXPECT_EQ(speed(), nSpeed);
            for (const char* node :
                 {"Slider_OperateBar", "Operation/Near", "Operation/Far", "Operation/Place", "Area_Cancel"})
                EXPECT_FALSE(IsSeen(node)) << node;
            Ines().SetPlayerPos(OPEN, true);
            key();
            EXPECT_EQ(States().GetCurState(), State::Run);
            Steer({0, 0});
            draw(CROWBAR);
            EXPECT_EQ(States().GetCurState(), State::Attack);
            letGo(0.7f);
            EXPECT_EQ(States().GetCurState(), State::Idle);
        }
    }
}

} // namespace
