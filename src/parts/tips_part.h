#pragma once

#include "core/ui/ui_tips.h"
#include "entity/director.h"

// Tells the player something at the character's side: lines that rise over it, one that stays, and what was found.
class CTipsPart : public CPart<CDirector, DirectorPart_TipsPart>, public ICharacterTips {
public:
    bool Active() override;
    void DisActive() override;

    void ShowFloatTips(eTipsUrgentType eType, std::string_view szText) override;
    void ShowPermanentTips(eTipsUrgentType eType, std::string_view szText) override;
    void HidePermanentTips() override;
    void ShowSideTips(eTipsUrgentType eType, std::string_view szText) override;

private:
    engine::Ref<CUITipsGroup> m_pTipsGroup;
    engine::Ref<CUITipsPermanent> m_pTipsPermanent;
    engine::Ref<CPlayerSideTips> m_pTipsSide;
};
