#pragma once

#include "character/character_states.h"

// Where the controls of the screen reach the character in the player's hands: it knows which of them are held, and from
// that and from what is in the hand it tells which state comes next. That state gets to see the input.
class CInputPart : public CPart<CCharacter, CharacterPart_Input>, public IOnScreenPart {
public:
    void SetInput(const sInputData& data);

    // Nobody holds anything for a character that was put down.
    void OnActiveAsCurrentCharacter() override { m_arrayHeld = {}; }
    void OnShutdownAsCurrentCharacter() override { m_arrayHeld = {}; }

private:
    bool IsHeld(sInputData::eInputJoystick eJoystick) const { return m_arrayHeld[size_t(eJoystick)]; }

    std::array<bool, 3> m_arrayHeld{}; // by control
};
