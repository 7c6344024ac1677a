// What a character does to others: the second half of CFightPart_Character.
#include "character/view_part.h"
#include "combat/fight_part_character.h"
#include "combat/fight_unit.h"
#include "combat/fly_obj.h"
#include "combat/life_part.h"
#include "combat/place_obj.h"
#include "core/game_config.h"
#include "core/space/geometry.h"
#include "data/fields/character.h"
#include "engine/app/random.h"
#include "engine/draw/camera_control.h"

#include <glm/trigonometric.hpp>

void CFightPart_Character::ExAttack(const sAttackChargeData& data)
{
    auto* pEquipment = Owner().GetPart<IEquipmentPart>();
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    if (!pInHand)
        return;
    const sMaterielConfig& weapon = pInHand->GetConfig();
    const uint64_t uWeapon = pInHand->GetUID(); // the blow may cost her what is in the hand
    const bool bIsNear = weapon.eOperate == sMaterielConfig::eOperateMode::AttackNear;
    if (bIsNear ? ExAttack_Near(weapon, data) : ExAttack_Far(weapon, data))
        m_uToWear = uWeapon;
    if (auto* pLife = Owner().GetPart<CLifePart>())
        pLife->ReduceCurEnergy(pLife->GetEnergyReduceValue());
    pEquipment->UseAmmoInHand();
    Fire<eMSG::Game_Character_EquipmentChange>();
}

// What has come into the hand since the blow isn't used up by it.
void CFightPart_Character::OnAttackEnd()
{
    auto* pEquipment = Owner().GetPart<IEquipmentPart>();
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    const uint64_t uToWear = std::exchange(m_uToWear, 0);
    if (pInHand && pInHand->GetUID() == uToWear)
        pEquipment->UseInHand();
    Fire<eMSG::Game_Character_EquipmentChange>();
}

CFightPart_Character::sBlow CFightPart_Character::Charge(float fPercent) const
{
    const int32_t nMin = Character().GetPropNum(CPropValue::AfterCul, CharacterField_Fight_AttackPower_Min);
    const int32_t nMax = Character().GetPropNum(CPropValue::AfterCul, CharacterField_Fight_AttackPower_Max);
    return {nMin + int32_t(fPercent * float(nMax - nMin)), nMin == nMax || fPercent >= DGameConfig::fFightCritPercent};
}

glm::vec2 CFightPart_Character::GetFacing() const
{
    const float fAngle = glm::radians(Character().GetPlayerDirection());
    return {std::cos(fAngle), std::sin(fAngle)};
}

float CFightPart_Character::GetReach() const
{
    return CUnitUtil::TranslateToWorld(
        float(Character().GetPropNum(CPropValue::AfterCul, CharacterField_Fight_AttackRange)));
}

// The blow met somebody: for a moment neither the figure nor the camera moves, while everything goes on.
void CFightPart_Character::StopPicture(eFightStrength eStrength) const
{
    const float fSeconds = 0.05f + 0.02f * float(eStrength);
    if (auto* pView = Owner().GetPart<CViewPart_Character>())
        pView->HoldPicture(fSeconds);
    if (auto* pCamera = engine::CameraControl::Get())
        pCamera->Hold(fSeconds);
}

bool CFightPart_Character::ExAttack_Near(const sMaterielConfig& weapon, const sAttackChargeData& data)
{
    const glm::vec2 v2Pos = Character().GetPlayerPos();
    const sBlow blow = Charge(data.fChargePercent);
    CFightUnit strike{v2Pos,
                      {.uAttackerUID = Owner().GetUID(),
                       .nAttackValue = blow.nPower,
                       .nAttackValueType = weapon.nAttackValueType,
                       .nSunderArmor = weapon.nSunderArmor,
                       .bIsCrit = blow.bIsCrit},
                      sFightUnitShape_Sector{v2Pos, v2Pos + GetFacing() * GetReach(), data.fCurAngle}};
    using enum CAudioPart::eWeaponAudio;
    CAudioPart::eWeaponAudio eSound = Miss;
    for (const engine::Ref<CEntityUnit>& pTarget : strike.SearchTargetInArea()) {
        if (!pTarget)
            continue;
        if (eSound != Weak)
            eSound = IsWeakAgainst(strike.GetFightData(), *pTarget) ? Weak : Normal;
        strike.SetBuffs(RollBuffs(weapon.dicAttackBuff));
        strike.ExAttack({pTarget});
    }
    const bool bHasStruck = eSound != Miss;
    const eFightStrength eStrength = data.fChargePercent < 1 ? weapon.eStrength_NotFull : weapon.eStrength_Full;
    ShakeCamera(eStrength);
    if (bHasStruck)
        StopPicture(eStrength);
    if (CAudioPart* pAudio = GetAudio())
        pAudio->PlayWeaponAudio(eSound);
    return bHasStruck;
}

// Some shots spread by chance, others as a fan that begins a step to the left.
bool CFightPart_Character::ExAttack_Far(const sMaterielConfig& weapon, const sAttackChargeData& data)
{
    const CMateriel* pAmmo = Owner().GetPart<IEquipmentPart>()->GetAmmoInHand();
    if (!pAmmo)
        return false;
    const sMaterielConfig& ammo = pAmmo->GetConfig();
    const sBlow blow = Charge(data.fChargePercent);
    const float fStep = data.fCurAngle / float(std::max(weapon.nAmmoNum - 1, 1));
    for (int32_t i = 0; i < weapon.nAmmoNum; ++i) {
        float fAngle = 0;
        if (weapon.eAmmoAngle == sMaterielConfig::eAmmoAngleType::RamdomAngle)
            fAngle = engine::Random(-data.fCurAngle / 2, data.fCurAngle / 2);
        else if (weapon.nAmmoNum > 1)
            fAngle = fStep * float(i - 1);
        const glm::vec2 v2Dir = CVectorUtil::RotationMatrix(GetFacing(), fAngle);
        sFightData fightData{.uAttackerUID = Owner().GetUID(),
                             .nAttackValue = blow.nPower,
                             .nAttackValueType = ammo.nAttackValueType,
                             .nSunderArmor = ammo.nSunderArmor,
                             .v2AttackDir = v2Dir,
                             .listBuff = RollBuffs(ammo.dicAttackBuff),
                             .bIsCrit = blow.bIsCrit};
        std::ranges::copy(RollBuffs(weapon.dicAttackBuff), std::back_inserter(fightData.listBuff));
        CFlyObj::Launch<CFlyObj_Ammo>(ammo.szTemplateName, {{Character().GetPlayerPos(), v2Dir, GetReach(),
                                                             CUnitUtil::TranslateToWorld(float(ammo.nFlySpeed))},
                                                            fightData});
    }
    ShakeCamera(data.fChargePercent < 1 ? eFightStrength::Normal : eFightStrength::Heavy);
    if (CAudioPart* pAudio = GetAudio())
        pAudio->PlayWeaponAudio(CAudioPart::eWeaponAudio::Normal);
    return true;
}

// --- Things that act by themselves

bool CFightPart_Character::Place(const sMaterielConfig& config)
{
    engine::Object* pObject = CFlyObj::Make(config.szTemplateName);
    if (!pObject)
        return false;
    pObject->SetPosition(Character().GetPlayerPos());
    CPlaceObjBase* pPlaced = CPlaceObjBase::Create(*pObject, {&Owner(), &config});
    if (pPlaced)
        pPlaced->Active();
    else
        pObject->Destroy();
    return pPlaced;
}

// It lies a little before the mark.
bool CFightPart_Character::Throw(const sMaterielConfig& config, glm::vec2 v2Target)
{
    constexpr float GAP = 0.05f;
    const glm::vec2 v2Way = v2Target - Character().GetPlayerPos();
    const auto* pThrown = CFlyObj::Launch<CFlyObj_PlaceObj>(
        config.szTemplateName,
        {{Character().GetPlayerPos(), engine::Normalized(v2Way), std::max(0.0f, glm::length(v2Way) - GAP),
          CUnitUtil::TranslateToWorld(float(config.nFlySpeed))},
         {&Owner(), &config}});
    return pThrown && !pThrown->IsGone();
}
