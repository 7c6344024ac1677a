#pragma once

#include "engine/draw/outline.h"
#include "engine/object/tracked.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

class dtNavMesh;
class dtNavMeshQuery;

namespace engine {

// A way along corners, from its beginning to its end. A partial one leads as near to the goal as one can come; an invalid
// one has no corners.
struct Path {
    enum Status { Invalid, Partial, Complete };

    Status status = Invalid;
    Points corners;

    float Length() const;
};

// Where one can walk in a place, worked out when content is packed (see BakeNavMesh). Its gates, numbered from 1, can be
// shut and opened.
class NavMesh : public Tracked {
public:
    static std::unique_ptr<NavMesh> Load(std::string_view name, std::string bytes);
    NavMesh();
    ~NavMesh() override;

    // Ends that lie up to `NEAR` off the mesh are moved onto it.
    static constexpr float NEAR = 1;
    Path Find(glm::vec2 from, glm::vec2 to) const;
    std::optional<glm::vec2> Nearest(glm::vec2 point, float within) const;
    // Whether one can walk straight on from one point to the other.
    bool IsStraight(glm::vec2 from, glm::vec2 to) const;

    void SetGate(int number, bool isOpen);
    // Changes with every gate.
    int Version() const { return m_version; }

    // Its polygons, for those who want to see them, without those of shut gates.
    std::vector<Points> Polygons() const;

private:
    struct Spot;
    Spot FindSpot(glm::vec2 point, float within) const;

    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> m_mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> m_query;
    int m_version = 0;
};

} // namespace engine
