#pragma once

#include "core/ui/ui_base.h"

struct sChangeAmmoData {
    static constexpr auto WND = CUIDefine::UI_Game_ChangeAmmo;

    uint64_t uCurWeapon = 0;
    engine::Callback<void(uint64_t uUID)> onClickChangeAmmo; // a stack that the player has at hand
    engine::Callback<void()> onClickUnEquipAmmo; // if something is loaded
};

// What is a weapon to be loaded with? Its opener does it.
class CUI_Game_ChangeAmmo : public CUIWindow<sChangeAmmoData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override;
    bool OnShowPre(const sChangeAmmoData& data) override;

    void OnClickChangeAmmo(uint64_t uUID);
    void OnClickUnEquipAmmo();
};
