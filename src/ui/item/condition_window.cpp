#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "parts/window_data.h"
#include "script/condition_group.h"
#include "ui/item/condition_list.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/item/progress.h"

namespace {

constexpr float SECONDS = 3;
constexpr int32_t TEXT_WRONG_THING = 1124;

// Something opens for a price: one sees it beside what one has, and a button pays it.
template <class Data>
class CUI_Game_Condition : public CUIWindow<Data, CUIBase_FullScreenWnd> {
protected:
    bool OnLoadWidget() override
    {
        this->OnClick("Bt_Do", &CUI_Game_Condition::OnClickDo);
        return true;
    }
    // Whatever was held down when it came up is let go.
    bool OnShowPre(const Data& data) override
    {
        this->template GetNode<engine::Text>("Bt_Do")->SetText(data.szDoTips);
        this->template GetNode<engine::Text>("Lb_Desc")->SetText(data.szDesc);
        Fire<eMSG::Game_Joystick_Attack_Reset>();
        Fire<eMSG::Game_Joystick_Move_Reset>();
        Refresh();
        return true;
    }
    void OnHideEnd(const Data& data) override
    {
        if (std::exchange(m_bPaid, false))
            data.onAchieveCallback();
        else
            data.onFailCallback();
    }

    virtual void Refresh() = 0;
    virtual bool CanPay() = 0; // or says why not
    virtual void Pay() = 0;

private:
    void OnClickDo()
    {
        if (!CanPay())
            return;
        this->template GetNode<CUIProgress>("Slider_Do")->Begin(SECONDS, {*this, [this] { Do(); }});
        CAudioUtil::Instance().PlayUISound("sound_ui_openlock.mp3");
    }
    void Do()
    {
        if (!CanPay())
            return;
        Pay();
        m_bPaid = true;
        this->Hide();
    }

    bool m_bPaid = false;
};

class CUI_Game_Condition_Com : public CUI_Game_Condition<sConditionComData> {
    void Refresh() override
    {
        ShowPack(*this);
        GetNode<CUIConditionGroup>("Panel_Condition")->RefreshLines(m_pCurData->nConditionID);
        ShowAsMain(*GetNode("Bt_Do"), CConditionGroup::Judge(m_pCurData->nConditionID));
    }
    bool CanPay() override { return ::CanPay(m_pCurData->nConditionID); }
    void Pay() override { CConditionGroup::Execute(m_pCurData->nConditionID); }
};

// The thing lies in its place only to be seen: until it is paid, the player still has it.
class CUI_Game_Condition_Drop : public CUI_Game_Condition<sConditionDropData> {
    bool OnLoadWidget() override
    {
        GetNode<CUIContainer>("Container_Pack")->SetNodeCallback({*this, &CUI_Game_Condition_Drop::Place});
        GetNode<CUIContainer>("Pack_Condition")->SetNodeCallback({*this, [this](uint64_t) { Place(0); }});
        return CUI_Game_Condition::OnLoadWidget();
    }
    void OnHideEnd(const sConditionDropData& data) override
    {
        m_uCurMateriel = 0;
        CUI_Game_Condition::OnHideEnd(data);
    }

    void Place(uint64_t uUID)
    {
        m_uCurMateriel = uUID;
        Refresh();
    }
    void Refresh() override
    {
        std::vector<sUIContainerNode> listPack = NodesOf(GetDirectorPack()->GetCurrentPack());
        std::vector<sUIContainerNode> listPlace;
        const auto placed = std::ranges::find(listPack, m_uCurMateriel, &sUIContainerNode::nReceiptID);
        if (placed != listPack.end()) {
            listPlace.push_back(*placed);
            listPlace[0].nNum = 1;
            if (--placed->nNum == 0)
                listPack.erase(placed);
        }
        ShowAsMain(*GetNode("Bt_Do"), !listPlace.empty());
        ShowPack(*this, std::move(listPack));
        GetNode<CUIContainer>("Pack_Condition")->Refresh(std::move(listPlace), 1);
    }
    bool CanPay() override
    {
        const auto* pMateriel = GetDirectorPack()->GetCurrentPack().Has(m_uCurMateriel)
                                    ? EntitySystem().GetEntity<CMateriel>(m_uCurMateriel)
                                    : nullptr;
        const bool bIsIt = pMateriel && pMateriel->GetConfigID() == m_pCurData->nMaterielID;
        if (pMateriel && !bIsIt)
            ShowErrorTips(TextOf(TEXT_WRONG_THING));
        return bIsIt;
    }
    void Pay() override { GetDirectorPack()->GetCurrentPack().TakeOut(m_uCurMateriel, 1)->Release(); }

    uint64_t m_uCurMateriel = 0; // whose stack the one in the place is of
};

using enum CUIDefine::eUIWnd;
const CWndMaker<CUI_Game_Condition_Com> s_com("UI_Game_Condition_Com");
const CWndMaker<CUI_Game_Condition_Com> s_comHome(UI_Game_Condition_Com_home, "UI_Game_Condition_Com_home");
const CWndMaker<CUI_Game_Condition_Drop> s_drop("UI_Game_Condition_Drop");
const CWndMaker<CUI_Game_Condition_Drop> s_dropHome(UI_Game_Condition_Drop_home, "UI_Game_Condition_Drop_home");

} // namespace
