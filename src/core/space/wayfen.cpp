/*
 * Answers questions about paths from the current navigation mesh, and questions about sight and
 * reach from ray casts. The ray methods share IsWall, which decides what blocks, and differ in
 * what they make of the hits.
 */
#include "core/space/wayfen.h"

#include "engine/nav/ground.h"
#include "engine/object/register.h"
#include "engine/object/world.h"
#include "engine/physics/collider.h"

#include <glm/geometric.hpp>

Wayfen2D& Wayfen2D::current()
{
    if (!_current) {
        engine::Object& object = engine::Object::Make("Wayfen2D");
        engine::World::Get().Keep(object);
        _current = object.Add<Wayfen2D>();
    }
    return *_current;
}

void Wayfen2D::FindPath(glm::vec2 start, glm::vec2 end,
                        const std::function<void(const engine::Path& path, bool bComplete)>& callback) const
{
    const engine::NavMesh* pMesh = engine::Paths::Here();
    // Without a mesh the callback still comes, with a default path.
    const engine::Path path = pMesh ? pMesh->Find(start, end) : engine::Path();
    callback(path, path.status == engine::Path::Complete);
}

bool Wayfen2D::PointIsValid(glm::vec2 v2Start, glm::vec2 v2End) const
{
    bool bValid = false;
    FindPath(v2Start, v2End, [&](const engine::Path&, bool bComplete) { bValid = bComplete; });
    return bValid;
}

bool Wayfen2D::CheckLOS(glm::vec2 posA, glm::vec2 posB) const
{
    const auto hits = engine::CastRay(posA, posB - posA, glm::distance(posA, posB));
    return std::none_of(hits.begin(), hits.end(), [this](const engine::RayHit& hit) { return IsWall(hit); });
}

// A collider counts as a unit's only when the IUnitRoot is on the collider's own object.
bool Wayfen2D::IsWall(const engine::RayHit& pRaycastHit) const
{
    return !pRaycastHit.collider->IsTrigger() && !pRaycastHit.collider->GetObject().Get<IUnitRoot>();
}

// Takes the first hit that stops the ray, so it relies on hits sorted from near to far. With a
// unit at 2, a wall at 5 and fMost 8, walls as stops give 5; without the wall it is 8.
static float DistanceTo(glm::vec2 v2From, glm::vec2 v2Dir, float fMost, const auto& stops)
{
    const auto hits = engine::CastRay(v2From, v2Dir, fMost);
    const auto first = std::ranges::find_if(hits, stops);
    return first != hits.end() ? first->distance : fMost;
}

float Wayfen2D::DistanceToWall(glm::vec2 v2From, glm::vec2 v2Dir, float fMost) const
{
    return DistanceTo(v2From, v2Dir, fMost, [this](const engine::RayHit& hit) { return IsWall(hit); });
}

float Wayfen2D::ShotReach(glm::vec2 v2From, glm::vec2 v2Dir, float fMost) const
{
    // A wall with a CGap on its object is passed over, so a shot may reach farther than
    // DistanceToWall tells.
    return DistanceTo(v2From, v2Dir, fMost, [this](const engine::RayHit& hit) {
        return IsWall(hit) && !hit.collider->GetObject().Get<CGap>();
    });
}

bool Wayfen2D::IsPlayerCollider(const engine::Collider& collision) const
{
    // Until a root is set, no collider is the player's.
    return m_pPlayerRoot && m_pPlayerRoot == &collision.GetObject() && collision.IsTrigger();
}

static const engine::Registered<CGap> s_gap;
