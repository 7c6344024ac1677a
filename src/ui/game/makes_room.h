#pragma once

#include "engine/object/running.h"

// While one of these is on the screen, the controls of the game aren't: people talk, or the player has died.
class CMakesRoom : public engine::Listed<CMakesRoom> {
public:
    static void ShowControls(bool bShow);
    // Who taps through a talk or a scene taps once too often, and doesn't mean the controls that come back just then.
    static bool WasWatching();
    static void NoteBack(); // they do

    void OnEnabled() override { ShowControls(false); }
    void OnDisabled() override;

private:
    static inline double s_fBack = -1; // when they came
};
