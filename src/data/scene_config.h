#pragma once

#include "core/tree_node.h"
#include "data/config_loader.h"
#include "data/ordered_map.h"
#include "data/scene_data.h"

#include <memory>

struct sSceneConfig {
    int32_t nID = 0;
    int32_t nStringName = 0;
    std::string szStringName;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    std::string szTemplate;
    bool bIsHome = false;
    int32_t nSpawnPointID = 0;
    int32_t nBelongScene = 0; // a house lies in a village
    int32_t nBelongArea = 0;
    bool bCanEnterBySmallmap = false;
    bool bIsBelongToArea = false;
    bool bIsBelongToScene = false;
    int32_t nPreSceneID = 0;              // must be open before this one shows on the map
    std::vector<int32_t> listFirstAction; // action groups of the first visit
    int32_t nRefreshSceneGap = 0;
    bool bIsDefaultOpen = false; // on the map from the start
    float fSceneWidth = 0;
    float fSceneHeight = 0;
    std::string szSmallMapImage;
    std::vector<int32_t> listMonsterInfo;
    bool bCannotBackHome = false;
    int32_t nLevel = 0;
    CTreeNode<const sSceneConfig*> pTree;
    std::shared_ptr<const CSceneData> pSceneData; // none when the scene has no drawn part
};

class CSceneConfigLoader : public CConfigTable<sSceneConfig, eGameConfigType::Scene> {
public:
    CSceneConfigLoader();

    // All scenes that lie in this one, each before those that lie in it.
    std::vector<const sSceneConfig*> GetAllChildScene(int32_t nParentID) const;
    // The outermost scene around this one, which may be itself.
    const sSceneConfig* GetRootScene(int32_t nChildID) const;
    // What is drawn has no texts, and stays: whoever shows a part of it keeps that.
    void TakeRows(const CConfigLoaderBase& other) override;

protected:
    void OnTableRead() override { CreateTree(); }

private:
    void CreateTree();
};

struct sMapAreaConfig {
    struct sConnectConfig {
        int32_t nConnectID = 0;
        int32_t nDistance = 0;
        bool bDefaultThrough = false; // passable from the start
    };

    int32_t nID = 0;
    COrderedMap<int32_t, sConnectConfig> dicConnectArea;
};

class CMapAreaConfigLoader : public CConfigTable<sMapAreaConfig, eGameConfigType::MapArea> {
public:
    CMapAreaConfigLoader();

    std::span<const sMapAreaConfig* const> GetAllAreaConfig() const { return GetAllConfig(); }
};
