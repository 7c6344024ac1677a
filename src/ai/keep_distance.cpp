#include "ai/keep_distance.h"

#include "ai/monster_root.h"
#include "core/space/geometry.h"
#include "core/space/wayfen.h"
#include "engine/app/random.h"

void CMonsterState_KeepDistance::OnActive()
{
    CMonsterState_Movement::OnActive();
    m_listening += EachFrame(*this, &CMonsterState_KeepDistance::OnFrameCallback);
    m_listening += Every(MoveSlowValues().fThinkTime, *this, &CMonsterState_KeepDistance::ThinkSlow);
    m_listening += Every(MoveFastValues().fThinkTime, *this, &CMonsterState_KeepDistance::ThinkFast);
    ChooseBehavior();
}

void CMonsterState_KeepDistance::OnShutDown()
{
    SetCurBehavior(Null);
    CMonsterState_Movement::OnShutDown();
}

CMonsterState_KeepDistance::sMove CMonsterState_KeepDistance::GetMove(eMonsterBehavior eBehavior) const
{
    constexpr float NOWHERE = std::numeric_limits<float>::max();
    if (eBehavior == MoveSlow) {
        const sBehaviorTuning::sMoveSlow& values = MoveSlowValues();
        const float fIdle = ToWorld(values.nIdleDist);
        const float fDelay = ToWorld(values.nDelayDist);
        return {fIdle,
                fIdle - fDelay,
                IsFollowing() ? fIdle + fDelay : NOWHERE,
                fDelay,
                90,
                eMoveType::Walk,
                values.AlwaysRotateToTarget};
    }
    constexpr float GAP = 0.2f;
    const sBehaviorTuning::sMoveFast& values = MoveFastValues();
    const float fIdle = ToWorld(values.nIdleDist);
    const float fFar = IsFollowing() ? ToWorld(values.nFarDist) : NOWHERE;
    return {fIdle, ToWorld(values.nNearDist), fFar, GAP, 135, eMoveType::Run, values.AlwaysRotateToTarget};
}

void CMonsterState_KeepDistance::OnFrameCallback()
{
    if (m_eCurBehaviour == Confrontation || GetMove(m_eCurBehaviour).bAlwaysRotate)
        LookAtTarget();
}

void CMonsterState_KeepDistance::Think(eMonsterBehavior eBehavior)
{
    if (m_eCurBehaviour == eBehavior)
        ExSolutionUntilBest();
    else if (CanTrigger(eBehavior))
        SetCurBehavior(eBehavior);
}

// Nothing begins where it would end at once.
bool CMonsterState_KeepDistance::CanTrigger(eMonsterBehavior eBehavior) const
{
    const sMove move = GetMove(eBehavior);
    const float fDistance = GetDistanceToTarget();
    return eBehavior > m_eCurBehaviour && (fDistance <= move.fNear || fDistance >= move.fFar) &&
           std::abs(fDistance - move.fIdle) > move.fTolerance;
}

void CMonsterState_KeepDistance::SetCurBehavior(eMonsterBehavior eBehavior)
{
    if (m_eCurBehaviour >= MoveSlow)
        StopDestination();
    m_eCurBehaviour = eBehavior;
    if (eBehavior == Confrontation)
        m_pOwner->PlayAnim(eMonsterAnimationState::Warning);
    else if (eBehavior != Null)
        ExSolutionUntilBest();
}

void CMonsterState_KeepDistance::ChooseBehavior()
{
    SetCurBehavior(Null);
    SetCurBehavior(CanTrigger(MoveFast) ? MoveFast : CanTrigger(MoveSlow) ? MoveSlow : Confrontation);
}

void CMonsterState_KeepDistance::OnDestinationReached(bool bArrived)
{
    CMonsterState_Movement::OnDestinationReached(bArrived);
    if (bArrived)
        ExSolutionUntilBest();
    else
        ChooseBehavior();
}

void CMonsterState_KeepDistance::ExSolutionUntilBest()
{
    const sMove move = GetMove(m_eCurBehaviour);
    if (std::abs(GetDistanceToTarget() - move.fIdle) < move.fTolerance)
        return ChooseBehavior();
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    if (!pTarget)
        return;
    const std::optional<glm::vec2> v2Place = FindPlace(move, pTarget->Position());
    if (!v2Place)
        return;
    sAgentData data;
    // With its back to the wall it would set out, and have arrived, in every frame.
    float fWay = 0;
    Wayfen2D::current().FindPath(Position(), *v2Place, [&](const engine::Path& path, bool) { fWay = path.Length(); });
    if (fWay <= data.fStoppingDist)
        return;
    data.v2TargetPos = *v2Place;
    data.eType = move.eType;
    data.bBlockRotation = move.bAlwaysRotate;
    data.bRotateBackward =
        !move.bAlwaysRotate && move.eType == eMoveType::Walk &&
        glm::distance(Position(), pTarget->Position()) < glm::distance(*v2Place, pTarget->Position());
    SetDestination(data);
}

// Straight back, or on from him; else to a side, where there is most room.
std::optional<glm::vec2> CMonsterState_KeepDistance::FindPlace(const sMove& move, glm::vec2 v2Target) const
{
    const glm::vec2 v2Between = Position() - v2Target;
    const glm::vec2 v2Away = v2Between == glm::vec2(0) ? -Facing() : glm::normalize(v2Between);
    if (const glm::vec2 v2Best = v2Target + v2Away * move.fIdle; CanGoTo(v2Best))
        return v2Best;

    std::vector<glm::vec2> listSide;
    for (const float fAngle : {45.f, 90.f, 270.f, 315.f}) {
        if (std::min(fAngle, 360 - fAngle) < move.fWidestTurn)
            listSide.push_back(m_pOwner->FreePoint(CVectorUtil::RotationMatrix(v2Away, fAngle), move.fIdle));
    }
    std::ranges::stable_sort(listSide, std::greater(),
                             [this](glm::vec2 v2Pos) { return glm::distance(v2Pos, Position()); });
    const auto found = std::ranges::find_if(listSide, [this](glm::vec2 v2Pos) { return CanGoTo(v2Pos); });
    return found == listSide.end() ? std::nullopt : std::optional(*found);
}

bool CMonsterState_KeepDistance::CanGoTo(glm::vec2 v2Pos) const
{
    const Wayfen2D& service = Wayfen2D::current();
    return service.CheckLOS(Position(), v2Pos) && service.PointIsValid(Position(), v2Pos);
}

float CMonsterState_KeepDistance::GetDistanceToTarget() const
{
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    return pTarget ? glm::distance(Position(), pTarget->Position()) : 0;
}

void CMonsterState_TimedFollow::OnActive()
{
    CMonsterState_Follow::OnActive();
    m_pOwner->SayInTurn(m_pOwner->GetMonster()->GetConfig().listTalk_Follow);
    m_listening += After(engine::Random(Tuning().Follow_fTime_Min, Tuning().Follow_fTime_Max), *this,
                         &CMonsterState_TimedFollow::GoToExitState);
}
