#include "combat/monster_shell.h"

#include "combat/com_indicator.h"
#include "combat/fight_unit.h"
#include "core/space/geometry.h"
#include "engine/object/register.h"
#include "entity/played.h"

static const engine::Registered<CFlyObj_BossSpiderShell> s_bossSpider;
static const engine::Registered<CFlyObj_Chanchuduye> s_chanchu;
static const engine::Registered<CFlyObj_ChouyouShell_Attack> s_chouyouAttack;
static const engine::Registered<CFlyObj_ChouyouShell_Flee> s_chouyouFlee;
static const engine::Registered<CFlyObj_HaozhuwangShell_Keep> s_haozhuwang;
static const engine::Registered<CFlyObj_GongjianBossShell> s_gongjianBoss;
static const engine::Registered<CFlyObj_EGuiWangShell> s_eguiwang;
static const engine::Registered<CFlyObj_PenhuoguaiShell> s_penhuoguai;

void CFlyObj_MonsterShell::OnActive()
{
    On<eMSG::Game_Fight_Pause>(*this, &CFlyObj_MonsterShell::Hold);
    On<eMSG::Game_Fight_Resume>(*this, &CFlyObj_MonsterShell::LetGo);
    Play(ePlaceobjAnimationState::Fly);
}

void CFlyObj_MonsterShell::LetGo()
{
    if (std::exchange(m_bIsHeld, false))
        OnLetGo();
}

void CFlyObj_MonsterShell::ExAttack(bool bOnlyBuffs) const
{
    const glm::vec2 v2Pos = GetObject().Position();
    sFightData fightData = m_data.fightData;
    fightData.listBuff = RollBuffs(m_data.arrayBuff);
    fightData.nSunderArmor = 0; // what flies from afar beats no armour
    if (!ShakesPicture())
        fightData.eStrength = eFightStrength::None;
    const CFightUnit blow{v2Pos, std::move(fightData), sFightUnitShape_Circle{v2Pos, m_data.fR}};
    if (bOnlyBuffs)
        blow.ExAddBuff();
    else
        blow.ExAttack();
}

void CFlyObj_MonsterShell::Play(ePlaceobjAnimationState eState, engine::Callback<void()> endCallback) const
{
    if (auto* pAnimation = GetObject().Get<CPlaceobjAnimation>())
        pAnimation->PlayAnim(eState, {}, std::move(endCallback));
    else
        endCallback();
}

// --- Those that wait

void CFlyObj_WaitingShell::OnAchieveEndPos()
{
    if (!Played::Character())
        return;
    Play(ePlaceobjAnimationState::Fly_Do);
    m_playerMove = On<eMSG::Game_Character_MovePos>(*this, &CFlyObj_WaitingShell::OnPlayerMove);
    After(m_data.fDeadTime, *this, &CFlyObj_WaitingShell::DestroySelf);
    if (!m_kind.bOnce)
        Every(m_data.fCycleTime, *this, &CFlyObj_WaitingShell::OnCycle);
    OnPlayerMove(Played::Character()->GetPlayerPos());
}

// It may have come down on her meanwhile.
void CFlyObj_WaitingShell::OnLetGo()
{
    if (m_playerMove.IsActive() && Played::Character())
        OnPlayerMove(Played::Character()->GetPlayerPos());
}

void CFlyObj_WaitingShell::OnPlayerMove(glm::vec2 v2Pos)
{
    if (IsHeld() || m_bIsInside || glm::distance(GetObject().Position(), v2Pos) > m_data.fR)
        return;
    m_bIsInside = true;
    m_playerMove.End();
    ExAttack(m_kind.bOnlyBuffs);
    if (m_kind.bOnce)
        Play(ePlaceobjAnimationState::Attack_Do, {*this, &CFlyObj_WaitingShell::DestroySelf});
}

void CFlyObj_WaitingShell::OnCycle()
{
    if (m_bIsInside && !IsHeld())
        ExAttack(m_kind.bOnlyBuffs);
}

// --- Those that burst

void CFlyObj_EGuiWangShell::OnUpdate()
{
    const CCharacter* pCharacter = Played::Character();
    if (pCharacter && CMathUtil::Circle_Circle_Collision(GetObject().Position(), m_data.fColliderR,
                                                         pCharacter->GetPlayerPos(), pCharacter->GetColliderRadius()))
        Achieve();
}

void CFlyObj_EGuiWangShell::OnAchieveEndPos()
{
    ExAttack();
    DestroySelf();
}

void CFlyObj_PenhuoguaiShell::OnAchieveEndPos()
{
    Play(ePlaceobjAnimationState::Fly_Do, {*this, &CFlyObj_PenhuoguaiShell::PrepareAttack});
}

void CFlyObj_PenhuoguaiShell::PrepareAttack()
{
    CComIndicatorBase::Create({.v2Pos = GetObject().Position(), .fLength = m_data.fR, .fFadeTime = m_data.fChargeTime});
    After(m_data.fChargeTime, *this, &CFlyObj_PenhuoguaiShell::OnCharged);
}

void CFlyObj_PenhuoguaiShell::OnCharged()
{
    m_bIsDue = IsHeld();
    if (!m_bIsDue)
        Explode();
}

// Whoever couldn't see the ground is warned anew.
void CFlyObj_PenhuoguaiShell::OnLetGo()
{
    if (std::exchange(m_bIsDue, false))
        PrepareAttack();
}

void CFlyObj_PenhuoguaiShell::Explode()
{
    Play(ePlaceobjAnimationState::Attack_Do, {*this, &CFlyObj_PenhuoguaiShell::DestroySelf});
    ExAttack();
}
