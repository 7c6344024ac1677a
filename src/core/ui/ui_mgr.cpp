#include "core/ui/ui_mgr.h"

#include "engine/draw/camera.h"

CUIMgr& CUIMgr::GetInstance()
{
    static CUIMgr uiMgr;
    return uiMgr;
}

CUIBase* CUIMgr::GetWnd(CUIDefine::eUIWnd eWnd) const
{
    const auto found = m_mapWnd.find(eWnd);
    return found == m_mapWnd.end() ? nullptr : found->second.Get();
}

bool CUIMgr::IsVisable(CUIDefine::eUIWnd eWnd) const
{
    const CUIBase* pWnd = GetWnd(eWnd);
    return pWnd && pWnd->IsVisable();
}

bool CUIMgr::ShowWnd(CUIDefine::eUIWnd eWnd)
{
    CUIBase* pWnd = GetWnd(eWnd);
    if (!pWnd)
        engine::log::Warning("there is no window {} to show", int32_t(eWnd));
    return pWnd && pWnd->Show();
}

void CUIMgr::HideWnd(CUIDefine::eUIWnd eWnd)
{
    if (CUIBase* pWnd = GetWnd(eWnd))
        pWnd->Hide();
}

bool CUIMgr::AddWnd(CUIDefine::eUIWnd eWnd, CUIBase* pUIBase)
{
    if (GetWnd(eWnd))
        return false;
    PopEscapeAction(eWnd); // left over from a window that was freed while it showed
    m_mapWnd[eWnd] = pUIBase;
    return true;
}

CUIBase* CUIMgr::RemoveWnd(CUIDefine::eUIWnd eWnd)
{
    CUIBase* pUIBase = GetWnd(eWnd);
    m_mapWnd.erase(eWnd);
    return pUIBase;
}

void CUIMgr::Release()
{
    for (const auto& [eWnd, pWnd] : std::exchange(m_mapWnd, {})) {
        if (pWnd)
            pWnd->Release();
    }
    m_listEscapeAction.clear();
}

void CUIMgr::ExEscapeAction()
{
    if (m_listEscapeAction.empty())
        return;
    CUIBase* pWnd = GetWnd(m_listEscapeAction.back());
    if (pWnd && pWnd->GetRootNode())
        pWnd->ExEscapeAction();
    else
        m_listEscapeAction.pop_back();
}

bool CUIMgr::IsEscapeBlocked() const
{
    return std::ranges::any_of(m_mapWnd, [](const auto& wnd) { return wnd.second && wnd.second->BlocksEscape(); });
}

void CUIMgr::HideOpened()
{
    for (const CUIDefine::eUIWnd eWnd : std::vector(m_listEscapeAction.rbegin(), m_listEscapeAction.rend())) {
        if (CUIBase* pWnd = GetWnd(eWnd))
            pWnd->GiveWay();
    }
    HideWnd(CUIDefine::UI_Game_End); // the Escape key doesn't close it
}

bool CUIMgr::PushEscapeAction(CUIDefine::eUIWnd eWnd)
{
    if (std::ranges::count(m_listEscapeAction, eWnd))
        return false;
    const auto above = std::ranges::find_if(m_listEscapeAction, [eWnd](CUIDefine::eUIWnd eOther) {
        return CUIDefine::PlaceOf(eOther) > CUIDefine::PlaceOf(eWnd);
    });
    m_listEscapeAction.insert(above, eWnd);
    return true;
}

void CUIMgr::PopEscapeAction(CUIDefine::eUIWnd eWnd)
{
    std::erase(m_listEscapeAction, eWnd);
}

bool CUIMgr::IsWorldCovered() const
{
    return std::ranges::any_of(m_mapWnd, [](const auto& wnd) {
        const CUIBase* pWnd = wnd.second.Get();
        return pWnd && pWnd->CoversWorld() && pWnd->IsVisable() && pWnd->GetRootNode()->IsActiveInTree();
    });
}

void CUIMgr::UpdateWorld()
{
    constexpr float FAR = 1000;
    if (!IsWorldCovered()) {
        for (const auto& pCamera : std::exchange(m_listCovered, {})) {
            if (pCamera)
                pCamera->SetFar(FAR);
        }
        return;
    }
    for (engine::Camera& camera : engine::Camera::Running()) {
        if (camera.Far() > 0)
            m_listCovered.emplace_back(camera)->SetFar(0);
    }
}

// --- Makers

static std::vector<sWndMaker>& Makers()
{
    static std::vector<sWndMaker> listMaker;
    return listMaker;
}

void sWndMaker::Add(sWndMaker maker)
{
    Makers().push_back(maker);
}

std::vector<sWndMaker> sWndMaker::Of(CUIDefine::eUILayout eLayout)
{
    std::vector<sWndMaker> listMaker;
    std::ranges::copy_if(Makers(), std::back_inserter(listMaker),
                         [&](const sWndMaker& maker) { return CUIDefine::LayoutOf(maker.eWnd) == eLayout; });
    std::ranges::sort(listMaker, {}, &sWndMaker::eWnd);
    return listMaker;
}

std::unique_ptr<CUIBase> sWndMaker::Make() const
{
    auto pWnd = make();
    pWnd->m_eWnd = eWnd;
    pWnd->m_szWndTemplateName = szTemplateName;
    return pWnd;
}
