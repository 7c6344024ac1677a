#include "ui/map/small_map_notes.h"

#include "core/audio/audio_util.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/table.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "entity/npc.h"
#include "sceneobj/event_area.h"
#include "ui/item/condition_list.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"

namespace {

enum eText : int32_t { SomethingThere = 1646, Worth = 5014, YouGet = 5019 };

// A note flies out of what was pressed to the middle of the screen, and back again.
template <class Data>
class CSmallmapNote : public CUIWindow<Data> {
    static constexpr float SECONDS = 0.2f;

protected:
    void OnShowEnd() override
    {
        CAudioUtil::Instance().PlayUISound("sound_ui_dialog.mp3");
        engine::Object& panel = Panel();
        engine::RebuildLayout(panel);
        panel.SetLocalScale({0, 0});
        panel.SetPosition(this->m_pCurData->v2Pos);
        engine::TweenTo(panel, engine::TweenKind::Scale, 1, SECONDS);
        engine::TweenTo(panel, engine::TweenKind::AnchoredPosition, glm::vec2(0), SECONDS);
        Darken(100 / 255.0f);
    }
    // Once is enough.
    void OnClickClose() override
    {
        engine::Object& panel = Panel();
        if (std::exchange(m_bFadeOut, true))
            return;
        engine::KillTweens(panel);
        engine::TweenTo(panel, engine::TweenKind::Scale, 0, SECONDS);
        engine::TweenTo(panel, engine::TweenKind::AnchoredPosition, Home(), SECONDS).Then(*this, [this] {
            this->Hide();
        });
        Darken(0);
    }
    void OnHideEnd(const Data&) override { m_bFadeOut = false; }

    void SetText(std::string_view szNode, std::string_view szText)
    {
        this->template GetNode<engine::Text>(szNode)->SetText(szText);
    }

private:
    engine::Object& Panel() { return *this->GetNode("Panel_Infomation"); }
    // Where it came from, seen from the middle.
    glm::vec2 Home() { return this->m_pCurData->v2Pos - Panel().Position() + Panel().GetRect()->AnchoredPosition(); }
    void Darken(float fAlpha)
    {
        engine::TweenTo(*this->GetNode("Bt_Close"), engine::TweenKind::Alpha, fAlpha, SECONDS);
    }

    bool m_bFadeOut = false;
};

// --- A few words

class CUI_Game_Smallmap_Event : public CSmallmapNote<sSmallmapEventData> {
    bool OnShowPre(const sSmallmapEventData& data) override
    {
        SetText("Lb_Title", data.szTitle);
        SetText("Lb_Text", data.szContent);
        return true;
    }
};
const CWndMaker<CUI_Game_Smallmap_Event> s_event("UI_Game_Smallmap_Event");

// --- What lies there

class CUI_Game_Smallmap_DropItem : public CSmallmapNote<sSmallmapDropItemData> {
    // What doesn't wear is counted together.
    bool OnShowPre(const sSmallmapDropItemData& data) override
    {
        std::vector<sUIContainerNode> listNode;
        for (const uint64_t uUID : data.listMateriel) {
            const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
            if (!pMateriel)
                continue;
            const auto found = std::ranges::find(listNode, &pMateriel->GetConfig(), &sUIContainerNode::pConfig);
            if (found != listNode.end() && pMateriel->GetConfig().nEndurance == 0)
                found->nNum += pMateriel->GetNum();
            else
                listNode.emplace_back(*pMateriel);
        }
        GetNode<CUIContainer>("Container_Item")->Refresh(std::move(listNode));
        return true;
    }
};
const CWndMaker<CUI_Game_Smallmap_DropItem> s_dropItem("UI_Game_Smallmap_DropItem");

// --- What an area wants

class CUI_Game_SmallMap_EventArea : public CSmallmapNote<sSmallmapEventAreaData> {
    bool OnShowPre(const sSmallmapEventAreaData& data) override
    {
        const auto* pArea = EntitySystem().FindFirst<CEventArea>(CEntitySystem::EventArea, data.nEventAreaID);
        if (!pArea)
            return false;
        const bool bKnown = pArea->GetState() != CEventArea::eAreaState::Unknow;
        SetText("Lb_Title", bKnown ? pArea->GetConfig().szStringTitle : TextOf(SomethingThere));
        GetNode("Panel_Unknow")->SetActive(!bKnown);
        GetNode("Panel_Content")->SetActive(bKnown);
        const auto& listGoal = pArea->GetConditionList();
        const auto listRow = FillRows(*GetNode("Panel_Content"), "ui_smallmap_goal", bKnown ? listGoal.size() : 0);
        for (size_t i = 0; i < listRow.size(); ++i) {
            SetIcon(*listRow[i], "Img_Icon", listGoal[i].GetIcon());
            listRow[i]->Find("Lb_Desc")->Get<engine::Text>()->SetText(listGoal[i].GetDesc());
            listRow[i]->Find("Img_Done")->SetActive(listGoal[i].IsReach());
        }
        return true;
    }
};
const CWndMaker<CUI_Game_SmallMap_EventArea> s_eventArea("UI_Game_Smallmap_EventArea");

// --- What somebody has to offer

class CUI_Game_Smallmap_Npc : public CSmallmapNote<sSmallmapNpcData> {
    using eExchangeType = sExchangeConfig::eExchangeType;

    bool OnLoadWidget() override
    {
        GetNode<CUIContainer>("Container_Item")->SetNodeCallback({*this, [this](uint64_t nID) {
                                                                      m_nCurReceiptID = int32_t(nID);
                                                                      UpdateView();
                                                                  }});
        return true;
    }
    bool OnShowPre(const sSmallmapNpcData&) override
    {
        m_nCurReceiptID = 0;
        return UpdateView();
    }

    // False when they are gone.
    bool UpdateView()
    {
        const auto* pNpc = EntitySystem().GetEntity<CNPC>(m_pCurData->uidNPC);
        if (!pNpc)
            return false;
        const std::vector<const sExchangeConfig*> listOffer = pNpc->GetExchangeList();
        SetText("Lb_Title", pNpc->GetConfig().szStringName);
        GetNode("Panel_Exchange")->SetActive(!listOffer.empty());
        GetNode("Panel_Empty")->SetActive(listOffer.empty());
        if (listOffer.empty())
            return true;
        if (m_nCurReceiptID == 0)
            m_nCurReceiptID = listOffer.front()->nID;
        std::vector<sUIContainerNode> listNode;
        for (const sExchangeConfig* pOffer : listOffer) {
            const auto* pMateriel = Table<CMaterielConfigLoader>().GetConfig(pOffer->nMaterielID);
            if (!pMateriel)
                continue;
            sUIContainerNode& node = listNode.emplace_back(uint64_t(pOffer->nID), pMateriel);
            node.nNum = pOffer->bLimitless ? 0 : int32_t(pOffer->nNum);
            node.bIsSelectedDefault = pOffer->nID == m_nCurReceiptID;
            if (node.bIsSelectedDefault)
                RefreshDetail(*pOffer, *pMateriel);
        }
        GetNode<CUIContainer>("Container_Item")->Refresh(std::move(listNode));
        return true;
    }
    void RefreshDetail(const sExchangeConfig& offer, const sMaterielConfig& materiel)
    {
        SetIcon(*GetNode("Panel_Detail"), "Img_Icon", materiel.szIcon);
        SetText("Lb_Name", materiel.szStringName);
        SetText("Lb_Desc", materiel.szStringDesc_Short);
        SetText("Lb_Have", TextOf(YouGet, int32_t(offer.nNum)));
        GetNode("Panel_Exchange_Value")->SetActive(offer.eType == eExchangeType::Value);
        SetText("Lb_Value", TextOf(Worth, int32_t(offer.nValue)));
        GetNode("Panel_Exchange_Condition")->SetActive(offer.eType == eExchangeType::Condition);
        if (offer.eType == eExchangeType::Condition)
            GetNode<CUIConditionGroup>("Panel_Exchange_Condition")->RefreshLines(offer.nCondition);
    }

    int32_t m_nCurReceiptID = 0; // the offer that is told about
};
const CWndMaker<CUI_Game_Smallmap_Npc> s_npc("UI_Game_Smallmap_Npc");

} // namespace
