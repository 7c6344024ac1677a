#pragma once

#include "engine/object/object.h"

class CGameObjUtil {
public:
    // The first object of that name, the root included, each child's tree before the next child's. None without a root.
    static engine::Object* SeekNodeFromRootNode(engine::Object* pRoot, std::string_view szName)
    {
        return pRoot ? pRoot->Find(szName) : nullptr;
    }
};
