#include "support/controls_test.h"

#include "character/game_camera.h"
#include "character/indicator_part.h"
#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/event/listen.h"
#include "core/ui/head_talk.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/ui_mgr.h"
#include "creatures/summon.h"
#include "data/fields/materiel.h"
#include "data/fields/unit.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/object/template.h"
#include "engine/ui/canvas_group.h"
#include "entity/operate_point.h"
#include "parts/task_part.h"

#include <glm/geometric.hpp>

namespace {

TEST_F(ControlsTest, KeysWalkAtTheSpeedOfTheCharacterAndStopWithTheKey)
{
    Steer({1, 0});
    Frames(2);
    EXPECT_NEAR(WayIn(30).x, Speed() / 2, 0.05f);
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
        Finger(PointerInput::Down, LEFT + glm::vec2(40, 0), THUMB + 1); // another one changes nothing
        Finger(PointerInput::Up, LEFT, THUMB + 1);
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
    EXPECT_EQ(States().GetCurState(), State::Idle) << "what is still held means nothing any more";
    EXPECT_FALSE(IsSeen("Slider_OperateBar"));

    Steer({0, 0});
    Frames(2);
    Work(0.5f);
    Steer({0, 1});
    Frames(40);
    EXPECT_EQ(m_done, 1);
    EXPECT_EQ(m_brokenOff, 1);

    // The key has led nowhere since a list came up; what was picked there is eaten all the same.
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_UseMaterielHungry);
    Frames(3);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_UseMaterielHungry);
    Work(0.5f);
    Frames(40);
    EXPECT_EQ(m_done, 2);
}

TEST_F(ControlsTest, KeysThatArePressedAnewInASceneRunAfterIt)
{
    constexpr int32_t BOOTS = 3106;
    Take(BOOTS, 1);
    const auto run = [](float way) { engine::input::Push(engine::input::SteerInput{{way, 0}, way != 0}); };
    run(1);
    Frames(3);
    Fire<eMSG::Game_Joystick_Move_Reset>();
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Input);
    for (const float way : {0.0f, 1.0f}) {
        run(way);
        Frames(2);
    }
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Input);
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::RunFast);
}

TEST_F(ControlsTest, AHeldStickDrawsBackAndStrikesWhenItIsLetGo)
{
    constexpr int HOW_TO_STRIKE = 4502;
    Finger(PointerInput::Down, RIGHT);
    Frames(3);
    Finger(PointerInput::Up, RIGHT);
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle) << "a tap";
    EXPECT_EQ(TextOf("ui_tips_word/Lb_Text"), CLanguageMgr::Instance().GetString(HOW_TO_STRIKE));

    Finger(PointerInput::Down, RIGHT);
    Finger(PointerInput::Move, RIGHT + glm::vec2(0, 60));
    Frames(12);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 0.5f);
    EXPECT_TRUE(IsSeen("Operation/Near"));
    Finger(PointerInput::Down, LEFT, THUMB + 1); // the feet go their own way, slower
    Finger(PointerInput::Move, LEFT + glm::vec2(60, 0), THUMB + 1);
    Frames(2);
    EXPECT_NEAR(WayIn(30).x, SpeedInAFight() / 2, 0.05f);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 0.5f);
    Finger(PointerInput::Up, LEFT, THUMB + 1);
    Finger(PointerInput::Up, RIGHT + glm::vec2(0, 60));
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    Seconds(1.5f);
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(ControlsTest, AClickInTheWorldStrikesThatWay)
{
    engine::FindAsset<engine::Template>("eye")->Instantiate().Get<IGameCamera>()->FollowPlayer();
    Seconds(1);
    const glm::vec2 there = engine::Camera::OnTop()->ToScreen(Ines().GetPlayerPos() + glm::vec2(0, 2));
    TapAt(there); // so quickly that no frame comes between
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 3);
    Seconds(1.5f);
    EXPECT_EQ(States().GetCurState(), State::Idle);

    const std::function<void()> reset = [] { Fire<eMSG::Game_Joystick_Attack_Reset>(); };
    const std::function<void()> hide = [] { CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Input); };
    for (const auto& takeAway : {reset, hide}) {
        Finger(PointerInput::Down, there, engine::input::MOUSE);
        Frames(2);
        EXPECT_EQ(States().GetCurState(), State::Attack);
        takeAway();
        Frames(2);
        EXPECT_EQ(States().GetCurState(), State::Idle) << "nobody let go";
        Finger(PointerInput::Up, there, engine::input::MOUSE);
    }
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Input);

    engine::Camera::OnTop()->SetShift({1, 0});
    Finger(PointerInput::Down, there, engine::input::MOUSE);
    Frames(2);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 3) << "she turns with a picture that shakes";
    Finger(PointerInput::Up, there, engine::input::MOUSE);
    Seconds(1.5f);

    Finger(PointerInput::Down, there);
    Frames(20);
    EXPECT_EQ(States().GetCurState(), State::Idle) << "fingers have their stick";
    Finger(PointerInput::Up, there);
}

TEST_F(ControlsTest, WhatLiesOnTheScreenTakesItsClick)
{
    engine::FindAsset<engine::Template>("eye")->Instantiate().Get<IGameCamera>()->FollowPlayer();
    Seconds(1);
    for (const char* szPart : {"Corner/Clock", "Panel_InHand"}) {
        Tap(szPart);
        Frames(2);
        EXPECT_EQ(States().GetCurState(), State::Idle) << szPart;
    }
}

TEST_F(ControlsTest, WhatCanBeUsedIsSeenThroughWhatLiesOverIt)
{
    engine::FindAsset<engine::Template>("eye")->Instantiate().Get<IGameCamera>()->FollowPlayer();
    Seconds(1);
    const engine::Object& button = *engine::FindSeen("Bt_SmallMap");
    const engine::Box box = BoxOnScreen(button);
    engine::Object& cupboard = engine::Object::Make("cupboard");
    cupboard.SetPosition(engine::Camera::OnTop()->ToWorld((box.min + box.max) / 2.0f));
    cupboard.Add<COperateRoot>();
    cupboard.Add<COperatePointView>();
    const auto alphaOf = [](const engine::Object& object) { return object.Get<engine::CanvasGroup>()->Alpha(); };
    Seconds(1);
    EXPECT_LT(alphaOf(button), 0.8f);
    EXPECT_GT(alphaOf(*engine::FindSeen("Clock")), 0.9f);
    cupboard.SetActive(false);
    Seconds(1);
    EXPECT_GT(alphaOf(button), 0.9f);
}

TEST_F(ControlsTest, AButtonIsPressedAlsoWhileSomebodyStandsBehindIt)
{
    constexpr int BOAR_FOR_THE_POT = 1103, HUSHED = 40105;
    engine::FindAsset<engine::Template>("eye")->Instantiate().Get<IGameCamera>()->FollowPlayer();
    Director().GetPart<CTaskPart>()->AcceptTask(BOAR_FOR_THE_POT, true);
    Seconds(1);
    const engine::Object& list = *engine::FindSeen("TaskPanel/SV_Task");
    const engine::Object& bag = *engine::FindSeen("Panel_Warehouse");
    for (const engine::Object* pPart : {&list, &bag}) {
        const engine::Box box = BoxOnScreen(*pPart);
        const glm::vec2 behind = engine::Camera::OnTop()->ToWorld((box.min + box.max) / 2.0f);
        Summon(HUSHED, "monster_Sangshi2", behind, {})->Pause(CMonsterRoot::eHold::Plot);
    }
    Seconds(1);
    const auto alphaOf = [](const engine::Object& object) { return object.Get<engine::CanvasGroup>()->Alpha(); };
    EXPECT_LT(alphaOf(*list.Parent()), 0.5f);
    EXPECT_LT(alphaOf(bag), 0.5f);
    Tap("TaskPanel/Bt_Fold");
    Seconds(1);
    EXPECT_LT(alphaOf(list), 0.1f);
    Tap("Bt_Warehouse");
    Seconds(1);
    EXPECT_TRUE(IsSeen("UI_Game_Character_new"));
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(ControlsTest, ASpeechBubbleStaysItsTimeAndTakesNoClick)
{
    engine::FindAsset<engine::Template>("eye")->Instantiate().Get<IGameCamera>()->FollowPlayer();
    Seconds(1);
    const engine::Object& bubble = Ines().GetHeadTalk()->GetObject();
    Ines().GetHeadTalk()->PlayImediately({"Somebody is there."});
    Frames(2);
    TapAt((BoxOnScreen(bubble).min + BoxOnScreen(bubble).max) / 2.0f);
    Frames(2);
    EXPECT_TRUE(bubble.IsActive());
    EXPECT_EQ(States().GetCurState(), State::Attack);
}

TEST_F(ControlsTest, ANumberPressedInABlowChangesNothing)
{
    constexpr int CROWBAR = 1102, REVOLVER = 2401;
    engine::FindAsset<engine::Template>("eye")->Instantiate().Get<IGameCamera>()->FollowPlayer();
    auto& equipment = *Ines().GetPart<CEquipmentPart_Character>();
    for (const int nWeapon : {CROWBAR, CROWBAR, REVOLVER})
        Equip(nWeapon);
    equipment.SetCurrentShortcut(0);
    Seconds(1);
    TapAt(engine::Camera::OnTop()->ToScreen(Ines().GetPlayerPos() + glm::vec2(0, 2)));
    Frames(2);
    Press(engine::input::Key::Three);
    Seconds(1.5f);
    EXPECT_EQ(equipment.GetCurrentShortcut()->GetIndex(), 0);
    Press(engine::input::Key::Three);
    EXPECT_EQ(equipment.GetCurrentShortcut()->GetIndex(), 2);
}

TEST_F(ControlsTest, TheBarClosesAGapAndEachThingKeepsItsKey)
{
    constexpr int CROWBAR = 1102, REVOLVER = 2411;
    auto& equipment = *Ines().GetPart<CEquipmentPart_Character>();
    for (const int nWeapon : {CROWBAR, CROWBAR, REVOLVER})
        Equip(nWeapon);
    Frames(2);
    const glm::vec2 v2Second = engine::FindSeen("Panel_Shortcut/Item_1")->Position();
    equipment.UnEquip(equipment.GetShortcutNode(1)->GetUID());
    Frames(2);
    EXPECT_FALSE(IsSeen("Panel_Shortcut/Item_1"));
    EXPECT_EQ(engine::FindSeen("Panel_Shortcut/Item_2")->Position(), v2Second);
    Press(engine::input::Key::Three);
    EXPECT_EQ(equipment.GetInHand()->GetConfigID(), REVOLVER);
}

TEST_F(ControlsTest, KeysPressWhatTheyBelongTo)
{
    const auto press = [&](engine::input::Key eKey, float fSeconds = 0.5f) {
        engine::input::Push(engine::input::KeyInput{eKey});
        Seconds(fSeconds);
    };
    auto& windows = CUIMgr::GetInstance();
    press(engine::input::Key::M, 0.1f);
    press(engine::input::Key::M);
    EXPECT_TRUE(windows.GetWnd(CUIDefine::UI_Game_SmallMap)->IsVisable()) << "twice in a hurry means once";
    press(engine::input::Key::T);
    EXPECT_FALSE(windows.GetWnd(CUIDefine::UI_Game_TaskDetail)->IsVisable()) << "the map lies over its button";
    press(engine::input::Key::M);
    EXPECT_FALSE(windows.GetWnd(CUIDefine::UI_Game_SmallMap)->IsVisable()) << "the key that opened it closes it";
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
        EXPECT_NEAR(glm::distance(Ines().GetPlayerPos(), from), Speed() / 2, Speed() / 20) << rate;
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
    constexpr int32_t BANDAGE = 6201;
    const engine::Ref<CMateriel> bandage = Take(BANDAGE, 1);
    Finger(PointerInput::Down, RIGHT);
    Frames(2);
    Finger(PointerInput::Up, RIGHT);
    Seconds(1);
    EXPECT_EQ(States().GetCurState(), State::Operate);
    EXPECT_TRUE(bandage);
    Seconds(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
    EXPECT_FALSE(bandage);
}

TEST_F(ControlsTest, WhoThrowsOnTheRunRunsOn)
{
    constexpr int32_t BOTTLE = 5402;
    const engine::Ref<CMateriel> bottles = Take(BOTTLE, 2);
    Steer({1, 0});
    for (const int left : {1, 0}) {
        Finger(PointerInput::Down, RIGHT);
        Finger(PointerInput::Move, RIGHT + glm::vec2(0, 40));
        Frames(12);
        Finger(PointerInput::Up, RIGHT);
        Frames(2);
        EXPECT_NEAR(WayIn(15).x, Speed() / 4, 0.05f);
        EXPECT_NEAR(Ines().GetPlayerDirection(), 90, 5) << "the body looks after the bottle";
        EXPECT_EQ(bottles ? bottles->GetNum() : 0, left);
        Frames(15);
        EXPECT_EQ(States().GetCurState(), State::Run);
    }
}

TEST_F(ControlsTest, WhoHasThrownTheLastOneCanStrikeAtOnce)
{
    constexpr int32_t BOTTLE = 5402;
    Take(BOTTLE, 1);
    for (const State state : {State::Throw, State::Attack}) {
        Finger(PointerInput::Down, RIGHT);
        Frames(10);
        EXPECT_EQ(States().GetCurState(), state);
        Finger(PointerInput::Up, RIGHT);
        Frames(10);
    }
}

TEST_F(ControlsTest, NobodyThrowsAtHerOwnFeet)
{
    constexpr int32_t BOTTLE = 5402;
    Take(BOTTLE, 2);
    const CUIOperationPlace& place = *Ines().GetPart<CIndicatorPart>()->GetOperationPlace();
    for (const int frames : {2, 12}) { // a tap, and the button held
        Finger(PointerInput::Down, RIGHT);
        Frames(frames);
        Finger(PointerInput::Up, RIGHT);
        Frames(1);
        EXPECT_GT(glm::distance(place.GetPlacePosition(), Ines().GetPlayerPos()), 2) << frames;
        Seconds(2);
    }
    EXPECT_EQ(Pack().GetMaterielNum(ePackType::Auto, BOTTLE), 0);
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
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(ControlsTest, ATapSetsATrapWhereSheStands)
{
    constexpr int32_t SNARE = 5301;
    const CMateriel& snares = Take(SNARE, 3);
    const auto set = [&](glm::vec2 way) {
        const glm::vec2 before = Ines().GetPlayerPos();
        Finger(PointerInput::Down, RIGHT);
        if (way != glm::vec2(0)) {
            Finger(PointerInput::Move, RIGHT + way);
            Frames(12);
        }
        Finger(PointerInput::Up, RIGHT + way);
        Seconds(3);
        return glm::distance(before, Ines().GetPlayerPos());
    };
    EXPECT_GT(set({0, 40}), 0.5f);
    EXPECT_NEAR(set({0, 0}), 0, 0.1f);
    EXPECT_EQ(snares.GetNum(), 1);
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

TEST_F(ControlsTest, WhoHoldsTheBootSprintsWithEveryBreathThatComesBack)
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
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::Run);
    pLife->AddCurEnergy(1);
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::RunFast);
    Finger(PointerInput::Up, SPRINT);
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::Run);

    pLife->AddCurEnergy(10);
    engine::input::Push(engine::input::SteerInput{{1, 0}, true});
    Frames(3);
    EXPECT_EQ(States().GetCurState(), State::RunFast) << "by key";
    Work(0.3f);
    Frames(10);
    EXPECT_EQ(States().GetCurState(), State::Operate) << "both keys are still held";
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
    EXPECT_NEAR(ahead().x, -0.4f, 0.05f) << "the tasks lie on the left";
    EXPECT_NEAR(ahead().y, 0, 0.05f);
    engine::Screen::SetSize({844, 390});
    Seconds(2);
    EXPECT_NEAR(ahead().y, -0.38f, 0.05f) << "a phone's low screen";
    engine::Screen::SetSize({1334, 750});
    Seconds(2);
    for (const int32_t nID : {CROWBAR, REVOLVER}) {
        Take(nID, 1);
        States().SetCurState(State::Attack, true);
        Ines().SetPlayerDirection(90);
        Seconds(2);
        EXPECT_NEAR(ahead().y, nID == REVOLVER ? 1.5f : 0, 0.1f);
        States().SetCurState(State::Idle, true);
    }
}

TEST_F(ControlsTest, WhoSeesStarsSeesLessOfTheWorldForAWhile)
{
    constexpr int32_t SEEING_STARS = 72;
    constexpr float AFTER_A_SCENE = 5;
    engine::Object& eye = engine::FindAsset<engine::Template>("eye")->Instantiate();
    auto& camera = *eye.Get<engine::Camera>();
    eye.Get<IGameCamera>()->FollowPlayer();
    camera.SetSize(AFTER_A_SCENE);
    Ines().GetPart<CBuffPart>()->AddBuff(SEEING_STARS);
    Seconds(2);
    EXPECT_NEAR(camera.Size(), AFTER_A_SCENE * 0.8f, 0.1f);
    Seconds(4);
    EXPECT_NEAR(camera.Size(), AFTER_A_SCENE, 0.1f);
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

} // namespace
