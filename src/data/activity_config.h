#pragma once

#include "data/config_loader.h"

struct sActivityConfig {
    int32_t nID = 0;
};

// Which activity runs at present: the last one of the table.
class CActivityConfigLoader : public CConfigTable<sActivityConfig, eGameConfigType::Activity> {
public:
    CActivityConfigLoader();

    // 0 when none does.
    int32_t GetActivityID() const { return m_listRow.empty() ? 0 : m_listRow.back().nID; }
    bool HaveActivity() const { return GetActivityID() != 0; }
};
