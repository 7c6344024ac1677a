#pragma once

#include "engine/anim/rig.h"

namespace engine {

// What an animator can be asked for, and the clip that answers. Each state bears the name of the parameter that asks for
// it: a bool, which it follows while it is true, or a trigger, which plays it once from its beginning.
class Controller : public Tracked {
public:
    struct State {
        std::string name;
        bool trigger = false;
        Ref<Clip> clip; // without one the parameter is known, and changes nothing
        Ref<Clip> over; // on top as long as this plays
        float speed = 1;
        float blend = 0;  // seconds in which the pose before goes over into it
        std::string next; // after the clip's end, if that doesn't stay; else what is asked for, or the first state
    };
    // What comes on top of a state when the game says so: <addition name="Hurt" clip="hushed_hurt"/>
    struct Addition {
        std::string name;
        Ref<Clip> clip;
        std::vector<std::string> during; // these states only; the first that fits counts
    };

    static constexpr size_t NONE = size_t(-1);

    static std::unique_ptr<Controller> Load(std::string_view name, const std::string& text);

    // The first is where it begins.
    const std::vector<State>& States() const { return m_states; }
    size_t FindState(std::string_view name) const;
    const ClipSet& Clips() const { return m_clips; }
    const ClipSet::Member* ClipOf(size_t state) const { return m_plays[state].clip; }
    const ClipSet::Member* OverOf(size_t state) const { return m_plays[state].over; }
    const ClipSet::Member* FindAddition(std::string_view name, size_t state) const;

private:
    struct Plays {
        const ClipSet::Member* clip;
        const ClipSet::Member* over;
    };
    friend void Register(FieldsOf<Controller>& fields);

    std::vector<State> m_states;
    std::vector<Addition> m_additions;
    ClipSet m_clips;
    std::vector<Plays> m_plays; // of each state
    std::vector<const ClipSet::Member*> m_added;
};

} // namespace engine
