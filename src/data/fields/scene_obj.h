#pragma once

#include "data/fields/base.h"

// Numbers its slots from the base level's end again: slot 6 is also WorldField_DeadTime, and saved under both names.
enum eEntitySceneObjField : int32_t {
    SceneObjField_Begin = EntityBaseField_End,
    SceneObjField_SaveBegin = SceneObjField_Begin,
    SceneObjField_ContainerSize,
    SceneObjField_StateID,
    SceneObjField_ActivityID,
    SceneObjField_SaveEnd,
    SceneObjField_End,
};
