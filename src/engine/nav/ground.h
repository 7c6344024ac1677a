#pragma once

#include "engine/nav/nav_mesh.h"
#include "engine/object/running.h"

namespace engine {

// Where one can walk: the outline of a place's floor, with corners in the units of its object. Packing cuts out the
// colliders that stand on it in the template, and what is left is the place's net of paths.
class Ground : public Component {
public:
    const Points& Outline() const { return m_points; }

private:
    friend void Register(ClassOf<Ground>&);

    Points m_points;
};

// Stands beside colliders that come and go, as doors and fallen trees do. While its object is active, no path leads through
// them; when it is switched off, they do.
class Gate : public Component {
public:
    void OnEnabled() override { Switch(false); }
    void OnDisabled() override { Switch(true); }

private:
    friend class Paths;
    friend void Register(ClassOf<Gate>&) {}

    void Switch(bool isOpen);

    Ref<NavMesh> m_mesh;
    int m_number = 0;
};

// The paths of a place. Packing puts it on the first object of each template that has a Ground.
class Paths : public Listed<Paths> {
public:
    // Those of the place that one is in, if it has any.
    static NavMesh* Here();

    void OnCreated() override;

private:
    friend void Register(ClassOf<Paths>&);

    Ref<NavMesh> m_mesh;
};

} // namespace engine
