#pragma once

#include "combat/fight_data.h"
#include "entity/entity_unit.h"

#include <variant>

// Shapes on the ground. Of a strip one tells the middles of its far end and of a long side; a sector has its arc where it looks at.
struct sFightUnitShape_Circle {
    glm::vec2 v2CircleCenter;
    float fR;
};
struct sFightUnitShape_Rectangle {
    glm::vec2 v2RectangleCenter;
    glm::vec2 v2RectangleTopCenter;
    glm::vec2 v2RectangleRightCenter;
};
struct sFightUnitShape_Sector {
    glm::vec2 v2SectorCenter;
    glm::vec2 v2SectorLookAt;
    float fAngle;
};
using FightUnitShape = std::variant<sFightUnitShape_Circle, sFightUnitShape_Rectangle, sFightUnitShape_Sector>;

// One blow that may reach many: those whom the attacker's side hates, whom the blow can see from where it comes, and whom its
// shape touches.
//
//   CFightUnit{Position(), fightData, sFightUnitShape_Circle{Position(), 2}}.ExAttack();
class CFightUnit {
public:
    using Targets = std::vector<engine::Ref<CEntityUnit>>;

    CFightUnit(glm::vec2 v2SpawnPos, sFightData fightData, FightUnitShape shape)
        : m_v2SpawnPos(v2SpawnPos), m_fightData(std::move(fightData)), m_shape(shape)
    {}

    const sFightData& GetFightData() const { return m_fightData; }
    void SetBuffs(std::vector<int32_t> listBuff) { m_fightData.listBuff = std::move(listBuff); }

    Targets SearchTargetInArea() const;
    // Whom it finds now, or these, whatever stands between.
    void ExAttack() const { ExAttack(SearchTargetInArea()); }
    void ExAttack(const Targets& listTarget) const;
    // Nothing but the buffs of the blow.
    void ExAddBuff() const;

private:
    bool Touches(glm::vec2 v2Center, float fR) const;

    glm::vec2 m_v2SpawnPos;
    sFightData m_fightData;
    FightUnitShape m_shape;
};

// Who lives in the place that the player is in, and belongs to a side that this one hates.
CFightUnit::Targets FindRivals(const CEntityUnit& unit);
