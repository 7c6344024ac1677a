#pragma once

#include <glm/vec2.hpp>

namespace engine {
class Object;
}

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
