/*
 * Drives the engine's agent along a path and keeps the unit's speed, animation and facing in step
 * with it. SetDestination starts the agent and stores the request; OnFrame then works from that
 * request until Stop clears it. The agent's end of the walk comes back through End, which stops
 * first and then reports.
 */
#include "core/space/wayfen_agent.h"

#include "core/space/geometry.h"
#include "engine/app/time.h"
#include "engine/object/register.h"

void WayfenAgent::OnCreated()
{
    m_pAgent = GetObject().Get<engine::Agent>();
    if (!m_pAgent)
        return;
    m_pAgent->SetEnabled(false); // until the first move
    SetAgentAvoidancePriority(eAgentAvoidPriority::Normal);
}

void WayfenAgent::OnStart()
{
    // The reference is kept to the component, not to the interface; Unit() casts it back on each
    // use and gives null when there is none.
    m_pUnit = dynamic_cast<engine::Component*>(GetObject().GetBelow<IWayfenUnit>());
}

IWayfenUnit* WayfenAgent::Unit() const
{
    return dynamic_cast<IWayfenUnit*>(m_pUnit.Get());
}

bool WayfenAgent::SetDestination(sAgentData data)
{
    engine::Path path = m_pAgent ? m_pAgent->FindWay(data.v2TargetPos) : engine::Path();
    return SetDestination(std::move(data), std::move(path));
}

bool WayfenAgent::SetDestination(sAgentData data, engine::Path path)
{
    if (!m_pAgent)
        return false;
    // No time at all is as good as a single frame.
    if (data.bMoveByTime)
        moveSpeed = path.Length() / std::max(data.fMoveTime, engine::time::STEP);
    m_pAgent->SetEnabled(true);
    m_pAgent->SetSpeed(moveSpeed);
    m_pAgent->Walk(std::move(path), data.fStoppingDist, {*this, [this](bool bArrived) { End(bArrived); }});
    // Must be copied before data is moved away on the next line.
    reachedCallback = data.onFinfishCallback;
    m_pCurData = std::move(data);
    return true;
}

void WayfenAgent::SetAgentAvoidancePriority(eAgentAvoidPriority ePriority)
{
    if (m_pAgent)
        m_pAgent->SetPriority(int(ePriority));
}

void WayfenAgent::OnFrame()
{
    if (!m_pCurData || !m_pAgent)
        return;
    SysMovingData();
    const glm::vec2 v2Velocity = m_pAgent->Velocity();
    if (m_pCurData->bBlockRotation || v2Velocity == glm::vec2(0))
        return;
    // The angle is a turn from the present facing, as SetDirection adds it to the rotation. For 90
    // the unit turns by 90, or by -90 when it walks backward.
    const float fAngle = CVectorUtil::Angle_360(GetObject().WorldMatrix().x, v2Velocity);
    SetDirection(m_pCurData->bRotateBackward ? fAngle - 180 : fAngle);
}

void WayfenAgent::SysMovingData()
{
    if (IWayfenUnit* pUnit = Unit()) {
        const bool bWalk = m_pCurData->eType == sAgentData::eMoveType::Walk;
        // Read again each frame, so a change of the unit's speed counts during the move. A timed
        // move keeps the speed from SetDestination.
        if (!m_pCurData->bMoveByTime)
            moveSpeed = bWalk ? pUnit->GetWalkSpeed() : pUnit->GetRunSpeed();
        const float fRate = moveSpeed / CUnitUtil::TranslateToPixel(1);
        if (bWalk)
            pUnit->PlayWalk(fRate);
        else
            pUnit->PlayRun(fRate);
    }
    m_pAgent->SetSpeed(moveSpeed);
}

void WayfenAgent::Stop()
{
    if (m_pAgent)
        m_pAgent->Stop();
    m_pCurData.reset();
    PlayIdle();
}

void WayfenAgent::PlayIdle()
{
    if (IWayfenUnit* pUnit = Unit())
        pUnit->PlayIdle();
}

void WayfenAgent::SetPostion(glm::vec2 v2Pos)
{
    GetObject().SetPosition(v2Pos);
}

void WayfenAgent::SetDirection(float fAngle)
{
    GetObject().SetRotation(GetObject().Rotation() + fAngle);
}

// Who hears of it may begin the next move, or destroy the unit.
void WayfenAgent::End(bool bArrived)
{
    Stop();
    // The callback is taken out before it is called, so it runs once, and one set by a new
    // SetDestination inside it isn't lost.
    std::exchange(reachedCallback, {})(bArrived);
}

void Register(engine::ClassOf<WayfenAgent>&) {}
static const engine::Registered<WayfenAgent> s_registered;
