#pragma once

#include "core/ui/ui_base.h"

struct sChangeAmmoData {
    static constexpr auto WND = CUIDefine::UI_Game_ChangeAmmo;

    uint64_t uCurWeapon = 0;
    float fPlace = 0;                                        // where it shows, from the left
    engine::Callback<void(uint64_t uUID)> onClickChangeAmmo; // a stack that the player has at hand
    engine::Callback<void()> onClickUnEquipAmmo;             // if something is loaded
};
