#include "character/character_animation.h"
#include "character/character_states.h"
#include "character/input_part.h"
#include "character/player_root.h"
#include "combat/fight_part.h"
#include "data/fields/character.h"
#include "engine/audio/mixer.h"
#include "support/played_test.h"

#include <glm/geometric.hpp>

namespace {

using State = eCharacterState;

class StatesTest : public PlayedTest {
protected:
    CCharacterStates& States() { return *Ines().GetPart<CCharacterStates>(); }
    engine::Callback<void()> Note(char what)
    {
        return {m_listener, [this, what] { m_heard += what; }};
    }
    // What starts with this state as the present one, by force.
    void Begin(State state)
    {
        States().SetCurState(State::Idle, true);
        if (state == State::Collect)
            States().SetCurState(sCollectData{.fRealTime = 1}, true);
        else if (state == State::Operate)
            States().SetCurState(sOperateData{.fRealTime = 1}, true);
        else if (state != State::Idle)
            States().SetCurState(state, true);
    }

    std::string m_heard;
    engine::Tracked m_listener;
};

TEST_F(StatesTest, SomeGiveWayAndSomeDoNot)
{
    struct Case {
        State present;
        State next;
        bool begins;
    };
    for (const Case& c : {Case{State::Idle, State::Run, true},
                          {State::Idle, State::Idle, false},
                          {State::Run, State::Throw, true},
                          {State::Operate, State::Idle, false},
                          {State::Operate, State::Run, true},
                          {State::Operate, State::Place, false},
                          {State::Collect, State::Run, false},
                          {State::Collect, State::UseMateriel, false},
                          {State::Throw, State::Run, false},
                          {State::Place, State::UseMateriel, false},
                          {State::Attack, State::Run, false}}) {
        Begin(c.present);
        EXPECT_EQ(States().SetCurState(c.next), c.begins) << int(c.present) << " " << int(c.next);
    }
}

TEST_F(StatesTest, AHitEndsWhatItCanAndLeavesNoStateOfItsOwn)
{
    States().SetCurState(sOperateData{.fRealTime = 1, .onEndCallback = Note('e'), .onBreakOffCallback = Note('b')});
    States().SetCurState(State::Hit);
    EXPECT_EQ(m_heard, "b");
    EXPECT_EQ(States().GetCurState(), State::Idle);
    States().SetCurState(sCollectData{.fRealTime = 0.5f, .onEndCallback = Note('E'), .onBreakOffCallback = Note('B')});
    EXPECT_FALSE(States().SetCurState(State::Hit));
    EXPECT_FALSE(States().SetCurState(sOperateData{.fRealTime = 1})) << "searching counts as work";
    Seconds(0.6f);
    EXPECT_EQ(m_heard, "bE");
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(StatesTest, WhoHearsOfTheEndMayBeginTheNextThing)
{
    const auto search = [this] { States().SetCurState(sCollectData{.fRealTime = 0.5f, .onEndCallback = Note('s')}); };
    States().SetCurState(
        sOperateData{.fRealTime = 0.1f, .onEndCallback = {m_listener, search}, .onBreakOffCallback = Note('b')});
    Seconds(0.3f);
    EXPECT_EQ(States().GetCurState(), State::Operate);
    Seconds(0.5f);
    EXPECT_EQ(m_heard, "s");
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(StatesTest, WalksWhereItIsSentAndTellsWhoAsked)
{
    const glm::vec2 v2Goal = Ines().GetPlayerPos() + glm::vec2(2, 0);
    States().SetCurState(sAutoRunData{v2Goal, Note('a'), Note('b')});
    Seconds(0.2f);
    EXPECT_FALSE(States().SetCurState(State::Idle)) << "a stick that is let go means nothing";
    Seconds(1.5f);
    EXPECT_LT(glm::distance(Ines().GetPlayerPos(), v2Goal), 0.3f);
    EXPECT_EQ(m_heard, "a");
    States().SetCurState(sAutoRunData{v2Goal - glm::vec2(2, 0), Note('a'), Note('b')});
    States().SetCurState(State::Run);
    EXPECT_EQ(m_heard, "ab");
}

TEST_F(StatesTest, ASprintCostsBreathAndGivesTheSpeedBack)
{
    const auto speed = [] { return Ines().GetPropNum(CPropValue::AfterCul, UnitField_MoveSpeed_Fast); };
    auto* pLife = Ines().GetPart<ILifePart>();
    Ines().SetPropNum(CPropValue::Original, CharacterField_RunFastAddSpeed, 120);
    const int32_t nSpeed = speed();
    const int32_t nBreath = pLife->GetCurEnergy();
    States().SetCurState(State::RunFast);
    EXPECT_EQ(speed(), nSpeed + 120);
    Seconds(1.1f);
    EXPECT_EQ(pLife->GetCurEnergy(), nBreath - 2 * 45);
    pLife->ReduceCurEnergy(nBreath);
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Run);
    EXPECT_EQ(speed(), nSpeed);
    EXPECT_FALSE(States().SetCurState(State::RunFast)) << "out of breath";
}

TEST_F(StatesTest, WhoIsWeakGetsBreathBackToo)
{
    auto* pLife = Ines().GetPart<ILifePart>();
    Ines().SetPropNum(CPropValue::Original, CharacterField_Energy_Add, 30); // half a point in a frame
    pLife->ReduceCurEnergy(200);
    const int32_t nBreath = pLife->GetCurEnergy();
    Seconds(3);
    EXPECT_NEAR(pLife->GetCurEnergy(), nBreath + 60, 1) << "after a second of rest";
    Ines().SetPropNum(CPropValue::Original, CharacterField_Energy_Add, -50); // hungry, feverish and poisoned
    Seconds(3);
    EXPECT_NEAR(pLife->GetCurEnergy(), nBreath + 60, 1);
    Ines().SetPropNum(CPropValue::Original, CharacterField_Energy_Cur, -500); // so older games have saved it
    Frames();
    EXPECT_EQ(pLife->GetCurEnergy(), 0);
}

TEST_F(StatesTest, EveryBlowNeedsBreath)
{
    const auto hand = [this](sInputData::eInputType eInput) {
        Ines().GetPart<CInputPart>()->SetInput(
            {.eJoystick = sInputData::eInputJoystick::Attack, .eInput = eInput, .bIsLongPress = true});
    };
    const auto strike = [&] {
        hand(sInputData::eInputType::PointerDown);
        hand(sInputData::eInputType::PointerUp);
    };
    auto* pLife = Ines().GetPart<ILifePart>();
    const int32_t nBreath = pLife->GetCurEnergy();
    strike();
    Seconds(0.25f); // the fist has come, and is on its way back
    EXPECT_LT(pLife->GetCurEnergy(), nBreath);
    pLife->ReduceCurEnergy(nBreath);
    strike();
    Seconds(0.25f);
    EXPECT_EQ(States().GetCurState(), State::Idle) << "it would strike again";
}

TEST_F(StatesTest, WorkThatTheCharacterTakesAlongIsDone)
{
    States().SetCurState(sOperateData{.fRealTime = 5, .onEndCallback = Note('e'), .onBreakOffCallback = Note('b')});
    Ines().Release();
    EXPECT_EQ(m_heard, "e");
}

TEST_F(StatesTest, WhoeverFallsIsSeenToLieThereAndNoHeartBeatsForOthers)
{
    constexpr int OTTO = 2;
    auto& otto = *EntitySystem().FindFirst<CCharacter>(CEntitySystem::Character, OTTO);
    const auto play = [this](const CCharacter& who) {
        Director().GetPart<ITeamPart>()->SetCurrentCharacter(who.GetUID());
        Frames(2);
    };
    play(otto);
    auto& fight = *otto.GetPart<CFightPart>();
    fight.ReduceHP(fight.GetCurHP() - 10);
    Frames(2);
    play(Ines());
    play(otto);
    EXPECT_EQ(
        std::ranges::count(engine::Mixer::Get().Played(), "sound_buff_heartbeat.mp3", &engine::PlayedSound::sound), 2)
        << "it was still meanwhile";
    const auto isSomebodyThere = [] {
        return CGameWorld::ActiveScene()->GetSceneGameObjRoot()->GetBelow<CCharacterAnimation>() != nullptr;
    };
    EXPECT_FALSE(isSomebodyThere());
    fight.Hit({.nAttackValue = 10});
    EXPECT_EQ(Director().GetCurrentCharacter(), &Ines());
    EXPECT_TRUE(isSomebodyThere());
    Frames(2);
    EXPECT_EQ(CPlayerRoot::Get()->GetView()->GetBelow<engine::Animator>()->State(), "Idle") << "she is on her feet";
}

} // namespace
