#pragma once

#include "engine/object/markup.h"

#include <filesystem>

namespace engine {

// Works out where one can walk in a template, if there is a Ground in it: on that, but not through the colliders that stand
// there without a Body. What has a Gate beside it is left to that. `place` is the expanded template; it gets the component
// that needs the mesh, which is called like the template. Answers the mesh, or nothing.
std::string BakeNavMesh(Element& place, const std::filesystem::path& cache, Faults& faults);

} // namespace engine
