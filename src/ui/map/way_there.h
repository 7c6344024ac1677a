#pragma once

#include "data/scene_data.h"

class CScene;

// Whether something lies across it that can't be opened from here, and she knows.
bool IsShut(const CSceneData::sGoOutPoint& way);

// The way out by which one gets soonest from a place to any of the others, by as few places as can be. None that is still shut
// is counted, as far as one knows it; from home the map of the valley leads to all that one has seen. None when there is no way.
const CSceneData::sGoOutPoint* FindWayThere(const CScene& from, const std::vector<int32_t>& listGoal);
