#include "combat/figure_place.h"

#include "character/unit_root.h"
#include "combat/fight_part.h"
#include "engine/app/time.h"
#include "engine/draw/renderer.h"
#include "engine/object/register.h"
#include "entity/played.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

static const engine::Registered<CFigurePlace> s_registered("radius", &CFigurePlace::fRadius);

void CFigurePlace::OnStart()
{
    constexpr float LOOK_SECONDS = 0.2f;
    const auto* pFigure = GetObject().GetBelow<CAnimationEvent>();
    m_pFigure = pFigure ? &pFigure->GetObject() : nullptr;
    Every(LOOK_SECONDS, *this, &CFigurePlace::Look);
}

void Raise(const engine::Object& figure, int nOthers)
{
    constexpr int ORDERS = 3; // that somebody takes up
    for (engine::Renderer* pRenderer : figure.GetAllBelow<engine::Renderer>())
        pRenderer->SetOrder(pRenderer->Order() + nOthers * ORDERS);
}

void CFigurePlace::Look()
{
    const auto* pRoot = GetObject().Get<CUnitRoot>();
    const auto* pFight = pRoot && pRoot->GetEntity() ? pRoot->GetEntity()->GetPart<CFightPart>() : nullptr;
    const CCharacter* pPlayer = Played::Character();
    const bool bWasDead = std::exchange(m_bIsDead, pFight && pFight->IsDead());
    if (m_pFigure && bWasDead != m_bIsDead)
        Raise(*m_pFigure, m_bIsDead ? -1 : 1);
    m_pPlayer = pFight && pPlayer && !m_bIsDead && pFight->GetCurTarget() == pPlayer->GetUID() ? pPlayer->GetTransform()
                                                                                               : nullptr;
}

void CFigurePlace::Hold(float fSeconds)
{
    m_fHeld = fSeconds;
    m_v2Held = GetObject().Position() + m_v2Offset;
}

void CFigurePlace::OnLate()
{
    constexpr float SPEED = 5; // units a second: faster than anybody comes near, so that it is never late
    const glm::vec2 v2Goal = GetGoal();
    m_fHeld -= engine::time::Delta();
    if (!m_pFigure || (m_fHeld <= 0 && v2Goal == glm::vec2(0) && m_v2Offset == glm::vec2(0)))
        return;
    const float fShare = SPEED * engine::time::Delta() / std::max(glm::distance(m_v2Offset, v2Goal), 0.001f);
    m_v2Offset = m_fHeld > 0 ? m_v2Held - GetObject().Position() : glm::mix(m_v2Offset, v2Goal, std::min(fShare, 1.0f));
    m_pFigure->SetPosition(GetObject().Position() + m_v2Offset);
}

glm::vec2 CFigurePlace::GetGoal() const
{
    constexpr float ARM = 1.05f; // from the middle of the player to what one can hit of him; units
    if (m_bIsDead)
        return m_v2Offset; // he lies where he was seen
    const glm::vec2 v2Way = m_pPlayer ? GetObject().Position() - m_pPlayer->Position() : glm::vec2(0);
    const float fDistance = glm::length(v2Way);
    if (fDistance == 0 || fDistance > ARM + fRadius)
        return {0, 0};
    return v2Way / fDistance * (ARM + fRadius - fDistance);
}
