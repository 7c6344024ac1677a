#include "core/audio/audio_util.h"
#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "entity/npc.h"
#include "parts/trade.h"
#include "parts/window_data.h"
#include "script/condition_group.h"
#include "ui/item/condition_list.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/item/pick_number.h"
#include "ui/people/panel_talk.h"

#include <cmath>

namespace {

using eType = Trade::ePayment;
using Trade::Offer;

enum eText : int32_t {
    NoRoom = 1150,
    NoDiamonds = 1153,
    Greeting = 1268,
    Question = 1269,
    NotYourFriend = 1271,
    Title = 1273,
    MakeTrade = 1278,
    Worth = 5014,
    PayDiamonds = 5018,
    YouGet = 5019,
    NotEnough = 5020,
    Enough = 5021,
    TooMuch = 5029,
};

// Trading with somebody. What one wants lies on his side; what one gives for it is put on offer, and until the trade is made it
// goes back however the window closes.
class CUI_Game_Exchange : public CUIWindow<sExchangeData, CUIBase_FullScreenWnd> {
    bool OnLoadWidget() override;
    bool OnShowPre(const sExchangeData& data) override;
    void OnHideEnd(const sExchangeData& data) override;

    void UpdateView();
    void ShowDetail(const sExchangeConfig* pExchange);
    void ShowValue(const sExchangeConfig& exchange);
    void ShowButtons(const sExchangeConfig* pExchange);
    void Tilt(float fOffered);

    void OnClickBag(uint64_t uUID);
    void OnClickOffer(uint64_t uUID);
    void OnClickGoods(uint64_t nExchangeID);
    // As much of a stack as a tap moves, or as the player says.
    void Move(uint64_t uUID, CContainer& from, CContainer& to);
    void MoveNum(uint64_t uUID, int32_t nNum, CContainer& from, CContainer& to);

    void OnClickExchange();
    void OnClickDiamondBuy();
    void Ask(const std::string& szText, eType ePayment);
    void ExExchange(eType ePayment);

    CNPC* GetNPC() const { return m_pCurData ? EntitySystem().GetEntity<CNPC>(m_pCurData->uNpcUID) : nullptr; }
    const sExchangeConfig* GetExchange() const { return Table<CExchangeConfigLoader>().GetConfig(m_nCurReceiptID); }
    bool IsEnoughFriendliness(const sExchangeConfig& exchange) const;

    int32_t m_nCurReceiptID = 0; // the exchange that is chosen
};
const CWndMaker<CUI_Game_Exchange> s_maker("UI_Game_Exchange_new");

void SetCaption(engine::Object& button, const std::string& szText, bool bEnabled)
{
    button.Get<engine::Button>()->SetInteractable(bEnabled);
    auto* pText = button.GetBelow<engine::Text>();
    pText->SetText(szText);
    pText->SetAlpha(bEnabled ? 1 : 0.5f);
}

} // namespace

bool CUI_Game_Exchange::OnLoadWidget()
{
    const auto Grid = [this](std::string_view szPanel) { return GetNode(szPanel)->GetBelow<CUIContainer>(); };
    Grid("Panel_Character")->SetNodeCallback({*this, &CUI_Game_Exchange::OnClickBag});
    Grid("Panel_Exchange_Value")->SetNodeCallback({*this, &CUI_Game_Exchange::OnClickOffer});
    Grid("Panel_NPC")->SetNodeCallback({*this, &CUI_Game_Exchange::OnClickGoods});
    OnClick("Bt_Exchange", &CUI_Game_Exchange::OnClickExchange);
    OnClick("Bt_Diamond", &CUI_Game_Exchange::OnClickDiamondBuy);
    return true;
}

bool CUI_Game_Exchange::OnShowPre(const sExchangeData&)
{
    constexpr float GREETING_SECONDS = 2;
    const CNPC* pNPC = GetNPC();
    if (!pNPC || !GetDirectorPack())
        return false;
    engine::RebuildLayout(*m_pRootNode); // grids fill the room that they have
    SetIcon(*m_pRootNode, "Img_Head", Table<CNpcConfigLoader>().GetConfig(pNPC->GetConfigID())->szIcon_HeadBody);
    auto* pTalk = GetNode<CUIPanelTalk>("Panel_Talk");
    pTalk->Hide();
    pTalk->SetText(TextOf(Greeting));
    pTalk->Show(GREETING_SECONDS, GREETING_SECONDS);
    UpdateView();
    return true;
}

void CUI_Game_Exchange::OnHideEnd(const sExchangeData&)
{
    m_nCurReceiptID = 0;
    if (CPackPart_Director* pPack = GetDirectorPack())
        pPack->TakeBackOffer();
}

bool CUI_Game_Exchange::IsEnoughFriendliness(const sExchangeConfig& exchange) const
{
    const CNPC* pNPC = GetNPC();
    return pNPC && Trade::IsFriendEnough(*pNPC, exchange);
}

// --- What shows

void CUI_Game_Exchange::UpdateView()
{
    const CNPC* pNPC = GetNPC();
    if (!pNPC)
        return Hide();
    const std::vector<const sExchangeConfig*> listExchange = pNPC->GetExchangeList();
    if (m_nCurReceiptID == 0 && !listExchange.empty())
        m_nCurReceiptID = listExchange.front()->nID;

    const CContainer& bag = GetDirectorPack()->GetBag();
    GetNode("Panel_Character")->GetBelow<CUIContainer>()->Refresh(NodesOf(bag), bag.GetGridSize());
    GetNode<engine::Text>("Lb_PackSize")
        ->SetText(fmt::format("( {} / {} )", bag.GetAllMateriel().size(), bag.GetGridSize()));
    GetNode<engine::Text>("Lb_Diamond")->SetText(std::to_string(Trade::GetDiamonds()));

    std::vector<sUIContainerNode> listNode;
    for (const sExchangeConfig* pExchange : listExchange) {
        sUIContainerNode& node = listNode.emplace_back(
            uint64_t(pExchange->nID), Table<CMaterielConfigLoader>().GetConfig(pExchange->nMaterielID));
        node.nNum = pExchange->nNum;
        node.bIsSelectedDefault = pExchange->nID == m_nCurReceiptID;
        node.bIsHighlight = IsEnoughFriendliness(*pExchange);
    }
    GetNode("Panel_NPC")->GetBelow<CUIContainer>()->Refresh(std::move(listNode));
    ShowDetail(GetExchange());
    ShowButtons(GetExchange());
}

void CUI_Game_Exchange::ShowDetail(const sExchangeConfig* pExchange)
{
    const auto Show = [&](std::string_view szPanel, eType eFor) {
        GetNode(szPanel)->SetActive(pExchange && pExchange->eType == eFor);
    };
    GetNode("Panel_Exchange_Empty")->SetActive(!pExchange);
    GetNode("Panel_Desc")->SetActive(pExchange);
    Show("Panel_Exchange_Value", eType::Value);
    Show("Panel_Exchange_Condition", eType::Condition);
    Show("Panel_Exchange_Diamond", eType::Diamond);
    const sMaterielConfig* pGoods =
        pExchange ? Table<CMaterielConfigLoader>().GetConfig(pExchange->nMaterielID) : nullptr;
    if (!pGoods)
        return;
    engine::Object& desc = *GetNode("Panel_Desc");
    SetIcon(desc, "Img_Icon", pGoods->szIcon);
    desc.Find("Lb_Name")->Get<engine::Text>()->SetText(pGoods->szStringName);
    desc.Find("Lb_Desc")->Get<engine::Text>()->SetText(pGoods->szStringDesc_Short);
    desc.Find("Lb_Have")->Get<engine::Text>()->SetText(TextOf(YouGet, int32_t(pExchange->nNum)));
    if (pExchange->eType == eType::Value)
        ShowValue(*pExchange);
    else if (pExchange->eType == eType::Condition)
        GetNode<CUIConditionGroup>("Panel_Exchange_Condition")->RefreshLines(pExchange->nCondition);
}

// The scales: what lies on offer on the left, what is wanted on the right. Level is enough.
void CUI_Game_Exchange::ShowValue(const sExchangeConfig& exchange)
{
    const int32_t nAsked = exchange.nValue, nOffered = Trade::GetOffered();
    engine::Object& panel = *GetNode("Panel_Exchange_Value");
    panel.GetBelow<CUIContainer>()->Refresh(NodesOf(Offer()), Offer().GetGridSize());
    panel.Find("Lb_Title")->Get<engine::Text>()->SetText(TextOf(Worth, nAsked));
    panel.Find("Lb_Offered")->Get<engine::Text>()->SetText(std::to_string(nOffered));
    panel.Find("Lb_Asked")->Get<engine::Text>()->SetText(std::to_string(nAsked));
    SetIcon(panel, "Img_Asked", Table<CMaterielConfigLoader>().GetConfig(exchange.nMaterielID)->szIcon);
    const std::vector<uint64_t>& listOffer = Offer().GetAllMateriel();
    panel.Find("Img_Offered")->SetActive(!listOffer.empty());
    if (!listOffer.empty())
        SetIcon(panel, "Img_Offered", EntitySystem().GetEntity<CMateriel>(listOffer.front())->GetConfig().szIcon);
    Tilt(float(nOffered) / float(std::max(nAsked, 1)));
}

void CUI_Game_Exchange::Tilt(float fOffered)
{
    constexpr float DEGREES = 18, MOST = 9, SECONDS = 0.25f, ARM = 132;
    const float fTilt = std::clamp(DEGREES * (fOffered - 1), -MOST, MOST);
    const float fDrop = ARM * std::sin(glm::radians(fTilt));
    engine::TweenTo(*GetNode("Img_Beam"), engine::TweenKind::Rotation, fTilt, SECONDS);
    engine::TweenTo(*GetNode("Pan_Offered"), engine::TweenKind::AnchoredY, -fDrop, SECONDS);
    engine::TweenTo(*GetNode("Pan_Asked"), engine::TweenKind::AnchoredY, fDrop, SECONDS);
}

void CUI_Game_Exchange::ShowButtons(const sExchangeConfig* pExchange)
{
    engine::Object &trade = *GetNode("Bt_Exchange"), &diamond = *GetNode("Bt_Diamond");
    const bool bFriends = pExchange && IsEnoughFriendliness(*pExchange);
    trade.SetActive(bFriends && pExchange->eType != eType::Diamond); // else there is nothing to give for it
    diamond.SetActive(bFriends && pExchange->bCanUseDiamond);
    GetNode("Panel_Diamond")->SetActive(diamond.IsActive()); // else one wonders what they are for
    if (!bFriends)
        return;
    SetCaption(diamond, TextOf(PayDiamonds, int32_t(pExchange->nDiamond)), true);
    if (pExchange->eType == eType::Value) {
        const int32_t nAsked = pExchange->nValue, nOffered = Trade::GetOffered();
        SetCaption(trade, TextOf(nOffered >= nAsked ? Enough : NotEnough, nOffered, nAsked), nOffered >= nAsked);
    } else {
        SetCaption(trade, TextOf(MakeTrade),
                   pExchange->eType == eType::Condition && CConditionGroup::Judge(pExchange->nCondition));
    }
}

// --- On offer and back

void CUI_Game_Exchange::OnClickBag(uint64_t uUID)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    const sExchangeConfig* pExchange = GetExchange();
    if (!pMateriel || !pExchange || pExchange->eType != eType::Value || !pMateriel->GetConfig().bCanSell)
        return;
    if (Offer().GetCanAddNum(pMateriel->GetConfigID()) < 1)
        return ShowErrorTips(TextOf(NoRoom));
    Move(uUID, GetDirectorPack()->GetBag(), Offer());
}

void CUI_Game_Exchange::OnClickOffer(uint64_t uUID)
{
    Move(uUID, Offer(), GetDirectorPack()->GetBag());
}

void CUI_Game_Exchange::Move(uint64_t uUID, CContainer& from, CContainer& to)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel)
        return;
    const sMaterielConfig& config = pMateriel->GetConfig();
    if (config.ePickType_Exchange != sMaterielConfig::ePickType::Window || pMateriel->GetNum() == 1)
        return MoveNum(uUID, 1, from, to);
    ShowWnd(sPickNumberData{config.szIcon,
                            config.szStringName,
                            pMateriel->GetNum(),
                            {*this, [=, this, &from, &to](int32_t nNum) { MoveNum(uUID, nNum, from, to); }}});
}

// What was the player's always finds its way back. The trade may be over before one has said how many.
void CUI_Game_Exchange::MoveNum(uint64_t uUID, int32_t nNum, CContainer& from, CContainer& to)
{
    if (!m_pCurData)
        return;
    from.MoveMateriel(uUID, nNum, to, &from == &Offer());
    UpdateView();
}

void CUI_Game_Exchange::OnClickGoods(uint64_t nExchangeID)
{
    constexpr float TALK_SECONDS = 2;
    const sExchangeConfig* pExchange = Table<CExchangeConfigLoader>().GetConfig(int32_t(nExchangeID));
    if (!pExchange)
        return;
    const std::string szTalk = IsEnoughFriendliness(*pExchange) ? pExchange->szStringIntro : TextOf(NotYourFriend);
    if (!szTalk.empty()) {
        auto* pTalk = GetNode<CUIPanelTalk>("Panel_Talk");
        pTalk->Show(TALK_SECONDS);
        pTalk->SetText(szTalk);
    }
    m_nCurReceiptID = pExchange->nID;
    if (pExchange->eType == eType::Condition)
        GetDirectorPack()->TakeBackOffer(); // it may be what is asked for
    UpdateView();
}

// --- The trade

void CUI_Game_Exchange::OnClickExchange()
{
    const sExchangeConfig* pExchange = GetExchange();
    if (!pExchange)
        return;
    const int32_t nTooMuch = pExchange->eType == eType::Value ? Trade::GetOffered() - int32_t(pExchange->nValue) : 0;
    Ask(nTooMuch >= 1 ? TextOf(TooMuch, nTooMuch) : TextOf(Question), pExchange->eType);
}

void CUI_Game_Exchange::OnClickDiamondBuy()
{
    const sExchangeConfig* pExchange = GetExchange();
    if (!pExchange)
        return;
    if (Trade::GetDiamonds() < pExchange->nDiamond)
        return ShowErrorTips(TextOf(NoDiamonds));
    Ask(TextOf(Question), eType::Diamond);
}

void CUI_Game_Exchange::Ask(const std::string& szText, eType ePayment)
{
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Warning, TextOf(Title), szText,
                                                           {*this, [this, ePayment] { ExExchange(ePayment); }});
}

// Much may have happened before the answer.
void CUI_Game_Exchange::ExExchange(eType ePayment)
{
    const sExchangeConfig* pExchange = GetExchange();
    CNPC* pNPC = GetNPC();
    if (!pExchange || !pNPC)
        return;
    if (ePayment == eType::Diamond && Trade::GetDiamonds() < pExchange->nDiamond)
        return ShowErrorTips(TextOf(NoDiamonds));
    if (!Trade::Make(*pNPC, *pExchange, ePayment))
        return;
    if (!pExchange->bLimitless)
        m_nCurReceiptID = 0;
    UpdateView();
    CAudioUtil::Instance().PlayUISound("sound_ui_jiaoyi.mp3");
}
