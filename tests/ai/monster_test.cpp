#include "ai/dead_state.h"
#include "ai/machine.h"
#include "ai/partrol_state.h"
#include "ai/seek_state.h"
#include "ai/transitions.h"
#include "ai/warning_state.h"
#include "core/ui/ui_mgr.h"
#include "data/action_config.h"
#include "engine/object/register.h"
#include "engine/object/template.h"
#include "parts/clock_part.h"
#include "parts/pack_part.h"
#include "support/field.h"
#include "support/played_test.h"
#include "support/tables.h"

#include <glm/geometric.hpp>

namespace {

// A neighbour who can do all but strike.
class CMonsterRoot_OfTest : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .To<CTransition_Event_OnHit>(Seek)
            .To<CTransition_RealTime_DistToTargetLOS>(Seek, 0.5f, ToWorld(tuning.Dist_nEnterSeek), eCompareType::Less);
        machine.AddState<CMonsterState_Seek>(Seek, Attack)
            .To<CTransition_RealTime_DistToLastPartrolPos>(QuitFight, 0.5f, ToWorld(tuning.Dist_nEnterQuitFight),
                                                           eCompareType::Greater);
        machine.AddState<CMonsterState_Standby>(Attack, Seek);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};
const engine::Registered<CMonsterRoot_OfTest> s_root;

constexpr sBehaviorTuning OF_TEST{
    .Dist_FindTarget = 400, .Dist_nEnterSeek = 400, .Seek_nStopDistance = 60, .Dist_nEnterQuitFight = 800};
class CMonsterBehaviorData_OfTest : public CBehaviorDataOf<OF_TEST> {};
const engine::Registered<CMonsterBehaviorData_OfTest> s_data;

constexpr std::string_view NEIGHBOUR = R"(
<template name="neighbour_of_test">
 <o>
  <o name="Root"><Body/><Circle radius="0.4" trigger="yes"/><Circle radius="0.3"/><Agent/><WayfenAgent/>
   <CMonsterRoot_OfTest/><CMonsterBehaviorData_OfTest/><CMonsterAnimation/>
   <use t="person" who="hushed"><Animator controller="Sangshi1"/><CAnimationEvent/></use>
  </o>
 </o>
</template>)";

// In the field, with Ines far enough away to be left in peace.
class MonsterTest : public PlayedTest, protected Field {
protected:
    MonsterTest() : PlayedTest({std::string(NEIGHBOUR)})
    {
        GoToField();
        GoTo({4, 8});
        sEntityMonsterBuild build(HUSHED);
        build.bSaveToDB = false;
        build.pScene = CGameWorld::Active()->GetCurScene();
        monster = CMonster::create(build);
        monster->Active();
        Stand({14, 9});
    }
    void Stand(glm::vec2 v2Pos)
    {
        const auto pTemplate = engine::FindAsset<engine::Template>("neighbour_of_test");
        engine::Object& worldRoot = pTemplate->Instantiate(monster->GetScene()->GetSceneGameObjRoot());
        worldRoot.SetPosition(v2Pos);
        root = worldRoot.GetBelow<CMonsterRoot>();
        monster->BindGameObj(&worldRoot);
        monster->BindMonsterRoot(root.Get());
        root->AttachEntity(monster.Get());
        root->GetObject().GetBelow<CMonsterBehaviorData>()->partrol = {
            .eType = ePartrolType::Area, .v2AreaCenter = v2Pos, .nAreaRadius = 150, .v2QuitFightPos = v2Pos};
        root->Create();
        Frames();
    }
    void GoTo(glm::vec2 v2Pos)
    {
        Ines().SetPlayerPos(v2Pos, true);
        Frames();
    }
    void WaitFor(int nState)
    {
        for (int i = 0; i < 600 && State() != nState; ++i)
            Frames();
        EXPECT_EQ(State(), nState);
    }
    int State() const { return root->GetCurState() ? root->GetCurState()->GetStateID() : -1; }
    glm::vec2 Position() const { return root->GetObject().Position(); }
    float ToInes() const { return glm::distance(Position(), Ines().GetPlayerPos()); }
    void Hit(int nDamage)
    {
        sFightData blow;
        blow.uAttackerUID = Ines().GetUID();
        blow.nAttackValue = nDamage;
        blow.v2AttackDir = {1, 0};
        monster->GetPart<CFightPart>()->Hit(blow);
    }

    engine::Ref<CMonster> monster;
    engine::Ref<CMonsterRoot> root;
    using R = CMonsterRoot_OfTest;
};

TEST_F(MonsterTest, PatrolsNoticesHuntsAndGivesUp)
{
    const glm::vec2 v2Home = Position();
    float fFarthest = 0;
    for (int i = 0; i < 600; ++i) {
        Frames();
        fFarthest = std::max(fFarthest, glm::distance(Position(), v2Home));
    }
    EXPECT_EQ(State(), R::Partrol);
    EXPECT_GT(fFarthest, 0.5f) << "it walks about";
    EXPECT_LT(fFarthest, 2.2f) << "in its circle";

    GoTo(v2Home - glm::vec2(4, 0));
    WaitFor(R::Seek);
    WaitFor(R::Attack);
    EXPECT_LT(ToInes(), 1);
    EXPECT_TRUE(std::ranges::count(Ines().GetPart<CFightPart>()->GetObserverList(), monster->GetUID())) << "she knows";

    monster->GetPart<CFightPart>()->ReduceHP(10);
    GoTo({40, 20});
    root->GetCurState()->GoToExitState();
    WaitFor(R::QuitFight);
    Hit(1);
    Seconds(20);
    EXPECT_EQ(State(), R::Partrol) << "too far from home";
    EXPECT_LT(glm::distance(Position(), v2Home), 2.2f);
    EXPECT_EQ(monster->GetPart<CFightPart>()->GetCurHP(), monster->GetConfig().nHP);
    EXPECT_FALSE(monster->GetPart<CFightPart>()->HasTarget());
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(MonsterTest, AStateThatWasRemovedIsLeftAndNotEnteredAgain)
{
    Hit(10);
    root->RemoveState(R::Seek);
    Seconds(0.5f);
    EXPECT_EQ(State(), R::Seek) << "nobody took it out of there";
    root->GetCurState()->GoToExitState();
    EXPECT_EQ(State(), R::Attack);
    root->GetCurState()->GoToExitState();
    EXPECT_EQ(State(), R::Attack);
    root->AddState(R::Seek, R::Attack, std::make_unique<CMonsterState_Seek>());
    root->GetCurState()->GoToExitState();
    EXPECT_EQ(State(), R::Seek) << "another one has its place";
}

TEST_F(MonsterTest, DiesIsSearchedAndComesBack)
{
    Hit(10);
    EXPECT_EQ(State(), R::Seek) << "it knows who did it, however far she is";
    Seconds(0.5f);
    Hit(1000);
    EXPECT_EQ(State(), R::Dead);
    EXPECT_EQ(monster->GetCurAliveStateEnum(), eMonsterAliveState::DeadBody);
    Hit(1000);
    Seconds(5);
    EXPECT_TRUE(root->GetWorldRoot()->IsActive()) << "there is something on it";
    EXPECT_TRUE(root->CanOperatePickUp());

    monster->TriggerCurAliveState(&Ines());
    monster->GetPart<IDropPack>()->DeleteDrop();
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Collect_Undrop);
    EXPECT_EQ(monster->GetCurAliveStateEnum(), eMonsterAliveState::Dead);
    Seconds(3);
    EXPECT_FALSE(root->GetWorldRoot()->IsActive());

    auto* clock = Director().GetPart<CClockPart>();
    clock->AddTime(CGameTime(CGameTime::DAY - CGameTime::HOUR));
    EXPECT_TRUE(monster->IsDead());
    clock->AddTime(CGameTime(CGameTime::HOUR));
    EXPECT_FALSE(monster->IsDead());
    Seconds(1);
    EXPECT_TRUE(root->GetWorldRoot()->IsActive());
    EXPECT_EQ(State(), R::Partrol);
    EXPECT_EQ(monster->GetPart<CFightPart>()->GetCurHP(), monster->GetConfig().nHP);
}

TEST_F(MonsterTest, ADeathActsOnceWhoeverWasTheCause)
{
    constexpr int WHO_BEGINS_A_SCENE = 3400, TICKET = 7310;
    SetTable<CActionConfigLoader>("GroupId,Type,Param_1,Param_2,Param_3", fmt::format("1017,20,1,{},1", TICKET));
    auto* pPack = Director().GetPart<CPackPart_Director>();
    const int nBefore = pPack->GetMaterielNum(ePackType::BagAndWarehouse, TICKET);

    sEntityMonsterBuild build(WHO_BEGINS_A_SCENE);
    build.bSaveToDB = false;
    build.pScene = CGameWorld::Active()->GetCurScene();
    auto* pFight = CMonster::create(build)->GetPart<CFightPart>();
    for (int i = 0; i < 3; ++i)
        pFight->ReduceHP(1000);
    EXPECT_EQ(pPack->GetMaterielNum(ePackType::BagAndWarehouse, TICKET), nBefore + 1);
}

} // namespace
