#include "combat/buff_part.h"
#include "combat/monster_shell.h"
#include "sceneobj/scene_obj.h"
#include "support/creature_test.h"

namespace {

constexpr int CRIER = 250100, ARCHER = 900100, CRAKE = 2034000;

class CallTest : public CreatureTest {
protected:
    static std::vector<CMonster*> Called(const std::vector<int>& listConfigID)
    {
        std::vector<CMonster*> listFound;
        for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Monster)) {
            auto* pMonster = static_cast<CMonster*>(pEntity);
            if (std::ranges::count(listConfigID, pMonster->GetConfigID()) > 0 && pMonster->GetTransform() &&
                !pMonster->IsDead())
                listFound.push_back(pMonster);
        }
        return listFound;
    }
};

TEST_F(CallTest, WhoIsCalledComesAndFightsWhomHisCallerFights)
{
    const std::vector<int> BEATERS{900104, 900105};
    enum { CALL = 2, FOLLOW = 3 };
    CMonsterRoot& archer = Put("monster_GongjianBoss", ARCHER, {14, 9});
    GoTo({10.5f, 9});
    const auto call = [&] {
        archer.SetCurState(FOLLOW);
        archer.SetCurState(CALL);
    };
    archer.GetFightPart()->SetCurTarget(Ines().GetUID());
    call();
    ASSERT_EQ(Called(BEATERS).size(), 2);
    for (const CMonster* pBeater : Called(BEATERS)) {
        EXPECT_EQ(pBeater->GetPart<CFightPart>()->GetCurTarget(), Ines().GetUID());
        EXPECT_NEAR(glm::distance(pBeater->GetTransform()->Position(), archer.GetObject().Position()), 0.5f, 0.1f);
        EXPECT_FALSE(pBeater->CanSaveToDB());
    }
    archer.Pause(CMonsterRoot::eHold::Plot);
    archer.Resume(CMonsterRoot::eHold::Plot);
    EXPECT_EQ(Called(BEATERS).size(), 2) << "that was still the same shout";
    call();
    EXPECT_EQ(Called(BEATERS).size(), 4);

    CMonsterRoot& crake = Put("monster_Jiatelin", CRAKE, {14, 6});
    crake.SetCurState(4);
    EXPECT_EQ(crake.GetCurState()->GetStateID(), 4);
    EXPECT_TRUE(Called({2030401, 2030402}).empty()) << "his bidders sit in another place";
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(CallTest, TheArcherCallsWhenSheIsHurtAndLaysSnares)
{
    const std::vector<int> BEATERS{900104, 900105};
    constexpr int HELD_FAST = 62;
    CMonsterRoot& archer = Put("monster_GongjianBoss", ARCHER, {14, 9});
    GoTo({10.5f, 9});
    const auto findSnare = [&] {
        return archer.GetMonster()->GetScene()->GetSceneGameObjRoot()->GetBelow<CFlyObj_GongjianBossShell>();
    };
    ASSERT_TRUE(Endure(25, [&] { return findSnare() != nullptr; }));
    GoTo(findSnare()->GetObject().Position());
    EXPECT_TRUE(Endure(1, [&] { return Ines().GetPart<CBuffPart>()->GetBuff(HELD_FAST) != nullptr; }));
    GoTo({10.5f, 9});
    EXPECT_FALSE(Endure(25, [&] { return !Called(BEATERS).empty(); })) << "she is well";
    archer.GetFightPart()->ReduceHP(400);
    EXPECT_TRUE(Endure(20, [&] { return Called(BEATERS).size() == 2; }));
}

// Who runs past her is rid of her at the hut, and the place has noticed.
TEST_F(CallTest, TheArcherKeepsToHerGround)
{
    constexpr int HANDLE = 90, LANDING = 60, PAST_HER = 900022;
    constexpr float RUN = 4.0f / 60, DOOR = 41.5f;
    constexpr glm::vec2 TO_REED[] = {{55, 26},    {59.5f, 28}, {60, 35},   {58, 39.5f},
                                     {52, 40.5f}, {52.2f, 44}, {53.7f, 48}};
    CGameWorld::Active()->GoToScene(HANDLE, LANDING);
    auto& archer = dynamic_cast<CMonsterRoot&>(*CMonster::Find(ARCHER)->GetMonsterRoot());
    glm::vec2 pos{50, 27};
    GoTo(pos);
    ASSERT_TRUE(Endure(5, [&] { return archer.GetFightPart()->HasTarget(); }));
    Endure(4); // she has shot
    float fFarthest = 0;
    const auto follow = [&] { fFarthest = std::max(fFarthest, archer.GetObject().Position().y); };
    for (const glm::vec2 corner : TO_REED) {
        for (; glm::distance(pos, corner) > RUN; follow()) {
            pos += glm::normalize(corner - pos) * RUN;
            Ines().GetPart<CFightPart>()->FillHP();
            GoTo(pos);
        }
    }
    EXPECT_TRUE(CSceneObj::Find(PAST_HER)->IsAtEnd());
    EXPECT_TRUE(Endure(20, [&] {
        follow();
        return !archer.GetFightPart()->HasTarget();
    }));
    EXPECT_LT(fFarthest, DOOR);
}

TEST_F(CallTest, TheCrierTouchesNobodyAndRingsUntilHeIsFarFromHome)
{
    const std::vector<int> NEIGHBOURS{250401, 250402};
    constexpr glm::vec2 HOME{14, 9};
    CMonsterRoot& crier = Put("monster_Jianjiaozhe", CRIER, HOME);
    const auto silence = [&] {
        for (const CMonster* pCalled : Called(NEIGHBOURS))
            pCalled->GetPart<CFightPart>()->ReduceHP(10000);
    };
    GoTo({11, 9});
    const int nHP = HPOf(Ines());
    int nHeard = 0;
    for (float fTime = 0; fTime < 36; fTime += 0.5f) {
        Seconds(0.5f);
        nHeard += int(Called(NEIGHBOURS).size());
        silence();
    }
    EXPECT_EQ(nHeard, 6) << "at once, and every fifteen seconds";
    EXPECT_EQ(HPOf(Ines()), nHP);

    Hit(crier, 50);
    GoTo({4, 40});
    float fFarthest = 0;
    EXPECT_TRUE(Endure(60, [&] {
        silence();
        fFarthest = std::max(fFarthest, Between(crier, HOME));
        return crier.GetHPPercent() == 100;
    })) << "he is home again";
    EXPECT_GT(fFarthest, 19);
    EXPECT_LT(Between(crier, HOME), 3);
    Seconds(20);
    EXPECT_TRUE(Called(NEIGHBOURS).empty());
}

TEST_F(CallTest, TheCrierGivesUpWhomHeNeitherSeesNorHears)
{
    enum { PARTROL, FIRST_CALL, CALL, FOLLOW };
    const std::vector<int> NEIGHBOURS{250401, 250402};
    CMonsterRoot& crier = Put("monster_Jianjiaozhe", CRIER, {14, 9});
    GoTo({11, 9});
    ASSERT_TRUE(WaitUntil([&] { return State(crier) == FOLLOW; }));
    Make("<template name='yard'><o><o pos='8 9'><Box size='1 40'/></o><o pos='18 9'><Box size='1 "
         "40'/></o></o></template>");
    GoTo({2, 9});
    EXPECT_TRUE(Endure(40, [&] { return State(crier) == PARTROL; }));
    const size_t nCalled = Called(NEIGHBOURS).size();
    Endure(20);
    EXPECT_EQ(Called(NEIGHBOURS).size(), nCalled);
}

TEST_F(CallTest, CrakeHitsWhoStaysInHisStripAndLosesHisTemper)
{
    enum { FOLLOW = 1, SEEK_CRAZY = 3, CRAZY = 5, FURY = 8 };
    CMonsterRoot& crake = Put("monster_Jiatelin", CRAKE, {14, 9});
    GoTo({11, 9});
    const int nHP = HPOf(Ines());
    ASSERT_TRUE(WaitUntil([&] { return HPOf(Ines()) < nHP; }));
    const int nOnce = nHP - HPOf(Ines());
    Seconds(0.25f);
    EXPECT_EQ(nHP - HPOf(Ines()), 2 * nOnce) << "again and again";
    GoTo({11, 10.5f});
    Seconds(0.7f);
    EXPECT_EQ(nHP - HPOf(Ines()), 2 * nOnce) << "she stepped aside, and the barrel doesn't follow";

    crake.GetFightPart()->ReduceHP(crake.GetFightPart()->GetMaxHP() * 3 / 4);
    ASSERT_TRUE(Endure(15, [&] { return crake.GetCurState()->GetStateID() == CRAZY; }));
    ASSERT_TRUE(Endure(10, [&] { return crake.GetCurState()->GetStateID() == FURY; }));
    EXPECT_FALSE(Endure(10, [&] { return crake.GetCurState()->GetStateID() == FOLLOW; })) << "there is no way back";
}

} // namespace
