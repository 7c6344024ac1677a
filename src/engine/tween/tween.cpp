/*
 * Plays the motion that the fields describe. Play() stops the previous run, lets Begin() start a
 * new one and passes it the delay, ease, loops and event; the handle in m_running is what later
 * calls act on. The fields are read at that moment only.
 */
#include "engine/tween/tween.h"

#include "engine/object/register.h"

namespace engine {

void Tween::OnStart()
{
    if (play && !m_isDriven)
        Play();
}

void Tween::Play()
{
    Kill();
    m_running = Begin();
    m_running.After(delay).With(ease).Loop(loops, backAndForth).Then(*this, [this] { done(); });
}

TweenHandle Tween::Begin()
{
    Object& object = GetObject();
    if (kind == TweenKind::Typed)
        return TypeText(object, text, seconds);
    const TweenTarget target = from ? TweenTarget::Find(object, kind) : TweenTarget();
    if (!target)
        return TweenTo(object, kind, to, seconds);
    const TweenValue end = target.Get();
    // Set at once, even when a delay follows, so that the object waits at `to`. The present value
    // had to be read before this, as it is the end.
    target.Set(to);
    return TweenTo(object, kind, end, seconds);
}

void Tween::Kill()
{
    // Play() comes through here too, so any of the three calls keeps OnStart() from playing.
    m_isDriven = true;
    m_running.Kill();
}

void Tween::Complete()
{
    m_isDriven = true;
    m_running.Complete();
}

std::vector<Tween*> FindTweens(const Object& object, std::string_view id)
{
    std::vector<Tween*> tweens = object.GetAllBelow<Tween>();
    std::erase_if(tweens, [&](const Tween* tween) { return tween->id != id; });
    return tweens;
}

void Register(ClassOf<Tween>& c)
{
    c.Field("id", &Tween::id);
    c.Field("kind", &Tween::kind);
    c.Field("to", &Tween::to);
    c.Field("text", &Tween::text);
    c.Field("from", &Tween::from);
    c.Field("seconds", &Tween::seconds);
    c.Field("delay", &Tween::delay);
    c.Field("ease", &Tween::ease);
    c.Field("loops", &Tween::loops);
    c.Field("backAndForth", &Tween::backAndForth);
    c.Field("play", &Tween::play);
    c.Event("done", &Tween::done);
    c.Operation("Play", &Tween::Play);
    c.Operation("Kill", &Tween::Kill);
    c.Operation("Complete", &Tween::Complete);
}
static const Registered<Tween> s_registered;

} // namespace engine
