#pragma once

#include "engine/asset/assets.h"
#include "engine/object/routine.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class CAssetBundleNode;
class CAssetMgr;

enum class eResType : int32_t {
    Texture = 0,
    Template = 1, // everyone who asks gets an instance of their own
    Sound = 2,
    Text = 3,
    Sprite = 4,
    Asset = 5, // data of a scene, which is a text too
};

// A text of the bundles: a table, the texts of a language, the data of a scene.
struct CTextAsset : engine::Tracked {
    explicit CTextAsset(std::string szContent) : szText(std::move(szContent)) {}
    const std::string szText;
};

// Who waits for a resource hears one of these, once. One that is destroyed meanwhile is forgotten silently.
struct IAssetRequstHandler {
    virtual void OnAssetRequestSucc(std::string_view szName, engine::Tracked* obj) = 0;
    virtual void OnAssetRequestFailed(std::string_view szName, std::string_view szReason) = 0;
    const engine::Tracked m_assetLife;
};

// One resource: taken out of its bundle when it is first asked for, then kept.
class CAssetRefNode {
public:
    CAssetRefNode(CAssetBundleNode& pAssetBundleNode, std::string_view szName, eResType eType)
        : m_szName(szName), m_eType(eType), m_pAssetBundleNode(pAssetBundleNode)
    {}

    // None, with a line in the log, when it can't be had.
    engine::Tracked* GetImmediately();
    // The same, told to the handler. False when it can't be had; then the handler isn't called.
    bool Get(IAssetRequstHandler* pHandler);
    // In a later frame, without holding up the game; at once when it is already there. Without a handler it is only made
    // ready.
    void GetAsync(IAssetRequstHandler* pHandler);

    bool IsLoaded() const { return bool(m_pRes); }
    // The next request takes it out of the bundle again.
    void Unload() { m_pRes = nullptr; }

private:
    struct sWaiting {
        IAssetRequstHandler* pHandler;
        engine::AnyRef life;
    };

    void Wait(IAssetRequstHandler* pHandler);
    bool Load();
    engine::Routine LoadAsync();
    bool TakeOut();
    void OnLoadFinish();
    engine::Tracked* InstantiateRes() const;

    const std::string m_szName;
    const eResType m_eType; // of the first request
    CAssetBundleNode& m_pAssetBundleNode;
    engine::Ref<engine::Tracked> m_pRes;
    std::vector<sWaiting> m_listHandler;
    bool m_bLoading = false;
};

// One bundle. Opening it opens those that it depends on.
class CAssetBundleNode {
public:
    CAssetBundleNode(CAssetMgr& pAssetMgr, std::string_view szName) : m_pAssetMgr(pAssetMgr), m_szName(szName) {}

    CAssetRefNode& GetResNode(std::string_view szResName, eResType eType);

    bool IsLoaded() const { return bool(m_pAssetBundle); }
    // A file that is missing or broken leaves it closed; the next request tries again.
    void LoadAssetBundle();
    // The same, while the game goes on. It is over when nothing is loading any more.
    void LoadAssetBundleAsync();
    bool IsLoading() const;
    // Does nothing while something is being taken out. What was taken out before is freed too, or else kept for ever.
    void UnLoadAssetBundle(bool unloadAllLoadedObjects);

    // Keeps a bundle from being closed.
    class CUse {
    public:
        explicit CUse(CAssetBundleNode& node) : m_node(node) { ++m_node.m_AssetBundleUseLock; }
        ~CUse() { --m_node.m_AssetBundleUseLock; }
        CUse(const CUse&) = delete;
        CUse& operator=(const CUse&) = delete;

    private:
        CAssetBundleNode& m_node;
    };

    engine::Component& GetHost() const;

private:
    template <class Visit>
    void VisitWithDependencies(Visit visit) const;
    void Open();
    engine::Routine OpenAsync();

    CAssetMgr& m_pAssetMgr;
    const std::string m_szName;
    std::map<std::string, std::unique_ptr<CAssetRefNode>, std::less<>> m_dicResMgr;
    std::unique_ptr<engine::Bundle> m_pAssetBundle;
    std::vector<std::unique_ptr<engine::Tracked>> m_listKept; // of closed bundles
    int m_AssetBundleUseLock = 0;
    bool m_bOpening = false;
};
