#pragma once

#include "ui/item/character_window.h"

class CContainer;

// The character's picture, bars and clothes, and what is at hand with its ammunition.
class CUI_Game_Character_OperateEquipment : public CCharacterPage {
    bool OnLoadWidget() override;
    void OnShow() override;
    void OnHide() override { m_rolling.End(); }

    void RefreshPropBar();
    void RefreshEquipment();
    void RefreshShortcut();
    void ShowDefence(int32_t nDefence);
    void RollDefence(float fDt);

    void OnClickNode(uint64_t uUID);
    void OnClickAmmoNode(uint64_t uWeaponUID);
    void OnClickOperationUnEquip();
    void OnClickOperationUnEquipAmmo();
    void OnClickOperationChangeAmmo();
    void OnClickEquipAmmo(uint64_t uUID);
    static bool HasRoomFor(uint64_t uUID);
    void TakeOff(uint64_t uUID);

    int32_t m_nCurAmmoIndex = 0;
    int32_t m_nDefence = 0;
    float m_fShownDefence = 0;
    engine::Token m_rolling;
};

// What the player has at hand: the store at home, elsewhere the bag, and beside it the keepsakes, which stay in the store.
class CUI_Game_Character_OperateWarehouse : public CCharacterPage {
    bool OnLoadWidget() override;
    void OnShow() override;
    void OnHide() override;

    CContainer& GetContainer() const;
    void OnClickNode(uint64_t uUID);
    void OnUpgraded(uint64_t uUID);
    void OnClickOperationEquip();
    void OnClickOperationUse();
    void OnClickOperationDrop();
    void ExDrop(uint64_t uUID);

    bool m_bTask = false; // the keepsakes show
};

// All drawings and blueprints that there are, and what each takes.
class CUI_Game_Character_OperateDrawing : public CCharacterPage {
    bool OnLoadWidget() override;
    void OnShow() override;
    void OnHide() override { m_nReceiptID = 0; }

    uint64_t m_nReceiptID = 0; // the row that is selected
};

// What the player's deeds have come to.
class CUI_Game_Character_OperateAchieve : public CCharacterPage {
    void OnShow() override;
};
