#pragma once

#include "engine/object/object.h"

#include <string>

namespace engine {

// Everything there is, an object a line: name, place and size, components, and what their texts show.
std::string DumpWorld();

// The text that an object shows, itself or by the first one below that shows any.
std::string ShownText(const Object& object);

// The object at a path of names, each found below the one before. One that can be seen goes before one that can't. "slot:3" is
// the third of that name beside one another.
Object* FindShown(std::string_view path);
// None while it can't be seen.
Object* FindSeen(std::string_view path);

} // namespace engine
