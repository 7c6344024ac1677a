#pragma once

#include "engine/object/callback.h"
#include "engine/object/routine.h"

#include <glm/vec2.hpp>

#include <memory>

class CMonsterState_Partrol;

// Where a monster goes while it is at peace. It only decides; its patrol state walks.
class CPartrolBehavior : public engine::Tracked {
public:
    // By the patrol data of the monster.
    static std::unique_ptr<CPartrolBehavior> Make(CMonsterState_Partrol& master);
    explicit CPartrolBehavior(CMonsterState_Partrol& master) : m_master(master) {}

    virtual void OnActive() = 0;
    virtual void OnArriveCallback() = 0;
    void OnShutDown() { m_pause.End(); }

protected:
    // Goes on after the pause that its data asks for.
    void Pause();
    virtual void StartPartrol() = 0;

    CMonsterState_Partrol& m_master;

private:
    engine::Token m_pause;
};

// Stands at its post, and comes back to it.
class CPartrolBehavior_Point : public CPartrolBehavior {
public:
    explicit CPartrolBehavior_Point(CMonsterState_Partrol& master);
    void OnActive() override { Pause(); }
    void OnArriveCallback() override;

private:
    void StartPartrol() override;

    const glm::vec2 m_v2TargetPos;
    const float m_fAngle;
};

// Walks from point to point, in their order or in none.
class CPartrolBehavior_WayPoint : public CPartrolBehavior {
public:
    using CPartrolBehavior::CPartrolBehavior;
    void OnActive() override;
    void OnArriveCallback() override;

private:
    void StartPartrol() override;

    size_t waypointIndex = 0; // where it goes next
};

// Wanders about in a circle.
class CPartrolBehavior_Area : public CPartrolBehavior {
public:
    using CPartrolBehavior::CPartrolBehavior;
    void OnActive() override { Pause(); }
    void OnArriveCallback() override { Pause(); }

private:
    void StartPartrol() override;
    engine::Routine ChooseWay();
};
