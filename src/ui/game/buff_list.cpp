#include "combat/buff_part.h"
#include "core/files/asset_mgr.h"
#include "core/text/language_mgr.h"
#include "core/text/ui_text_prop.h"
#include "core/ui/ui_mgr.h"
#include "data/buff_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/object/routine.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointers.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "ui/game/flow_buff.h"
#include "ui/item/buff_window.h"

#include <deque>

namespace {

void SetIcon(engine::Object& object, const std::string& szIcon)
{
    if (auto* pSprite = CAssetMgr::Load<engine::Sprite>(szIcon))
        object.NeedBelow<engine::Image>()->SetSprite(pSprite);
}

void SetTitle(engine::Text& text, const std::string& szTitle, const sBuffConfig& config)
{
    using Prop = CUIDefine::sTextProp;
    const bool bBad = config.BuffJudge == sBuffConfig::eBuffJudge::Bad;
    text.SetText(szTitle);
    text.SetOutline(bBad ? Prop::buffOutline_Bad : Prop::buffOutline_Good);
}

} // namespace

// --- The states of whoever is in the player's hands, in the order in which they came

// One of them.
class CBuffNode : public engine::Component {
public:
    int32_t GetConfigID() const { return m_nConfigID; }
    virtual void Refresh(const sBuffConfig& config)
    {
        m_nConfigID = config.nID;
        SetIcon(GetObject(), config.szIcon_Small);
    }

private:
    int32_t m_nConfigID = 0;
};

// Follows their coming and going; how long they last is nothing to it.
class CBuffList : public engine::Component {
public:
    void OnCreated() override
    {
        On<eMSG::Game_Unit_AddBuff>(*this, &CBuffList::OnAddBuff);
        On<eMSG::Game_Unit_RemoveBuff>(*this, &CBuffList::OnRemoveBuff);
        On<eMSG::Game_Character_ChangeCurCharacter>(*this, &CBuffList::OnChangeCharacter);
        CLanguageMgr::Instance().OnLanguageChange.Add(*this, [this](eSystemLanguage) {
            OnChangeCharacter({m_curCharacter, m_curCharacter});
        });
    }

protected:
    // The list is a new one, or has one more.
    virtual void OnRefreshed() {}
    virtual void OnComing(const sBuffConfig&) {}
    // There are more or fewer.
    virtual void OnChanged() {}

    CBuffNode* FindNode(int32_t nBuffID) const
    {
        for (CBuffNode* pNode : m_pNodeParent->GetAllBelow<CBuffNode>()) {
            if (pNode->GetConfigID() == nBuffID)
                return pNode;
        }
        return nullptr;
    }

    engine::Ref<engine::Object> m_pNodeParent;
    std::string m_szNodeTemplateName;
    bool m_bOnlyShown = true;

private:
    friend void Register(engine::ClassOf<CBuffList>& c);

    void OnAddBuff(const eMSG::sUnit_AddBuff& add);
    void OnRemoveBuff(const eMSG::sUnit_RemoveBuff& remove);
    void OnChangeCharacter(const eMSG::sCharacter_ChangeCurrentCharacter& change);
    void AddNode(const sBuffConfig& config);

    uint64_t m_curCharacter = 0;
};

void Register(engine::ClassOf<CBuffList>& c)
{
    c.Field("parent", &CBuffList::m_pNodeParent);
    c.Field("node", &CBuffList::m_szNodeTemplateName);
}

void CBuffList::OnAddBuff(const eMSG::sUnit_AddBuff& add)
{
    const auto* pConfig = Table<CBuffConfigLoader>().GetConfig(add.nBuffConfigID);
    if (add.uUnitUID != m_curCharacter || !pConfig || (m_bOnlyShown && !pConfig->bShow) || FindNode(pConfig->nID))
        return;
    AddNode(*pConfig);
    OnChanged();
    OnRefreshed();
    OnComing(*pConfig);
}

void CBuffList::OnRemoveBuff(const eMSG::sUnit_RemoveBuff& remove)
{
    CBuffNode* pNode = remove.uUnitUID == m_curCharacter ? FindNode(remove.nBuffConfigID) : nullptr;
    if (!pNode)
        return;
    pNode->GetObject().Destroy();
    OnChanged();
}

void CBuffList::OnChangeCharacter(const eMSG::sCharacter_ChangeCurrentCharacter& change)
{
    m_curCharacter = change.uCurCharacterUID;
    for (CBuffNode* pNode : m_pNodeParent->GetAllBelow<CBuffNode>())
        pNode->GetObject().Destroy();
    const auto* pCharacter = EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, m_curCharacter);
    const auto* pBuffPart = pCharacter ? pCharacter->GetPart<CBuffPart>() : nullptr;
    if (!pBuffPart)
        return;
    for (const CBuff* pBuff : pBuffPart->GetAllBuff(true))
        AddNode(pBuff->GetConfig());
    OnChanged();
    OnRefreshed();
}

void CBuffList::AddNode(const sBuffConfig& config)
{
    auto* pMade = CAssetMgr::Load<engine::Object>(m_szNodeTemplateName);
    if (!pMade)
        return;
    pMade->SetParent(m_pNodeParent.Get());
    pMade->NeedBelow<CBuffNode>()->Refresh(config);
    engine::RebuildLayout(*m_pNodeParent);
}

// --- Beside the figure: icons that show for a moment when something has come

class CPlayerBuffNode : public CBuffNode {
public:
    void Refresh(const sBuffConfig& config) override
    {
        CBuffNode::Refresh(config);
        GetObject().Get<engine::Image>()->SetAlpha(0);
    }
    void Show()
    {
        Fade(1);
        if (!IsCallPending("Hide"))
            CallLater("Hide", STAY_SECONDS);
    }
    void Hide() { Fade(0); }

private:
    static constexpr float FADE_SECONDS = 0.5f;
    static constexpr float STAY_SECONDS = 3; // from the beginning

    void Fade(float fAlpha)
    {
        engine::KillTweens(GetObject());
        engine::TweenTo(GetObject(), engine::TweenKind::Alpha, fAlpha, FADE_SECONDS);
    }
};
void Register(engine::ClassOf<CPlayerBuffNode>& c)
{
    c.Operation("Hide", &CPlayerBuffNode::Hide);
}
static const engine::Registered<CPlayerBuffNode> s_playerNode;

class CPlayerBuff : public CBuffList {
public:
    CPlayerBuff() { m_bOnlyShown = false; }

protected:
    void OnRefreshed() override
    {
        for (auto* pNode : m_pNodeParent->GetAllBelow<CPlayerBuffNode>())
            pNode->Show();
    }
};
static const engine::Registered<CPlayerBuff, CBuffList> s_playerBuff;

// --- Below the bars: a row that stays, with words. A tap opens the window about it, a longer press shows a card

class CUIPlayerBuffNode : public CBuffNode {
public:
    void Refresh(const sBuffConfig& config) override
    {
        CBuffNode::Refresh(config);
        SetTitle(*GetObject().Find("Lb_Title")->Get<engine::Text>(), config.szStringUITitle, config);
    }
    void OnPointerDown(const engine::PointerEvent&) override
    {
        m_bCardShown = false;
        CallLater("ShowCard", LONG_PRESS);
    }
    void OnPointerUp(const engine::PointerEvent&) override
    {
        CancelCalls();
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_FlowBuff);
    }
    // Not when a longer press has shown the card already.
    void OnPointerClick(const engine::PointerEvent&) override
    {
        if (!m_bCardShown)
            ShowWnd(sBuffData{GetConfigID()});
    }
    void ShowCard()
    {
        m_bCardShown = true;
        if (const CCharacter* pCharacter = Played::Character())
            ShowWnd(sFlowBuffData{GetObject().Position(), pCharacter->GetUID(), GetConfigID()});
    }

private:
    static constexpr float LONG_PRESS = 0.25f;

    bool m_bCardShown = false;
};
void Register(engine::ClassOf<CUIPlayerBuffNode>& c)
{
    c.Operation("ShowCard", &CUIPlayerBuffNode::ShowCard);
}
static const engine::Registered<CUIPlayerBuffNode> s_uiNode;

// What is new is shown larger first, one after the other, and flies to its place. Many stand there without their words.
class CUIPlayerBuff : public CBuffList {
public:
    void OnCreated() override
    {
        CBuffList::OnCreated();
        m_pTips = GetObject().Find("Panel_NewBuffTips");
        m_v2TipsDefaultPos = m_pTips->GetRect()->AnchoredPosition();
        m_pTips->SetActive(false);
    }
    // Being switched off has ended what was under way.
    void OnEnabled() override { StartRoutine(ShowTips()); }

protected:
    void OnComing(const sBuffConfig& config) override
    {
        m_listBuffTips.push_back(config.nID);
        if (!m_bTipsFlying && IsRunning())
            StartRoutine(ShowTips());
    }
    void OnChanged() override
    {
        constexpr int MOST_WITH_WORDS = 2;
        for (engine::Object& node : m_pNodeParent->Children())
            node.Find("Lb_Title")->SetActive(m_pNodeParent->ChildCount() <= MOST_WITH_WORDS);
        engine::RebuildLayout(*m_pNodeParent);
    }

private:
    engine::Routine ShowTips();
    void ShowTip(const sBuffConfig& config);

    engine::Ref<engine::Object> m_pTips;
    glm::vec2 m_v2TipsDefaultPos{0, 0};
    std::deque<int32_t> m_listBuffTips;
    bool m_bTipsFlying = false;
};
static const engine::Registered<CUIPlayerBuff, CBuffList> s_uiBuff;

engine::Routine CUIPlayerBuff::ShowTips()
{
    constexpr float STAY_SECONDS = 1.5f, FLY_SECONDS = 0.3f;
    m_bTipsFlying = true;
    while (!m_listBuffTips.empty()) {
        const int32_t nBuffID = m_listBuffTips.front();
        if (FindNode(nBuffID)) {
            ShowTip(*Table<CBuffConfigLoader>().GetConfig(nBuffID));
            co_await engine::Seconds(STAY_SECONDS);
        }
        m_listBuffTips.pop_front();
        if (const CBuffNode* pNode = FindNode(nBuffID)) { // it may have gone meanwhile
            engine::TweenTo(*m_pTips, engine::TweenKind::Position, pNode->GetObject().Position(), FLY_SECONDS);
            engine::TweenTo(*m_pTips, engine::TweenKind::Scale, 0.5f, FLY_SECONDS);
            co_await engine::Seconds(FLY_SECONDS);
        }
    }
    m_pTips->SetActive(false);
    m_bTipsFlying = false;
}

void CUIPlayerBuff::ShowTip(const sBuffConfig& config)
{
    engine::KillTweens(*m_pTips);
    m_pTips->SetLocalScale({1, 1});
    m_pTips->GetRect()->SetAnchoredPosition(m_v2TipsDefaultPos);
    m_pTips->SetActive(true);
    SetTitle(*m_pTips->Find("Lb_BuffName")->Get<engine::Text>(), config.szName, config);
    SetIcon(*m_pTips->Find("Img_Icon"), config.szIcon_Big);
    auto* pFadeIn = m_pTips->Get<engine::Tween>();
    m_pTips->Get<engine::CanvasGroup>()->SetAlpha(0);
    pFadeIn->Play();
}
