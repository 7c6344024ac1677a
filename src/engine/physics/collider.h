#pragma once

#include "engine/draw/outline.h"
#include "engine/object/matrix.h"
#include "engine/object/running.h"

#include <memory>
#include <vector>

class b2Body;
class b2Fixture;
class b2Shape;

namespace engine {

class Body;

// A shape that others run into, or, as a trigger, one that only feels what is there. It hangs on the nearest Body on its
// object or above it, and moves with that. Without one it stands still, as a wall does, until its object is moved.
//
//   <Circle radius="0.3"/> <Box size="2 0.4"/> <Polygon points="0 0, 4 0, 2 1, 4 3, 0 3" trigger="yes"/>
//   <Polygon points="0 0, 6 0, 9 3" width="0.5" round="yes"/>       a wall along the points; see ShapeRenderer
//
// When two touch and one of them is a trigger, the components beside both hear of it after the step of physics: of each
// touch OnTriggerEnter once, OnTriggerStay at every step from then on, and OnTriggerExit once, also when one of the two is
// switched off or destroyed. Of another collider on the same object they hear nothing.
class Collider : public Listed<Collider> {
public:
    bool IsTrigger() const { return m_trigger; }
    // Its corners, in the units of its object; a circle has sixteen.
    virtual Points Outline() const = 0;
    // The same area as shapes without dents.
    virtual std::vector<Points> Parts() const { return {Outline()}; }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

protected:
    friend class Space;
    friend void Register(ClassOf<Collider>&);

    // What the physics library gets of it.
    virtual std::vector<std::unique_ptr<b2Shape>> MakeShapes(const Matrix& place) const;

    bool m_trigger = false;

private:
    b2Body* m_holder = nullptr; // none until the next step, or the next ray
    Body* m_body = nullptr;     // whose holder that is; without one it has its own
    std::vector<b2Fixture*> m_pieces;
    Matrix m_seen;          // where its object was when it was last looked at
    Matrix m_place;         // in its holder
    bool m_isHeard = false; // by a component beside it
    const uint32_t m_number = ++s_made;

    static inline uint32_t s_made = 0;
};

// Names of components are those of their classes, and elsewhere a box is a plain rectangle.
namespace shape {

class Circle : public Collider {
public:
    // In the units of its object.
    float Radius() const { return m_radius; }
    Points Outline() const override;

private:
    friend void Register(ClassOf<Circle>&);
    std::vector<std::unique_ptr<b2Shape>> MakeShapes(const Matrix& place) const override;

    float m_radius = 0.5f;
};

class Box : public Collider {
public:
    Points Outline() const override;

private:
    friend void Register(ClassOf<Box>&);

    glm::vec2 m_size{1, 1};
};

// Any outline that doesn't cross itself, with dents too, or a way of some width.
class Polygon : public Collider {
public:
    Points Outline() const override;
    std::vector<Points> Parts() const override;

private:
    friend void Register(ClassOf<Polygon>&);

    Points m_points;
    float m_width = 0;    // of a way; 0: the points are the outline of an area
    bool m_round = false; // a soft curve instead of corners
};

} // namespace shape

} // namespace engine
