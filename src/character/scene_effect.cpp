#include "core/space/wayfen.h"
#include "engine/anim/animator.h"
#include "engine/app/random.h"
#include "engine/object/register.h"

namespace {

void PlayEnter(const engine::Component& host)
{
    if (auto* pAnimator = host.GetObject().Get<engine::Animator>())
        pAnimator->SetTrigger("tEnter");
}

} // namespace

// Moves once each time that the player walks in: grass that is brushed, a bird that flies up.
class CSceneEffectTrigger : public engine::Component {
public:
    void OnTriggerStay(engine::Collider& other) override
    {
        if (!m_bWorking && Wayfen2D::current().IsPlayerCollider(other)) {
            m_bWorking = true;
            PlayEnter(*this);
        }
    }
    void OnTriggerExit(engine::Collider& other) override
    {
        if (Wayfen2D::current().IsPlayerCollider(other))
            m_bWorking = false;
    }

private:
    bool m_bWorking = false;
};

// Moves now and then, by itself.
class CSceneEffectTrigger_Time : public engine::Component {
public:
    void OnEnabled() override { Wait(); }
    void OnDisabled() override { CancelCalls(); }
    void PlayEnterAnim()
    {
        PlayEnter(*this);
        Wait();
    }

private:
    void Wait() { CallLater("PlayEnterAnim", engine::Random(m_fRandomMin, m_fRandomMax)); }

    float m_fRandomMin = 2; // seconds
    float m_fRandomMax = 10;

    friend void Register(engine::ClassOf<CSceneEffectTrigger_Time>& c)
    {
        c.Field("min", &CSceneEffectTrigger_Time::m_fRandomMin);
        c.Field("max", &CSceneEffectTrigger_Time::m_fRandomMax);
        c.Operation("PlayEnterAnim", &CSceneEffectTrigger_Time::PlayEnterAnim);
    }
};

static const engine::Registered<CSceneEffectTrigger> s_trigger;
static const engine::Registered<CSceneEffectTrigger_Time> s_timer;
