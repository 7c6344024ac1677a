#pragma once

#include "core/event/listen.h"
#include "data/buff_config.h"
#include "entity/entity_unit.h"

// One thing that a buff does to its owner: when it begins, again and again while it lasts, and when it ends.
class CEffect : public engine::Tracked {
public:
    // What it changes.
    enum class OpType : int32_t {
        HP_Cur = 1,
        Hungry_Cur = 2,
        MoveSpeed_Slow = 3,
        MoveSpeed_Fast = 4,
        ViewRange = 5,
        Energy_Add = 6,
        Energy_Max = 7,
        AttackAngle_Start = 8,
        AttackAngle_End = 9,
        AttackPower_Min = 10,
        AttackPower_Max = 11,
        AttackChargeTime = 12,
    };

    // None when the table has no such row, or the row names nothing that can be changed.
    static std::unique_ptr<CEffect> create(int32_t nID, CEntityUnit& own);

    CEffect(const sEffectConfig& config, CEntityUnit& own);
    void Active();
    void ShutDown();
    const sEffectConfig& GetConfig() const { return m_config; }

private:
    enum class ePhase { Active, Cycle, ShutDown };
    struct sChange {
        CPropValue::eValueType eType = CPropValue::Original;
        int32_t nValue = 0;
    };

    static sChange ReadChange(const std::string& szPrarm, int32_t nID);
    void OnClockGap(int32_t nGapNum);
    void OnSecond() { OnClockGap(1); }
    void Apply(ePhase ePhase, int32_t nTimes = 1);
    void ChangeHP(ePhase ePhase, int32_t nValue, int32_t nTimes);
    void ChangeHungry(int32_t nValue);

    const sEffectConfig& m_config;
    CEntityUnit& m_own;
    const std::array<sChange, 3> m_arrayChange; // by phase
    int32_t m_nCycle = 0;                       // counted towards the next repetition
    engine::Token m_counting;
};
