#include "ai/flee.h"

#include "ai/monster_root.h"
#include "core/space/geometry.h"
#include "core/space/wayfen.h"
#include "engine/app/random.h"

void CMonsterState_FleeBase::OnActive()
{
    if (TickTransitions())
        return;
    CMonsterState_Movement::OnActive();
    StopDestination();
    if (CMonsterAnimation* pAnimation = m_pOwner->GetAnimationControl())
        pAnimation->PlayFleeSound();
    m_pOwner->SayInTurn(m_pOwner->GetMonster()->GetConfig().listTalk_Flee);
    StartFlee();
}

void CMonsterState_FleeBase::OnShutDown()
{
    StopAllRoutines();
    CMonsterState_Movement::OnShutDown();
}

void CMonsterState_FleeBase::FleeTo(glm::vec2 v2Pos)
{
    sAgentData data;
    data.v2TargetPos = v2Pos;
    data.eType = eMoveType::Run;
    SetDestination(data);
}

// Where there is nobody to run from, it has arrived.
void CMonsterState_FleeBase::FleeFromTarget()
{
    if (engine::Object* pTarget = m_pOwner->GetCurTarget())
        StartRoutine(FleeFrom(pTarget));
    else
        FleeTo(Position());
}

engine::Routine CMonsterState_FleeBase::FleeFrom(engine::Ref<engine::Object> pTarget)
{
    const Wayfen2D& service = Wayfen2D::current();
    const float fFleeDist = ToWorld(GetFleeDistance());
    const glm::vec2 v2ToTarget = pTarget ? pTarget->Position() - Position() : glm::vec2(0);
    if (v2ToTarget != glm::vec2(0)) {
        const glm::vec2 v2FleePoint = Position() - glm::normalize(v2ToTarget) * fFleeDist;
        if (service.CheckLOS(Position(), v2FleePoint)) {
            FleeTo(v2FleePoint);
            co_return;
        }
    }

    constexpr int32_t nDirCount = 4;
    const auto fRandomAngle = float(engine::Random(0, 360));
    glm::vec2 v2WorthestPoint = Position();
    for (int32_t i = 0; i < nDirCount; ++i) {
        const glm::vec2 v2Dir = CVectorUtil::RotationMatrix({fFleeDist, 0}, fRandomAngle + float(360 / nDirCount * i));
        const glm::vec2 v2Point = Position() + v2Dir;
        if (pTarget && glm::dot(v2Dir, v2ToTarget) >= 0) {
            v2WorthestPoint = v2Point;
        } else if (!service.CheckLOS(Position(), v2Point)) {
            co_await engine::NextFrame(); // rays cost time
        } else {
            FleeTo(service.PointIsValid(Position(), v2Point) ? v2Point : Position());
            co_return;
        }
    }
    FleeTo(v2WorthestPoint);
}

glm::vec2 CMonsterState_FleePoint::Target() const
{
    const engine::Object* pPoint = GetBehaviorData().partrol.pFleePoint.Get();
    return pPoint ? pPoint->Position() : Position();
}

void CMonsterState_FleeFarAway::OnDestinationReached(bool bArrived)
{
    CMonsterState_FleeBase::OnDestinationReached(bArrived);
    m_watch = Every(0.2f, *this, &CMonsterState_FleeFarAway::OnTimer);
}

void CMonsterState_FleeFarAway::OnTimer()
{
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    if (!pTarget || glm::distance(Position(), pTarget->Position()) > ToWorld(Tuning().Dist_nEnterFlee))
        return;
    m_watch.End();
    StartFlee();
}

void CMonsterState_FleeFarAway::OnShutDown()
{
    m_watch.End();
    CMonsterState_FleeBase::OnShutDown();
}

void CMonsterState_FleeFarAwayOnce::OnDestinationReached(bool bArrived)
{
    CMonsterState_FleeBase::OnDestinationReached(bArrived);
    GoToExitState();
}
