#include "character/cinematic_point.h"

#include "engine/app/log.h"
#include "engine/object/register.h"

CCameraCinematicPoint* CCameraCinematicPointMgr::GetPoint(int32_t nPointID)
{
    for (CCameraCinematicPoint& point : CCameraCinematicPoint::Running()) {
        if (point.nID == nPointID)
            return &point;
    }
    engine::log::Warning("CCameraCinematicPointMgr GetPoint error : {}", nPointID);
    return nullptr;
}

static const engine::Registered<CCameraCinematicPoint> s_registered("id", &CCameraCinematicPoint::nID);
