#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

#include <optional>

class b2Body;

namespace engine {

// Lets its object, with the solid colliders on it and below it, move among walls and other bodies. It stands still unless
// it is asked to move, or pushed. Whoever writes the object's place instead makes it jump there, through everything.
class Body : public Listed<Body> {
public:
    // Both are done by the next step of physics. What is solid stops a move, or turns it aside. The last wish counts, and
    // none if the object was put or turned elsewhere after it.
    void MoveTo(glm::vec2 point);
    void TurnTo(float degrees);
    glm::vec2 Position() const;

    // Who is heavier pushes harder.
    float Mass() const { return m_mass; }
    void SetMass(float mass);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Space;
    friend void Register(ClassOf<Body>&);

    template <class Value>
    struct Wish {
        Value from;
        Value to;
    };

    float m_mass = 1;
    std::optional<Wish<glm::vec2>> m_move;
    std::optional<Wish<float>> m_turn;
    b2Body* m_holder = nullptr;
    Matrix m_seen; // where its object was when it was last looked at
};

} // namespace engine
