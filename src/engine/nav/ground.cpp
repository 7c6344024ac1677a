#include "engine/nav/ground.h"

#include "engine/object/register.h"

namespace engine {

void Gate::Switch(bool isOpen)
{
    if (m_mesh)
        m_mesh->SetGate(m_number, isOpen);
}

NavMesh* Paths::Here()
{
    NavMesh* here = nullptr;
    for (Paths& paths : Running())
        here = paths.m_mesh.Get(); // the newest, while another place is on its way out
    return here;
}

// The gates are counted as they were when the mesh was made: as the template lists them.
void Paths::OnCreated()
{
    int number = 0;
    for (Gate* gate : GetObject().GetAllBelow<Gate>()) {
        gate->m_mesh = m_mesh;
        gate->m_number = ++number;
        gate->Switch(!gate->IsRunning());
    }
}

void Register(ClassOf<Ground>& c)
{
    c.Field("points", &Ground::m_points);
}
void Register(ClassOf<Paths>& c)
{
    c.Field("mesh", &Paths::m_mesh);
}
static const Registered<Ground> s_ground;
static const Registered<Gate> s_gate;
static const Registered<Paths> s_paths;

} // namespace engine
