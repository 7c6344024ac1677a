#pragma once

#include "engine/draw/color.h"
#include "engine/object/object.h"

#include <string>
#include <vector>

struct sEventConfig;

// Two lists that no window fills yet. Lines, each in its colour:
class CUIConsoleGroup : public engine::Component {
public:
    struct sConsoleNode {
        std::string szText;
        engine::Color pColor;
    };
    void Refresh(const std::vector<sConsoleNode>& listNode);

private:
    engine::Ref<engine::Object> m_pGrid;

    friend void Register(engine::ClassOf<CUIConsoleGroup>&);
};

// and things worth remembering, each with its picture; a click tells which one it is.
class CUIEventGroup : public engine::Component {
public:
    struct sUIEventNode {
        const sEventConfig* pConfig = nullptr; // none: the line stays as it was
        engine::Callback<void(int32_t nEventID)> onClickCallback;
    };
    void Refresh(const std::vector<sUIEventNode>& listNode);

private:
    engine::Ref<engine::Object> m_pGrid;

    friend void Register(engine::ClassOf<CUIEventGroup>&);
};
