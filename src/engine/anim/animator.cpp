#include "engine/anim/animator.h"

#include "engine/anim/timeline.h"
#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "engine/object/register.h"

namespace engine {

namespace {

constexpr float ALMOST = 1e-4f; // so that a clip of 0.3 s takes 18 frames, however their lengths add up
constexpr float FASTEST = 100;  // a blow that takes no time is done within a frame

} // namespace

// The frame's step: timelines, so that what they ask of animators counts at once, all animators, and then their moments.
class AnimationStep {
public:
    AnimationStep()
    {
        Frame().animators.Add(m_owner, [] { Run(time::Delta()); });
    }

private:
    static void Run(float seconds)
    {
        for (Timeline& timeline : Timeline::Running())
            timeline.Guard("a timeline", [&] { timeline.Advance(seconds); });

        std::vector<Ref<Animator>> due;
        for (Animator& animator : Animator::Running()) {
            animator.Guard("an animator", [&] { animator.Advance(seconds); });
            if (animator.IsDue())
                due.emplace_back(animator);
        }
        for (const Ref<Animator>& animator : due) {
            if (animator)
                animator->TellMoments();
        }
    }

    Tracked m_owner;
};
static const AnimationStep s_step;

// --- What it is told

void Animator::Ask(std::string_view parameter, bool on)
{
    Controller* controller = m_controller.Get();
    if (!controller)
        return;
    const size_t index = controller->FindState(parameter);
    if (index == Controller::NONE) {
        log::Error("the controller of {} knows no {}", GetObject().Path(), parameter);
        return;
    }
    m_parameters.resize(controller->States().size());
    m_parameters[index].on = on;
    if (on)
        m_parameters[index].told = ++m_tellings;
}

void Animator::SetBool(std::string_view parameter, bool value)
{
    Ask(parameter, value);
}

void Animator::SetTrigger(std::string_view parameter)
{
    Ask(parameter, true);
}

void Animator::ResetTrigger(std::string_view parameter)
{
    Ask(parameter, false);
}

void Animator::SetOnly(std::string_view parameter)
{
    for (Parameter& other : m_parameters)
        other.on = false;
    if (!parameter.empty())
        Ask(parameter, true);
}

void Animator::SetSpeed(float speed)
{
    m_speed = std::clamp(speed, 0.0f, FASTEST);
}

void Animator::SetController(Ref<Controller> controller)
{
    m_controller = controller;
    m_parameters.clear();
    if (m_isCreated)
        Start();
}

void Animator::Play(std::string_view addition, float amount)
{
    const Controller* controller = m_controller.Get();
    if (!controller || m_state == Controller::NONE)
        return;
    const ClipSet::Member* clip = controller->FindAddition(addition, m_state);
    if (!clip)
        return;
    const auto same = std::find_if(m_playing.begin() + 2, m_playing.end(),
                                   [&](const Playing& playing) { return playing.clip == clip; });
    if (same != m_playing.end())
        m_playing.erase(same);
    m_playing.push_back({clip, 0, 0, amount});
    m_isStill = false;
}

const std::string& Animator::State() const
{
    static const std::string none;
    const Controller* controller = m_controller.Get();
    return controller && m_state != Controller::NONE ? controller->States()[m_state].name : none;
}

void Animator::Rest()
{
    SetEnabled(false);
    m_rig.Rest();
    m_rig.Show();
    m_isStill = false;
}

// --- States

void Animator::OnCreated()
{
    m_isCreated = true;
    Start();
}

void Animator::OnEnabled()
{
    if (m_state != Controller::NONE && m_rig.Adopt())
        m_blended = 0;
}

void Animator::Start()
{
    m_playing.assign(2, {});
    m_state = Controller::NONE;
    const Controller* controller = m_controller.Get();
    if (!controller || controller->States().empty())
        return;
    m_parameters.resize(controller->States().size());
    std::vector<Component*> others;
    for (Animator* other : GetObject().GetAllBelow<Animator>()) {
        if (other != this)
            others.push_back(other);
    }
    m_rig.Bind(GetObject(), controller->Clips(), others);
    Begin(0);
}

size_t Animator::Wanted() const
{
    const std::vector<Controller::State>& states = m_controller->States();
    size_t wanted = Controller::NONE;
    uint32_t newest = m_judged;
    for (size_t i = 0; i < states.size(); ++i) {
        const Parameter& parameter = m_parameters[i];
        const bool plays = states[i].trigger ? parameter.wasOn : i == m_state;
        if (parameter.on && parameter.told > newest && !plays && m_controller->ClipOf(i)) {
            wanted = i;
            newest = parameter.told;
        }
    }
    if (wanted != Controller::NONE)
        return wanted;

    const bool isLeft = m_isAsked && !m_parameters[m_state].on;
    const Playing& main = m_playing.front();
    const Clip* clip = main.Get();
    const bool hasEnded = clip && !clip->loop && !clip->stay && main.time >= clip->length && !main.IsDue();
    if (!isLeft && !hasEnded)
        return Controller::NONE;
    const size_t next = hasEnded ? m_controller->FindState(states[m_state].next) : Controller::NONE;
    const size_t then = next == Controller::NONE ? LastAsked() : next;
    return then == m_state ? Controller::NONE : then;
}

// Of the other bools that are still true, or the first state.
size_t Animator::LastAsked() const
{
    const std::vector<Controller::State>& states = m_controller->States();
    size_t last = 0;
    uint32_t newest = 0;
    for (size_t i = 0; i < states.size(); ++i) {
        const Parameter& parameter = m_parameters[i];
        if (i != m_state && !states[i].trigger && parameter.on && parameter.told > newest) {
            last = i;
            newest = parameter.told;
        }
    }
    return last;
}

void Animator::Begin(size_t state)
{
    const Controller::State& begun = m_controller->States()[state];
    m_state = state;
    m_isAsked = !begun.trigger && m_parameters[state].on;
    m_isStill = false;
    m_blended = m_beginnings++ == 0 ? begun.blend : 0;
    if (m_playing[1].clip != m_controller->OverOf(state))
        m_playing[1] = {m_controller->OverOf(state)};

    Playing& main = m_playing[0] = {m_controller->ClipOf(state)};
    const Clip* clip = main.Get();
    if (!clip)
        return;
    m_rig.Keep(*main.clip);
    if (!clip->gait || m_round == 0)
        return;
    main.time = m_round * clip->length; // the same foot stays ahead
    while (main.nextMoment < clip->moments.size() && clip->moments[main.nextMoment].at <= main.time)
        ++main.nextMoment;
}

void Animator::Advance(float seconds)
{
    const Controller* controller = m_controller.Get();
    if (!controller || m_state == Controller::NONE)
        return;
    const size_t wanted = Wanted();
    m_judged = m_tellings;
    for (size_t i = 0; i < m_parameters.size(); ++i) {
        if (controller->States()[i].trigger && controller->ClipOf(i))
            m_parameters[i].wasOn = std::exchange(m_parameters[i].on, false) && (i == wanted || m_parameters[i].wasOn);
    }
    for (size_t i = 1; i < m_playing.size(); ++i)
        m_playing[i].time += seconds;
    m_blended += seconds;
    if (wanted == Controller::NONE)
        m_playing[0].time += seconds * m_speed * controller->States()[m_state].speed;
    else
        Begin(wanted);
    m_held -= seconds;
    if (m_held > 0 || m_isStill)
        return;
    Show();
    const auto hasEnded = [](const Playing& playing) {
        return !playing.Get() || (playing.time >= playing.Get()->length && !playing.IsDue());
    };
    m_playing.erase(std::remove_if(m_playing.begin() + 2, m_playing.end(), hasEnded), m_playing.end());
}

// Who is struck shows it while the picture stands still.
void Animator::HoldPicture(float seconds)
{
    m_held = seconds;
    Show();
}

void Animator::Show()
{
    const Playing& main = m_playing[0];
    const Clip* clip = main.Get();
    if (!clip)
        return;
    const float blend = m_controller->States()[m_state].blend;
    const float share = m_blended < blend ? Eased(Ease::Soft, m_blended / blend) : 1;
    const float time = clip->TimeAfter(main.time);
    m_rig.Pose(*main.clip, time, share, m_looks);
    m_round = clip->gait ? time / clip->length : 0;
    m_isStill = share == 1 && !clip->loop && main.time >= clip->length && !m_playing[1].clip && m_playing.size() == 2;

    for (size_t i = 1; i < m_playing.size(); ++i) {
        if (const Clip* over = m_playing[i].Get())
            m_rig.Add(*m_playing[i].clip, over->TimeAfter(m_playing[i].time), m_playing[i].amount, m_looks);
    }
    m_rig.Show();
}

// --- Moments

bool Animator::Playing::IsDue() const
{
    const Clip* played = Get();
    return played && ((nextMoment < played->moments.size() && played->moments[nextMoment].at <= time + ALMOST) ||
                      (played->loop && time >= played->length - ALMOST));
}

std::optional<Clip::Moment> Animator::Playing::TakeMoment()
{
    while (IsDue()) {
        const Clip& played = *Get();
        if (nextMoment < played.moments.size())
            return played.moments[nextMoment++];
        time -= played.length; // the next round
        nextMoment = 0;
    }
    return std::nullopt;
}

bool Animator::IsDue() const
{
    return m_controller && std::any_of(m_playing.begin(), m_playing.end(), [](const auto& one) { return one.IsDue(); });
}

// Who hears a moment may ask for something else, change the controller, switch this off or destroy it.
void Animator::TellMoments()
{
    const uint32_t beginnings = m_beginnings;
    for (size_t i = 0; i < m_playing.size(); ++i) {
        while (const std::optional<Clip::Moment> due = m_playing[i].TakeMoment()) {
            moment(due->name);
            if (!due->call.empty() && IsRunning())
                GetObject().Call(due->call, {}, Need::Optional); // somebody in the background has no use for it
            if (!IsRunning() || !m_controller || m_state == Controller::NONE || m_beginnings != beginnings ||
                Wanted() != Controller::NONE)
                return;
        }
    }
}

void Register(ClassOf<Animator>& c)
{
    c.Field("controller", &Animator::m_controller);
    c.Field("look", &Animator::m_looks);
    c.Field("speed", &Animator::m_speed);
    c.Event("moment", &Animator::moment);
    c.Operation("SetTrigger", &Animator::SetTrigger);
    c.Operation("ResetTrigger", &Animator::ResetTrigger);
    c.Operation("Play", &Animator::PlayFully);
}
static const Registered<Animator> s_registered;

} // namespace engine
