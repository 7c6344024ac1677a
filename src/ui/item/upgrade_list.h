#pragma once

#include "data/config_base.h"
#include "engine/object/object.h"

#include <string>
#include <vector>

// The parts of a piece of furniture, a line each. No window has it yet: the work table shows its parts in a grid.
class CUIUpgradeGroup : public engine::Component {
public:
    struct sUIUpgradeNode {
        const sConfigBase* pConfig = nullptr; // none: the line stays as it was
        std::string szIconSlot;               // while it isn't fitted
        bool bIsEquip = false;
        bool bShowBlockBG = false;
    };

    void SetDetailCallback(engine::Callback<void(int32_t nModelID)> onClick) { m_callback = std::move(onClick); }
    void Refresh(const std::vector<sUIUpgradeNode>& listNode);

private:
    engine::Ref<engine::Object> m_pGrid;
    engine::Callback<void(int32_t)> m_callback;

    friend void Register(engine::ClassOf<CUIUpgradeGroup>&);
};

// One of them.
class CUIUpgradeItem : public engine::Component {
public:
    void SetDetailCallback(engine::Callback<void(int32_t)> onClick) { m_callback = std::move(onClick); }
    void Refresh(const CUIUpgradeGroup::sUIUpgradeNode& node);
    void OnClickIntro() { m_callback(m_nModelID); }

private:
    int32_t m_nModelID = 0;
    engine::Callback<void(int32_t)> m_callback;
};
