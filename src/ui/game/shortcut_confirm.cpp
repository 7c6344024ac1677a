#include "ui/game/shortcut_confirm.h"

#include "core/ui/ui_mgr.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "ui/item/item_view.h"

namespace {

// Offers the three places at hand, with what lies there.
class CUI_Game_ShortcutConfirm : public CUIWindow<sShortcutConfirmData, CUIBase_SecondWnd> {
    static constexpr int32_t PLACES = 3;

    static std::string NameOf(int32_t nIndex) { return fmt::format("Item_{}", nIndex); }
    bool OnLoadWidget() override
    {
        for (int32_t i = 0; i < PLACES; ++i)
            OnButtonClick(GetNode<engine::Button>(NameOf(i)), {*this, [this, i] { OnClickConfirm(i); }});
        return true;
    }
    bool OnShowPre(const sShortcutConfirmData&) override
    {
        auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
        for (int32_t i = 0; i < PLACES && pEquipment; ++i) {
            const CMateriel* pMateriel = pEquipment->GetShortcutNode(i)->GetMateriel();
            GetNode(NameOf(i))->Find("Img_Icon")->SetActive(pMateriel);
            if (pMateriel)
                SetIcon(*GetNode(NameOf(i)), "Img_Icon", pMateriel->GetConfig().szIcon);
        }
        return pEquipment;
    }
    void OnClickConfirm(int32_t nIndex)
    {
        const auto callback = m_pCurData->callback;
        Hide();
        callback(nIndex);
    }
};
const CWndMaker<CUI_Game_ShortcutConfirm> s_maker("UI_Game_ShortcutConfirm");

} // namespace
