#pragma once

#include "engine/anim/keys.h"
#include "engine/tween/tween_kind.h"

#include <memory>

namespace engine {

// How something moves for a while, and what happens at which moment. It names objects below the animated one by their
// paths; what somebody doesn't have is left out, so that one clip serves many.
class Clip : public Tracked {
public:
    // Its numbers are told from the place that the template gives: moved by x y, turned by an angle, scaled along and
    // across.
    struct Part {
        std::string node;
        Keys place;
        std::string on;  // it lies there instead: a weapon in the hand, which is beside it in the tree
        float reach = 0; // how far along that one, times its scale
    };
    struct Change {
        std::string node; // "." is the animated object itself
        TweenKind kind = TweenKind::Alpha;
        Keys to;
    };
    // For a while something is switched on or off, or shows another picture.
    struct Spell {
        std::string node;
        float from = 0;
        float to = 0;
        TweenKind kind = TweenKind::Picture;
        bool active = false;
        Ref<Sprite> sprite;
        std::string look; // or the animator's own picture of this name, if it has one
    };
    struct Moment {
        float at = 0;
        std::string name; // for those who listen to the animator
        std::string call; // an operation of a component beside it
    };

    static std::unique_ptr<Clip> Load(std::string_view name, const std::string& text);

    // Where it is so long after its beginning.
    float TimeAfter(float seconds) const
    {
        return loop && seconds >= length ? std::fmod(seconds, length) : std::min(seconds, length);
    }

    float length = 1;
    bool loop = false;
    bool stay = false; // keeps its last pose, until something else is asked for
    bool gait = false; // goes on from one such clip to the next where the feet are
    std::vector<Part> parts;
    std::vector<Change> changes;
    std::vector<Spell> spells;
    std::vector<Moment> moments; // in order

    friend void Register(FieldsOf<Clip>& fields);
};
} // namespace engine
