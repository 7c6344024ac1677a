#pragma once

#include "data/fields/base.h"

enum eEntityMaterielField : int32_t {
    MaterielField_Begin = EntityBaseField_End,
    MaterielField_SaveBegin = MaterielField_Begin,
    MaterielField_Num,
    MaterielField_StartCreateTime,
    MaterielField_Endurance,
    MaterielField_CheckEnduranceTime,
    MaterielField_ShowImportantTips,
    MaterielField_SaveEnd,
    MaterielField_End,
};
