#pragma once

#include <glm/vec2.hpp>

#include <cstdint>

// What the player's hand does on one of the three controls. Sticks tell it, and the character's state acts on it.
struct sInputData {
    enum class eInputJoystick : int32_t { Move = 0, Attack = 1, FastRun = 2 };
    enum class eInputType : int32_t { PointerDown = 0, Press = 1, PointerUp = 2, Cancel = 3 };

    eInputJoystick eJoystick = eInputJoystick::Move;
    eInputType eInput = eInputType::PointerDown;
    glm::vec2 v2Dir{0, 0};        // how far a stick is drawn, in pixels
    glm::vec2 v2Normalized{0, 0}; // the same of the attack stick, in parts of its radius
    bool bIsLongPress = false;    // the attack stick is held, not just tapped
};
