#pragma once

#include "engine/object/running.h"

// While one of these is on the screen, the controls of the game aren't: people talk, or the player has died.
class CMakesRoom : public engine::Listed<CMakesRoom> {
public:
    static void ShowControls(bool bShow);

    void OnEnabled() override { ShowControls(false); }
    void OnDisabled() override;
};
