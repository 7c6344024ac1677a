#pragma once

#include "combat/fly_obj.h"
#include "engine/object/register.h"
#include "entity/monster.h"

// A trap in the air. Its template holds a creature ready, and where it lands, that gets up.
class CFlyObj_TrapCarrier : public CFlyObj {
public:
    using Data = sFlyObjData;

    void OnFrame() override;
    void OnDestroyed() override;

protected:
    friend void Register(engine::ClassOf<CFlyObj_TrapCarrier>&);

    virtual int32_t GetMonsterConfigID() const = 0;

private:
    friend class CFlyObj;

    void OnAchieveEndPos() override;

    Data m_data;
    engine::Ref<engine::Object> m_pFlying;
    engine::Ref<engine::Object> m_pLanded;
    engine::Ref<CMonster> m_pMonster;
};
