#pragma once

#include "engine/anim/controller.h"
#include "engine/object/running.h"

namespace engine {

// Moves the parts of its object by clips. The game asks for states by the names of their parameters; it never names clips:
//
//   <Animator controller="Wildboar"><look name="open" sprite="unit_hive_open"/></Animator>
//
// What it is told counts when the frame comes to the animators, once: a bool that went false and true again meanwhile
// restarts nothing, a trigger that was set and reset plays nothing, one that is set in every frame plays once, and of
// several wishes the last one wins. A clip's moments are told after that, all of them and in order, however long the frame
// was; what is left of them when something else is asked for is dropped.
//
// Switched off, it stands still, and keeps its state and what it is told. While another animator runs on one of its parts,
// that one moves the part and what is below it: legs that walk one way while the body aims another.
class Animator : public Listed<Animator> {
public:
    void SetBool(std::string_view parameter, bool value);
    void SetTrigger(std::string_view parameter);
    void ResetTrigger(std::string_view parameter);
    // Sets this parameter, whatever its kind, and takes back all others.
    void SetOnly(std::string_view parameter);

    float Speed() const { return m_speed; }
    void SetSpeed(float speed);
    Controller* GetController() const { return m_controller.Get(); }
    // Begins anew, with no parameter set.
    void SetController(Ref<Controller> controller);
    // On top of what plays, once: a blow that was taken, a turn. `amount` is how much of it shows.
    void Play(std::string_view addition, float amount = 1);
    // The picture stands still as it is now, with all that was just added, while the clip runs on.
    void HoldPicture(float seconds);
    // Switches it off and puts all parts back where the template has them.
    void Rest();

    const std::vector<Look>& Looks() const { return m_looks; }
    const std::string& State() const;
    // Since the state's clip began, in its own seconds.
    float Time() const { return m_playing.front().time; }

    Event<std::string_view> moment; // by its name

    void OnCreated() override;
    void OnEnabled() override;

private:
    friend class AnimationStep;
    friend void Register(ClassOf<Animator>& c);

    struct Parameter {
        bool on = false;
        bool wasOn = false; // a trigger that has been played, in the frame before
        uint32_t told = 0; // the how manieth wish it was
    };
    struct Playing {
        const Clip* Get() const { return clip ? clip->clip.Get() : nullptr; }
        bool IsDue() const;
        std::optional<Clip::Moment> TakeMoment();

        const ClipSet::Member* clip = nullptr;
        float time = 0;
        size_t nextMoment = 0;
        float amount = 1;
    };

    void Ask(std::string_view parameter, bool on);
    void PlayFully(std::string_view addition) { Play(addition); }

    void Start();
    // The state that comes next; NONE while the present one goes on.
    size_t Wanted() const;
    size_t LastAsked() const;
    void Begin(size_t state);
    void Advance(float seconds);
    void Show();

    bool IsDue() const;
    void TellMoments();

    Ref<Controller> m_controller;
    std::vector<Look> m_looks;
    float m_speed = 1;

    std::vector<Parameter> m_parameters; // of each state
    uint32_t m_tellings = 0;
    uint32_t m_judged = 0; // tellings until then are done with
    bool m_isCreated = false;
    size_t m_state = Controller::NONE;
    bool m_isAsked = false; // for as long as its bool is true
    uint32_t m_beginnings = 0;

    Rig m_rig;
    std::vector<Playing> m_playing{2}; // the state's clip, what lies over it, then the additions
    float m_blended = 0;               // seconds since the state began
    float m_round = 0;                 // how much of its round a gait has done
    float m_held = 0;
    bool m_isStill = false; // the pose doesn't change until something else is asked for
};

} // namespace engine
