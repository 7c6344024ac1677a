#pragma once

#include "engine/object/register.h"

#include <tuple>

// Makes components known to the templates by their names: `static const Known<CMonsterRoot_Dog, CMonsterRoot_Lang> s_roots;`
template <class... Components>
using Known = std::tuple<engine::Registered<Components>...>;
