#pragma once

#include "core/ui/ui_base.h"

struct sUpgradeData {
    static constexpr auto WND = CUIDefine::UI_Game_Upgrade;

    uint64_t uUID = 0;                              // what the player has at hand
    engine::Callback<void(uint64_t)> onUpgradePre;  // the old one, right before it goes
    engine::Callback<void(uint64_t)> onUpgradeSucc; // the new one
};

// Makes something better of a thing: a jacket with a lining.
class CUI_Game_Upgrade : public CUIWindow<sUpgradeData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override;
    bool OnShowPre(const sUpgradeData& data) override;

    void OnClickUpgrade();
    void ExUpgrade();
};
