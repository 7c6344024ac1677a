#pragma once

#include "data/entity_fields.h"

enum eEntityBaseField : int32_t {
    EntityBaseField_Begin = 0,
    EntityBaseField_SaveBegin = 0,
    EntityBaseField_ConfigID,
    EntityBaseField_DBID, // the entity's row in the save database
    EntityBaseField_FirstLogin,
    EntityBaseField_SaveEnd,
    EntityBaseField_End,
};

enum eEntityWorldField : int32_t {
    WorldField_Begin = EntityBaseField_End,
    WorldField_SaveBegin = WorldField_Begin,
    WorldField_DeadTime, // the game minute at which the unit died
    WorldField_SaveEnd,
    WorldField_End,
};
