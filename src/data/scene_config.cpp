#include "data/scene_config.h"

#include "data/columns.h"
#include "engine/app/log.h"

namespace {

void CollectBelow(const CTreeNode<const sSceneConfig*>& node, std::vector<const sSceneConfig*>& list)
{
    for (const auto* pChild : node.Nodes()) {
        list.push_back(pChild->Data);
        CollectBelow(*pChild, list);
    }
}

const CTreeNode<const sSceneConfig*>& RootOf(const CTreeNode<const sSceneConfig*>& node)
{
    return node.Parent() ? RootOf(*node.Parent()) : node;
}

} // namespace

CSceneConfigLoader::CSceneConfigLoader()
    : CConfigTable({.szName = "Scene.csv", .szRowError = "场景配置表配置出错：id = "})
{
    using R = sSceneConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID);
    column.Text("Name", &R::nStringName, &R::szStringName);
    column.Text("Desc", &R::nStringDesc, &R::szStringDesc);
    column("Template", &R::szTemplate, eContent::Template);
    column("IsHome", &R::bIsHome);
    column("DefaultOpen", &R::bIsDefaultOpen);
    column("SpawnPointID", &R::nSpawnPointID);
    column("CanEnterBySmallmap", &R::bCanEnterBySmallmap);
    column("BelongScene", &R::nBelongScene, eGameConfigType::Scene);
    column("BelongArea", &R::nBelongArea, eGameConfigType::MapArea);
    column("PreSceneID", &R::nPreSceneID, eGameConfigType::Scene);
    column("FirstAction", &R::listFirstAction, eGameConfigType::Action);
    column("MonsterInfoList", &R::listMonsterInfo, eGameConfigType::MonsterInformation);
    column("SceneWidth", &R::fSceneWidth);
    column("SceneHeight", &R::fSceneHeight);
    column("SmallMapImage", &R::szSmallMapImage, eContent::Sprite);
    column("RefreshSceneGap", &R::nRefreshSceneGap);
    column("CannotBackHome", &R::bCannotBackHome);
    column("Level", &R::nLevel);
    column("SceneData", "scene data", [](R& row, CCell& cell) {
        if (const auto text = cell.Source().assets.GetTextAsset(cell.szText))
            row.pSceneData = std::make_shared<CSceneData>(cell.szText, *text, cell.Source());
        else
            cell.Note(fmt::format("there is no scene data \"{}\"", cell.szText));
        return true;
    });
}

void CSceneConfigLoader::TakeRows(const CConfigLoaderBase& other)
{
    std::vector<std::shared_ptr<const CSceneData>> listDrawn;
    for (const sSceneConfig& scene : m_listRow)
        listDrawn.push_back(scene.pSceneData);
    CConfigTable::TakeRows(other);
    for (size_t i = 0; i < listDrawn.size(); ++i)
        m_listRow[i].pSceneData = listDrawn[i];
    CreateTree(); // those rows lay in one another, and go now
}

// A scene that would lie in itself, by whatever way, lies in none.
void CSceneConfigLoader::CreateTree()
{
    for (sSceneConfig* pScene : m_listConfig) {
        pScene->pTree = CTreeNode<const sSceneConfig*>(pScene);
        pScene->bIsBelongToArea = pScene->nBelongArea != 0;
        pScene->bIsBelongToScene = pScene->nBelongScene != 0;
    }
    for (sSceneConfig* pScene : m_listConfig) {
        const size_t nParent = pScene->bIsBelongToScene ? PlaceOf(pScene->nBelongScene) : NONE;
        if (nParent == NONE)
            continue;
        if (&RootOf(m_listConfig[nParent]->pTree) == &pScene->pTree)
            engine::log::Error("CSceneConfigLoader CreateTree error : a scene lies in itself, id = {}", pScene->nID);
        else
            m_listConfig[nParent]->pTree.AddNode(pScene->pTree);
    }
}

std::vector<const sSceneConfig*> CSceneConfigLoader::GetAllChildScene(int32_t nParentID) const
{
    std::vector<const sSceneConfig*> list;
    if (const sSceneConfig* pScene = GetConfig(nParentID))
        CollectBelow(pScene->pTree, list);
    return list;
}

const sSceneConfig* CSceneConfigLoader::GetRootScene(int32_t nChildID) const
{
    const sSceneConfig* pScene = GetConfig(nChildID);
    return pScene ? RootOf(pScene->pTree).Data : nullptr;
}

CMapAreaConfigLoader::CMapAreaConfigLoader()
    : CConfigTable({.szName = "MapArea.csv",
                    .szRowError = "地图区域配置表配置出错，id = ",
                    .szNotFound = "访问了一个不存在的地图区域id = "})
{
    using R = sMapAreaConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    // The connections before a broken one stay.
    column("Connect", "area=distance=flag joined by +", [](R& row, CCell& cell) {
        const bool bRead = EachPart(cell.szText, '+', [&](std::string_view szPart) {
            std::vector<int32_t> listNumber;
            if (!ParseNumbers(szPart, '=', listNumber) || listNumber.size() < 3)
                return false;
            row.dicConnectArea.Set(listNumber[0], {listNumber[0], listNumber[1], listNumber[2] == 1});
            cell.Names(eGameConfigType::MapArea, listNumber[0]);
            return true;
        });
        if (!bRead)
            cell.Tell(fmt::format("CMapAreaConfigLoader Connect填写错误，ID = {}", cell.Key()));
        return true;
    });
}

static const RegisteredLoader<CSceneConfigLoader> s_scene;
static const RegisteredLoader<CMapAreaConfigLoader> s_mapArea;
