#pragma once

#include "data/fields/base.h"

enum eEntityFurnitureField : int32_t {
    FurnitureField_Begin = WorldField_End,
    FurnitureField_SaveBegin = FurnitureField_Begin,
    FurnitureField_BelongScene,
    FurnitureField_SaveEnd,
    FurnitureField_TimeEffectPercent = FurnitureField_SaveEnd,
    FurnitureField_CanUseGrid,
    FurnitureField_End,
};
