#pragma once

#include "engine/object/matrix.h"
#include "engine/object/tracked.h"
#include "engine/physics/ray.h"

#include <box2d/b2_world.h>

#include <vector>

namespace engine {

class Body;
class Collider;

// The bodies and colliders as the physics library keeps them, and who touches whom. The library's own bodies are called
// holders here: each Body has one, and so has each collider that hangs on none.
class Space : public Tracked {
public:
    static Space& Get();

    std::vector<RayHit> Cast(glm::vec2 from, glm::vec2 direction, float length);

    // Someone came whom the next ray must find.
    void Expect() { m_hasNew = true; }
    void Drop(Collider& collider);
    void Drop(Body& body);
    // It is destroyed, and those that it touched have to hear of it as long as it can be shown to them.
    void Forget(Collider& collider);

private:
    // Two colliders that touch, the older one first.
    struct Touch {
        Collider* sides[2];
        bool told[2] = {false, false}; // whether the components beside each had their enter
        bool isOver = false;
        uint64_t number = 0; // they are told in this order

        bool IsHeardBy(int side) const;
    };
    class Filter : public b2ContactFilter {
        bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
    };

    Space();
    void Step();
    void Follow();
    void Follow(Body& body);
    void Follow(Collider& collider);
    void Hang(Collider& collider, Body* body);
    void Shape(Collider& collider, const Matrix& place);
    void Turn();
    void Move();
    void LetHear(Collider& collider);
    void DropGone();
    void FindTouches();
    void TellTouches();
    void End(Touch& touch);

    Filter m_filter;
    b2World m_world{{0, 0}};
    std::vector<Touch> m_touches;
    std::vector<Touch> m_found;
    bool m_hasNew = false;
    int m_hearers = 0;
    int m_hung = 0; // colliders with a holder
};

} // namespace engine
