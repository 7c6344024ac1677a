#pragma once

#include "engine/object/class.h"
#include "engine/object/component.h"

// A part of the game screen that grows faint while somebody or something stands behind it whom the player has to see.
class CUIGivesWay : public engine::Component {
public:
    void OnCreated() override;
    void OnFrame() override;
    // There is something new in it: so long it can be read, whoever stands behind it.
    void StayFor(float fSeconds) { m_fStays = fSeconds; }

private:
    void Look() { m_bHides = HidesSomebody(); }
    bool HidesSomebody() const;

    friend void Register(engine::ClassOf<CUIGivesWay>& c);

    bool m_bOnlyToFoes = false; // what goes by itself needn't make way for things
    bool m_bHides = false;
    float m_fStays = 0;
};
