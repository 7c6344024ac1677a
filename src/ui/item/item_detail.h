#pragma once

#include "core/ui/ui_base.h"

class CMateriel;

// What can be done with a thing is up to the one who shows it: each callback that is given has a button.
struct sItemDetailData {
    static constexpr auto WND = CUIDefine::UI_Game_ItemDetail;

    uint64_t uMaterielUID = 0;
    engine::Callback<void()> onClickUse;
    engine::Callback<void()> onClickEquip;
    engine::Callback<void()> onClickUnEquip;
    engine::Callback<void()> onClickChange; // other ammunition
    engine::Callback<void()> onClickRepair;
    engine::Callback<void()> onClickUpgrade;
    engine::Callback<void()> onClickDrop;
    engine::Callback<void()> onHide; // after the button's own
};

// A thing from close by, in front of the grid in which it lies.
class CUI_Game_ItemDetail : public CUIWindow<sItemDetailData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override;
    bool OnShowPre(const sItemDetailData& data) override;
    void OnHideEnd(const sItemDetailData& data) override { data.onHide(); }

    void RefreshContent(const CMateriel& materiel);
    void RefreshButtons(const CMateriel& materiel);
};
