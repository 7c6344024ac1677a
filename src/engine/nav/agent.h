#pragma once

#include "engine/nav/nav_mesh.h"
#include "engine/object/running.h"

namespace engine {

// Walks its object along a path, by its Body if it has one. It looks at where the object is at every step, so others may
// push and put it elsewhere meanwhile, and it writes nothing while it has nowhere to go. It finds another way when it was
// brought off its path and when a gate shuts.
//
// Who asked hears once how it ended: true when what was left of the way was no longer than the stopping distance, also at
// the end of a partial path, and when it was near and came no nearer; false when there was no way. Never before the next step
// of physics, and not at all after another request or a stop.
class Agent : public Listed<Agent> {
public:
    using Finished = Callback<void(bool hasArrived)>;

    void WalkTo(glm::vec2 goal, float stoppingDistance, Finished finished);
    void Walk(Path path, float stoppingDistance, Finished finished);
    void Stop();
    // From where it is. Who was pushed, or put where nobody can walk, comes back first, or would never walk again.
    Path FindWay(glm::vec2 goal);

    bool IsWalking() const { return m_isWalking; }
    float Speed() const { return m_speed; }
    void SetSpeed(float speed) { m_speed = speed; }
    // The way it is walking, by length its speed. It turns soon, not at once.
    glm::vec2 Velocity() const { return m_velocity; }
    float RemainingDistance() const;
    // What is left of its way, beginning with the next corner.
    Points Ahead() const;

    // Of those who are in each other's way. It is only kept: their bodies push, and two who stop each other both step aside.
    int Priority() const { return m_priority; }
    void SetPriority(int priority) { m_priority = priority; }

    void OnPhysicsStep() override;

private:
    friend void Register(ClassOf<Agent>&);

    void GoTo(glm::vec2 goal) { WalkTo(goal, 0, {}); }
    void Take(Path path);
    void Look(const NavMesh& mesh);
    bool HasGivenUp();
    void GoOn();
    bool MeetsSomebody() const;
    bool KeepsRight();
    void Finish(bool hasArrived);

    float m_speed = 3.5f;
    int m_priority = 50;

    bool m_isWalking = false;
    Path m_path;
    glm::vec2 m_goal{0, 0};         // where it wants to be, however far its path leads
    size_t m_next = 0;              // corner
    std::vector<float> m_restAfter; // of each corner, to the end
    float m_stoppingDistance = 0;
    Finished m_finished;
    glm::vec2 m_velocity{0, 0};
    int m_meshVersion = 0;
    int m_stepsToLook = 0;
    float m_least = 0; // that was ever left of this path
    int m_stepsToTry = 0;
    glm::vec2 m_last{0, 0}; // where it was a step ago
    int m_stepsStopped = 0; // by others, and then beside them
};

} // namespace engine
