#pragma once

#include "engine/object/component.h"

// A part of the game screen that grows faint while an enemy stands behind it, or somebody who has something to tell. A mouse then
// reaches them through it.
class CUIGivesWay : public engine::Component {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    void Look();
    bool HidesSomebody() const;

    bool m_bHides = false;
    bool m_bTakesHits = true; // while it hides nobody
};
