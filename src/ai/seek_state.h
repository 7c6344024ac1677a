#pragma once

#include "ai/monster_state.h"

// The hunt: it runs after its target until it is near enough, and then goes to its exit state, which strikes. Its group
// hears of it. Without anybody to hunt it looks round, and soon gives up.
class CMonsterState_Seek : public CMonsterState_Movement {
public:
    // Without a distance of its own that of its species holds.
    explicit CMonsterState_Seek(std::optional<int32_t> nStopDistance = {}) : m_nStopDistance(nStopDistance) {}

protected:
    void OnActive() override;
    void OnDestinationReached(bool bArrived) override;

    virtual void OnTimer();
    // Where it runs to.
    virtual glm::vec2 Target() const;
    virtual bool RunTo(glm::vec2 v2Point);

private:
    void CallAfterTarget();

    const std::optional<int32_t> m_nStopDistance;
    double m_fLastTarget = 0; // when it last had one
};

class CMonsterState_Seek_Wildboar : public CMonsterState_Seek {};

// The same, and whoever ends its peace hears a word of warning first.
class CMonsterState_Seek_Warning : public CMonsterState_Seek {
public:
    using CMonsterState_Seek::CMonsterState_Seek;

protected:
    void OnActive() override;
};
