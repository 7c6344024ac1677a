#pragma once

#include "data/fields/base.h"

// Loaded from the account's record, never written by a world's save.
enum eEntityPlayerField : int32_t {
    PlayerField_Begin = EntityBaseField_End,
    PlayerField_SaveBegin = PlayerField_Begin,
    PlayerField_Diamond,
    PlayerField_Upper_HP = PlayerField_Diamond + 2, // the slot between them is reserved
    PlayerField_Upper_Hungry,
    PlayerField_Upper_PackSize,
    PlayerField_SaveEnd,
    PlayerField_End,
};
