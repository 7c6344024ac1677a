#pragma once

#include "engine/anim/animator.h"

#include <glm/vec2.hpp>

// The feet of somebody who aims one way and walks another. They go ahead, back or sidewards, whatever is nearest as the body
// sees it, and turn so that this is where the way leads. While they aren't shown, the body's animator moves them.
class CCharacterFootAnimation : public engine::Component {
public:
    void ShowFoot();
    void HideFoot();
    bool IsShown() const { return m_pAnimator && m_pAnimator->IsEnabled(); }

    // Without showing them, nothing happens.
    void Move(glm::vec2 v2InputDir, float fSpeed);
    void Stop();

    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Ref<engine::Animator> m_pAnimator;
    float m_fWanted = 0; // where they are to point, seen from the body
};
