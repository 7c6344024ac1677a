#include "combat/buff_part.h"
#include "combat/monster_shell.h"
#include "creatures/brood.h"
#include "engine/audio/mixer.h"
#include "support/creature_test.h"

namespace {

// Who lets others out, in the open and with their own rows: those say who helps whom.
class BroodTest : public CreatureTest {
protected:
    static constexpr int HIVE = 40211, NEST = 240201, CLOCK = 240208, EGG = 240206, MOTHER = 240202, BIG_ONE = 240210;
    static constexpr glm::vec2 HERE{14, 9}, BESIDE{13.1f, 9}, FAR{40, 42};

    // All that came out of somebody and live.
    static std::vector<CMonsterRoot*> Young()
    {
        std::vector<CMonsterRoot*> listYoung;
        for (CMonster* pMonster : CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>()) {
            const int nID = pMonster->GetConfigID();
            if ((nID == 40401 || nID == 240401 || nID == 240402) && !pMonster->IsDead())
                listYoung.push_back(static_cast<CMonsterRoot*>(pMonster->GetMonsterRoot()));
        }
        return listYoung;
    }
};

TEST_F(BroodTest, AHiveLetsOutTwoAtATimeAndNeverMoreThanFour)
{
    CMonsterRoot& hive = Put("monster_Fengchao", HIVE, HERE);
    Seconds(8);
    EXPECT_EQ(Young().size(), 0) << "nobody is there";
    Hit(hive, 1);
    Frames(3);
    EXPECT_EQ(Young().size(), 2) << "the first come at once";
    Endure(7.5f);
    EXPECT_EQ(Young().size(), 4);
    for (CMonsterRoot* pBee : Young())
        EXPECT_LT(Between(*pBee, HERE), 13) << "its home is the hive";
    Endure(8);
    ASSERT_EQ(Young().size(), 4);
    Hit(*Young().front(), 100);
    Endure(7.5f);
    EXPECT_EQ(Young().size(), 4);
    EXPECT_EQ(hive.GetObject().Position(), HERE) << "they can't push it";

    hive.GetFightPart()->ReduceHP(1000);
    Hit(*Young().front(), 100);
    Endure(8);
    EXPECT_EQ(Young().size(), 3);
}

TEST_F(BroodTest, ASpiderNestMissesNoneAndAddsOneForEachBlow)
{
    CMonsterRoot& nest = Put("monster_ZhiZhuChao", NEST, HERE);
    EXPECT_EQ(Young().size(), 4);
    nest.Sleep();
    Hit(*Young().front(), 100);
    nest.WakeUp();
    EXPECT_EQ(Young().size(), 4);
    GoTo(BESIDE);
    ASSERT_TRUE(WaitUntil([&] { return nest.GetCurState()->GetStateID() == CBroodRoot::Attack; }));
    Hit(*Young().front(), 100);
    Hit(*Young().front(), 100);
    Fire<eMSG::Game_Fight_Pause>();
    Fire<eMSG::Game_Fight_Resume>();
    EXPECT_EQ(Young().size(), 4) << "after a pause, too";
    Frames();
    EXPECT_TRUE(std::ranges::all_of(Young(), &CMonsterRoot::IsActive));
    Hit(*Young().front(), 100);
    EXPECT_TRUE(Endure(30, [this] {
        GoTo(BESIDE); // however often they push her away
        return Young().size() == 4;
    }));
    for (int i = 0; i < 3; ++i)
        Hit(nest, 1);
    EXPECT_EQ(Young().size(), 7);
    nest.Sleep();
    nest.GetFightPart()->RemoveCurTarget();
    nest.WakeUp();
    EXPECT_TRUE(WaitUntil([&] { return nest.GetCurState()->GetStateID() == CBroodRoot::Partrol; }))
        << "it looks out again";
    for (const CMonsterRoot* pSpider : Young())
        EXPECT_EQ(pSpider->GetFightPart()->GetBelongGroup(), nest.GetMonster()->GetConfig().nBelongGroup);
    Hit(nest, 1000);
    Hit(nest, 1000);
    EXPECT_EQ(Young().size(), 8) << "the last blow, too; a dead one lets nobody out";

    CGameWorld::Active()->GoToScene(5, 5);
    EXPECT_EQ(EntitySystem().FindFirst<CMonster>(CEntitySystem::Monster, 240401)->GetTransform(), nullptr);
    CGameWorld::Active()->GoToScene(FIELD, 0);
    EXPECT_EQ(Young().size(), 0) << "they went with the place";
}

// By kind: whether it sleeps while nobody is near, and how many are out when somebody comes after half a minute.
TEST_F(BroodTest, OnlyTheClockThatHasNoPatrolGoesOnAlone)
{
    const auto look = [this](std::string_view szTemplate, bool bSleeps, size_t nOut) {
        SCOPED_TRACE(szTemplate);
        GoTo(FAR);
        const CMonsterRoot& nest = Put(szTemplate, CLOCK, HERE);
        Seconds(30);
        EXPECT_EQ(nest.IsActive(), !bSleeps);
        EXPECT_EQ(nest.GetWorldRoot()->IsActive(), !bSleeps);
        EXPECT_EQ(Young().size(), nOut);
        GoTo({4, 8});
        EXPECT_TRUE(nest.IsActive());
        nest.GetMonster()->Release();
        for (const CMonsterRoot* pSpider : Young())
            pSpider->GetMonster()->Release();
    };
    look("monster_Zhizhuchao_Time", true, 0);
    look("monster_Zhizhuchao_Time_NoGrid", false, 3);
}

TEST_F(BroodTest, ADeadNestStaysAwayWhileASceneHoldsEverybody)
{
    CMonsterRoot& nest = Put("monster_Fengchao", HIVE, HERE);
    nest.GetMonster()->RecordAliveStateID(eMonsterAliveState::Dead);
    nest.ActiveByAliveState();
    nest.Pause(CMonsterRoot::eHold::Plot);
    GoTo(FAR);
    GoTo({4, 8});
    EXPECT_FALSE(nest.GetWorldRoot()->IsActive());
}

TEST_F(BroodTest, AnEggOpensInItsTimeUnlessItIsBroken)
{
    const auto hatched = [this](std::string_view szTemplate, glm::vec2 v2Player, float fSeconds, bool bBreak = false) {
        GoTo(v2Player);
        const engine::Ref<CMonster> pEgg = Put(szTemplate, EGG, HERE).GetMonster();
        Seconds(fSeconds);
        if (bBreak)
            pEgg->GetPart<CFightPart>()->ReduceHP(1000);
        Endure(5);
        EXPECT_EQ(!pEgg, !Young().empty() || bBreak) << "nothing is left of it";
        const size_t nOut = Young().size();
        for (const CMonsterRoot* pSpider : Young())
            pSpider->GetMonster()->Release();
        if (pEgg)
            pEgg->Release();
        return nOut;
    };
    EXPECT_EQ(hatched("monster_Zhizhuluan", FAR, 14), 0);
    EXPECT_EQ(hatched("monster_Zhizhuluan", FAR, 19.5f), 2);
    EXPECT_EQ(hatched("monster_Zhizhuluan", FAR, 19.5f, true), 0);
    EXPECT_EQ(hatched("monster_Zhizhuluan_Kaojin", HERE - glm::vec2(2.2f, 0), 20), 0) << "it hasn't seen her";
    EXPECT_EQ(hatched("monster_Zhizhuluan_Kaojin", HERE - glm::vec2(1.7f, 0), 1), 2);
    EXPECT_EQ(hatched("monster_Zhizhuluan_Kaojin", HERE - glm::vec2(1.7f, 0), 1, true), 0);
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(BroodTest, ANewbornIsAtHomeWhereItWasBorn)
{
    CMonsterRoot& mother = Put("monster_Muzhizhu", MOTHER, HERE);
    GoTo(BESIDE);
    for (int i = 0; i < 60 && Young().empty(); ++i)
        Endure(0.5f);
    ASSERT_EQ(Young().size(), 1);
    const glm::vec2 v2Born = Young().front()->GetObject().Position();
    mother.GetMonster()->Release();
    GoTo(FAR);
    Seconds(15);
    EXPECT_LT(Between(*Young().front(), v2Born), 1.5f) << "it came back";
}

TEST_F(BroodTest, TheBigOnesNetComesBeforeHerCall)
{
    enum { Seek = 2, Leap, Net, Call };
    CMonsterRoot& spider = Put("monster_BossSpider", BIG_ONE, HERE);
    const auto isIn = [&](int nState) {
        return [&spider, nState] { return spider.GetCurState() && spider.GetCurState()->GetStateID() == nState; };
    };
    GoTo(BESIDE);
    ASSERT_TRUE(Endure(5, isIn(Leap)) && Endure(10, isIn(Seek)));
    EXPECT_GT(Between(spider, Ines().GetPlayerPos()), 0.3f) << "she doesn't stay on top of her";
    spider.Sleep();
    Seconds(20);
    spider.WakeUp(); // both are due
    std::vector<int> listAct;
    for (int i = 0; i < 1500; ++i) {
        Ines().GetPart<CFightPart>()->FillHP();
        const int nState = spider.GetCurState()->GetStateID();
        if ((nState == Net || nState == Call) && (listAct.empty() || listAct.back() != nState))
            listAct.push_back(nState);
        if (listAct.size() == 2)
            break;
        Frames();
    }
    EXPECT_EQ(listAct, (std::vector<int>{Net, Call}));
    EXPECT_EQ(std::ranges::count(engine::Mixer::Get().Played(), "sound_monster_spidermother_call.mp3",
                                 &engine::PlayedSound::sound),
              1);
    EXPECT_TRUE(CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot()->GetBelow<CFlyObj_BossSpiderShell>());
    Endure(4);
    EXPECT_GE(Young().size(), 2);
}

// By species: in which state somebody finds it who stands so far away for three seconds, and after a blow.
TEST_F(BroodTest, SomeInsectsWaitSomeWarnAndSomeDont)
{
    enum { Partrol = 1, Warning = 2 };
    const auto look = [this](std::string_view szTemplate, float fDist, bool bMinds, bool bWarns) {
        SCOPED_TRACE(szTemplate);
        GoTo({4, 8});
        CMonsterRoot& insect = Put(szTemplate, 50207, HERE);
        Seconds(4); // it scatters, and comes back
        GoTo(HERE - glm::vec2(fDist, 0));
        Seconds(2);
        EXPECT_EQ(insect.GetCurState()->GetStateID() != Partrol, bMinds);
        EXPECT_EQ(insect.GetCurState()->GetStateID() == Warning, bWarns);
        Hit(insect, 1);
        EXPECT_GT(insect.GetCurState()->GetStateID(), Partrol);
        insect.GetMonster()->Release();
    };
    look("monster_Mafeng", 2, false, false);
    look("monster_Mifeng", 2, false, false);
    look("monster_Sharenfeng", 2, false, false);
    look("monster_Mafeng_Zhudong", 3.5f, true, false);
    look("monster_Sharenfeng_Zhudong", 3.5f, true, false);
    look("monster_Mifeng_Zhudong", 3.1f, true, true);
    look("monster_SmallSpider", 6, true, false);
}

} // namespace
