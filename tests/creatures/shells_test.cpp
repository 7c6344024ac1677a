#include "combat/buff_part.h"
#include "combat/monster_shell.h"
#include "creatures/trapper.h"
#include "support/creature_test.h"

namespace {

constexpr int POISONED = 52;

// By kind: whether it hurts by itself, and whether it does so again and again.
TEST_F(CreatureTest, WhatCreaturesThrowStrikesWhereItLands)
{
    CMonsterRoot& thrower = Put("monster_Penhuoguai", HUSHED, {16, 9});
    thrower.Pause(CMonsterRoot::eHold::Plot);
    const auto look = [&](auto* kind, const char* szTemplate, bool bHurts, bool bAgain) {
        SCOPED_TRACE(szTemplate);
        GoTo({12, 9});
        auto& fight = *Ines().GetPart<CFightPart>();
        auto& buffs = *Ines().GetPart<CBuffPart>();
        buffs.RemoveBuff(POISONED);
        fight.FillHP();
        const int nHP = HPOf(Ines());
        CFlyObj_MonsterShell::Data data{{{14, 9}, {-1, 0}, 2, 10}};
        data.fightData = {.uAttackerUID = thrower.GetUID(), .nAttackValue = 5};
        data.arrayBuff = {{{POISONED, 100}}};
        data.fR = 1;
        data.fColliderR = 0.3f;
        data.fDeadTime = 3;
        data.fCycleTime = 1;
        data.fChargeTime = 0.5f;
        using Kind = std::remove_pointer_t<decltype(kind)>;
        const engine::Ref<Kind> shell = CFlyObj::Launch<Kind>(szTemplate, data);
        ASSERT_TRUE(shell);
        EXPECT_TRUE(WaitUntil([&] { return buffs.GetBuff(POISONED); }));
        EXPECT_EQ(HPOf(Ines()) < nHP, bHurts);
        buffs.RemoveBuff(POISONED);
        Seconds(1.2f);
        EXPECT_EQ(buffs.GetBuff(POISONED) != nullptr, bAgain);
        EXPECT_TRUE(WaitUntil([&] { return !shell; })) << "it goes";
    };
    look((CFlyObj_BossSpiderShell*)nullptr, "fightobj_monster_bossspidernet", false, true);
    look((CFlyObj_Chanchuduye*)nullptr, "fightobj_monster_chanchuduye", false, true);
    look((CFlyObj_ChouyouShell_Attack*)nullptr, "fightobj_chouyouzidan_gongji", true, true);
    look((CFlyObj_ChouyouShell_Flee*)nullptr, "fightobj_chouyouzidan_taopao", true, true);
    look((CFlyObj_HaozhuwangShell_Keep*)nullptr, "fightobj_monster_haozhuwang_xianjing", true, false);
    look((CFlyObj_GongjianBossShell*)nullptr, "fightobj_monster_gongjianboss_xianjing", false, false);
    look((CFlyObj_EGuiWangShell*)nullptr, "fightobj_monster_eguiwangammo", true, false);
    look((CFlyObj_PenhuoguaiShell*)nullptr, "fightobj_monster_penhuoguai_ranshaoping", true, false);
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

// She reads a window, or a scene plays: nobody can walk out of it then.
TEST_F(CreatureTest, WhatWasThrownWaitsWhileFightsAreHeld)
{
    CMonsterRoot& thrower = Put("monster_Penhuoguai", HUSHED, {16, 9});
    thrower.Pause(CMonsterRoot::eHold::Plot);
    GoTo({12, 9});
    auto& fight = *Ines().GetPart<CFightPart>();
    const auto isHurt = [&] { return fight.GetCurHP() < fight.GetMaxHP(); };
    const auto look = [&](auto* kind, const char* szTemplate, void (*hold)(), void (*letGo)()) {
        SCOPED_TRACE(szTemplate);
        CFlyObj_MonsterShell::Data data{{{14, 9}, {-1, 0}, 2, 10}};
        data.fightData = {.uAttackerUID = thrower.GetUID(), .nAttackValue = 5};
        data.fR = 1;
        data.fDeadTime = 8;
        data.fCycleTime = data.fChargeTime = 0.5f;
        const engine::Ref<CFlyObj> shell = CFlyObj::Launch<std::remove_pointer_t<decltype(kind)>>(szTemplate, data);
        Seconds(0.4f);
        hold();
        fight.FillHP();
        Seconds(3);
        EXPECT_FALSE(isHurt());
        letGo();
        EXPECT_TRUE(WaitUntil(isHurt));
        EXPECT_TRUE(WaitUntil([&] { return !shell; }));
    };
    const auto lookTwice = [&](auto* kind, const char* szTemplate) {
        look(
            kind, szTemplate, [] { Fire<eMSG::Game_Fight_Pause>(); }, [] { Fire<eMSG::Game_Fight_Resume>(); });
        look(
            kind, szTemplate, [] { CPlotCommand_AI_Stop().OnTrigger(); }, [] { CPlotCommand_AI_Resume().OnTrigger(); });
    };
    lookTwice((CFlyObj_ChouyouShell_Attack*)nullptr, "fightobj_chouyouzidan_gongji");
    lookTwice((CFlyObj_PenhuoguaiShell*)nullptr, "fightobj_monster_penhuoguai_ranshaoping");
}

TEST_F(CreatureTest, WhatIsStoppedInTheAirHarmsNobody)
{
    CMonsterRoot& thrower = Put("monster_Penhuoguai", HUSHED, {16, 9});
    thrower.Pause(CMonsterRoot::eHold::Plot);
    CFlyObj_MonsterShell::Data data{{{14, 9}, {-1, 0}, 2, 10}};
    data.fightData = {.uAttackerUID = thrower.GetUID(), .nAttackValue = 5};
    data.fR = 1;
    auto& shell = *CFlyObj::Launch<CFlyObj_ChouyouShell_Attack>("fightobj_chouyouzidan_gongji", data);
    Frames(5);
    shell.ShutDown();
    const glm::vec2 v2Pos = shell.GetObject().Position();
    GoTo(v2Pos);
    Fire<eMSG::Game_Fight_Pause>();
    Fire<eMSG::Game_Fight_Resume>();
    Seconds(1);
    EXPECT_EQ(shell.GetObject().Position(), v2Pos);
    EXPECT_EQ(HPOf(Ines()), Ines().GetPart<CFightPart>()->GetMaxHP());
}

TEST_F(CreatureTest, NothingIsLeftOfATrunkThatHasOpened)
{
    const engine::Ref<CFlyObj_TrapCarrier> trunk =
        CFlyObj::Launch<CFlyObj_TrapCarrier>("fightobj_monster_bianyiduiyou_xianjing", {{12, 9}, {1, 0}, 2, 8});
    ASSERT_TRUE(trunk);
    EXPECT_TRUE(WaitUntil([&] { return !trunk; }));
}

TEST_F(CreatureTest, AGiltToadBleedsPoison)
{
    CMonsterRoot& toad = Put("monster_Jinchanchu", HUSHED, {14, 9});
    Hit(toad, 1);
    Seconds(0.2f);
    const auto* pPuddle = toad.GetMonster()->GetScene()->GetSceneGameObjRoot()->GetBelow<CFlyObj_Chanchuduye>();
    ASSERT_TRUE(pPuddle);
    GoTo(pPuddle->GetObject().Position());
    EXPECT_TRUE(Ines().GetPart<CBuffPart>()->GetBuff(POISONED));
}

} // namespace
