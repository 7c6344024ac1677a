#pragma once

#include "engine/asset/bake_pictures.h"
#include "engine/object/markup.h"

#include <optional>

namespace engine {

// Makes the picture of the light in a place when content is packed; see PlaceLight. `place` is its expanded template.
// Answers a PNG in the cache, or nothing for a template without a light, or with faults.
std::optional<std::filesystem::path> BakeLight(const Element& place, const BakedPictures& pictures,
                                               const std::filesystem::path& cache);

} // namespace engine
