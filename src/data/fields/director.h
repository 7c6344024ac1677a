#pragma once

#include "data/fields/unit.h"

enum eEntityDirectorField : int32_t {
    DirectorField_Begin = UnitField_End,
    DirectorField_SaveBegin = DirectorField_Begin,
    DirectorField_GameTime,
    DirectorField_VehicleLevel,
    DirectorField_Upper_PackSize,
    DirectorField_UseDiamond,
    DirectorField_SaveCount,
    DirectorField_Diffculty,
    DirectorField_SaveEnd,
    DirectorField_GoOutSpeed = DirectorField_SaveEnd,
    DirectorField_PackSize,
    DirectorField_End,
};
