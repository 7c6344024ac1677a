#pragma once

#include "core/files/asset_node.h"
#include "core/singleton.h"

#include <concepts>

namespace engine {
class Sound;   // engine/audio/sound.h, for whoever loads one
class Sprite;  // engine/draw/texture.h
class Texture; // engine/draw/texture.h
} // namespace engine

// Finds every picture, sound, template and text of the game by the name that tables and code use, like "icon_axe.png",
// and opens the bundle that holds it. Usually one line does:
//
//   image.SetSprite(CAssetMgr::Load<engine::Sprite>(pConfig->szIcon));
//
// The engine's own names (a picture's is the same without ".png") work too once this is created: what templates name is
// found without opening anything first.
class CAssetMgr : public CSingleton<CAssetMgr> {
public:
    using eResType = ::eResType;

    // Reads which bundles there are and what lies in them. Without these lists there is nothing to find.
    bool Create();

    // The resource; of a template, a new instance (an engine::Object). None, with a line in the log, when there is none.
    template <class T>
    static T* Load(std::string_view szResName)
    {
        CAssetMgr* pAssetMgr = Instance();
        CAssetRefNode* pNode = pAssetMgr ? pAssetMgr->GetAssetRefLoader(szResName, TypeOf<T>()) : nullptr;
        return pNode ? dynamic_cast<T*>(pNode->GetImmediately()) : nullptr;
    }

    // For those who wait, or forget a resource when they have it. None for a name that isn't there.
    CAssetRefNode* GetAssetRefLoader(std::string_view szResName, eResType eType);
    // Empty for a name that isn't there.
    std::string_view GetABNameByResName(std::string_view szResName) const;
    CAssetBundleNode& GetAssetBundleLoader(std::string_view szBundleName);
    // All that it needs, directly or not.
    const std::vector<std::string>& GetDependencies(std::string_view szABName) const;

    // Of the bundle folder. None when it isn't there or is broken.
    std::unique_ptr<engine::Bundle> OpenFile(std::string_view szName) const;

private:
    template <class T>
    static constexpr eResType TypeOf()
    {
        if constexpr (std::same_as<T, engine::Texture>)
            return eResType::Texture;
        else if constexpr (std::same_as<T, engine::Object>)
            return eResType::Template;
        else if constexpr (std::same_as<T, engine::Sound>)
            return eResType::Sound;
        else if constexpr (std::same_as<T, engine::Sprite>)
            return eResType::Sprite;
        else {
            static_assert(std::same_as<T, CTextAsset>, "there are no resources of this kind");
            return eResType::Text;
        }
    }

    void LoadDependenciesDictionary();
    void LoadAssetWithABDictionary();
    void OpenBundleOf(std::string_view szKind, std::string_view szName);

    std::map<std::string, std::unique_ptr<CAssetBundleNode>, std::less<>> m_dicAssetBundleMgr;
    std::map<std::string, std::vector<std::string>, std::less<>> m_dicABDependencies;
    std::map<std::string, std::string, std::less<>> m_dicAssetWithAB;
    std::string m_szKey;
    bool m_bInit = false;
};
