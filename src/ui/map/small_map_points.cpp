#include "ui/map/small_map_points.h"

#include "combat/fight_part.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_img_prop.h"
#include "core/ui/ui_mgr.h"
#include "data/event_config.h"
#include "data/scene_obj_config.h"
#include "data/table.h"
#include "data/task_config.h"
#include "entity/game_world.h"
#include "entity/npc.h"
#include "entity/played.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "sceneobj/event_area.h"
#include "sceneobj/scene_obj.h"
#include "ui/map/map_windows.h"
#include "ui/map/small_map_notes.h"
#include "ui/map/way_there.h"
#include "ui/people/task_list.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace {

using ListPoint = std::vector<sSmallmapPoint>;

enum eText : int32_t {
    WayOut = 1647,
    ToTheValley = 1648,
    Board = 1649,
    BoardDesc = 1650,
    LeadsTo = 5024,
    UsedToLead = 5307,
    Valley = 5240
};

// A note of a few words.
auto Note(std::string szTitle, std::string szContent)
{
    return [szTitle, szContent](glm::vec2 v2At) { ShowWnd(sSmallmapEventData{v2At, szTitle, szContent}); };
}

// Where somebody is, or, as long as nobody is there to see it, where they belong. None for who is nowhere.
std::optional<glm::vec2> PositionOf(const CEntityWorld& entity)
{
    if (const engine::Object* pShown = entity.GetTransform())
        return pShown->Position();
    const glm::vec2 v2Pos = entity.GetPositionByConfig();
    return v2Pos == glm::vec2(0) ? std::nullopt : std::optional(v2Pos);
}

// --- The place itself

// Walls, as far as nobody has drawn a map of them.
ListPoint CollectCollider(const CScene& scene)
{
    ListPoint listPoint;
    if (!scene.GetConfig().szSmallMapImage.empty())
        return listPoint;
    for (const auto& collider : scene.GetConfig().pSceneData->GetColliderData())
        listPoint.push_back({.v2Pos = collider.v2Pos, .pArea = &collider, .pBGColor = engine::Rgb(0x3D375A)});
    return listPoint;
}

// Each place that it leads to, on a line of its own.
std::string TellWay(const CSceneData::sGoOutPoint& way)
{
    std::string szWhere;
    for (const int32_t nSceneID : way.nSceneID != 0 ? std::vector{way.nSceneID} : way.listFerry) {
        if (const sSceneConfig* pGoal = Table<CSceneConfigLoader>().GetConfig(nSceneID))
            szWhere += (szWhere.empty() ? "" : "\n") + TextOf(IsShut(way) ? UsedToLead : LeadsTo, pGoal->szStringName);
    }
    return szWhere.empty() ? TextOf(ToTheValley) : szWhere;
}

ListPoint CollectGoOut(const CScene& scene)
{
    ListPoint listPoint;
    for (const auto& way : scene.GetConfig().pSceneData->GetGoOutPoint()) {
        const sSceneConfig* pGoal = Table<CSceneConfigLoader>().GetConfig(way.nSceneID);
        const std::string szGoal = pGoal ? pGoal->szStringName : way.listFerry.empty() ? TextOf(Valley) : "";
        const float fAngle = glm::radians(way.fAngle);
        listPoint.push_back({.szIcon = IsShut(way) ? "map_shut.png" : way.szIcon,
                             .v2Pos = way.v2Pos,
                             .fAngle = way.fAngle,
                             .szTitle = szGoal,
                             .v2TitleSide = {-std::cos(fAngle), -std::sin(fAngle)},
                             .bStaysInView = true,
                             .onClick = Note(TextOf(WayOut), TellWay(way))});
    }
    return listPoint;
}

ListPoint CollectTaskBoard(const CScene& scene)
{
    ListPoint listPoint;
    for (const auto& board : scene.GetConfig().pSceneData->GetTaskBoardList())
        listPoint.push_back({.szIcon = "new_ui_xiaoditu_gonggailan.png",
                             .v2Pos = board.v2Pos,
                             .onClick = Note(TextOf(Board), TextOf(BoardDesc))});
    return listPoint;
}

ListPoint CollectPlayer(const CScene& scene)
{
    const CCharacter* pCharacter = Played::Character();
    if (!pCharacter || CGameWorld::Active()->GetCurScene() != &scene)
        return {};
    return {{.szIcon = pCharacter->GetConfig().szIcon_Head, .v2Pos = pCharacter->GetPlayerPos()}};
}

// --- What happens there

ListPoint CollectArea(const CScene& scene)
{
    using eAreaState = sEventAreaConfig::eAreaState;
    ListPoint listPoint;
    for (const CSceneData::sEventArea& area : scene.GetConfig().pSceneData->listEventAreaData) {
        const auto* pArea = EntitySystem().FindFirst<CEventArea>(CEntitySystem::EventArea, area.nID);
        const eAreaState eState = pArea ? pArea->GetState() : eAreaState::NoShow;
        if (eState != eAreaState::Unknow && eState != eAreaState::Show)
            continue;
        const auto onClick = [nID = area.nID](glm::vec2 v2At) { ShowWnd(sSmallmapEventAreaData{v2At, nID}); };
        if (eState == eAreaState::Unknow) {
            listPoint.push_back(
                {.szIcon = "new_ui_xiaoditu_weizhishijian.png", .v2Pos = area.v2Pos, .onClick = onClick});
            continue;
        }
        sSmallmapPoint point{.v2Pos = area.v2Pos, .szTitle = pArea->GetConfig().szStringTitle, .pArea = &area};
        if (pArea->GetConfig().eType == sEventAreaConfig::eAreaType::Resident) {
            point.pBGColor = CUIDefine::sImgProp::smallmapAreaColor_Yellow;
        } else {
            point.szIcon = pArea->GetConfig().szIcon;
            point.pBGColor = CUIDefine::sImgProp::smallmapAreaColor_Blue;
            point.onClick = onClick;
        }
        listPoint.push_back(std::move(point));
    }
    return listPoint;
}

ListPoint CollectEvent(const CScene& scene)
{
    std::map<int32_t, const CSceneObj*> dicEvent; // who offers it now
    for (const CSceneObj* pObj : scene.GetEntities<CSceneObj>()) {
        const auto* pState = Table<CSceneObjStateConfigLoader>().GetConfig(pObj->GetCurStateID());
        if (pState && pState->nEventID != 0)
            dicEvent[pState->nEventID] = pObj;
    }
    ListPoint listPoint;
    for (const auto& [nID, pObj] : dicEvent) {
        const sEventConfig* pEvent = Table<CEventConfigLoader>().GetConfig(nID);
        const auto v2Pos = PositionOf(*pObj);
        if (pEvent && v2Pos)
            listPoint.push_back({.szIcon = pEvent->szSmallmapIcon,
                                 .v2Pos = *v2Pos,
                                 .onClick = Note(pEvent->szStringTitle, pEvent->szStringDesc)});
    }
    return listPoint;
}

// Things that were found and left there, or that somebody who fell has with them.
ListPoint CollectDropItem(const CScene& scene)
{
    ListPoint listPoint;
    for (const CEntityWorld* pEntity : scene.GetEntities()) {
        const auto* pPack = pEntity->GetPart<CPackPart>();
        const bool bIsThing = dynamic_cast<const CSceneObj*>(pEntity);
        const CContainer* pLeft =
            pPack ? pPack->GetContainer(bIsThing ? eContainerType::SceneObj : eContainerType::Drop) : nullptr;
        const auto v2Pos = PositionOf(*pEntity);
        if (!pLeft || pLeft->GetAllMateriel().empty() || !v2Pos)
            continue;
        const auto onClick = [list = pLeft->GetAllMateriel()](glm::vec2 v2At) {
            ShowWnd(sSmallmapDropItemData{v2At, list});
        };
        listPoint.push_back({.szIcon = "new_ui_xiaoditu_weidaihuiwupin.png", .v2Pos = *v2Pos, .onClick = onClick});
    }
    return listPoint;
}

// --- People and tasks

ListPoint CollectNpc(const CScene& scene)
{
    ListPoint listPoint;
    for (const CNPC* pNpc : scene.GetEntities<CNPC>()) {
        const sNpcConfig* pConfig = Table<CNpcConfigLoader>().GetConfig(pNpc->GetConfigID());
        const auto v2Pos = PositionOf(*pNpc);
        if (!pConfig || !pConfig->bShowInSmallmap || pNpc->IsDead() || !v2Pos)
            continue;
        const auto onClick = [uUID = pNpc->GetUID()](glm::vec2 v2At) { ShowWnd(sSmallmapNpcData{v2At, uUID}); };
        listPoint.push_back({.szIcon = "new_ui_xiaoditu_npc.png", .v2Pos = *v2Pos, .onClick = onClick});
    }
    return listPoint;
}

// Where one leaves for the place in which the task goes on, beside the arrow there, on its side towards the middle.
bool FindWayTo(const CTask& task, const CScene& scene, sSmallmapPoint& point)
{
    constexpr float BESIDE = 46;
    const glm::vec2 v2Middle = point.v2Pos;
    const CSceneData::sGoOutPoint* pWay = FindWayThere(scene, PlacesOf(task));
    if (!pWay)
        return false;
    const float fAngle = glm::radians(pWay->fAngle);
    const glm::vec2 v2Side{std::sin(fAngle), -std::cos(fAngle)};
    point.v2Pos = pWay->v2Pos;
    point.v2Beside = std::copysign(BESIDE, glm::dot(v2Side, v2Middle - pWay->v2Pos)) * v2Side;
    return true;
}

// The ground that a task is about. A place that has several for it leads from one to the next with every goal that is reached,
// and once the player knows better.
const CSceneData::sTaskFinishArea* FindGround(const CTask& task, const CScene& scene)
{
    ptrdiff_t nReached = std::ranges::count_if(task.GetTriggerList(), &CTaskTrigger::IsReach) + task.KnowsBetter();
    const CSceneData::sTaskFinishArea* pGround = nullptr;
    for (const auto& area : scene.GetConfig().pSceneData->listTaskFinishAreaData) {
        if (area.nTaskID == task.GetConfig().nID && nReached-- >= 0)
            pGround = &area;
    }
    return pGround;
}

// The ground that it is about, or else somebody to go to, or else the way on. False when nothing here is of use for it.
bool FindGoal(const CTask& task, const CScene& scene, sSmallmapPoint& point)
{
    if (!std::ranges::count(PlacesOf(task), scene.GetConfigID()))
        return FindWayTo(task, scene, point);
    if (const auto* pGround = WhoTakesBack(task) ? nullptr : FindGround(task, scene)) {
        point.v2Pos = pGround->v2Pos;
        point.pArea = pGround;
        return true;
    }
    for (const CNPC* pNpc : scene.GetEntities<CNPC>()) {
        const auto isGoal = [&](const sTaskConfig::sTaskData& goal) {
            return goal.eObjType == sTaskConfig::eTaskObj::NPC && goal.nID == pNpc->GetConfigID();
        };
        const auto v2Pos =
            std::ranges::any_of(task.GetConfig().listFinishData, isGoal) ? PositionOf(*pNpc) : std::nullopt;
        if (v2Pos) {
            point.v2Pos = *v2Pos;
            return true;
        }
    }
    return FindWayTo(task, scene, point);
}

ListPoint CollectTask(const CScene& scene)
{
    ListPoint listPoint;
    const CTaskPart* pTasks = GetTasks();
    for (const int32_t nID : pTasks ? pTasks->GetTrackTaskList() : std::vector<int32_t>()) {
        const CTask& task = *pTasks->GetTask(nID);
        const bool bMain = task.GetConfig().eType == sTaskConfig::eTaskType::Main;
        sSmallmapPoint point{.szIcon = bMain ? "new_ui_xiaoditu_renwu_zhuizhong.png"
                                             : "new_ui_xiaoditu_renwu_zhuizhonghui.png",
                             .v2Pos = glm::vec2(scene.GetConfig().fSceneWidth, scene.GetConfig().fSceneHeight) / 2.0f,
                             .bStaysInView = true, // or it would seem that there is nothing to do here
                             .pBGColor = engine::Color::White.WithAlpha(0.35f),
                             .onClick = Note(task.GetConfig().szStringTitle, task.GetShortDesc())};
        if (FindGoal(task, scene, point))
            listPoint.push_back(std::move(point));
    }
    return listPoint;
}

} // namespace

const std::array<sSmallmapLayer, 9> SMALLMAP_LAYERS = {{
    {"Panel_Collider", "", CollectCollider},
    {"Panel_Point_Area", "Toggle_Area", CollectArea, 1},
    {"Panel_Point_Goout", "", CollectGoOut, 0},
    {"Panel_Point_TaskBoard", "", CollectTaskBoard},
    {"Panel_Point_Drop", "Toggle_DropItem", CollectDropItem},
    {"Panel_Point_NPC", "Toggle_NPC", CollectNpc},
    {"Panel_Point_Event", "Toggle_Event", CollectEvent},
    {"Panel_Point_Task", "Toggle_Task", CollectTask, 1},
    {"Panel_Point_Player", "", CollectPlayer, 0},
}};
