#include "engine/nav/nav_mesh.h"

#include <glm/geometric.hpp>
#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <cstring>

namespace engine {

namespace {

constexpr int MOST_POLYGONS = 1024; // of one path
constexpr int MOST_CORNERS = 256;
constexpr int MOST_NODES = 8192; // that a search may look at

// The library's floor lies in x and z.
struct Spot3 {
    float at[3];
    Spot3(glm::vec2 point) : at{point.x, 0, point.y} {}
    Spot3() : Spot3(glm::vec2(0)) {}
    operator float*() { return at; }
    operator glm::vec2() const { return {at[0], at[2]}; }
};

const dtQueryFilter& Open()
{
    static const dtQueryFilter filter; // all that have any flag
    return filter;
}

} // namespace

struct NavMesh::Spot {
    dtPolyRef polygon = 0; // none when nothing is near
    glm::vec2 point{0, 0};
};

float Path::Length() const
{
    float length = 0;
    for (size_t i = 1; i < corners.size(); ++i)
        length += glm::distance(corners[i - 1], corners[i]);
    return length;
}

NavMesh::NavMesh() : m_mesh(dtAllocNavMesh(), dtFreeNavMesh), m_query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery) {}

NavMesh::~NavMesh() = default;

std::unique_ptr<NavMesh> NavMesh::Load(std::string_view, std::string bytes)
{
    auto loaded = std::make_unique<NavMesh>();
    auto* data = static_cast<unsigned char*>(dtAlloc(bytes.size(), DT_ALLOC_PERM));
    std::memcpy(data, bytes.data(), bytes.size());
    if (dtStatusFailed(loaded->m_mesh->init(data, int(bytes.size()), DT_TILE_FREE_DATA))) {
        dtFree(data);
        return nullptr;
    }
    loaded->m_query->init(loaded->m_mesh.get(), MOST_NODES);
    return loaded;
}

NavMesh::Spot NavMesh::FindSpot(glm::vec2 point, float within) const
{
    Spot spot;
    Spot3 found;
    Spot3 reach = glm::vec2(within);
    reach.at[1] = 1;
    if (std::isfinite(point.x + point.y))
        m_query->findNearestPoly(Spot3(point), reach, &Open(), &spot.polygon, found);
    spot.point = found;
    if (spot.polygon && glm::distance(point, spot.point) > within)
        spot.polygon = 0;
    return spot;
}

std::optional<glm::vec2> NavMesh::Nearest(glm::vec2 point, float within) const
{
    const Spot spot = FindSpot(point, within);
    return spot.polygon ? std::optional(spot.point) : std::nullopt;
}

Path NavMesh::Find(glm::vec2 from, glm::vec2 to) const
{
    const Spot begin = FindSpot(from, NEAR);
    const Spot end = FindSpot(to, NEAR);
    if (!begin.polygon || !end.polygon)
        return {};
    dtPolyRef polygons[MOST_POLYGONS];
    int polygonCount = 0;
    m_query->findPath(begin.polygon, end.polygon, Spot3(begin.point), Spot3(end.point), &Open(), polygons,
                      &polygonCount, MOST_POLYGONS);
    if (polygonCount == 0)
        return {};

    Path path{Path::Complete, {}};
    Spot3 last(end.point);
    if (polygons[polygonCount - 1] != end.polygon) {
        path.status = Path::Partial;
        m_query->closestPointOnPoly(polygons[polygonCount - 1], Spot3(end.point), last, nullptr);
    }
    Spot3 corners[MOST_CORNERS];
    int cornerCount = 0;
    m_query->findStraightPath(Spot3(begin.point), last, polygons, polygonCount, corners[0].at, nullptr, nullptr,
                              &cornerCount, MOST_CORNERS);
    path.corners.assign(corners, corners + cornerCount);
    if (cornerCount == 1)
        path.corners.push_back(path.corners.front()); // it ends where it begins
    return path;
}

bool NavMesh::IsStraight(glm::vec2 from, glm::vec2 to) const
{
    const Spot begin = FindSpot(from, NEAR);
    if (!begin.polygon)
        return false;
    float reached = 0;
    Spot3 normal;
    int polygonCount = 0;
    dtPolyRef polygons[MOST_POLYGONS];
    m_query->raycast(begin.polygon, Spot3(begin.point), Spot3(to), &Open(), &reached, normal, polygons, &polygonCount,
                     MOST_POLYGONS);
    return (1 - reached) * glm::distance(begin.point, to) < 0.05f; // corners lie on the very edge
}

void NavMesh::SetGate(int number, bool isOpen)
{
    const dtNavMesh& mesh = *m_mesh;
    const dtMeshTile& tile = *mesh.getTile(0);
    const dtPolyRef first = mesh.getPolyRefBase(&tile);
    for (int i = 0; i < tile.header->polyCount; ++i) {
        if (tile.polys[i].getArea() == number)
            m_mesh->setPolyFlags(first + dtPolyRef(i), isOpen);
    }
    ++m_version;
}

std::vector<Points> NavMesh::Polygons() const
{
    const dtNavMesh& mesh = *m_mesh;
    const dtMeshTile& tile = *mesh.getTile(0);
    std::vector<Points> polygons;
    for (int i = 0; i < tile.header->polyCount; ++i) {
        const dtPoly& polygon = tile.polys[i];
        if (polygon.flags == 0)
            continue;
        Points& corners = polygons.emplace_back();
        for (int corner = 0; corner < polygon.vertCount; ++corner) {
            const float* at = &tile.verts[polygon.verts[corner] * 3];
            corners.emplace_back(at[0], at[2]);
        }
    }
    return polygons;
}

} // namespace engine
