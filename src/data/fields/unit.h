#pragma once

#include "data/fields/base.h"

enum eEntityUnitField : int32_t {
    UnitField_Begin = WorldField_End,
    UnitField_SaveBegin = UnitField_Begin,
    UnitField_Hp_MaxUpper,
    UnitField_Hp_Cur,
    UnitField_Friendliness,
    UnitField_SaveEnd,
    UnitField_Hp_Max = UnitField_SaveEnd,
    UnitField_MoveSpeed_Slow,
    UnitField_MoveSpeed_Fast,
    UnitField_BelongGroup,
    UnitField_End,
};
