#pragma once

#include "engine/object/object.h"

// Draws somebody over so many others, or under them: the dead lie under the living.
void Raise(const engine::Object& figure, int nOthers);

// Stands beside a monster's root and moves nothing but its picture: whoever fights the player is drawn at arm's length, however
// near the rules let him come, so that one sees two bodies and not a heap; and whoever is struck stops before he flies.
class CFigurePlace : public engine::Component {
public:
    void OnStart() override;
    void OnLate() override;
    // It stays for so long where one sees it now.
    void Hold(float fSeconds);
    // From where the rules have it.
    glm::vec2 GetOffset() const { return m_v2Offset; }

    float fRadius = 0; // of what one can hit of him

private:
    void Look();
    glm::vec2 GetGoal() const;

    engine::Ref<engine::Object> m_pFigure;
    engine::Ref<engine::Object> m_pPlayer; // while he fights her
    bool m_bIsDead = false;
    glm::vec2 m_v2Offset{0, 0};
    glm::vec2 m_v2Held{0, 0}; // in the world
    float m_fHeld = 0;
};
