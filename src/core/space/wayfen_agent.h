#pragma once

#include "engine/nav/agent.h"

#include <optional>

// What an agent asks of the unit that it moves. Speeds are in units of the world a second; an animation runs at its own
// pace at 1.
class IWayfenUnit {
public:
    virtual ~IWayfenUnit() = default;
    virtual float GetWalkSpeed() const = 0;
    virtual float GetRunSpeed() const = 0;
    virtual void PlayWalk(float fRate) = 0;
    virtual void PlayRun(float fRate) = 0;
    virtual void PlayIdle() = 0;
};

// Walks and runs a monster or an NPC along a path, by the engine's agent on the same object: it keeps the speed and the
// animation right, turns the unit to where it goes, and tells once how the move ended. The unit is looked for on the object
// and below it when the component starts.
class WayfenAgent : public engine::Component {
public:
    enum class eAgentAvoidPriority { Attack = 0, Normal = 50 };

    struct sAgentData {
        enum class eMoveType { Run = 0, Walk = 1 };

        glm::vec2 v2TargetPos{0, 0}; // for requests without a path of their own
        float fStoppingDist = 0.2f;  // the move ends when no more than this is left of the path
        eMoveType eType = eMoveType::Walk;
        bool bRotateBackward = false; // it faces away from where it goes
        engine::Callback<void(bool bArrived)> onFinfishCallback;
        bool bBlockRotation = false; // it keeps its facing
        bool bMoveByTime = false;    // the whole path takes fMoveTime seconds, whatever the unit's speed is
        float fMoveTime = 0;
    };

    // Both begin a move in place of the one under way, of which nobody hears any more. They never call back themselves. False
    // when there is no engine agent beside this one.
    bool SetDestination(sAgentData data);
    bool SetDestination(sAgentData data, engine::Path path);

    void SetAgentAvoidancePriority(eAgentAvoidPriority ePriority);

    // Ends the move, if there is one; nobody is called.
    virtual void Stop();
    virtual void SysMovingData();
    virtual void SetPostion(glm::vec2 v2Pos);
    // Turns it by so many degrees.
    virtual void SetDirection(float fAngle);
    virtual void PlayIdle();

    void OnArrived() { End(true); }
    void OnInvalid() { End(false); }

    void OnCreated() override;
    void OnStart() override;
    void OnFrame() override;

    // Called once when the move ends: true when it arrived, false when there was no way. Each request puts its own here.
    engine::Callback<void(bool bArrived)> reachedCallback;

protected:
    float moveSpeed = 3.5f;
    std::optional<sAgentData> m_pCurData; // none while it is idle
    engine::Ref<engine::Agent> m_pAgent;

private:
    friend void Register(engine::ClassOf<WayfenAgent>&);

    void End(bool bArrived);

    IWayfenUnit* Unit() const;
    engine::Ref<engine::Component> m_pUnit;
};
