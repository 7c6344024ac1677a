#include "core/ui/layout.h"

#include "core/enum_name.h"
#include "engine/app/log.h"
#include "engine/app/posted.h"
#include "engine/object/rect.h"
#include "engine/ui/after_image.h"
#include "engine/ui/canvas.h"

namespace {

constexpr CUIDefine::eUIWnd HUD[] = {CUIDefine::UI_Game_Input, CUIDefine::UI_Game_Block, CUIDefine::UI_Game_CommonTips,
                                     CUIDefine::UI_Game_ScreenEffect, CUIDefine::UI_Game_TrackPosition};
constexpr CUIDefine::eUIWnd ALWAYS[] = {CUIDefine::UI_Common_Sound, CUIDefine::UI_Common_Tips,
                                        CUIDefine::UI_Common_Cinematic, CUIDefine::UI_Common_NetBlock};

void ShowAll(std::span<const CUIDefine::eUIWnd> listWnd)
{
    for (const CUIDefine::eUIWnd eWnd : listWnd)
        CUIMgr::GetInstance().ShowWnd(eWnd);
}

} // namespace

// --- Layouts

void CLayoutBase::Create()
{
    for (const sWndMaker& maker : sWndMaker::Of(m_eLayout))
        m_listWnd.push_back(maker.Make());
    for (const auto& pWnd : m_listWnd)
        pWnd->Create();
}

void CLayoutBase::Release()
{
    FreeLayout();
    for (const auto& pWnd : m_listWnd)
        pWnd->Release();
}

bool CLayoutBase::LoadLayout()
{
    if (!m_pRootNode) {
        engine::Object* pCanvasRoot = CLayoutMgr::GetInstance().GetCanvasRoot();
        if (!pCanvasRoot)
            return false;
        m_pRootNode = engine::Object::Make(EnumNames<CUIDefine::eUILayout, 3>[m_eLayout], pCanvasRoot);
        m_pRootNode->Add<engine::Rect>().Fill();
        m_pRootNode->SetActive(false);
    }
    for (const auto& pWnd : m_listWnd)
        pWnd->LoadWidget(m_pRootNode.Get(), CUIDefine::PlaceOf(pWnd->GetWndID()));
    return true;
}

void CLayoutBase::FreeLayout()
{
    if (!m_pRootNode)
        return;
    for (const auto& pWnd : m_listWnd)
        pWnd->FreeWidget();
    m_pRootNode->DestroyNow();
    m_pRootNode = nullptr;
}

bool CLayoutBase::Show()
{
    if (!m_pRootNode || IsVisable())
        return bool(m_pRootNode);
    if (m_bMutex)
        CLayoutMgr::GetInstance().OnMutexShow();
    OnShow();
    if (!m_pRootNode)
        return false; // one of its windows closed it
    m_pRootNode->SetActive(true);
    CUIMgr::GetInstance().UpdateWorld();
    return true;
}

void CLayoutBase::Hide()
{
    if (!IsVisable())
        return;
    engine::AfterImage::Leave(*m_pRootNode, FADE_SECONDS);
    m_pRootNode->SetActive(false);
    OnHide();
    CUIMgr::GetInstance().UpdateWorld();
}

void CMainLayout::OnShow()
{
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Main);
}

void CGameLayout::OnShow()
{
    ShowAll(HUD);
}

void CGameLayout::OnHide()
{
    for (const CUIDefine::eUIWnd eWnd : HUD)
        CUIMgr::GetInstance().HideWnd(eWnd);
}

void CCommonLayout::OnShow()
{
    ShowAll(ALWAYS);
}

// --- Their manager

CLayoutMgr& CLayoutMgr::GetInstance()
{
    static CLayoutMgr layoutMgr;
    return layoutMgr;
}

bool CLayoutMgr::Open(std::unique_ptr<CLayoutBase> pLayout)
{
    Close(pLayout->GetName());
    CLayoutBase& layout = *m_listLayout.emplace_back(std::move(pLayout));
    layout.Create();
    return layout.LoadLayout() && layout.Show();
}

void CLayoutMgr::Close(CUIDefine::eUILayout eLayout)
{
    const auto found = Find(eLayout);
    if (found == m_listLayout.end())
        return;
    // One of its windows may be the caller: the memory stays for this frame.
    const std::shared_ptr<CLayoutBase> pLayout = std::move(*found);
    m_listLayout.erase(found);
    engine::Post([pLayout] {});
    pLayout->Release();
}

void CLayoutMgr::Release()
{
    while (!m_listLayout.empty())
        Close(m_listLayout.front()->GetName());
    m_pCanvasRoot = nullptr;
}

CLayoutMgr::LayoutList::iterator CLayoutMgr::Find(CUIDefine::eUILayout eLayout)
{
    return std::ranges::find(m_listLayout, eLayout, [](const auto& pLayout) { return pLayout->GetName(); });
}

CLayoutBase* CLayoutMgr::GetLayout(CUIDefine::eUILayout eLayout)
{
    const auto found = Find(eLayout);
    return found == m_listLayout.end() ? nullptr : found->get();
}

void CLayoutMgr::OnMutexShow()
{
    std::vector<CLayoutBase*> listMutex;
    for (const auto& pLayout : m_listLayout) {
        if (pLayout->IsMutex())
            listMutex.push_back(pLayout.get());
    }
    for (CLayoutBase* pLayout : listMutex)
        pLayout->Hide(); // which may close others
}

engine::Object* CLayoutMgr::GetCanvasRoot()
{
    if (!m_pCanvasRoot)
        m_pCanvasRoot = engine::Object::FindRoot("LayoutMgr");
    if (!m_pCanvasRoot)
        engine::log::Error("can not find Canvas root");
    return m_pCanvasRoot.Get();
}

float CLayoutMgr::GetCanvasFactoryScale() const
{
    const engine::Canvas* pCanvas = m_pCanvasRoot ? m_pCanvasRoot->Get<engine::Canvas>() : nullptr;
    return pCanvas ? pCanvas->ScaleFactor() : 1;
}
