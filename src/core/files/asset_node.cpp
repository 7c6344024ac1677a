/*
 * Takes resources out of bundles, at once or over several frames, and tells those who wait for
 * them. A resource node has its bundle node open the dependencies and then the bundle itself,
 * finds the asset by name and keeps a reference to it. Direct and later requests share one list of
 * waiting handlers, so one finished load answers them all. A use count holds the bundle open
 * meanwhile, because unloading destroys its resource nodes.
 */
#include "core/files/asset_node.h"

#include "core/files/asset_mgr.h"
#include "core/files/res_name.h"
#include "engine/app/guard.h"
#include "engine/audio/sound.h"
#include "engine/draw/texture.h"
#include "engine/object/template.h"

namespace {

engine::Tracked* FindText(std::string_view szName)
{
    return engine::Assets::Find("Text", szName,
                                [](std::string_view, std::string bytes) -> std::unique_ptr<engine::Tracked> {
                                    return std::make_unique<CTextAsset>(std::move(bytes));
                                });
}

engine::Tracked* FindRes(eResType eType, std::string_view szName)
{
    switch (eType) {
    case eResType::Texture: return engine::FindAsset<engine::Texture>(szName).Get();
    case eResType::Template: return engine::FindAsset<engine::Template>(szName).Get();
    case eResType::Sound: return engine::FindAsset<engine::Sound>(szName).Get();
    case eResType::Sprite: return engine::FindAsset<engine::Sprite>(szName).Get();
    case eResType::Text:
    case eResType::Asset: return FindText(szName);
    }
    return nullptr;
}

} // namespace

// --- Resources

engine::Tracked* CAssetRefNode::GetImmediately()
{
    const CAssetBundleNode::CUse use(m_pAssetBundleNode); // who is told may want to close the bundle
    if (!Load())
        return nullptr;
    // Also answers those who still wait after GetAsync; they needn't wait for its routine any
    // more.
    OnLoadFinish();
    return InstantiateRes();
}

bool CAssetRefNode::Get(IAssetRequstHandler* pHandler)
{
    const CAssetBundleNode::CUse use(m_pAssetBundleNode);
    if (!Load())
        return false;
    // Only after a successful load, or a handler that was already told false would stay in the
    // list and be called later.
    Wait(pHandler);
    OnLoadFinish();
    return true;
}

void CAssetRefNode::GetAsync(IAssetRequstHandler* pHandler)
{
    Wait(pHandler);
    const CAssetBundleNode::CUse use(m_pAssetBundleNode);
    // Three requests in one frame start one routine, and its end answers all three.
    if (m_pRes)
        OnLoadFinish();
    else if (!std::exchange(m_bLoading, true))
        m_pAssetBundleNode.GetHost().StartRoutine(LoadAsync());
}

void CAssetRefNode::Wait(IAssetRequstHandler* pHandler)
{
    // The pointer may outlast its handler; the reference beside it shows whether the handler still
    // exists.
    if (pHandler)
        m_listHandler.push_back({pHandler, pHandler->m_assetLife});
}

bool CAssetRefNode::Load()
{
    if (!m_pRes && !m_pAssetBundleNode.IsLoaded())
        m_pAssetBundleNode.LoadAssetBundle();
    return m_pRes || (m_pAssetBundleNode.IsLoaded() && TakeOut());
}

engine::Routine CAssetRefNode::LoadAsync()
{
    const CAssetBundleNode::CUse use(m_pAssetBundleNode);
    if (!m_pAssetBundleNode.IsLoaded()) {
        m_pAssetBundleNode.LoadAssetBundleAsync();
        // Also goes on when opening failed, or when someone opened the bundles directly in the
        // meantime.
        co_await engine::Until([this] { return !m_pAssetBundleNode.IsLoading(); });
    }
    if (!m_pRes && m_pAssetBundleNode.IsLoaded())
        TakeOut();
    // Even if the bundle was open already, the routine answers in a later frame than the request.
    co_await engine::NextFrame();
    // Reset before the handlers are told: one that asks again after a failure must be able to
    // start a new routine.
    m_bLoading = false;
    OnLoadFinish();
}

bool CAssetRefNode::TakeOut()
{
    m_pRes = FindRes(m_eType, ResName::ToAsset(m_szName));
    if (!m_pRes)
        engine::log::Error("加载AB失败，没能从AB中取出资源：{}", m_szName);
    return bool(m_pRes);
}

void CAssetRefNode::OnLoadFinish()
{
    // The list is emptied first, so a handler that asks again from within its call joins a new
    // list and not this walk. The reference is checked right before each call, as an earlier
    // handler may have destroyed a later one.
    for (const auto& [pHandler, life] : std::exchange(m_listHandler, {})) {
        if (!life)
            continue;
        engine::Guard(m_szName, [&, pWaiting = pHandler] {
            if (m_pRes)
                pWaiting->OnAssetRequestSucc(m_szName, InstantiateRes());
            else
                pWaiting->OnAssetRequestFailed(m_szName, "");
        });
    }
}

// Each call makes another instance of a template, so it is called once per handler; other
// resources are shared by all who ask.
engine::Tracked* CAssetRefNode::InstantiateRes() const
{
    const auto* pTemplate = dynamic_cast<engine::Template*>(m_pRes.Get());
    return pTemplate ? &pTemplate->Instantiate() : m_pRes.Get();
}

// --- Bundles

CAssetRefNode& CAssetBundleNode::GetResNode(std::string_view szResName, eResType eType)
{
    // The type counts only when the node is made; a later request with another type gets the node
    // as it is.
    const auto found = m_dicResMgr.find(szResName);
    if (found != m_dicResMgr.end())
        return *found->second;
    return *m_dicResMgr.emplace(szResName, std::make_unique<CAssetRefNode>(*this, szResName, eType)).first->second;
}

engine::Component& CAssetBundleNode::GetHost() const
{
    return m_pAssetMgr;
}

template <class Visit>
void CAssetBundleNode::VisitWithDependencies(Visit visit) const
{
    // The list holds the indirect dependencies too, so there is no need to visit theirs in turn.
    // The bundle itself comes last.
    for (const std::string& szName : m_pAssetMgr.GetDependencies(m_szName))
        visit(m_pAssetMgr.GetAssetBundleLoader(szName));
    visit(m_pAssetMgr.GetAssetBundleLoader(m_szName));
}

void CAssetBundleNode::LoadAssetBundle()
{
    VisitWithDependencies([](CAssetBundleNode& node) {
        if (!node.IsLoaded())
            node.Open();
    });
}

void CAssetBundleNode::LoadAssetBundleAsync()
{
    VisitWithDependencies([this](CAssetBundleNode& node) {
        // A bundle that two others depend on is opened by one routine, whichever asks first.
        if (!node.IsLoaded() && !std::exchange(node.m_bOpening, true))
            GetHost().StartRoutine(node.OpenAsync());
    });
}

bool CAssetBundleNode::IsLoading() const
{
    bool bLoading = false;
    VisitWithDependencies([&](const CAssetBundleNode& node) { bLoading |= node.m_bOpening && !node.IsLoaded(); });
    return bLoading;
}

engine::Routine CAssetBundleNode::OpenAsync()
{
    co_await engine::NextFrame();
    if (!IsLoaded()) // someone may not have waited
        Open();
    // Reset after a failure too, or IsLoading would stay true and those who wait would never go
    // on.
    m_bOpening = false;
}

void CAssetBundleNode::Open()
{
    m_pAssetBundle = m_pAssetMgr.OpenFile(m_szName);
    if (!m_pAssetBundle)
        engine::log::Error("CAssetBundleNode Open error : can't open {}", m_szName);
}

void CAssetBundleNode::UnLoadAssetBundle(bool unloadAllLoadedObjects)
{
    // A routine in LoadAsync still works with its resource node, which the clear below would
    // destroy.
    if (!IsLoaded() || m_AssetBundleUseLock > 0)
        return;
    m_dicResMgr.clear();
    // Has to happen before the reset, which frees whatever the bundle still owns.
    if (!unloadAllLoadedObjects)
        std::ranges::move(m_pAssetBundle->TakeLoaded(), std::back_inserter(m_listKept));
    m_pAssetBundle.reset();
}
