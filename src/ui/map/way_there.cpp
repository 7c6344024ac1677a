#include "ui/map/way_there.h"

#include "entity/game_world.h"
#include "sceneobj/scene_obj.h"

#include <map>

namespace {

using sWay = CSceneData::sGoOutPoint;

bool IsByTheValleyMap(const sWay& way)
{
    return way.nSceneID == 0 && way.listFerry.empty();
}

std::vector<int32_t> GoalsOf(const sWay& way)
{
    if (way.nSceneID != 0)
        return {way.nSceneID};
    if (!way.listFerry.empty())
        return way.listFerry;
    std::vector<int32_t> listGoal;
    for (const auto& pScene : CGameWorld::Active()->GetSceneList()) {
        if (pScene->CanShowInMap() && pScene->GetConfig().bCanEnterBySmallmap)
            listGoal.push_back(pScene->GetConfigID());
    }
    return listGoal;
}

// Ferries last: one walks where that is no longer.
std::vector<const sWay*> WaysOf(const CSceneData& place)
{
    std::vector<const sWay*> listWay;
    for (const sWay& way : place.GetGoOutPoint())
        listWay.push_back(&way);
    std::ranges::stable_partition(listWay, [](const sWay* pWay) { return pWay->listFerry.empty(); });
    return listWay;
}

const sWay* Search(const CScene& from, const std::vector<int32_t>& listGoal, bool bGoesHome)
{
    std::map<int32_t, const sWay*> dicFirst{{from.GetConfigID(), nullptr}}; // by which way out one gets there
    std::vector<const CScene*> listScene{&from};                            // the nearest first
    for (size_t i = 0; i < listScene.size(); ++i) {
        const CSceneData* pData = listScene[i]->GetConfig().pSceneData.get();
        if (!pData)
            continue;
        for (const sWay* pWay : WaysOf(*pData)) {
            if (i > 0 && !bGoesHome && IsByTheValleyMap(*pWay))
                continue;
            for (const int32_t nSceneID : IsShut(*pWay) ? std::vector<int32_t>() : GoalsOf(*pWay)) {
                const CScene* pScene = CGameWorld::Active()->GetScene(nSceneID);
                const sWay* pFirst = i == 0 ? pWay : dicFirst[listScene[i]->GetConfigID()];
                if (!pScene || !dicFirst.emplace(nSceneID, pFirst).second)
                    continue;
                if (std::ranges::count(listGoal, nSceneID))
                    return pFirst;
                listScene.push_back(pScene);
            }
        }
    }
    return nullptr;
}

} // namespace

bool IsShut(const CSceneData::sGoOutPoint& way)
{
    const CSceneObj* pSeen = way.nSeenBy != 0 ? CSceneObj::Find(way.nSeenBy) : nullptr;
    if (pSeen && pSeen->GetCurStateID() == 0)
        return false;
    const CSceneObj* pAcross = way.nShutBy != 0 ? CSceneObj::Find(way.nShutBy) : nullptr;
    const CSceneObjState_Base* pState = pAcross ? pAcross->GetCurState() : nullptr;
    return pState && pState->GetViewOrder() == DSceneObjOrder::szDefault;
}

// Nobody goes home first, only because the map of the valley is there, as long as one can walk.
const sWay* FindWayThere(const CScene& from, const std::vector<int32_t>& listGoal)
{
    const sWay* pOnFoot = Search(from, listGoal, false);
    return pOnFoot ? pOnFoot : Search(from, listGoal, true);
}
