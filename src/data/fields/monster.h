#pragma once

#include "data/fields/unit.h"

enum eEntityMonsterField : int32_t {
    MonsterField_Begin = UnitField_End,
    MonsterField_SaveBegin = MonsterField_Begin,
    MonsterField_HP_Percent,
    MonsterField_AliveState,
    MonsterField_SaveEnd,
    MonsterField_AttackPower_1 = MonsterField_SaveEnd,
    MonsterField_AttackPower_2,
    MonsterField_AttackPower_3,
    MonsterField_End,
};
