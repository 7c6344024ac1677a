#include "ai/partrol_state.h"
#include "ai/warning_state.h"
#include "core/platform/account_util.h"
#include "creatures/people/npc_root.h"
#include "engine/audio/mixer.h"
#include "script/action_group.h"
#include "support/creature_test.h"

namespace {

constexpr int VALVE_IS_IN = 1026, LEDGER_IS_READ = 1096; // groups of actions

// Those whom the story doesn't need: who lives on the roads, who waits beside them, and who only passes through.
class NeighboursTest : public CreatureTest {
protected:
    static constexpr int STEEPWOOD = 4;

    static bool IsHeard(std::string_view szSound)
    {
        return std::ranges::count(engine::Mixer::Get().Played(), szSound, &engine::PlayedSound::sound) > 0;
    }

    static CMonsterRoot& RootOf(int id) { return dynamic_cast<CMonsterRoot&>(*CMonster::Find(id)->GetMonsterRoot()); }
    void Enter(int place, int from)
    {
        CGameWorld::Active()->GoToScene(place, from);
        Frames();
    }
};

TEST_F(NeighboursTest, SomeStrikeFirstSomeWarnAndSomeStrikeBack)
{
    enum Manner { StrikesFirst, Warns, StrikesBack };
    constexpr std::pair<const char*, Manner> WHO[] = {
        {"Shanzei", StrikesFirst},
        {"Shanzei_Beidong", StrikesBack},
        {"Shanzei_Jinggun", StrikesFirst},
        {"Shanzei_Jinggun_Beidong", StrikesBack},
        {"Shanzei2", StrikesFirst},
        {"Shanzei2_Beidong", StrikesBack},
        {"TuFeiNear", Warns},
        {"TuFeiNear_NoWarning", StrikesFirst},
        {"TuFeiNear_Beidong", StrikesBack},
        {"TuFeiFar", Warns},
        {"TuFeiFar_NoWarning", StrikesFirst},
        {"Tufei_Shizinu_Yujing", Warns},
        {"Tufei_Shizinu_Zhudong", StrikesFirst},
        {"Tufei_Shizinu_Beidong", StrikesBack},
        {"Micaijunren_Zhudong", StrikesFirst},
        {"Micaijunren_Beidong", StrikesBack},
        {"SOTSolider_Didui", StrikesFirst},
        {"Cunzhuangshouwei", StrikesFirst},
        {"Huangchongshouwei", StrikesFirst},
    };
    for (const auto& [who, manner] : WHO) {
        SCOPED_TRACE(who);
        GoTo({12, 9});
        Ines().GetPart<CFightPart>()->FillHP();
        CMonsterRoot& root = Put("monster_" + std::string(who), HUSHED, {15.5f, 9});
        const auto isAtPeace = [&] { return dynamic_cast<CMonsterState_Partrol*>(root.GetCurState()) != nullptr; };
        const auto isWarning = [&] { return dynamic_cast<CMonsterState_Warning*>(root.GetCurState()) != nullptr; };
        Seconds(1.5f);
        EXPECT_EQ(isAtPeace(), manner == StrikesBack);
        EXPECT_EQ(isWarning(), manner == Warns);
        Hit(root, 1);
        EXPECT_FALSE(isAtPeace() || isWarning());
        root.GetMonster()->Release();
    }
}

// Three steps: at the third one trades, at the second she minds, and nobody trades with whom she strikes.
TEST_F(NeighboursTest, HettySkepCountsSteps)
{
    enum { Partrol, QuitFight, Warning, Seek };
    constexpr int HETTY = 40301;
    Enter(STEEPWOOD, STEEPWOOD);
    CActionFactory::ExAction(VALVE_IS_IN, Ines().GetUID());
    auto& hetty = dynamic_cast<CNPCRoot&>(RootOf(HETTY));
    const glm::vec2 counter = hetty.GetObject().Position();
    GoTo(counter + glm::vec2(0, 2.8f));
    Seconds(2);
    EXPECT_EQ(State(hetty), Partrol);
    EXPECT_TRUE(hetty.CanShowOperate());
    GoTo(counter + glm::vec2(0, 2.3f));
    Seconds(2);
    EXPECT_EQ(State(hetty), Warning);
    EXPECT_TRUE(Speaks(hetty));
    GoTo(counter + glm::vec2(0, 1.9f));
    Seconds(0.2f);
    EXPECT_GE(State(hetty), Seek);
    EXPECT_FALSE(hetty.CanShowOperate());
}

// Hit one of those who sit before the mine, and all three come; the others, further in, have a group of their own. Their leader
// sends them, and stays behind as long as all of them stand.
TEST_F(NeighboursTest, BanditsComeTogether)
{
    enum { Partrol, Seek };
    enum { Leader_Follow = 3, Leader_Seek = 4, Leader_Attack = 6 };
    constexpr int NUMBER_NINE = 23, CALM[] = {230211, 230212, 230213}, RED[] = {230214, 230215, 230216},
                  LEADER = 230217;
    CActionFactory::ExAction(LEDGER_IS_READ, Ines().GetUID());
    Enter(NUMBER_NINE, 25);
    GoTo({12, 33});
    Seconds(2);
    for (const int id : CALM)
        EXPECT_EQ(State(RootOf(id)), Partrol);
    Hit(RootOf(CALM[0]), 1);
    for (const int id : CALM)
        EXPECT_NE(State(RootOf(id)), Partrol) << id;
    for (const int id : RED)
        EXPECT_EQ(State(RootOf(id)), Partrol) << id;
    for (const int id : CALM)
        Hit(RootOf(id), 10000);

    auto& leader = dynamic_cast<CNPCRoot&>(RootOf(LEADER));
    GoTo({20.2f, 34.8f});
    Seconds(6);
    EXPECT_TRUE(leader.CanShowOperate()) << "one can talk to him without a fight";
    for (const int id : RED)
        EXPECT_EQ(State(RootOf(id)), Partrol) << id;
    GoTo({27, 34.6f});
    EXPECT_TRUE(WaitUntil([&] { return State(leader) == Leader_Follow; }));
    EXPECT_TRUE(Speaks(leader));
    EXPECT_FALSE(leader.CanShowOperate());
    Hit(RootOf(RED[0]), 10000);
    EXPECT_TRUE(State(leader) == Leader_Seek || State(leader) == Leader_Attack);
}

TEST_F(NeighboursTest, TheHecklerKeepsThePondBetween)
{
    enum { Partrol, Seek, QuitFight };
    constexpr int HECKLER = 40304;
    constexpr glm::vec2 POND{66, 10.2f}, SHORE[] = {{64, 4.9f}, {60.4f, 9}, {61.5f, 14.4f}, {70.8f, 14.2f}};
    Enter(STEEPWOOD, STEEPWOOD);
    CActionFactory::ExAction(VALVE_IS_IN, Ines().GetUID());
    CMonsterRoot& heckler = RootOf(HECKLER);
    const glm::vec2 home = heckler.GetObject().Position();
    for (const glm::vec2 shore : SHORE) {
        GoTo(shore);
        Seconds(7);
        EXPECT_EQ(State(heckler), Seek);
        EXPECT_TRUE(IsHeard("sound_person_man_jeer.mp3"));
        EXPECT_LT(glm::dot(glm::normalize(heckler.GetObject().Position() - POND), glm::normalize(shore - POND)), -0.8f);
    }
    EXPECT_EQ(HPOf(Ines()), Ines().GetPart<CFightPart>()->GetMaxHP());

    for (const glm::vec2 away : {glm::vec2(47, 14), glm::vec2(74, 20)}) {
        GoTo(SHORE[0]);
        ASSERT_TRUE(WaitUntil([&] { return State(heckler) == Seek; }));
        Hit(heckler, 50);
        GoTo(away); // she has had enough of him
        EXPECT_TRUE(WaitUntil([&] { return State(heckler) == QuitFight; }));
        Seconds(10);
        EXPECT_EQ(State(heckler), Partrol);
        EXPECT_LT(Between(heckler, home), 0.5f);
        EXPECT_EQ(heckler.GetHPPercent(), 100);
    }
}

TEST_F(NeighboursTest, WhoeverShootsIsHeard)
{
    constexpr const char *BANG = "sound_weapon_xiandanqiang.mp3", *CRACK = "sound_weapon_shouqiang.mp3",
                         *TWANG = "sound_weapon_nu.mp3";
    constexpr std::tuple<const char*, int, const char*> WHO[] = {
        {"Liehu", 40302, BANG},     {"KuanggongNPC", 230301, CRACK}, {"Lieren", 40303, TWANG},
        {"Yumin", 600301, TWANG},   {"Cunminnv", 680315, TWANG},     {"Cunminnan_Shitou", 680316, TWANG},
        {"Cunzhang", 680312, BANG},
    };
    for (const auto& [who, id, sound] : WHO) {
        SCOPED_TRACE(who);
        CMonsterRoot& hushed = Put("monster_Sangshi1", HUSHED, {16, 9});
        CMonsterRoot& root = Put("monster_" + std::string(who), id, {14, 9});
        root.GetFightPart()->Hit({.uAttackerUID = hushed.GetUID(), .nAttackValue = HPOf(*root.GetMonster()) / 3});
        EXPECT_TRUE(WaitUntil([&] { return IsHeard(sound); }));
        hushed.GetMonster()->Release();
        root.GetMonster()->Release();
        engine::Mixer::Get().ForgetPlayed();
    }
}

TEST_F(NeighboursTest, MurmurOnPatrolWarnAndShout)
{
    constexpr int MINER = 350101;
    CMonsterRoot& miner = Put("monster_KuanggongZombie", MINER, {17, 9});
    const sMonsterConfig& config = miner.GetMonster()->GetConfig();
    const auto says = [&](const std::vector<int32_t>& listText) {
        const auto& bubble = miner.GetMonster()->GetHeadTalk()->GetObject();
        const auto isSaid = [&](int32_t id) { return TextOf(id) == bubble.GetBelow<engine::Text>()->GetText(); };
        return Endure(50, [&] { return Speaks(miner) && std::ranges::any_of(listText, isSaid); });
    };
    GoTo({11, 9});
    EXPECT_TRUE(Endure(16, [&] { return Speaks(miner); })) << "nobody has to wait for it";
    Hit(miner, 1); // which cuts it off
    EXPECT_TRUE(says(config.listTalk_Warning));
    EXPECT_TRUE(says(config.listTalk_Attack));
}

TEST_F(NeighboursTest, WhoWarnedSomebodyThatFellGoesBackToHisPlace)
{
    enum { Partrol, QuitFight, Warning };
    constexpr glm::vec2 PLACE{15.5f, 9};
    CMonsterRoot& barker = Put("monster_TuFeiNear", HUSHED, PLACE);
    GoTo({12, 9});
    ASSERT_TRUE(WaitUntil([&] { return State(barker) == Warning; }));
    Ines().GetPart<CFightPart>()->ReduceHP(10000);
    Fire<eMSG::Game_Fight_Resume>(); // somebody else goes on
    EXPECT_TRUE(WaitUntil([&] { return State(barker) == Partrol; }));
    EXPECT_LT(Between(barker, PLACE), 0.5f);
}

TEST_F(NeighboursTest, PassengersHelpThoseWhoKeepWatchWithThem)
{
    constexpr int THE_1204 = 68, STUMP = 27, HUSHED_MINER = 680102, MAN = 680317, COOK = 680318, MAJOR_PIKE = 680312;
    enum { Partrol, Talk, Warning, Seek, Attack };
    Enter(THE_1204, STUMP);
    GoTo({22, 8});
    const auto isFighting = [](int who) { return State(RootOf(who)) == Seek || State(RootOf(who)) == Attack; };
    ASSERT_TRUE(WaitUntil([] { return State(RootOf(MAN)) == Talk; }));
    RootOf(MAN).GetFightPart()->Hit({.uAttackerUID = RootOf(HUSHED_MINER).GetUID(), .nAttackValue = 1});
    EXPECT_TRUE(isFighting(MAN));
    EXPECT_TRUE(isFighting(COOK));
    EXPECT_FALSE(isFighting(MAJOR_PIKE)) << "he has a watch of his own";
    EXPECT_TRUE(Endure(20, [] { return RootOf(HUSHED_MINER).GetFightPart()->IsDead(); }));
}

TEST_F(NeighboursTest, WhoIsNearStillHelpsAfterOneOfThemHasFallen)
{
    constexpr int THE_1204 = 68, STUMP = 27, MRS_TENCH = 680315, HELPER = 680319, STRUCK = 680320;
    enum { Partrol, Talk, Warning, Seek, Attack };
    Enter(THE_1204, STUMP);
    GoTo({38, 15});
    RootOf(MRS_TENCH).GetFightPart()->ReduceHP(10000);
    CMonsterRoot& hushed = Put("monster_Sangshi1", HUSHED, RootOf(STRUCK).GetObject().Position() + glm::vec2(1, 0));
    RootOf(STRUCK).GetFightPart()->Hit({.uAttackerUID = hushed.GetUID(), .nAttackValue = 1});
    Seconds(0.5f);
    EXPECT_EQ(RootOf(HELPER).GetFightPart()->GetCurTarget(), hushed.GetUID());
    EXPECT_TRUE(State(RootOf(HELPER)) == Seek || State(RootOf(HELPER)) == Attack);
}

TEST_F(NeighboursTest, WhoGivesHimselfUpBegsUntilOneLeaves)
{
    enum { Partrol, Talk, Defense, Dead };
    constexpr int TOBY = 2030301;
    auto& toby = dynamic_cast<CNPCRoot&>(Put("monster_Zhanghan", TOBY, {14, 9}));
    GoTo({14, 7.5f});
    toby.OnClickOperate();
    Frames();
    EXPECT_EQ(State(toby), Talk);
    Hit(toby, 1);
    EXPECT_EQ(State(toby), Defense);
    Seconds(4.5f);
    EXPECT_FALSE(Speaks(toby));
    Seconds(1);
    EXPECT_TRUE(Speaks(toby)) << "every five seconds";
    EXPECT_EQ(State(toby), Defense);
    EXPECT_EQ(HPOf(Ines()), Ines().GetPart<CFightPart>()->GetMaxHP());

    GoTo({5.5f, 9});
    EXPECT_TRUE(WaitUntil([&] { return State(toby) == Partrol; }));
    EXPECT_FALSE(toby.GetFightPart()->HasTarget());
    Hit(toby, 10000);
    EXPECT_EQ(State(toby), Dead);
}

TEST_F(NeighboursTest, WhoHasComeIsThereAfterALoadAndWhoHasGoneIsnt)
{
    constexpr int COME[] = {40301, 40302, 40303, 50301, 50302, 230301, 230211, 230214, 230217}, HECKLER = 40304;
    const auto lives = [](int id) { return !CMonster::Find(id)->IsDead(); };
    EXPECT_TRUE(std::ranges::none_of(COME, lives));
    CActionFactory::ExAction(VALVE_IS_IN, Ines().GetUID());
    EXPECT_TRUE(lives(HECKLER));
    CActionFactory::ExAction(LEDGER_IS_READ, Ines().GetUID());
    SaveAndLoad();
    EXPECT_TRUE(std::ranges::all_of(COME, lives));
    EXPECT_FALSE(lives(HECKLER));
}

// He is there only when the servers want to know, and however one parts from him, once is enough.
TEST_F(NeighboursTest, MrQuistAsksOnce)
{
    enum { Partrol, Talk, Flee, Dead };
    constexpr int HOME = 1, QUIST = 10301;
    constexpr uint8_t ALLOW_COMMENT = 2;
    constexpr auto DIALOG = CUIDefine::UI_Common_Dialog;
    const auto isThere = [] { return CMonster::Find(QUIST)->GetMonsterRoot() && !CMonster::Find(QUIST)->IsDead(); };
    const auto ask = [&] {
        GoTo({27.5f, 9.6f});
        auto& quist = dynamic_cast<CNPCRoot&>(RootOf(QUIST));
        EXPECT_TRUE(WaitUntil([&] { return State(quist) == Talk; }));
        EXPECT_TRUE(quist.CanShowOperate());
        quist.OnClickOperate();
        EXPECT_TRUE(CUIMgr::GetInstance().GetWnd(DIALOG)->IsVisable());
        Seconds(1);
        return engine::Ref<CNPCRoot>(&quist);
    };
    CActionFactory::ExAction(VALVE_IS_IN, Ines().GetUID());
    Enter(HOME, STEEPWOOD);
    EXPECT_FALSE(isThere());

    CAccountUtil::SetSwitchState(ALLOW_COMMENT, true);
    SaveAndLoad();
    ASSERT_TRUE(isThere()) << "who has come is there after a load";
    const auto pAgain = ask();
    Enter(STEEPWOOD, HOME); // while he waits for an answer
    EXPECT_FALSE(pAgain);
    CUIMgr::GetInstance().HideWnd(DIALOG);
    Frames();
    Enter(HOME, STEEPWOOD);
    EXPECT_FALSE(isThere());

    CActionFactory::ExAction(VALVE_IS_IN, Ines().GetUID());
    ASSERT_TRUE(isThere());
    const auto pQuist = ask();
    CUIMgr::GetInstance().HideWnd(DIALOG); // in the middle of a question
    EXPECT_EQ(State(*pQuist), Flee);
    EXPECT_FALSE(pQuist->CanShowOperate());
    Fire<eMSG::Game_Fight_Pause>(); // one looks at the map
    Seconds(1);
    Fire<eMSG::Game_Fight_Resume>();
    EXPECT_TRUE(isThere()) << "he hasn't gone yet";
    CGameWorld::Active()->Save({});
    Seconds(20);
    EXPECT_EQ(State(*pQuist), Dead);
    EXPECT_FALSE(isThere());
    Load();
    EXPECT_FALSE(isThere()) << "and who was leaving stays away";
    CAccountUtil::SetSwitchState(ALLOW_COMMENT, false);
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

} // namespace
