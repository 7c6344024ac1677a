#include "character/character_states.h"
#include "core/ui/head_talk.h"
#include "creatures/people/trader.h"
#include "entity/npc.h"
#include "entity/part_needs.h"
#include "support/creature_test.h"

namespace {

// Dorrit Oakes of Lidd, out of her shop. Ines is far away at first.
class PeopleTest : public CreatureTest {
protected:
    PeopleTest()
        : CreatureTest({std::string(R"(
<template name="monster_of_talk">
 <o><use t="npc"><CNPCRoot_Main/><CMonsterBehaviorData_NPCMain/><use t="person" who="pell"><Animator controller="Neighbour"/><CAnimationEvent/></use></use></o>
</template>)")})
    {}

    static constexpr int DORRIT = 250010;
    using R = CNPCRoot_Main;
    using T = CTraderRoot<CMonsterState_AttackSectorFront_Businessman, true>;

    CNPCRoot& PutPerson(std::string_view szTemplate)
    {
        return dynamic_cast<CNPCRoot&>(Put<CNPC>(szTemplate, DORRIT, {14, 9}));
    }
    static int State(const CMonsterRoot& root) { return root.GetCurState() ? root.GetCurState()->GetStateID() : -1; }
    static bool Speaks(const CMonsterRoot& root) { return root.GetMonster()->GetHeadTalk()->GetObject().IsActive(); }
    static void SetHP(CMonsterRoot& root, int nPercent)
    {
        CFightPart& fight = *root.GetFightPart();
        fight.ReduceHP(fight.GetCurHP() - fight.GetMaxHP() * nPercent / 100);
    }
};

TEST_F(PeopleTest, TradersGreetOnceWarnAndFightWhoHurtsThem)
{
    CNPCRoot& dorrit = PutPerson("monster_dorrit");
    Seconds(2);
    EXPECT_EQ(State(dorrit), T::Partrol);
    EXPECT_FALSE(Speaks(dorrit));

    GoTo({10, 9});
    EXPECT_TRUE(WaitUntil([&] { return Speaks(dorrit); }));
    EXPECT_EQ(State(dorrit), T::Talk);
    EXPECT_LT(Between(dorrit, {10, 9}), 2.8f) << "she came up";
    EXPECT_TRUE(dorrit.CanShowOperate());
    EXPECT_FALSE(dorrit.CanGreet());

    SetHP(dorrit, 90);
    Hit(dorrit, 1);
    EXPECT_EQ(State(dorrit), T::Warning);
    EXPECT_TRUE(WaitUntil([&] { return State(dorrit) == T::Talk; }));

    GoTo({4, 8});
    EXPECT_TRUE(WaitUntil([&] { return State(dorrit) == T::Partrol; })) << "home again";
    EXPECT_TRUE(dorrit.CanGreet());

    GoTo({12, 9});
    EXPECT_TRUE(WaitUntil([&] { return State(dorrit) == T::Talk; }));
    SetHP(dorrit, 81);
    Hit(dorrit, dorrit.GetFightPart()->GetMaxHP() / 50);
    EXPECT_EQ(State(dorrit), T::Seek);
    EXPECT_FALSE(dorrit.CanShowOperate());
    EXPECT_TRUE(WaitUntil([&] { return State(dorrit) == T::Attack; }));
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(PeopleTest, WhoIsSpokenToStopsAndTurns)
{
    CNPCRoot& pell = PutPerson("monster_of_talk");
    CNPCRoot& other = PutPerson("monster_of_talk");
    GoTo({14, 7});
    pell.OnClickOperate();
    Frames();
    EXPECT_EQ(State(pell), R::Talk);
    EXPECT_NEAR(pell.GetObject().Rotation(), 270, 15);
    EXPECT_EQ(State(other), R::Partrol);
    Ines().GetPart<CCharacterStates>()->SetCurState(eCharacterState::Idle, true);
    EXPECT_EQ(State(pell), R::Partrol);
}

// Her sign comes out over a body with something on it, and goes with it.
TEST_F(PeopleTest, BodiesCanBeSearched)
{
    CMonsterRoot& hushed = Put("monster_Sangshi1", HUSHED, {14, 9});
    EXPECT_FALSE(hushed.CanShowOperate());
    Hit(hushed, 10000);
    Seconds(2);
    ASSERT_TRUE(hushed.CanShowOperate());
    ASSERT_TRUE(hushed.GetPointView());
    EXPECT_TRUE(hushed.GetPointView()->IsCanShow());
    hushed.GetPointView()->OnClick();
    Frames();
    EXPECT_TRUE(hushed.GetMonster()->GetPart<IDropPack>() && !hushed.GetMonster()->GetPart<IDropPack>()->IsDropEmpty());
}

} // namespace
