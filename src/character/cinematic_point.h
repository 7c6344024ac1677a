#pragma once

#include "engine/object/running.h"

// A place that the camera can be sent to, by its number.
struct CCameraCinematicPoint : engine::Listed<CCameraCinematicPoint> {
    int32_t nID = 0;
};

struct CCameraCinematicPointMgr {
    // The first with that number. None, with a warning, when there isn't one.
    static CCameraCinematicPoint* GetPoint(int32_t nPointID);
};
