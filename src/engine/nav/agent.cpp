#include "engine/nav/agent.h"

#include "engine/app/time.h"
#include "engine/nav/ground.h"
#include "engine/object/register.h"
#include "engine/physics/body.h"

#include <glm/geometric.hpp>

namespace engine {

namespace {

constexpr int LOOK_EVERY = 8;   // steps
constexpr float PASSED = 0.15f; // as near as one has to come to a corner; others may stand there
constexpr float FAR = 10;       // that it can be off the mesh and still come back
constexpr float TURN = 0.25f;   // of its velocity, in a step
constexpr float ALMOST = 0.0001f;
constexpr int TRY = 60; // steps without coming nearer
constexpr float NEARER = 0.02f;
constexpr int STOPPED = 30, ASIDE = 30; // steps

} // namespace

void Agent::WalkTo(glm::vec2 goal, float stoppingDistance, Finished finished)
{
    Walk(FindWay(goal), stoppingDistance, std::move(finished));
    m_goal = goal;
}

void Agent::Walk(Path path, float stoppingDistance, Finished finished)
{
    m_isWalking = true;
    m_stoppingDistance = stoppingDistance;
    m_finished = std::move(finished);
    m_stepsToLook = LOOK_EVERY;
    m_goal = path.corners.empty() ? GetObject().Position() : path.corners.back();
    Take(std::move(path));
}

void Agent::Stop()
{
    m_isWalking = false;
    m_velocity = {0, 0};
    m_finished = {};
    Take({});
}

void Agent::Take(Path path)
{
    m_path = std::move(path);
    m_next = 0;
    m_meshVersion = Paths::Here() ? Paths::Here()->Version() : 0;
    m_restAfter.assign(m_path.corners.size(), 0);
    for (size_t i = m_path.corners.size(); i-- > 1;)
        m_restAfter[i - 1] = m_restAfter[i] + glm::distance(m_path.corners[i - 1], m_path.corners[i]);
    m_least = RemainingDistance();
    m_stepsToTry = TRY;
}

float Agent::RemainingDistance() const
{
    if (m_next >= m_path.corners.size())
        return 0;
    return glm::distance(GetObject().Position(), m_path.corners[m_next]) + m_restAfter[m_next];
}

Points Agent::Ahead() const
{
    return Points(m_path.corners.begin() + ptrdiff_t(m_next), m_path.corners.end());
}

void Agent::OnPhysicsStep()
{
    if (!m_isWalking)
        return;
    const NavMesh* mesh = Paths::Here();
    if (mesh && (--m_stepsToLook <= 0 || m_meshVersion != mesh->Version()))
        Look(*mesh);
    if (m_path.status == Path::Invalid)
        return Finish(false);
    while (m_next + 1 < m_path.corners.size() && glm::distance(GetObject().Position(), m_path.corners[m_next]) < PASSED)
        ++m_next;
    if (RemainingDistance() <= m_stoppingDistance + ALMOST || HasGivenUp())
        return Finish(true);
    GoOn();
}

Path Agent::FindWay(glm::vec2 goal)
{
    const NavMesh* mesh = Paths::Here();
    if (!mesh)
        return {};
    const glm::vec2 here = GetObject().Position();
    if (!mesh->Nearest(here, NavMesh::NEAR))
        GetObject().SetPosition(mesh->Nearest(here, FAR).value_or(here));
    return mesh->Find(GetObject().Position(), goal);
}

// Corners that it needn't walk to any more are left out. If the next one can't be reached by a straight walk, it was
// brought off its path, or a gate was shut.
void Agent::Look(const NavMesh& mesh)
{
    m_stepsToLook = LOOK_EVERY;
    if (m_path.status == Path::Invalid)
        return;
    const Points& corners = m_path.corners;
    const glm::vec2 here = GetObject().Position();
    if (m_next + 1 < corners.size() && mesh.IsStraight(here, corners[m_next + 1]))
        ++m_next;
    else if (m_meshVersion != mesh.Version() || !mesh.IsStraight(here, corners[m_next]))
        Take(FindWay(m_goal));
}

// Where someone else stands, or so close to a wall that it is too fat for it, it will never be.
bool Agent::HasGivenUp()
{
    const float rest = RemainingDistance();
    if (rest < m_least - NEARER || m_speed <= 0) {
        m_least = std::min(m_least, rest);
        m_stepsToTry = TRY;
    }
    return --m_stepsToTry <= 0 && rest - m_stoppingDistance < NavMesh::NEAR;
}

bool Agent::MeetsSomebody() const
{
    constexpr float NEAR_IT = 1.5f;
    for (const Agent& other : Running()) {
        if (other.m_isWalking && glm::dot(other.m_velocity, m_velocity) < 0 &&
            glm::distance(other.GetObject().Position(), GetObject().Position()) < NEAR_IT)
            return true;
    }
    return false;
}

// Two who meet head on would stand there for ever. Both step aside, each to its right.
bool Agent::KeepsRight()
{
    const glm::vec2 here = GetObject().Position();
    const bool isStopped = glm::distance(here, std::exchange(m_last, here)) < m_speed * time::STEP / 10;
    const bool isAside = m_stepsStopped >= STOPPED;
    m_stepsStopped = isStopped || isAside ? m_stepsStopped + 1 : 0;
    if (m_stepsStopped > STOPPED + ASIDE || (m_stepsStopped == STOPPED && !MeetsSomebody()))
        m_stepsStopped = 0;
    return m_stepsStopped >= STOPPED;
}

void Agent::GoOn()
{
    glm::vec2 at = GetObject().Position();
    const glm::vec2 from = at;
    float left = m_speed * time::STEP;
    for (size_t i = m_next; left > 0 && i < m_path.corners.size(); ++i) {
        const glm::vec2 way = m_path.corners[i] - at;
        const float length = glm::length(way);
        at = length > left ? at + way * (left / length) : m_path.corners[i];
        left -= length;
    }
    if (KeepsRight())
        at += glm::vec2(at.y - from.y, from.x - at.x);
    m_velocity += ((at - from) / time::STEP - m_velocity) * TURN;
    if (Body* body = GetObject().Get<Body>(); body && body->IsRunning())
        body->MoveTo(at);
    else
        GetObject().SetPosition(at);
}

void Agent::Finish(bool hasArrived)
{
    const Finished finished = std::move(m_finished);
    Stop();
    finished(hasArrived);
}

void Register(ClassOf<Agent>& c)
{
    c.Field("speed", &Agent::m_speed);
    c.Operation("GoTo", &Agent::GoTo);
}
static const Registered<Agent> s_agent;

} // namespace engine
