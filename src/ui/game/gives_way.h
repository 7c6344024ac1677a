#pragma once

#include "engine/object/component.h"

// A part of the game screen that grows faint while an enemy stands behind it, or somebody who has something to tell. A mouse then
// reaches them through it, unless it has a button. One with things="yes" also lets see what can be used there, for the player
// decides by that where to go; then it can still be read, and takes its clicks.
class CUIGivesWay : public engine::Component {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    friend void Register(engine::ClassOf<CUIGivesWay>& c);

    void Look();
    bool HidesSomebody() const;
    bool HidesThing() const;

    bool m_bForThings = false;
    float m_fLeft = 0.7f;  // of it, over a thing: it can still be read
    bool m_bHides = false; // somebody
    bool m_bHidesThing = false;
    bool m_bTakesHits = true; // while it hides nobody
};
