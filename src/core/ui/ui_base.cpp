#include "core/ui/ui_base.h"

#include "core/audio/audio_util.h"
#include "core/files/asset_mgr.h"
#include "core/ui/layout.h"
#include "engine/app/log.h"
#include "engine/app/time.h"
#include "engine/object/rect.h"
#include "engine/tween/tween.h"
#include "engine/ui/after_image.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/entrance.h"
#include "engine/ui/image.h"

static void Click(const engine::Callback<void()>& onClick)
{
    if (!onClick)
        return;
    CAudioUtil::Instance().PlayClickSound();
    onClick();
}

void OnButtonClick(engine::Button* pButton, engine::Callback<void()> onClick)
{
    if (pButton)
        pButton->clicked.Add(*pButton, [onClick] { Click(onClick); });
}

// --- Every window

CUIBase::~CUIBase()
{
    if (m_pRootNode)
        m_pRootNode->Destroy();
}

bool CUIBase::Create()
{
    if (m_eWnd == CUIDefine::Null || m_szWndTemplateName.empty()) {
        engine::log::Error("窗口名参数未初始化");
        return false;
    }
    if (!CUIMgr::GetInstance().AddWnd(m_eWnd, this))
        engine::log::Error("CUIBase Create error : there are two windows of id = {}", int32_t(m_eWnd));
    return OnCreate();
}

void CUIBase::Release()
{
    FreeWidget();
    OnRelease();
    if (CUIMgr::GetInstance().GetWnd(m_eWnd) == this)
        CUIMgr::GetInstance().RemoveWnd(m_eWnd);
    DropRefs();
}

bool CUIBase::LoadWidget(engine::Object* pParent, int32_t nOrderZ)
{
    if (!pParent)
        return false;
    if (CUIMgr::GetInstance().GetWnd(m_eWnd) == this)
        CUIMgr::GetInstance().PopEscapeAction(m_eWnd); // left over when it was freed while it showed
    FreeWidget();
    m_pRootNode = CAssetMgr::Load<engine::Object>(m_szWndTemplateName);
    if (!m_pRootNode)
        return false;
    m_pRootNode->SetParent(pParent);
    m_pRootNode->GetRect()->Fill();
    m_pRootNode->GetOrAdd<engine::Canvas>().SetOrder(nOrderZ);
    m_pRootNode->SetActive(false);
    BindClosing();
    return OnLoadWidget();
}

void CUIBase::BindClosing()
{
    const engine::Object* pCross = m_pRootNode->Find("Bt_Close", engine::Need::Optional);
    if (!pCross)
        return;
    const engine::Callback<void()> onClose(*this, [this] { OnClickClose(); });
    OnButtonClick(pCross->NeedBelow<engine::Button>(), onClose);
    if (const engine::Object* pBeside = m_pRootNode->Find("BG_Mask", engine::Need::Optional))
        OnButtonClick(pBeside->Get<engine::Button>(), onClose);
    if (!m_onEscapeCallback)
        ClickOnEscape(onClose);
}

void CUIBase::ClickOnEscape(engine::Callback<void()> onClick)
{
    m_onEscapeCallback = {*this, [onClick] { Click(onClick); }};
}

void CUIBase::TakeEscape(bool bTakes)
{
    if (bTakes)
        CUIMgr::GetInstance().PushEscapeAction(m_eWnd);
    else
        CUIMgr::GetInstance().PopEscapeAction(m_eWnd);
}

void CUIBase::FreeWidget()
{
    if (!m_pRootNode)
        return;
    m_bShown = false;
    m_pRootNode->SetActive(false);
    OnFreeWidget();
    ForgetData();
    m_pRootNode->DestroyNow();
    m_pRootNode = nullptr;
    CUIMgr::GetInstance().UpdateWorld();
}

bool CUIBase::Open()
{
    if (m_bShown)
        return true;
    m_bShown = bool(m_pRootNode);
    if (m_bShown && !m_bIgnoreEscape && m_onEscapeCallback)
        CUIMgr::GetInstance().PushEscapeAction(m_eWnd);
    if (m_bShown && !OnShowPre()) {
        CUIMgr::GetInstance().PopEscapeAction(m_eWnd);
        m_bShown = false;
    }
    if (!m_bShown) { // not loaded, refused, or hidden again by what its first hook did
        ForgetData();
        return false;
    }
    m_pRootNode->SetActive(true);
    m_nShownFrame = engine::time::Frame();
    OnShowEnd();
    CUIMgr::GetInstance().UpdateWorld();
    return true;
}

void CUIBase::Hide()
{
    if (!std::exchange(m_bShown, false))
        return;
    CUIMgr::GetInstance().PopEscapeAction(m_eWnd);
    if (m_pRootNode && m_nShownFrame != engine::time::Frame())
        engine::AfterImage::Leave(*m_pRootNode, CLayoutBase::FADE_SECONDS);
    OnHidePre();
    if (m_pRootNode)
        m_pRootNode->SetActive(false);
    OnHideEnd();
    CUIMgr::GetInstance().UpdateWorld();
}

engine::Object* CUIBase::GetNode(std::string_view szNodeName) const
{
    return m_pRootNode ? m_pRootNode->Find(szNodeName) : nullptr;
}

void CUIBase::ComeInAfter(int32_t nFrames)
{
    engine::Object* pCanvasRoot = CLayoutMgr::GetInstance().GetCanvasRoot();
    if (!pCanvasRoot)
        return;
    m_pRootNode->SetActive(false);
    pCanvasRoot->Get<engine::Canvas>()->StartRoutine(WaitAndComeIn(nFrames));
}

engine::Routine CUIBase::WaitAndComeIn(int32_t nFrames)
{
    const engine::Ref<engine::Object> pRoot = m_pRootNode; // while it lives, so does the window
    for (int32_t i = 0; i < nFrames; ++i)
        co_await engine::NextFrame();
    if (!pRoot || !m_bShown || pRoot->IsActive()) // freed or hidden meanwhile, or shown twice
        co_return;
    pRoot->SetActive(true);
    OnComeIn();
    CUIMgr::GetInstance().UpdateWorld();
}

// --- How the variants open

namespace {

constexpr float RISE = 50;
constexpr float RISE_SECONDS = 0.3f;
constexpr float PANEL_GAP = 0.04f;

// A template may do without the node, or without its tween.
engine::Tween* TweenOn(engine::Object* pNode)
{
    return pNode ? pNode->Get<engine::Tween>() : nullptr;
}

void FadeInMask(engine::Object& root, std::optional<float> fSeconds = {})
{
    engine::Object* pMask = root.Find("BG_Mask", engine::Need::Optional);
    engine::Tween* pFade = TweenOn(pMask);
    if (!pFade)
        return;
    pFade->Kill();
    if (auto* pImage = pMask->Get<engine::Image>())
        pImage->SetColor(engine::Color::Clear);
    pFade->seconds = fSeconds.value_or(pFade->seconds);
    pFade->Play();
}

void RollOpen(engine::Object& root)
{
    engine::Object* pPanel = root.Find("Widget_OpenEffect", engine::Need::Optional);
    engine::Tween* pOpen = TweenOn(pPanel);
    if (!pOpen)
        return;
    pOpen->Kill();
    pPanel->GetRect()->SetHeight(0);
    pOpen->Play();
    auto* pMask = pPanel->Get<engine::Mask>();
    if (!pMask)
        return;
    pMask->SetEnabled(true);
    const auto stopMasking = [pMask] { pMask->SetEnabled(false); };
    engine::TweenTo(*pPanel, engine::TweenKind::Scale, 1, pOpen->seconds).Then(*pMask, stopMasking);
}

void PlayOpenSound()
{
    CAudioUtil::Instance().PlayUISound("sound_ui_dialog.mp3");
}

} // namespace

void CUIBase_FullScreenWnd::ComeIn()
{
    float fDelay = 0;
    for (engine::Object& child : m_pRootNode->Children()) {
        if (&child != &*m_pRootNode->Children().begin() && child.IsActive() && child.GetRect())
            child.GetOrAdd<engine::Entrance>().Begin(std::exchange(fDelay, fDelay + PANEL_GAP));
    }
}

void CUIBase_FullScreenWndNextFrame::OnShowEnd()
{
    ComeInAfter(2);
}

void CUIBase_Scroll::OnShowEnd()
{
    ComeInAfter(1);
}

void CUIBase_Scroll::OnComeIn()
{
    FadeInMask(*m_pRootNode, m_fTime_BGMask);
    RollOpen(*m_pRootNode);
    PlayOpenSound();
}

void CUIBase_SecondWnd::OnShowEnd()
{
    if (m_bPlayBGFadeIn)
        FadeInMask(*m_pRootNode);
    engine::Object* pPanel = m_pRootNode->Find("Widget_OpenEffect", engine::Need::Optional);
    if (m_bPlayMoveTween && pPanel) {
        m_rise.Complete(); // shown again quickly, it still ends in its own place
        const glm::vec2 v2Place = pPanel->GetRect()->AnchoredPosition();
        pPanel->GetRect()->SetAnchoredPosition(v2Place - glm::vec2(0, RISE));
        m_rise = engine::TweenTo(*pPanel, engine::TweenKind::AnchoredY, v2Place.y, RISE_SECONDS);
    }
    if (m_bPlaySound)
        PlayOpenSound();
}
