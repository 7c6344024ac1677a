#pragma once

#include "ai/behavior_tuning.h"
#include "core/space/geometry.h"
#include "engine/object/object.h"

#include <vector>

// A species' distance in units of the world.
inline float ToWorld(int32_t nLength)
{
    return CUnitUtil::TranslateToWorld(float(nLength));
}

enum class ePartrolType : int32_t {
    Point = 0,    // it stays at its post
    Waypoint = 1, // from point to point
    Area = 2,     // here and there in a circle
};

// What a monster does while it is at peace, and where it is at home. Whoever places it says so, before its root is created.
struct sPartrolData {
    ePartrolType eType = ePartrolType::Point;
    struct sPoint {
        glm::vec2 v2Pos;
        float fAngle = 0;
    };
    std::vector<sPoint> listPoint;
    bool bRandom = false; // the points in no order
    bool bLookAt = false; // it turns as a point that it has reached is turned
    glm::vec2 v2AreaCenter{0, 0};
    int32_t nAreaRadius = 0;
    int32_t nAreaDirCount = 4; // ways that it tries before it stays where it is
    float fPauseTime = 0;      // before it goes on
    engine::Ref<engine::Object> pFleePoint;
    glm::vec2 v2QuitFightPos{0, 0}; // where it goes back to after a fight
};

// Stands beside a monster's root, or below it, and tells the root what is special about its species. A species is a record
// and a line that names it for the templates:
//
//   constexpr sBehaviorTuning SANGSHI1{.Dist_FindTarget = 400, .Dist_nEnterSeek = 400};
//   struct CMonsterBehaviorData_Sangshi1 : CBehaviorDataOf<SANGSHI1> {};
//   static const engine::Registered<CMonsterBehaviorData_Sangshi1> s_sangshi1;
class CMonsterBehaviorData : public engine::Component {
public:
    virtual const sBehaviorTuning& Tuning() const
    {
        static const sBehaviorTuning COMMON;
        return COMMON;
    }

    sPartrolData partrol;
};

template <const sBehaviorTuning& TUNING>
class CBehaviorDataOf : public CMonsterBehaviorData {
public:
    const sBehaviorTuning& Tuning() const override { return TUNING; }
};
