#include "combat/fight_part.h"
#include "core/space/wayfen.h"
#include "data/attack_area_config.h"
#include "data/table.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "entity/game_world.h"
#include "entity/played.h"

// Ground that hurts whoever of the team stands on it, again and again: gas, fire, nettles. Its shape is the trigger beside it, and
// its row says how much. It rests while the fight does.
//
//   <CAttackArea id="2"/><Polygon points="…" trigger="yes"/>
class CAttackArea : public engine::Component {
public:
    void OnStart() override
    {
        if (!CGameWorld::Active())
            return; // a place that is only looked at
        m_pConfig = Table<CAttackAreaConfigLoader>().GetConfig(m_nID);
        if (!m_pConfig)
            return GetObject().Destroy();
        On<eMSG::Game_Fight_Pause>(*this, &CAttackArea::ShutDown);
        On<eMSG::Game_Fight_Resume>(*this, &CAttackArea::Active);
        Active();
    }
    void OnFrame() override
    {
        if (!m_bActiveFlag)
            return;
        m_fTimeCount += engine::time::Delta();
        if (m_fTimeCount < m_pConfig->fAttackGap)
            return;
        m_fTimeCount = 0;
        if (m_bIsInside)
            ExAttack();
    }
    void OnTriggerEnter(engine::Collider& other) override
    {
        m_bIsInside = m_bIsInside || Wayfen2D::current().IsPlayerCollider(other);
    }
    void OnTriggerExit(engine::Collider& other) override
    {
        m_bIsInside = m_bIsInside && !Wayfen2D::current().IsPlayerCollider(other);
    }

    void Active() { m_bActiveFlag = true; }
    void ShutDown() { m_bActiveFlag = false; }

private:
    // Whoever is played now; the player may have changed places with somebody since coming here.
    void ExAttack() const
    {
        auto* pFight = Played::CharacterPart<CFightPart>();
        if (!pFight || pFight->IsDead())
            return;
        const glm::vec2 v2Way = Played::Character()->GetPlayerPos() - GetObject().Position();
        pFight->Hit({.nAttackValue = engine::Random(m_pConfig->nAttackPower_Min, m_pConfig->nAttackPower_Max + 1),
                     .nAttackValueType = m_pConfig->nAttackType,
                     .v2AttackDir = engine::Normalized(v2Way),
                     .listBuff = RollBuffs(m_pConfig->dicAttackBuff),
                     .eStrength = m_pConfig->eStrength});
    }

    int32_t m_nID = 0;
    const sAttackAreaConfig* m_pConfig = nullptr;
    bool m_bActiveFlag = false;
    bool m_bIsInside = false;
    float m_fTimeCount = 0;

    friend void Register(engine::ClassOf<CAttackArea>& c) { c.Field("id", &CAttackArea::m_nID); }
};
static const engine::Registered<CAttackArea> s_registered;
