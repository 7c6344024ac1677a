/*
 * Keeps objects by the cell they stand in and switches them as the centre cell moves. A move event
 * reaches Tick, which turns the position into a cell and, when that differs from the stored
 * centre, sends the cells left behind to Sleep and the newly reached ones to WakeUp. Inserting or
 * removing an object doesn't switch it; that waits for a later crossing or for
 * ForceCalculateCurGrid.
 */
#include "core/space/scene_grid_mgr.h"

#include "core/event/listen.h"
#include "core/game_config.h"

CSceneGridMgr& CSceneGridMgr::Instance()
{
    static CSceneGridMgr m_pSceneGridMgr;
    return m_pSceneGridMgr;
}

bool CSceneGridMgr::Create()
{
    m_dicGameObjs.clear();
    m_move = On<eMSG::Game_Character_MovePos>(*this, &CSceneGridMgr::Tick);
    return true;
}

void CSceneGridMgr::Release()
{
    // The subscription ends first, so that no move event sets the centre again after the reset.
    m_move.End();
    m_dicGameObjs.clear();
    m_v2CurGridCenter = NOWHERE;
}

// --- What is where

void CSceneGridMgr::InsertGameObj(glm::ivec2 v2Grid, sSceneGridObj gridObj)
{
    sGridObjList& list = m_dicGameObjs[Cell(v2Grid.x, v2Grid.y)];
    std::erase_if(list, [](const sSceneGridObj& one) { return !one.pGO; }); // left with their place, asleep
    list.push_back(std::move(gridObj));
}

void CSceneGridMgr::RemoveGameObj(glm::ivec2 v2Grid, const engine::Object* pGO)
{
    RemoveFirst(v2Grid, [pGO](const sSceneGridObj& one) { return one.pGO == pGO; });
}

// Takes out one match at most: an object registered twice in a cell keeps its other entry. A cell
// that becomes empty goes too.
template <class Test>
void CSceneGridMgr::RemoveFirst(glm::ivec2 v2Grid, Test test)
{
    const auto cell = m_dicGameObjs.find(Cell(v2Grid.x, v2Grid.y));
    if (cell == m_dicGameObjs.end())
        return;
    sGridObjList& list = cell->second;
    const auto found = std::find_if(list.begin(), list.end(), test);
    if (found != list.end())
        list.erase(found);
    if (list.empty())
        m_dicGameObjs.erase(cell);
}

const CSceneGridMgr::sGridObjList& CSceneGridMgr::GetGridObjList(glm::ivec2 v2Grid) const
{
    static const sGridObjList none;
    const auto found = m_dicGameObjs.find(Cell(v2Grid.x, v2Grid.y));
    return found == m_dicGameObjs.end() ? none : found->second;
}

// --- Cells

// Cells below 0 hold their upper border instead of their lower one.
glm::ivec2 CSceneGridMgr::WorldPos2Grid(glm::vec2 v2WorldPos)
{
    // The cast cuts towards 0, so negative positions are shifted by one cell first. With a size of
    // 10, 3 gives 0, while -3 becomes -13 / 10 and gives -1; without the shift both would share
    // cell 0.
    const auto cell = [](float fPos, float fSize) { return int((fPos < 0 ? fPos - fSize : fPos) / fSize); };
    return {cell(v2WorldPos.x, DGameConfig::fSceneGridWidth), cell(v2WorldPos.y, DGameConfig::fSceneGridHeight)};
}

bool CSceneGridMgr::GetVisibleState(glm::vec2 v2WorldPos) const
{
    return IsAroundGrid(WorldPos2Grid(v2WorldPos), m_v2CurGridCenter);
}

bool CSceneGridMgr::IsAroundGrid(glm::ivec2 v2Pos, glm::ivec2 v2Anchor)
{
    return std::abs(v2Pos.x - v2Anchor.x) <= 1 && std::abs(v2Pos.y - v2Anchor.y) <= 1;
}

std::array<glm::ivec2, 9> CSceneGridMgr::GetAroundGridByCenter(glm::ivec2 v2Center)
{
    std::array<glm::ivec2, 9> arrayGrid;
    for (int i = 0; i < 9; ++i)
        arrayGrid[size_t(i)] = v2Center + glm::ivec2(i % 3 - 1, 1 - i / 3);
    return arrayGrid;
}

// --- Sleeping and waking

void CSceneGridMgr::Tick(glm::vec2 v2WorldPos)
{
    const glm::ivec2 v2New = WorldPos2Grid(v2WorldPos);
    if (v2New == m_v2CurGridCenter)
        return;
    // The centre changes before anything is switched, so a callback that asks GetVisibleState gets
    // the new answer. From cell (0, 0) to (1, 0), the three cells with x = -1 sleep and those with
    // x = 2 wake. From NOWHERE all nine wake.
    const glm::ivec2 v2Old = std::exchange(m_v2CurGridCenter, v2New);
    for (const glm::ivec2 v2Grid : GetAroundGridByCenter(v2Old)) {
        if (!IsAroundGrid(v2Grid, v2New))
            Sleep(v2Grid);
    }
    for (const glm::ivec2 v2Grid : GetAroundGridByCenter(v2New)) {
        if (!IsAroundGrid(v2Grid, v2Old))
            WakeUp(v2Grid);
    }
}

void CSceneGridMgr::ForceCalculateCurGrid()
{
    // Gathered first, because the callbacks in Sleep may change the map during the walk.
    std::vector<glm::ivec2> listFar;
    for (const auto& [cell, list] : m_dicGameObjs) {
        if (!IsAroundGrid({cell.first, cell.second}, m_v2CurGridCenter))
            listFar.emplace_back(cell.first, cell.second);
    }
    for (const glm::ivec2 v2Grid : listFar)
        Sleep(v2Grid);
    for (const glm::ivec2 v2Grid : GetAroundGridByCenter(m_v2CurGridCenter))
        WakeUp(v2Grid);
}

// Both walk a copy: who is switched may register, leave or destroy others.
void CSceneGridMgr::Sleep(glm::ivec2 v2Grid)
{
    for (const sSceneGridObj& one : sGridObjList(GetGridObjList(v2Grid))) {
        if (!one.pGO || !one.pGO->IsActive())
            continue;
        one.pGO->SetActive(false);
        one.onSleepCallback();
    }
}

void CSceneGridMgr::WakeUp(glm::ivec2 v2Grid)
{
    for (const sSceneGridObj& one : sGridObjList(GetGridObjList(v2Grid))) {
        if (!one.pGO || one.pGO->IsActive())
            continue;
        // The entry goes before the object is switched on, so one that it registers while waking
        // isn't removed instead.
        if (one.bRemoveWhenWakeUp)
            RemoveFirst(v2Grid,
                        [&](const sSceneGridObj& other) { return other.bRemoveWhenWakeUp && other.pGO == one.pGO; });
        one.pGO->SetActive(true);
        one.onWakeUpCallback();
    }
}
