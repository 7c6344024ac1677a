#pragma once

#include "ai/monster_root.h"

// The young of a nest.
class CBrood {
public:
    // Those who live.
    int32_t Count();
    // One more, of the nest's group. Nothing for a row or a template that isn't there.
    void Add(int32_t nConfigID, std::string_view szTemplate, const CMonsterRoot& nest);

private:
    std::vector<engine::Ref<CMonster>> m_listMonster;
};
