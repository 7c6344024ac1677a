#pragma once

#include "data/fields/base.h"

enum eEntitySceneField : int32_t {
    SceneField_Begin = EntityBaseField_End,
    SceneField_SaveBegin = SceneField_Begin,
    SceneField_IsReached,
    SceneField_RefreshSceneTime,
    SceneField_SaveEnd,
    SceneField_End,
};
