#include "core/ui/ui_tips.h"

#include "core/files/asset_mgr.h"
#include "core/text/ui_text_prop.h"
#include "engine/app/time.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/tween/tween.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

static void SetTipsText(engine::Text* pText, eTipsUrgentType eType, std::string_view szText)
{
    using Prop = CUIDefine::sTextProp;
    static constexpr engine::Color COLORS[] = {Prop::tipsNormalColor, Prop::tipsWarningColor, Prop::tipsErrorColor};
    if (!pText)
        return;
    pText->SetText(szText);
    if (size_t(eType) < std::size(COLORS))
        pText->SetColor(COLORS[size_t(eType)]);
}

// --- The column

void CUITipsGroup::AddTips(eTipsUrgentType eType, std::string_view szText)
{
    engine::Object* pObject = CAssetMgr::Load<engine::Object>(m_szTemplateName);
    auto* pItem = pObject ? pObject->NeedBelow<CUITipsItem>() : nullptr;
    if (!pItem)
        return;
    pItem->Create(*this, m_fDestroyDistance, m_fSpeed);
    pItem->SetText(eType, szText);
    m_listItems.insert(m_listItems.begin(), pItem);
    Refresh();
}

void CUITipsGroup::RemoveTips(const CUITipsItem& item)
{
    std::erase(m_listItems, &item);
}

void CUITipsGroup::Release()
{
    for (const auto& pItem : std::exchange(m_listItems, {})) {
        if (pItem)
            pItem->GetObject().Destroy();
    }
}

void CUITipsGroup::OnFrame()
{
    if (m_listItems.empty() || !m_pOver || !m_pOver->IsActiveInTree())
        return;
    const float fTop = GetObject().WorldMatrix().Inverse().Point(m_pOver->GetRect()->Corners()[1]).y;
    if (m_listItems.front()->GetY() >= fTop)
        return;
    m_listItems.front()->SetY(fTop);
    Refresh();
}

void CUITipsGroup::Refresh()
{
    for (size_t i = 1; i < m_listItems.size(); ++i) {
        const float fEnd = m_listItems[i - 1]->GetY() + m_listItems[i - 1]->GetHeight();
        if (fEnd <= m_listItems[i]->GetY())
            return;
        m_listItems[i]->SetY(fEnd);
    }
}

void Register(engine::ClassOf<CUITipsGroup>& c)
{
    c.Field("destroyDistance", &CUITipsGroup::m_fDestroyDistance);
    c.Field("speed", &CUITipsGroup::m_fSpeed);
    c.Field("template", &CUITipsGroup::m_szTemplateName);
    c.Field("over", &CUITipsGroup::m_pOver);
}
static const engine::Registered<CUITipsGroup> s_group;

// --- A message

void CUITipsItem::Create(CUITipsGroup& master, float fDestroyDistance, float fSpeed)
{
    m_pMaster = master;
    m_fDestroyDistance = fDestroyDistance;
    m_fSpeed = fSpeed;
    GetObject().SetParent(&master.GetObject());
    SetY(0);
}

void CUITipsItem::SetText(eTipsUrgentType eType, std::string_view szText)
{
    constexpr float MOST_WIDTH = 480; // of a line
    auto* pText = GetObject().NeedBelow<engine::Text>();
    SetTipsText(pText, eType, szText);
    pText->WrapAt(MOST_WIDTH);
    engine::RebuildLayout(GetObject()); // the others make room for its height
}

float CUITipsItem::GetY() const
{
    return GetObject().GetRect()->AnchoredPosition().y;
}

void CUITipsItem::SetY(float fY)
{
    GetObject().GetRect()->SetAnchoredPosition({0, fY});
}

float CUITipsItem::GetHeight() const
{
    return GetObject().GetRect()->Height();
}

void CUITipsItem::OnFrame()
{
    SetY(GetY() + m_fSpeed * engine::time::Delta());
    if (!m_pMaster || GetY() <= m_fDestroyDistance)
        return;
    m_pMaster->RemoveTips(*this);
    GetObject().Destroy();
}

static const engine::Registered<CUITipsItem> s_item;

// --- What was found

void CPlayerSideTips::OnCreated()
{
    for (CPlayerSideTipsItem* pItem : GetObject().GetAllBelow<CPlayerSideTipsItem>()) {
        m_arrayItems.emplace_back(pItem);
        pItem->Hide();
    }
}

void CPlayerSideTips::AddTips(std::string_view szText)
{
    const auto isIdle = [](const auto& pItem) { return !pItem->GetObject().IsActive(); };
    const auto found = std::ranges::find_if(m_arrayItems, isIdle);
    if (found != m_arrayItems.end())
        (*found)->Show(szText);
}

void CPlayerSideTipsItem::OnCreated()
{
    m_v2DefaultPos = GetObject().GetRect()->AnchoredPosition();
}

void CPlayerSideTipsItem::Show(std::string_view szText)
{
    constexpr float FROM = 25, SECONDS = 0.5f;
    GetObject().SetActive(true);
    if (auto* pText = GetObject().NeedBelow<engine::Text>())
        pText->SetText(szText);
    for (engine::Graphic* pGraphic : GetObject().GetAllBelow<engine::Graphic>())
        pGraphic->SetAlpha(1);
    for (engine::Tween* pTween : GetObject().GetAllBelow<engine::Tween>())
        pTween->Play();
    GetObject().GetRect()->SetAnchoredPosition(m_v2DefaultPos + glm::vec2(FROM, 0));
    engine::TweenTo(GetObject(), engine::TweenKind::AnchoredX, m_v2DefaultPos.x, SECONDS);
}

static const engine::Registered<CPlayerSideTips> s_sideTips;
void Register(engine::ClassOf<CPlayerSideTipsItem>& c)
{
    c.Operation("Hide", &CPlayerSideTipsItem::Hide);
}
static const engine::Registered<CPlayerSideTipsItem> s_sideTipsItem;

// --- A message that stays

void CUITipsPermanent::SetText(eTipsUrgentType eType, std::string_view szText)
{
    SetTipsText(GetObject().Get<engine::Text>(), eType, szText);
}

static const engine::Registered<CUITipsPermanent> s_permanent;
