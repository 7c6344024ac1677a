#include "character/view_part.h"

#include "character/player_root.h"
#include "data/fields/character.h"
#include "engine/app/log.h"

static const CPartMaker<CViewPart_Character> s_maker{eEntityType::Character};

// Every character brings a figure of its own.
template <class Animation>
Animation* CViewPart_Character::Bind(engine::Ref<Animation>& bound) const
{
    if (bound)
        return bound.Get();
    const CPlayerRoot* pRoot = Owner().IsCurrentCharacter() ? CPlayerRoot::Get() : nullptr;
    const engine::Object* pView = pRoot ? pRoot->GetView() : nullptr;
    bound = pView ? pView->GetBelow<Animation>() : nullptr;
    return bound.Get();
}

void CViewPart_Character::PlayAnim(eCharaterAnimationState eState, engine::Callback<void()> onEvent,
                                   engine::Callback<void()> onEnd)
{
    if (!Owner().IsCurrentCharacter()) // somebody else took over; what this one began ends unseen
        return;
    CCharacterAnimation* pAnimation = Bind(m_pCharacterAnimation);
    if (!pAnimation)
        return engine::log::Error("外观部件BindCharacterAnimation失败");
    m_eCurState = eState;
    if (IsDead()) // whatever is still asked of her
        eState = eCharaterAnimationState::Dead;
    pAnimation->PlayAnimation(m_eCurController, eState, m_szWeaponTemplate, GetSpeed(eState), std::move(onEvent),
                              std::move(onEnd));
}

bool CViewPart_Character::IsDead() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur) < 1;
}

// Clips of a blow last a second, those of a way belong to the speed of 100.
float CViewPart_Character::GetSpeed(eCharaterAnimationState eState) const
{
    const auto prop = [this](int32_t nSlot) { return float(Owner().GetPropNum(CPropValue::AfterCul, nSlot)); };
    const auto forTenths = [](float fTenths) { return 10 / std::max(fTenths, 0.1f); };
    switch (eState) {
    case eCharaterAnimationState::Run:
    case eCharaterAnimationState::RunFast: return prop(UnitField_MoveSpeed_Fast) / 100;
    case eCharaterAnimationState::Attack_Prepare: return forTenths(prop(CharacterField_Fight_AttackChargeTime));
    case eCharaterAnimationState::Attack: return forTenths(prop(CharacterField_Fight_AttackDoTime));
    case eCharaterAnimationState::Throw: return 2.5f;
    default: return 1;
    }
}

void CViewPart_Character::SetAnimationSpeed(float fSpeed)
{
    if (CCharacterAnimation* pAnimation = Bind(m_pCharacterAnimation))
        pAnimation->SetAnimationSpeed(fSpeed);
}

void CViewPart_Character::HoldPicture(float fSeconds)
{
    const CCharacterAnimation* pAnimation = Bind(m_pCharacterAnimation);
    if (auto* pAnimator = pAnimation ? pAnimation->GetObject().Get<engine::Animator>() : nullptr)
        pAnimator->HoldPicture(fSeconds);
}

void CViewPart_Character::PlayHurt()
{
    if (CCharacterAnimation* pAnimation = Bind(m_pCharacterAnimation))
        pAnimation->PlayHurt();
}

void CViewPart_Character::UpdateAnimation()
{
    const auto* pEquipment = Owner().GetPart<IEquipmentPart>();
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    if (!pInHand || !Bind(m_pCharacterAnimation))
        return;
    m_eCurController = pInHand->GetConfig().eController;
    m_szWeaponTemplate = pInHand->GetConfig().szTemplateName;
    const bool bThrows = m_eCurState == eCharaterAnimationState::Throw;
    if (!bThrows || IsDead()) // the arm that threw the last one ends its way, and shows then what it holds
        PlayAnim(m_eCurState);
}

void CViewPart_Character::PlayTurn(float fAngle)
{
    if (CCharacterAnimation* pAnimation = Bind(m_pCharacterAnimation))
        pAnimation->PlayTurn(fAngle);
}

// --- Feet

void CViewPart_Character::ShowFoot()
{
    if (CCharacterFootAnimation* pFoot = Bind(m_pCharacterFootAnimation))
        pFoot->ShowFoot();
}

void CViewPart_Character::HideFoot()
{
    if (CCharacterFootAnimation* pFoot = Bind(m_pCharacterFootAnimation))
        pFoot->HideFoot();
}

void CViewPart_Character::MoveFoot(glm::vec2 v2Dir, eEntityUnitField eSpeed)
{
    CCharacterFootAnimation* pFoot = Bind(m_pCharacterFootAnimation);
    if (!pFoot)
        return;
    if (!pFoot->IsShown())
        pFoot->ShowFoot();
    pFoot->Move(v2Dir, float(Owner().GetPropNum(CPropValue::AfterCul, eSpeed)) / 100);
}

void CViewPart_Character::StopFoot()
{
    if (CCharacterFootAnimation* pFoot = Bind(m_pCharacterFootAnimation))
        pFoot->Stop();
}
