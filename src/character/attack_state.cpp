#include "character/character_state_base.h"
#include "character/indicator_part.h"
#include "core/event/listen.h"
#include "core/space/geometry.h"
#include "core/text/language_mgr.h"
#include "data/fields/character.h"
#include "data/fields/materiel.h"

namespace {

using enum sInputData::eInputType;
using enum sInputData::eInputJoystick;

enum eText : int32_t { CancelHere = 1074, NoAmmo = 1089, NoEnergy = 1090, WeaponBroken = 1091 };

// Draws back as long as the attack stick is held, and strikes when it is let go. The body aims meanwhile, and the feet walk
// where the other stick leads.
class CCharacterStateAttack : public CCharacterStateBase {
public:
    bool CanActive(std::string& szReason) const override;
    void Active() override;
    void ShutDown() override;
    void SetInput(const sInputData& data) override;

protected:
    void GoNextState() override { States().SetCurState(eCharacterState::Idle, true); }
    void OnEnd() override;

private:
    void ShowRangeATK() const;
    void Strike();
    void OnEvent();
    void ShowCancelHint();
    void HideCancelHint();

    std::optional<sAttackChargeData> m_pCurChargeData; // from the moment when the stick is let go to the blow
    CTokens m_listening;
    engine::Token m_striking;
    bool m_bIsWalking = false;
    bool m_bShowsHint = false;
};
const CStateMaker<CCharacterStateAttack> s_attack(eCharacterState::Attack);

bool CCharacterStateAttack::CanActive(std::string& szReason) const
{
    const auto refuse = [&](eText eReason) {
        szReason = TextOf(eReason);
        return false;
    };
    const auto* pEquipment = GetPart<IEquipmentPart>();
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    if (!pInHand)
        return false;
    const sMaterielConfig& config = pInHand->GetConfig();
    if (config.eClass == sMaterielConfig::eMaterielClass::eMedicament ||
        config.eClass == sMaterielConfig::eMaterielClass::eTrap)
        return false;
    const bool bIsFar = config.eSubType == eConfigClassSubType::Yuancheng;
    const bool bIsWeapon = bIsFar || config.eSubType == eConfigClassSubType::JinZhan;
    if (bIsWeapon && pInHand->GetPropNum(CPropValue::AfterCul, MaterielField_Endurance) < 1)
        return refuse(WeaponBroken);
    if (bIsFar && !pEquipment->GetAmmoInHand())
        return refuse(NoAmmo);
    const auto* pLife = GetPart<ILifePart>();
    if (pLife && pLife->GetCurEnergy() == 0 && config.nReduceEnergy != 0)
        return refuse(NoEnergy);
    return true;
}

void CCharacterStateAttack::Active()
{
    m_bIsWalking = false;
    if (auto* pView = GetPart<CViewPart_Character>()) {
        pView->PlayAnim(eCharaterAnimationState::Attack_Prepare);
        pView->ShowFoot();
    }
    ShowRangeATK();
    m_listening += On<eMSG::Game_Character_OnEnterAttackCancel>(*this, &CCharacterStateAttack::ShowCancelHint);
    m_listening += On<eMSG::Game_Character_OnExitAttackCancel>(*this, &CCharacterStateAttack::HideCancelHint);
}

void CCharacterStateAttack::ShutDown()
{
    m_listening.End();
    m_striking.End();
    m_pCurChargeData.reset();
    HideCancelHint();
    if (auto* pIndicator = GetPart<CIndicatorPart>())
        pIndicator->Hide();
    if (auto* pView = GetPart<CViewPart_Character>())
        pView->HideFoot();
}

// Angles and times are tenths. Who aims well strikes wider and shoots closer.
void CCharacterStateAttack::ShowRangeATK() const
{
    auto* pIndicator = GetPart<CIndicatorPart>();
    const auto* pEquipment = GetPart<IEquipmentPart>();
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    if (!pIndicator || !pInHand)
        return;
    const auto prop = [this](int32_t nSlot) { return float(Master().GetPropNum(CPropValue::AfterCul, nSlot)); };
    const sMaterielConfig::eOperateMode eOperate = pInHand->GetConfig().eOperate;
    const float fAccuracy = prop(CharacterField_Fight_AttackAccuracy) / 100;
    const float fWider = eOperate == sMaterielConfig::eOperateMode::AttackNear ? 1 + fAccuracy : 1 - fAccuracy;
    pIndicator->ShowRangeATK(eOperate, CUnitUtil::TranslateToWorld(prop(CharacterField_Fight_AttackRange)),
                             prop(CharacterField_Fight_AttackAngle_Start) / 10 * fWider,
                             prop(CharacterField_Fight_AttackAngle_End) / 10 * fWider,
                             prop(CharacterField_Fight_AttackChargeTime) / 10);
}

void CCharacterStateAttack::SetInput(const sInputData& data)
{
    auto* pView = GetPart<CViewPart_Character>();
    if (!pView || data.eJoystick == FastRun)
        return;
    if (data.eJoystick == Attack) {
        if (data.eInput == Press)
            PlayerRotate(data.v2Dir);
        else if (data.eInput == PointerUp)
            Strike();
        else if (data.eInput == Cancel)
            GoNextState();
    } else {
        m_bIsWalking = data.eInput == Press;
        WalkBelow(data, UnitField_MoveSpeed_Slow);
    }
}

// Whoever lets go again before the blow has come begins it anew, but strikes no harder. After it, that is another blow, which
// needs breath and a sound weapon like the first. Who stands puts the feet into it.
void CCharacterStateAttack::Strike()
{
    std::string szReason;
    if (m_striking.IsActive() && !m_pCurChargeData && !CanActive(szReason))
        return;
    auto* pIndicator = GetPart<CIndicatorPart>();
    auto* pView = GetPart<CViewPart_Character>();
    if (!m_pCurChargeData)
        m_pCurChargeData = {pIndicator ? pIndicator->GetCurAttackAngle() : 0,
                            pIndicator ? pIndicator->GetCurChargePercent() : 0};
    pView->PlayAnim(eCharaterAnimationState::Attack, {*this, &CCharacterStateAttack::OnEvent},
                    {*this, &CCharacterStateAttack::OnEnd});
    if (!m_bIsWalking)
        pView->HideFoot();
    if (pIndicator)
        pIndicator->Hide();
    // Something else may come into the hand meanwhile, whose clip tells nobody of its end.
    constexpr float fLate = 0.1f;
    m_striking.End();
    m_striking = After(float(Master().GetPropNum(CPropValue::AfterCul, CharacterField_Fight_AttackDoTime)) / 10 + fLate,
                       *this, &CCharacterStateAttack::OnEnd);
}

void CCharacterStateAttack::OnEvent()
{
    const std::optional<sAttackChargeData> data = std::exchange(m_pCurChargeData, {});
    if (auto* pFight = GetPart<IAttackPart>(); pFight && data)
        pFight->ExAttack(*data);
}

void CCharacterStateAttack::OnEnd()
{
    if (auto* pFight = GetPart<IAttackPart>())
        pFight->OnAttackEnd();
    CCharacterStateBase::OnEnd();
}

void CCharacterStateAttack::ShowCancelHint()
{
    m_bShowsHint = true;
    CClientGlobal::Instance()->GetTipsSystem().ShowCharacterPermanentTips(eTipsUrgentType::Normal, TextOf(CancelHere));
}

void CCharacterStateAttack::HideCancelHint()
{
    if (std::exchange(m_bShowsHint, false))
        CClientGlobal::Instance()->GetTipsSystem().HideCharacterPermanentTips();
}

} // namespace
