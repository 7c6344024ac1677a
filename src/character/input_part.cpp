#include "character/input_part.h"

#include "core/audio/audio_util.h"
#include "core/text/language_mgr.h"
#include "data/fields/unit.h"
#include "entity/played.h"

static const CPartMaker<CInputPart> s_maker{eEntityType::Character};

namespace {

using enum sInputData::eInputType;
using enum sInputData::eInputJoystick;

constexpr int32_t TEXT_HOLD_LONGER = 4502;

// What the attack stick does with a thing that isn't a weapon.
std::optional<eCharacterState> StateOf(const CMateriel* pInHand)
{
    switch (pInHand ? pInHand->GetConfig().eClass : sMaterielConfig::eMaterielClass::eWeapon) {
    case sMaterielConfig::eMaterielClass::eMedicament: return eCharacterState::UseMateriel;
    case sMaterielConfig::eMaterielClass::eTrap: return eCharacterState::Place;
    case sMaterielConfig::eMaterielClass::eThrow: return eCharacterState::Throw;
    default: return {};
    }
}

bool IsDown(const sInputData& data)
{
    return data.eInput == PointerDown || data.eInput == Press;
}

bool HasBreath(const CCharacter& character)
{
    const auto* pLife = character.GetPart<ILifePart>();
    return pLife && pLife->GetCurEnergy() > 0;
}

void ShowTips(const std::string& szText)
{
    CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Character, eTipsUrgentType::Error, szText);
}

// Asks for the state, and lets whatever is under way then see the input.
void Hand(CCharacterStates& states, eCharacterState eState, const sInputData& data)
{
    if (states.GetCurState() != eState)
        states.SetCurState(eState);
    states.SetInput(data);
}

void TellWhyNot(const IEquipmentPart* pEquipment, const std::string& szReason)
{
    if (!szReason.empty())
        ShowTips(szReason);
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    if (pInHand && pInHand->GetConfig().eSubType == eConfigClassSubType::Yuancheng && !pEquipment->GetAmmoInHand())
        CAudioUtil::Instance().PlayUISound("sound_ui_input_noammo.mp3");
}

} // namespace

void CInputPart::SetInput(const sInputData& data)
{
    const CCharacter* pCharacter = Played::Character();
    auto* pStates = pCharacter ? pCharacter->GetPart<CCharacterStates>() : nullptr;
    if (!pStates)
        return;
    if (pCharacter->GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur) < 1) { // the player may still hold a stick
        m_arrayHeld = {};
        pStates->SetCurState(eCharacterState::Idle, true);
        return;
    }
    m_arrayHeld[size_t(data.eJoystick)] = IsDown(data);
    // Work that begins lets go of all controls, one after the other. Who is still thought to hold the move stick mustn't run.
    const auto eCurrent = pStates->GetCurState();
    if (data.eJoystick == FastRun && !IsDown(data) &&
        (eCurrent == eCharacterState::Operate || eCurrent == eCharacterState::AutoRun))
        return;

    // Things that are used, set or thrown have a state of their own. It sees all input until it ends.
    const auto* pEquipment = pCharacter->GetPart<IEquipmentPart>();
    const bool bIsAttack = data.eJoystick == Attack;
    const bool bIsUsing = eCurrent == eCharacterState::UseMateriel;
    const auto eItem = bIsAttack && pEquipment ? StateOf(pEquipment->GetInHand()) : std::nullopt;
    if (eItem && (!bIsUsing || eItem == eCurrent)) {
        if (eItem == eCurrent || pStates->CanEnterState(*eItem))
            Hand(*pStates, *eItem, data);
        return;
    }
    if (bIsUsing || eCurrent == eCharacterState::Place || eCurrent == eCharacterState::Throw)
        return pStates->SetInput(data);

    std::string szReason;
    const bool bCanAttack = pStates->CanEnterState(eCharacterState::Attack, &szReason);
    if (IsHeld(Attack) && !bCanAttack && data.eInput == PointerDown)
        TellWhyNot(pEquipment, szReason);
    if (bIsAttack && data.eInput == PointerUp && !data.bIsLongPress && bCanAttack)
        ShowTips(TextOf(TEXT_HOLD_LONGER));

    if (IsHeld(Attack) && data.bIsLongPress && bCanAttack)
        Hand(*pStates, eCharacterState::Attack, data);
    else if (!IsHeld(Move))
        Hand(*pStates, eCharacterState::Idle, data);
    else
        Hand(*pStates, IsHeld(FastRun) && HasBreath(*pCharacter) ? eCharacterState::RunFast : eCharacterState::Run,
             data);
}
