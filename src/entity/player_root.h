#pragma once

#include "engine/object/component.h"

#include <glm/vec2.hpp>

// The component that carries the player's figure through the places; src/character has it.
struct IPlayerRoot {
    // Without force it goes as far as walls let it.
    virtual void SetPosition(glm::vec2 v2Pos, bool bForce) = 0;
    virtual glm::vec2 GetPosition() const = 0;
    virtual void SetDirection(float fAngle) = 0;
    virtual float GetDirection() const = 0;
    // Where the figure of the current character hangs.
    virtual engine::Object* GetView() const = 0;

protected:
    ~IPlayerRoot() = default;
};

// Where the player may appear in a place whose data don't say it.
struct CPlayerSpawnPoint : engine::Component {
    int32_t nID = 0;
};
