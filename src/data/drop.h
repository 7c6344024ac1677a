#pragma once

#include <cstdint>

// What a roll gave.
struct sDropRandomConfig {
    int32_t nMaterielID = 0;
    int32_t nNum = 0;
    int32_t nEndurancePercent = 100;
};
using sDropTypeConfig = sDropRandomConfig;

// Remembers which rows a world has given. The director does.
struct IDropTypeRecord {
    virtual ~IDropTypeRecord() = default;
    virtual bool CanUseDropTypeID(int32_t nID) const = 0;
    virtual void RecordDropTypeID(int32_t nID) = 0;
};
