#include "ui/item/container_node.h"

#include "core/audio/audio_util.h"
#include "core/files/asset_mgr.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "entity/materiel.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/item/pointer_trigger.h"

sUIContainerNode::sUIContainerNode(uint64_t uReceiptID, const sConfigBase* config)
    : nReceiptID(uReceiptID), pConfig(config)
{}

sUIContainerNode::sUIContainerNode(const CMateriel& materiel)
    : sUIContainerNode(materiel.GetUID(), &materiel.GetConfig())
{
    nNum = materiel.GetNum();
    if (materiel.GetConfig().nEndurance != 0)
        fEndurance = float(materiel.GetEndurancePercent()) / 100;
}

void CUIContainerNode::OnCreated()
{
    if (auto* pButton = GetObject().GetBelow<engine::Button>())
        pButton->clicked.Add(*this, [this] { OnClick(); });
}

// Reading what something is doesn't move it.
void CUIContainerNode::OnClick()
{
    const auto* pTrigger = GetObject().GetBelow<CUIPointerTrigger>();
    if (m_nReceiptID == 0 || (pTrigger && pTrigger->HasTold()) || !GetContainer().IsClickable())
        return;
    CAudioUtil::Instance().PlayClickSound();
    GetContainer().OnClickNode(m_nReceiptID);
}

void CUIContainerNode::Block()
{
    UpdateView({});
    Show("Img_BGNormal", false);
    GetObject().GetBelow<engine::Button>()->SetEnabled(false);
}

void CUIContainerNode::UpdateView(const sUIContainerNode& node)
{
    m_nReceiptID = node.nReceiptID;
    m_pConfig = node.pConfig;
    const bool bFilled = m_pConfig;
    Show("Img_BGNormal", true);
    Show("Img_BG", !bFilled && !node.bIsLocked);
    Show("Content", bFilled);
    Show("Img_Lock", node.bIsLocked && !node.bLacksThings);
    Show("Img_Selected", node.bIsSelectedDefault);
    Show("Panel_Own", node.bIsOwn);
    ShowProgress(node);
    GetObject().GetBelow<engine::Button>()->SetEnabled((bFilled || !node.bIsLocked) && !node.bIsBlockClick);
    if (auto* pTrigger = GetObject().GetBelow<CUIPointerTrigger>())
        pTrigger->SetConfig(m_pConfig, GetContainer().IsClickable() ? CUIPointerTrigger::LONG_PRESS : 0);
    if (!bFilled)
        return;
    if (auto* pContent = GetObject().Find("Content")->Get<engine::CanvasGroup>())
        pContent->SetAlpha(node.bIsHighlight ? 1 : 0.5f);
    SetText("Lb_Num", node.nNum == 0 ? "" : std::to_string(node.nNum));
    SetText("Lb_Name", node.pConfig->szStringName);
    UpdateIcon(node.szIcon.empty() ? node.pConfig->szIcon : node.szIcon);
    Show("Slider_Endurance", node.fEndurance >= 0);
    if (engine::Object* pBar = GetObject().Find("Slider_Endurance", engine::Need::Optional))
        ShowEndurance(*pBar, node.fEndurance);
}

// To look for what a template doesn't have takes longest, so it is done only for who asks for it.
void CUIContainerNode::ShowProgress(const sUIContainerNode& node)
{
    const bool bHas = node.bIsRedundant || node.bIsShowFinish || !node.szTimeCount.empty();
    if (!std::exchange(m_bHasProgress, bHas) && !bHas)
        return;
    SetText("Lb_TimeCount", node.szTimeCount);
    Show("Img_Finish", node.bIsShowFinish);
    Show("Img_BGRedundant", node.bIsRedundant);
    if (GetObject().Find("Img_BGRedundant", engine::Need::Optional))
        Show("Img_BGNormal", !node.bIsRedundant);
}

// --- Its picture

static CAssetRefNode* LoaderOf(const std::string& szIcon)
{
    CAssetMgr* pAssetMgr = CAssetMgr::Instance();
    return pAssetMgr ? pAssetMgr->GetAssetRefLoader(szIcon, eResType::Sprite) : nullptr;
}

void CUIContainerNode::UpdateIcon(const std::string& szIcon)
{
    if (std::exchange(m_szIconRes, szIcon) == szIcon)
        return;
    Show("Img_Icon", false);
    CAssetRefNode* pLoader = LoaderOf(szIcon);
    if (pLoader && pLoader->IsLoaded())
        pLoader->Get(this);
    else if (pLoader)
        GetContainer().InsertAsyncRequest(*this);
}

void CUIContainerNode::RequestIcon()
{
    if (CAssetRefNode* pLoader = LoaderOf(m_szIconRes))
        pLoader->GetAsync(this);
}

// What was asked for earlier may come when something else lies here, or when this place is gone.
void CUIContainerNode::OnAssetRequestSucc(std::string_view szName, engine::Tracked* obj)
{
    if (IsGone() || szName != m_szIconRes)
        return;
    GetObject().Find("Img_Icon")->Get<engine::Image>()->SetSprite(dynamic_cast<engine::Sprite*>(obj));
    Show("Img_Icon", true);
}

void CUIContainerNode::Show(std::string_view szNode, bool bShow)
{
    if (engine::Object* pNode = GetObject().Find(szNode, engine::Need::Optional))
        pNode->SetActive(bShow);
}

void CUIContainerNode::SetText(std::string_view szNode, std::string_view szText)
{
    if (const engine::Object* pNode = GetObject().Find(szNode, engine::Need::Optional))
        pNode->Get<engine::Text>()->SetText(szText);
}

CUIContainer& CUIContainerNode::GetContainer() const
{
    return *GetObject().GetAbove<CUIContainer>();
}

static const engine::Registered<CUIContainerNode> s_registered;
