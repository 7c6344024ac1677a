#pragma once

#include "engine/object/object.h"

#include <glm/vec2.hpp>

#include <optional>

// Whom and what the rows of a plot name. Each is a type of its own: who swaps two numbers hears it from the compiler.
struct Npc {
    int32_t nID;
};
struct Monster {
    int32_t nID;
};
struct SceneObj {
    int32_t nID;
};
struct Player {};
using Point = glm::vec2;
struct Text {
    int32_t nID;
};
struct Reply {
    int32_t nID;
};

// Where several have one number, the first is meant: of those whom one can see, or of all, seen or not.
enum class eFirst { Seen, OfAll };

// None for who isn't in the place that the player is in.
engine::Object* FigureOf(Npc who, eFirst eWhich = eFirst::Seen);
engine::Object* FigureOf(Monster who, eFirst eWhich = eFirst::Seen);
engine::Object* FigureOf(SceneObj what, eFirst eWhich = eFirst::Seen);
engine::Object* FigureOf(Player, eFirst = eFirst::Seen);

// Where somebody is now; none when there is nobody.
inline std::optional<glm::vec2> PlaceOf(Point v2Point, eFirst = eFirst::Seen)
{
    return v2Point;
}
template <class Who>
std::optional<glm::vec2> PlaceOf(Who who, eFirst eWhich = eFirst::Seen)
{
    const engine::Object* pFigure = FigureOf(who, eWhich);
    return pFigure ? std::optional(pFigure->Position()) : std::nullopt;
}

// Turns somebody at once. Who has to look at himself stays as he is.
void Turn(engine::Object* pFigure, std::optional<glm::vec2> v2Place);
