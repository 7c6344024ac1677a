#pragma once

#include "engine/nav/nav_mesh.h"
#include "engine/object/object.h"
#include "engine/physics/ray.h"

#include <functional>

// What every unit's root is. Rays ask whether they hit somebody or a wall.
class IUnitRoot {
public:
    virtual ~IUnitRoot() = default;
};

// Stands beside a wall that is water or a gorge: nobody gets across, but a shot does.
class CGap : public engine::Component {};

// What the game asks of the paths and the walls of the place that one is in.
class Wayfen2D : public engine::Component {
public:
    // The one service; made on first use, and kept when scenes are loaded.
    static Wayfen2D& current();

    bool HasInit() const { return true; }

    // Calls back before it returns; true for a complete path.
    void FindPath(glm::vec2 start, glm::vec2 end,
                  const std::function<void(const engine::Path& path, bool bComplete)>& callback) const;
    float CalculatePathLength(const engine::Points& arrayPath) const { return engine::Path{{}, arrayPath}.Length(); }
    // Whether there is a complete path.
    bool PointIsValid(glm::vec2 v2Start, glm::vec2 v2End) const;

    // Nothing but walls blocks it: neither units nor triggers.
    bool CheckLOS(glm::vec2 posA, glm::vec2 posB) const;
    bool IsWall(const engine::RayHit& pRaycastHit) const;
    // How far one gets that way, and how far a shot; no farther than told.
    float DistanceToWall(glm::vec2 v2From, glm::vec2 v2Dir, float fMost) const;
    float ShotReach(glm::vec2 v2From, glm::vec2 v2Dir, float fMost) const;

    // The trigger on the player's own object. Who moves the player says which one that is.
    bool IsPlayerCollider(const engine::Collider& collision) const;
    void SetPlayerRoot(engine::Ref<engine::Object> pRoot) { m_pPlayerRoot = pRoot; }

private:
    static inline engine::Ref<Wayfen2D> _current;

    engine::Ref<engine::Object> m_pPlayerRoot;
};
