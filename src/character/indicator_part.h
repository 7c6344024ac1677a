#pragma once

#include "character/aim_preview.h"
#include "data/materiel_config.h"
#include "entity/character.h"

// Shows around the player's figure what the attack stick is about to do. Where the figure has no such previews, everything
// reads as nothing.
class CIndicatorPart : public CPart<CCharacter, CharacterPart_IndicatorPart> {
public:
    void ShowRangeATK(sMaterielConfig::eOperateMode eOperationMode, float fAttackRange, float fAttackAngleStart,
                      float fAttackAngleEnd, float fAttackChargeTime);
    float GetCurAttackAngle() const;
    float GetCurChargePercent() const;

    // None without a figure.
    CUIOperationPlace* GetOperationPlace() const { return Find<CUIOperationPlace>("Place"); }
    void Hide();

private:
    template <class Preview>
    static Preview* Find(std::string_view szNode);

    engine::Ref<CUIOperationAttack> m_pOperateAttack; // the last one that was shown
};
