#pragma once

#include "data/fields/base.h"

enum eEntityEventAreaField : int32_t {
    EventAreaField_Begin = EntityBaseField_End,
    EventAreaField_SaveBegin = EventAreaField_Begin,
    EventAreaField_State,
    EventAreaField_SaveEnd,
    EventAreaField_End,
};
