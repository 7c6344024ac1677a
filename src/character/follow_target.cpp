#include "engine/app/frame.h"
#include "engine/object/register.h"
#include "engine/object/running.h"

// Stays beside something that it isn't a part of, because it mustn't turn with it.
class CFollowTarget : public engine::Component {
public:
    void OnFrame() override
    {
        if (m_pTargetTransform)
            GetObject().SetPosition(m_pTargetTransform->Position() + m_v2Lerp);
    }

    engine::Ref<engine::Object> m_pTargetTransform;
    glm::vec2 m_v2Lerp{0, 0}; // so far from it
};
static const engine::Registered<CFollowTarget> s_follow("target", &CFollowTarget::m_pTargetTransform, "offset",
                                                        &CFollowTarget::m_v2Lerp);

// Looks where something else looks.
class CRotateTarget : public engine::Component {
public:
    void OnFrame() override
    {
        if (pTarget)
            GetObject().SetRotation(pTarget->Rotation());
    }

    engine::Ref<engine::Object> pTarget;
};
static const engine::Registered<CRotateTarget> s_rotate("target", &CRotateTarget::pTarget);

// Lies as the template has it, however the thing that it belongs to turns: a shadow, a speech bubble.
class CKeepRotation : public engine::Listed<CKeepRotation> {
public:
    void OnCreated() override { m_fAngle = GetObject().LocalRotation(); }
    void TurnBack() { GetObject().SetRotation(m_fAngle); }

private:
    float m_fAngle = 0;
};
static const engine::Registered<CKeepRotation> s_keep;

// People turn in the game's own step; nobody sees anything slanted meanwhile.
struct CKeepStep : engine::Tracked {
    CKeepStep()
    {
        engine::Frame().layout.Add(*this, [] {
            for (CKeepRotation& one : CKeepRotation::Running())
                one.TurnBack();
        });
    }
};
static const CKeepStep s_keepStep;

// For what a template makes for a moment.
class CDestroySelf : public engine::Component {
public:
    void OnStart() override { GetObject().DestroyAfter(m_fDestoyTime); }

    float m_fDestoyTime = 2;
};
static const engine::Registered<CDestroySelf> s_destroy("seconds", &CDestroySelf::m_fDestoyTime);
