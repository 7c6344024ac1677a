#include "ai/dead_state.h"
#include "ai/partrol_state.h"
#include "ai/seek_state.h"
#include "ai/warning_state.h"
#include "creatures/known.h"
#include "creatures/people/npc_root.h"
#include "engine/app/log.h"
#include "engine/app/random.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/nav/ground.h"

#include <glm/geometric.hpp>

// He never strikes. He laughs at the player from across a point, his flee point, and takes care that it stays between them.

namespace {

constexpr sBehaviorTuning FLEE_BOSS{
    .Dist_FindTarget = 400,
    .Warning_fTime_Min = 7,
    .Warning_fTime_Max = 10,
    .Dist_nEnterSeek = 400,
    .Dist_nEnterQuitFight = 1200,
};

class CMonsterState_Seek_FleeBoss : public CMonsterState_Seek {
protected:
    void OnActive() override
    {
        m_v2LastTargetPos.reset();
        if (!GetBehaviorData().partrol.pFleePoint)
            engine::log::Warning("躲避怪没有赋值躲避中心点");
        Jeer(m_pOwner->GetMonster()->GetConfig().listTalk_Warning);
        StartRoutine(Taunt());
        CMonsterState_Seek::OnActive();
    }
    // Who walks away has seen enough, whichever way that leads him.
    void OnTimer() override
    {
        const engine::Object* pTarget = m_pOwner->GetCurTarget();
        const glm::vec2 v2Home = GetBehaviorData().partrol.v2QuitFightPos;
        if (pTarget && glm::distance(pTarget->Position(), v2Home) > ToWorld(Tuning().Dist_nEnterQuitFight))
            m_pOwner->GiveUp();
        else
            CMonsterState_Seek::OnTimer();
    }
    void OnDestinationReached(bool bArrived) override
    {
        CMonsterState_Movement::OnDestinationReached(bArrived);
        LookAtTarget();
    }

    // Where nobody can stand, the next place will do.
    glm::vec2 Target() const override
    {
        constexpr float ANYWHERE = 20;
        const engine::NavMesh* pMesh = engine::Paths::Here();
        return pMesh ? pMesh->Nearest(Opposite(), ANYWHERE).value_or(Position()) : Position();
    }

    bool RunTo(glm::vec2 v2Point) override
    {
        constexpr float SAME = 0.1f;
        if (m_v2LastTargetPos && glm::distance(*m_v2LastTargetPos, v2Point) <= SAME)
            return false;
        m_v2LastTargetPos = v2Point;
        return CMonsterState_Seek::RunTo(v2Point);
    }

private:
    // As far behind the point as the player is before it.
    glm::vec2 Opposite() const
    {
        const engine::Object* pTarget = m_pOwner->GetCurTarget();
        const engine::Object* pFleePoint = GetBehaviorData().partrol.pFleePoint.Get();
        return pTarget && pFleePoint ? 2.0f * pFleePoint->Position() - pTarget->Position() : Position();
    }

    void Jeer(const std::vector<int32_t>& listText) const
    {
        m_pOwner->Say(listText);
        if (CMonsterAnimation* pAnimation = m_pOwner->GetAnimationControl())
            pAnimation->PlayFleeSound();
    }

    // Still on his way home, and a while after that.
    engine::Routine Taunt()
    {
        for (;;) {
            co_await engine::Seconds(engine::Random(Tuning().Warning_fTime_Min, Tuning().Warning_fTime_Max));
            Jeer(m_pOwner->GetMonster()->GetConfig().listTalk_Flee);
        }
    }

    std::optional<glm::vec2> m_v2LastTargetPos;
};

} // namespace

struct CMonsterBehaviorData_FleeBoss : CBehaviorDataOf<FLEE_BOSS> {};

class CNPCRoot_FleeBoss : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f, tuning.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek_FleeBoss>(Seek).Leashed(QuitFight, 0.2f, tuning.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_FleeBoss, CNPCRoot_FleeBoss> s_known;

namespace {

// On the bubble of somebody whose voice carries: what he says is read at the edge of the screen when he is no more than this
// beyond it.
class CVoiceCarries : public engine::Component {
public:
    void OnLate() override
    {
        const engine::Camera* pCamera = engine::Camera::OnTop();
        if (!pCamera)
            return;
        const glm::vec2 v2A = pCamera->ToWorld({0, 0}), v2B = pCamera->ToWorld(engine::Screen::Size());
        const glm::vec2 v2He = GetObject().Parent()->Position();
        const glm::vec2 v2Edge = glm::clamp(v2He, glm::min(v2A, v2B), glm::max(v2A, v2B));
        GetObject().SetPosition(glm::distance(v2He, v2Edge) <= m_fReach ? v2Edge : v2He);
    }

    float m_fReach = 0; // units of the world
};
const engine::Registered<CVoiceCarries> s_carries("reach", &CVoiceCarries::m_fReach);

} // namespace
