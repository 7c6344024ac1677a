#include "ai/monster_root.h"
#include "engine/object/register.h"
#include "engine/physics/collider.h"

// The ground of those who live here. One side hunts nobody on it: they turn back at the door, since nobody has asked them in.
//
//   <CDoorstep camp="2"/><Polygon points="…" trigger="yes"/>
class CDoorstep : public engine::Component {
public:
    void OnTriggerStay(engine::Collider& other) override
    {
        auto* pRoot = other.GetObject().Get<CMonsterRoot>();
        const CMonster* pMonster = pRoot && pRoot->IsActive() ? pRoot->GetMonster() : nullptr;
        if (pMonster && pMonster->GetCamp() == m_nCamp && pRoot->GetFightPart()->HasTarget() && !pMonster->IsDead())
            pRoot->GiveUp();
    }

private:
    int32_t m_nCamp = 0;

    friend void Register(engine::ClassOf<CDoorstep>& c) { c.Field("camp", &CDoorstep::m_nCamp); }
};
static const engine::Registered<CDoorstep> s_registered;
