#pragma once

#include "data/fields/unit.h"

enum eEntityCharacterField : int32_t {
    CharacterField_Begin = UnitField_End,
    CharacterField_SaveBegin = CharacterField_Begin,
    CharacterField_Hungry_Cur,
    CharacterField_Energy_Cur,
    CharacterField_IsMain,
    CharacterField_Hungry_MaxUpper,
    CharacterField_Energy_MaxUpper,
    CharacterField_SaveEnd,
    CharacterField_Hungry_Max = CharacterField_SaveEnd,
    CharacterField_Hungry_Reduce,
    CharacterField_Energy_Max,
    CharacterField_Energy_ReduceByAttack,
    CharacterField_Energy_ReduceByRunFast,
    CharacterField_Energy_Add,
    CharacterField_Energy_Gap,
    CharacterField_ViewRange,
    CharacterField_RunFastAddSpeed,
    CharacterField_Fight_AttackPower_Min,
    CharacterField_Fight_AttackPower_Max,
    CharacterField_Fight_Sunder_Armor,
    CharacterField_Fight_AttackRange,
    CharacterField_Fight_AttackAngle_Start,
    CharacterField_Fight_AttackAngle_End,
    CharacterField_Fight_AttackChargeTime,
    CharacterField_Fight_AttackDoTime,
    CharacterField_Fight_AttackAccuracy,
    CharacterField_End,
};
