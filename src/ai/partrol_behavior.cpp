#include "ai/partrol_behavior.h"

#include "ai/monster_root.h"
#include "ai/partrol_state.h"
#include "core/game_config.h"
#include "engine/app/random.h"

#include <glm/geometric.hpp>

std::unique_ptr<CPartrolBehavior> CPartrolBehavior::Make(CMonsterState_Partrol& master)
{
    switch (master.Partrol().eType) {
    case ePartrolType::Waypoint: return std::make_unique<CPartrolBehavior_WayPoint>(master);
    case ePartrolType::Area: return std::make_unique<CPartrolBehavior_Area>(master);
    default: return std::make_unique<CPartrolBehavior_Point>(master);
    }
}

void CPartrolBehavior::Pause()
{
    m_pause = After(m_master.Partrol().fPauseTime, *this, &CPartrolBehavior::StartPartrol);
}

// --- A post

CPartrolBehavior_Point::CPartrolBehavior_Point(CMonsterState_Partrol& master)
    : CPartrolBehavior(master), m_v2TargetPos(master.Root().Position()), m_fAngle(master.Root().Rotation())
{}

void CPartrolBehavior_Point::StartPartrol()
{
    constexpr float NEAR = 0.2f;
    if (glm::distance(m_master.Root().Position(), m_v2TargetPos) > NEAR)
        m_master.WalkTo(m_v2TargetPos);
}

void CPartrolBehavior_Point::OnArriveCallback()
{
    m_master.Root().SetRotation(m_fAngle);
}

// --- Points

void CPartrolBehavior_WayPoint::OnActive()
{
    if (!m_master.Partrol().listPoint.empty())
        Pause();
}

void CPartrolBehavior_WayPoint::StartPartrol()
{
    const sPartrolData& partrol = m_master.Partrol();
    const auto nCount = int32_t(partrol.listPoint.size());
    if (partrol.bRandom && nCount > 1) // any but the one that is next
        waypointIndex = (waypointIndex + size_t(engine::Random(1, nCount))) % size_t(nCount);
    m_master.WalkTo(partrol.listPoint[waypointIndex].v2Pos);
}

void CPartrolBehavior_WayPoint::OnArriveCallback()
{
    const sPartrolData& partrol = m_master.Partrol();
    if (partrol.bLookAt)
        m_master.Root().SetRotation(partrol.listPoint[waypointIndex].fAngle);
    if (partrol.listPoint.size() < 2)
        return;
    if (m_master.AutoGoToNextPoint())
        Pause();
    waypointIndex = (waypointIndex + 1) % partrol.listPoint.size();
}

// --- A circle

void CPartrolBehavior_Area::StartPartrol()
{
    m_master.StartRoutine(ChooseWay());
}

// Outside it goes straight back. Inside it tries some ways, all of one length; one that a wall blocks costs it a frame, so
// that many wanderers don't cast their rays in one.
engine::Routine CPartrolBehavior_Area::ChooseWay()
{
    const sPartrolData& partrol = m_master.Partrol();
    const glm::vec2 v2From = m_master.Root().Position();
    const glm::vec2 v2ToCenter = partrol.v2AreaCenter - v2From;
    const float fRadius = ToWorld(partrol.nAreaRadius);
    const float fStep = ToWorld(DGameConfig::nMonsterPartrolStepDist);
    if (glm::length(v2ToCenter) > fRadius) {
        m_master.WalkTo(v2From + glm::normalize(v2ToCenter) * fStep);
        co_return;
    }
    const int32_t nCount = partrol.nAreaDirCount > 0 ? partrol.nAreaDirCount : 4;
    const int32_t nFirst = engine::Random(0, 360);
    for (int32_t i = 0; i < nCount; ++i) {
        const auto fAngle = float(nFirst + i * (360 / nCount));
        const glm::vec2 v2To = v2From + CVectorUtil::RotationMatrix(glm::vec2(std::min(fStep, fRadius), 0), fAngle);
        if (glm::distance(v2To, partrol.v2AreaCenter) > fRadius)
            continue;
        if (Wayfen2D::current().CheckLOS(v2From, v2To)) {
            m_master.WalkTo(v2To);
            co_return;
        }
        co_await engine::NextFrame();
    }
    Pause();
}
