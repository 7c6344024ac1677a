#include "engine/object/register.h"

// What the map of a place shows besides who and what is there. Packing writes it into the place's CSceneData; in the place
// itself these do nothing.
namespace {

// Beside a way out. Its fields are those of CSceneData::sGoOutPoint.
struct CMapWayOut : engine::Component {
    int32_t nSceneID = 0; // where it leads; 0: wherever its CGoOutRoot_Scene or the map of the valley says
    int32_t nShutBy = 0;
    int32_t nSeenBy = 0;
    float fAngle = 0; // of its icon
    std::string szIcon;
};
const engine::Registered<CMapWayOut> s_wayOut("nSceneID", &CMapWayOut::nSceneID, "nShutBy", &CMapWayOut::nShutBy,
                                              "nSeenBy", &CMapWayOut::nSeenBy, "fAngle", &CMapWayOut::fAngle, "szIcon",
                                              &CMapWayOut::szIcon);

// The ground that a task is about: round whatever it stands on, or an outline.
struct CMapTask : engine::Component {
    int32_t nTaskID = 0;
    std::vector<glm::vec2> points;
};
const engine::Registered<CMapTask> s_task("nTaskID", &CMapTask::nTaskID, "points", &CMapTask::points);

// Where tasks are pinned up.
struct CMapTaskBoard : engine::Component {};
const engine::Registered<CMapTaskBoard> s_board;

} // namespace
