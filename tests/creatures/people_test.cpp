#include "character/character_states.h"
#include "creatures/people/trader.h"
#include "data/table.h"
#include "engine/app/dump.h"
#include "engine/audio/mixer.h"
#include "entity/part_needs.h"
#include "script/action_group.h"
#include "support/creature_test.h"

namespace {

class PeopleTest : public CreatureTest {
protected:
    PeopleTest()
        : CreatureTest({Somebody("monster_of_talk", "<CNPCRoot_Main/><CMonsterBehaviorData_NPCMain/>"),
                        Somebody("monster_who_warns", "<CMonsterRoot_Laotou/><CMonsterBehaviorData_Laotou/>"),
                        Somebody("monster_who_follows", "<CNPCRoot_Lin/><CMonsterBehaviorData_Lin/>")})
    {}

    static std::string Somebody(const std::string& name, const std::string& mind)
    {
        return "<template name=\"" + name + "\"><o><use t=\"npc\">" + mind +
               R"(<use t="person" who="pell"><Animator controller="Neighbour"/><CAnimationEvent/></use></use></o></template>)";
    }

    using R = CNPCRoot_Main;
    using T = CTraderRoot<CMonsterState_AttackSectorFront_Businessman, true>;

    static void SetHP(CMonsterRoot& root, int nPercent)
    {
        CFightPart& fight = *root.GetFightPart();
        fight.ReduceHP(fight.GetCurHP() - fight.GetMaxHP() * nPercent / 100);
    }
};

TEST_F(PeopleTest, TradersGreetOnceWarnAndFightWhoHurtsThem)
{
    constexpr int LIDD = 25, BRANDT = 250011;
    constexpr glm::vec2 FAR_AWAY{56, 4}, IN_SIGHT{46, 7};
    CGameWorld::Active()->GoToScene(LIDD, LIDD);
    engine::FindShown("SceneObj_250020")->SetActive(false); // a scene begins where he greets
    GoTo(FAR_AWAY);
    auto& brandt = dynamic_cast<CNPCRoot&>(*CMonster::Find(BRANDT)->GetMonsterRoot());
    Seconds(2);
    EXPECT_EQ(State(brandt), T::Partrol);
    EXPECT_FALSE(Speaks(brandt));

    GoTo(IN_SIGHT);
    EXPECT_TRUE(WaitUntil([&] { return !brandt.CanGreet(); })) << "he did, unless somebody else spoke just then";
    EXPECT_EQ(State(brandt), T::Talk);
    EXPECT_LT(Between(brandt, IN_SIGHT), 2.8f) << "he came up";
    EXPECT_TRUE(brandt.CanShowOperate());

    SetHP(brandt, 90);
    Hit(brandt, 1);
    EXPECT_EQ(State(brandt), T::Warning);
    EXPECT_TRUE(WaitUntil([&] { return State(brandt) == T::Talk; }));

    GoTo(FAR_AWAY);
    EXPECT_TRUE(WaitUntil([&] { return State(brandt) == T::Partrol; })) << "home again";
    EXPECT_TRUE(brandt.CanGreet());

    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(PeopleTest, WhoCallsCanBeSpokenToHoweverHurt)
{
    constexpr int LIDD = 25, AMES = 250013;
    CGameWorld::Active()->GoToScene(LIDD, LIDD);
    auto& ames = dynamic_cast<CNPCRoot&>(*CMonster::Find(AMES)->GetMonsterRoot());
    SetHP(ames, 10);
    EXPECT_TRUE(ames.CanOperateTalk());
    SetHP(ames, 0);
    EXPECT_FALSE(ames.CanOperateTalk());
}

// Ines stands beside her, and is nobody's enemy.
TEST_F(PeopleTest, WhoIsHurtFightsTheOneWhoDidIt)
{
    constexpr int STEEPWOOD = 4, TILDA = 40303, VALVE_IS_IN = 1026;
    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
    CActionFactory::ExAction(VALVE_IS_IN, Ines().GetUID()); // she has come
    auto& tilda = dynamic_cast<CNPCRoot&>(*CMonster::Find(TILDA)->GetMonsterRoot());
    const CFightPart& fight = *tilda.GetFightPart();
    const glm::vec2 home = tilda.GetObject().Position();
    GoTo(home + glm::vec2(1.5f, 0));
    ASSERT_TRUE(WaitUntil([&] { return State(tilda) == T::Talk; }));

    CMonsterRoot& hushed = Put("monster_Sangshi1", HUSHED, home + glm::vec2(-1, 0));
    const auto strike = [&](const CMonsterRoot& striker, int nDamage) {
        tilda.GetFightPart()->Hit({.uAttackerUID = striker.GetUID(), .nAttackValue = nDamage});
    };
    strike(hushed, 1);
    EXPECT_EQ(State(tilda), T::Warning);
    EXPECT_EQ(fight.GetCurTarget(), hushed.GetUID());
    SetHP(tilda, 81);
    strike(hushed, fight.GetMaxHP() / 50);
    EXPECT_EQ(State(tilda), T::Seek);
    EXPECT_FALSE(tilda.CanShowOperate());
    EXPECT_TRUE(WaitUntil([&] { return State(tilda) == T::Attack; }));
    EXPECT_EQ(fight.GetCurTarget(), hushed.GetUID());

    Hit(hushed, 10000);
    EXPECT_TRUE(Endure(20, [&] { return State(tilda) == T::Partrol; })) << "home again";
    SetHP(tilda, 50);
    Seconds(5);
    EXPECT_EQ(State(tilda), T::Partrol) << "hurt, and still nobody's enemy";
    EXPECT_EQ(HPOf(Ines()), Ines().GetPart<CFightPart>()->GetMaxHP());
}

TEST_F(PeopleTest, WhoIsStruckRemembersByWhomWhileThatOneIsNear)
{
    CMonsterRoot& miner = Put("monster_KuanggongNPC", HUSHED, {14, 9});
    CMonsterRoot& hushed = Put("monster_Sangshi1", HUSHED, {16, 9});
    hushed.Pause(CMonsterRoot::eHold::Plot);
    miner.GetFightPart()->Hit({.uAttackerUID = hushed.GetUID(), .nAttackValue = 1});
    Seconds(2);
    EXPECT_EQ(miner.GetFightPart()->GetCurTarget(), hushed.GetUID());
}

TEST_F(PeopleTest, WhoIsSpokenToStopsAndTurns)
{
    CNPCRoot& pell = dynamic_cast<CNPCRoot&>(Put("monster_of_talk", HUSHED, {14, 9}));
    CNPCRoot& other = dynamic_cast<CNPCRoot&>(Put("monster_of_talk", HUSHED, {14, 9}));
    GoTo({14, 7});
    pell.OnClickOperate();
    Frames();
    EXPECT_EQ(State(pell), R::Talk);
    EXPECT_NEAR(pell.GetObject().Rotation(), 270, 15);
    EXPECT_EQ(State(other), R::Partrol);
    Ines().GetPart<CCharacterStates>()->SetCurState(eCharacterState::Idle, true);
    EXPECT_EQ(State(pell), R::Partrol);

    pell.OnClickOperate();
    Fire<eMSG::Game_Fight_Pause>(); // she looks at the map
    Ines().GetPart<CCharacterStates>()->SetCurState(eCharacterState::Idle, true);
    Fire<eMSG::Game_Fight_Resume>();
    EXPECT_EQ(State(pell), R::Partrol);
}

// One warns whom he doesn't like and follows at a walk, the other comes along with the player; neither ever strikes.
TEST_F(PeopleTest, SomeNeverFight)
{
    enum { OldPartrol, OldQuitFight, OldWarning, OldSeek };
    enum { Partrol, Warning, Seek };
    constexpr glm::vec2 NEAR{12, 8.5f}, FARTHER{9, 8};
    CMonsterRoot& old = Put("monster_who_warns", HUSHED, {14, 9});
    GoTo(NEAR);
    EXPECT_TRUE(WaitUntil([&] { return State(old) == OldWarning; }));
    GoTo(FARTHER);
    EXPECT_TRUE(WaitUntil([&] { return State(old) == OldSeek; }));
    EXPECT_TRUE(WaitUntil([&] { return State(old) == OldWarning; }));
    EXPECT_LT(Between(old, FARTHER), 2);
    Hit(old, 1);
    Seconds(3);
    EXPECT_EQ(State(old), OldWarning);
    EXPECT_EQ(Ines().GetPart<CFightPart>()->GetCurHP(), Ines().GetPart<CFightPart>()->GetMaxHP());
    Hit(old, 10000);

    CMonsterRoot& friendly = Put("monster_who_follows", HUSHED, {7, 8});
    EXPECT_TRUE(WaitUntil([&] { return State(friendly) == Warning; }));
    GoTo(NEAR);
    EXPECT_TRUE(WaitUntil([&] { return State(friendly) == Seek; }));
    EXPECT_TRUE(WaitUntil([&] { return State(friendly) == Warning; }));
    EXPECT_LT(Between(friendly, NEAR), 2);
}

// The first morning: the squad stands until the man at the pole is down. Then it runs to the bridge, shoots who comes near,
// waits for the player, and its sergeant calls.
TEST_F(PeopleTest, TheSquadRunsToTheBridgeWithThePlayer)
{
    constexpr int HOLT = 1008, SAMS = 1005, AT_THE_POLE = 3400, BEHIND_THE_COACH = 3401;
    constexpr glm::vec2 STRIP{17.4f, 16.6f};
    enum { Partrol, Wait, Call };
    Leave();
    LaunchNew();
    const auto& holt = dynamic_cast<CMonsterRoot&>(*CMonster::Find(HOLT)->GetMonsterRoot());
    const auto& sams = dynamic_cast<CMonsterRoot&>(*CMonster::Find(SAMS)->GetMonsterRoot());
    Seconds(48);
    GoTo(STRIP);
    Seconds(20);
    EXPECT_TRUE(holt.IsActive());
    const glm::vec2 v2Post = holt.GetObject().Position();
    Seconds(2);
    EXPECT_LT(Between(holt, v2Post), 0.01f) << "nobody has sent him";

    Hit(dynamic_cast<CMonsterRoot&>(*CMonster::Find(AT_THE_POLE)->GetMonsterRoot()), 10000);
    EXPECT_TRUE(WaitUntil([&] { return State(holt) == Wait; })) << "she stays behind";
    const auto endOfWay = [](const CMonsterRoot& root) {
        return root.GetBehaviorData().partrol.listPoint.back().v2Pos;
    };
    const auto isAtTheBridge = [&] {
        GoTo(holt.GetObject().Position() - glm::vec2(2, 2));
        return State(holt) == Call;
    };
    for (int i = 0; i < 6; ++i)
        WaitUntil(isAtTheBridge);
    EXPECT_TRUE(isAtTheBridge());
    EXPECT_TRUE(CMonster::Find(BEHIND_THE_COACH)->IsDead());
    EXPECT_LT(Between(holt, endOfWay(holt)), 1);
    Seconds(4);
    EXPECT_LT(Between(sams, endOfWay(sams)), 1);
    EXPECT_EQ(State(sams), Partrol);
}

TEST_F(PeopleTest, ASoldierIsHeardAtEachBurst)
{
    constexpr int SAMS = 1005;
    Put("monster_sams", SAMS, {12, 9});
    CMonsterRoot& hushed = Put("monster_Sangshi1", HUSHED, {14, 9});
    hushed.Pause(CMonsterRoot::eHold::Plot);
    EXPECT_TRUE(WaitUntil([&] {
        hushed.GetFightPart()->FillHP();
        return std::ranges::count(engine::Mixer::Get().Played(), "sound_rifle_burst.mp3", &engine::PlayedSound::sound) >
               2;
    }));
}

TEST_F(PeopleTest, NobodyHelpsAnotherSide)
{
    std::map<int32_t, int32_t> dicCamp;
    for (const sMonsterConfig* pConfig : Table<CMonsterConfigLoader>().GetAllConfig()) {
        const auto [group, bIsFirst] = dicCamp.emplace(pConfig->nBelongGroup, pConfig->nCamp);
        EXPECT_TRUE(bIsFirst || group->first == 0 || group->second == pConfig->nCamp) << pConfig->nID;
    }
}

// Her sign comes out over a body with something on it, and goes with it.
TEST_F(PeopleTest, BodiesCanBeSearched)
{
    CMonsterRoot& boar = Put("monster_Wildboar", BOAR, {14, 9});
    EXPECT_FALSE(boar.CanShowOperate());
    Hit(boar, 10000);
    Seconds(2);
    ASSERT_TRUE(boar.CanShowOperate());
    ASSERT_TRUE(boar.GetPointView());
    EXPECT_TRUE(boar.GetPointView()->IsCanShow());
    boar.GetPointView()->OnClick();
    Frames();
    EXPECT_TRUE(boar.GetMonster()->GetPart<IDropPack>() && !boar.GetMonster()->GetPart<IDropPack>()->IsDropEmpty());
}

} // namespace
