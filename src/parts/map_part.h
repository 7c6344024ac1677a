#pragma once

#include "entity/director.h"

// Which areas of the valley one can go to from another.
class CMapPart : public CPart<CDirector, DirectorPart_MapPart> {
public:
    // From the first to the second; each way is written by itself.
    bool IsAreaConnect(int32_t nID_1, int32_t nID_2) const;
    bool GetCanThrough(int32_t nID_1, int32_t nID_2) const;
};
