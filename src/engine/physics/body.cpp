/*
 * Keeps what is asked of a body until the next step of physics, and hands its mass to the library.
 * A wish also records where the object was, which Space compares before it acts.
 */
#include "engine/physics/body.h"

#include "engine/object/register.h"
#include "engine/physics/space.h"

#include <box2d/b2_body.h>

namespace engine {

void Body::MoveTo(glm::vec2 point)
{
    if (std::isfinite(point.x + point.y))
        m_move = {GetObject().Position(), point};
}

void Body::TurnTo(float degrees)
{
    if (std::isfinite(degrees))
        m_turn = {GetObject().Rotation(), degrees};
}

glm::vec2 Body::Position() const
{
    return GetObject().Position();
}

void Body::SetMass(float mass)
{
    m_mass = mass;
    // Before there is a holder the mass is only kept; Space sets it when shapes are hung on.
    if (!m_holder)
        return;
    b2MassData data;
    data.mass = mass;
    data.center = {0, 0};
    data.I = 0;
    m_holder->SetMassData(&data);
}

void Body::OnEnabled()
{
    Space::Get().Expect();
}

void Body::OnDisabled()
{
    Space::Get().Drop(*this);
}

void Register(ClassOf<Body>& c)
{
    c.Field("mass", &Body::m_mass);
}
static const Registered<Body> s_body;

} // namespace engine
