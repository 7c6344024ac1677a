#pragma once

#include "core/ui/ui_base.h"

struct sMaterielConfig;

struct sUpgradeData {
    static constexpr auto WND = CUIDefine::UI_Game_Upgrade;

    uint64_t uUID = 0; // what the player has at hand
    engine::Callback<void()> onUpgradeSucc;
};

// Makes something better of a thing: a jacket with a lining.
class CUI_Game_Upgrade : public CUIWindow<sUpgradeData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override;
    bool OnShowPre(const sUpgradeData& data) override;

    const sMaterielConfig* GetTarget() const; // what it becomes
    void OnClickUpgrade();
    void ExUpgrade();
};
