#pragma once

#include "core/event/listen.h"
#include "core/ui/ui_base.h"
#include "core/ui/ui_operate.h"
#include "entity/character.h"
#include "parts/equipment_part.h"
#include "ui/item/item_detail.h"

#include <array>
#include <memory>

// Who one is: what the character in the player's hands wears and carries, which drawings are known, and what has been achieved.
// Each has a page; the first one is two, side by side.
class CUI_Game_Character : public CUIBase_FullScreenWnd {
public:
    enum ePanelType : int32_t { Equipment = 0, Drawing = 1, Achieve = 2 };

    // What was picked last on any page; 0 for nothing. Everything that shows is shown anew.
    uint64_t GetCurReceiptID() const { return m_curReceiptID; }
    void SetCurReceiptID(uint64_t uReceiptID);
    void Refresh();

    static CCharacter& GetCharacter();
    static CEquipmentPart_Character& GetEquipment() { return *GetCharacter().GetPart<CEquipmentPart_Character>(); }
    // What was picked, until that window closes.
    void ShowDetail(sItemDetailData data);
    void OnClickOperationRepair();

private:
    bool OnLoadWidget() override;
    void OnFreeWidget() override;
    bool OnShowPre() override;
    void OnHideEnd() override;

    void OnClickToggleUp(ePanelType eType);
    void OnClockGap(int32_t) { Refresh(); }
    void RefreshDrawingToggle();

    std::array<std::unique_ptr<CUIOperate>, 4> m_arrayOperate;
    uint64_t m_curReceiptID = 0;
    ePanelType m_ePanelType = Equipment;
    CTokens m_listening;
};

// One of them. To be shown again is to be shown anew.
class CCharacterPage : public CUIOperate {
public:
    void Attach(CUIBase& pOwner) override { m_pWnd = static_cast<CUI_Game_Character*>(&pOwner); }

protected:
    bool OnLoadWidget() override { return true; }
    void OnHide() override {}
    void OnFreeWidget() override {}

    CUI_Game_Character* m_pWnd = nullptr;
};
