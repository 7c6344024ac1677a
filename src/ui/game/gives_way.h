#pragma once

#include "engine/object/component.h"

// A part of the game screen that grows faint while an enemy stands behind it, or somebody who has something to tell. A mouse then
// reaches them through it. One with things="yes" does so for what the operate button means, too; it still takes its clicks.
class CUIGivesWay : public engine::Component {
public:
    static void SetMeant(const engine::Object* pThing) { s_pMeant = pThing; } // by the operate button; may be null

    void OnCreated() override;
    void OnFrame() override;

private:
    friend void Register(engine::ClassOf<CUIGivesWay>& c);

    void Look();
    bool HidesSomebody() const;
    bool HidesWhatIsMeant() const;

    static inline engine::Ref<const engine::Object> s_pMeant;
    bool m_bForThings = false;
    bool m_bHides = false; // somebody
    bool m_bHidesThing = false;
    bool m_bTakesHits = true; // while it hides nobody
};
