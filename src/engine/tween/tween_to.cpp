/*
 * Runs the tweens once a frame. Start() appends one under a rising id, Step() advances those that
 * are on, and a handle looks its tween up by id at each call, so calls on one that is over find
 * nothing. Killing and finishing only mark a tween; Step() alone removes entries, after its loop,
 * so references hold while callbacks run. The start value is read when the delay is over, not when
 * the tween is made.
 */
#include "engine/tween/tween_to.h"

#include "engine/app/frame.h"
#include "engine/app/guard.h"
#include "engine/app/time.h"
#include "engine/ui/text.h"

#include <deque>

namespace engine {

namespace {

constexpr float ALMOST = 1e-4f; // so that 0.3 s are 18 frames, however their lengths add up

struct Running {
    uint64_t id;
    TweenTarget target;
    Ref<Object> object;
    TweenValue from;
    TweenValue to;
    float elapsed = 0; // below 0 during the delay
    float seconds;
    int loops = 1;
    Ease ease = Ease::OutQuad;
    bool backAndForth = false;
    bool begun = false;
    bool ended = false;
    Callback<void()> done{};
};

} // namespace

// All tweens that run, in the order in which they were made. A deque, because what they move may call the game, which
// makes new ones meanwhile.
class Tweens {
public:
    static Tweens& Get()
    {
        static Tweens tweens;
        return tweens;
    }

    TweenHandle Start(Object& object, TweenKind kind, const TweenValue& to, float seconds)
    {
        const TweenTarget target = TweenTarget::Find(object, kind);
        if (!target)
            return {};
        // Appending rising ids keeps the queue sorted, which the search in Find() relies on. A
        // negative duration becomes 0 and ends at the first step after the delay.
        m_running.push_back({++m_lastId, target, object, {}, to, 0, std::max(seconds, 0.0f)});
        return TweenHandle(m_lastId);
    }

    Running* Find(uint64_t id)
    {
        const auto found = std::lower_bound(m_running.begin(), m_running.end(), id,
                                            [](const Running& one, uint64_t wanted) { return one.id < wanted; });
        return found == m_running.end() || found->id != id || !IsOn(*found) ? nullptr : &*found;
    }

    void Finish(Running& tween)
    {
        // Complete() may come during the delay, when the start value has not been read yet.
        Begin(tween);
        // Two turns back and forth end at the start, three at `to`. One that runs for ever is
        // completed at `to`.
        const bool endsWhereItBegan = tween.backAndForth && tween.loops > 0 && tween.loops % 2 == 0;
        tween.target.Set(endsWhereItBegan ? tween.from : tween.to);
        if (!IsOn(tween))
            return; // ended by what it moved
        // Marked before the callback, which thus sees the tween as over and cannot finish it a
        // second time.
        tween.ended = true;
        const Callback<void()> done = std::move(tween.done);
        Guard("the end of a tween", [&] { done(); });
    }

    template <class Function>
    void ForEach(const Object& object, std::optional<TweenKind> kind, Function function)
    {
        for (Running& tween : m_running) {
            if (IsOn(tween) && tween.object == &object && (!kind || tween.target.Kind() == *kind))
                function(tween);
        }
    }

private:
    Tweens()
    {
        m_step = Frame().tweens.Add(m_owner, [this] { Step(time::Delta()); });
    }

    static void Begin(Running& tween)
    {
        // The flag is set on the first call, so later ones leave the start value alone.
        if (!std::exchange(tween.begun, true))
            tween.from = tween.target.Get();
    }
    static bool IsOn(const Running& tween) { return !tween.ended && tween.target; }

    void Step(float delta)
    {
        bool anyEnded = false;
        // Tweens made during the loop lie beyond this count and wait for the next frame. Appending
        // to a deque leaves references to its elements valid, so `tween` survives that.
        const size_t count = m_running.size();
        for (size_t i = 0; i < count; ++i) {
            Running& tween = m_running[i];
            if (IsOn(tween))
                Guard("a tween", [&] { Advance(tween, delta); });
            // Asked after the advance, since that may have ended the tween or destroyed its
            // target.
            anyEnded |= !IsOn(tween);
        }
        if (anyEnded)
            std::erase_if(m_running, [](const Running& tween) { return !IsOn(tween); });
    }

    void Advance(Running& tween, float delta)
    {
        tween.elapsed += delta;
        if (tween.elapsed < -ALMOST)
            return;
        Begin(tween);

        // Without a duration an endless tween ends at once; this also keeps the division below
        // from meeting a zero.
        const bool isForEver = tween.loops == 0 && tween.seconds > 0;
        if (!isForEver && tween.elapsed + ALMOST >= tween.seconds * float(std::max(tween.loops, 1)))
            return Finish(tween);

        // Just before the end of the delay the elapsed time may still be slightly negative; it
        // counts as 0.
        const float turns = std::max(tween.elapsed, 0.0f) / tween.seconds;
        const int turn = int(turns);
        // With 1.25 turns the part is 0.25, or 0.75 on the way back.
        const float part = tween.backAndForth && turn % 2 == 1 ? 1 - (turns - float(turn)) : turns - float(turn);
        tween.target.SetBetween(tween.from, tween.to, Eased(tween.ease, part));
    }

    std::deque<Running> m_running;
    uint64_t m_lastId = 0;
    Tracked m_owner;
    Token m_step;
};

TweenHandle& TweenHandle::After(float seconds)
{
    // Replaces the elapsed time, so on a tween that already moves it inserts a pause; the start
    // value stays the one read before.
    if (Running* tween = Tweens::Get().Find(m_id))
        tween->elapsed = -seconds;
    return *this;
}

TweenHandle& TweenHandle::With(Ease ease)
{
    if (Running* tween = Tweens::Get().Find(m_id))
        tween->ease = ease;
    return *this;
}

TweenHandle& TweenHandle::Loop(int times, bool backAndForth)
{
    if (Running* tween = Tweens::Get().Find(m_id)) {
        tween->loops = times;
        tween->backAndForth = backAndForth;
    }
    return *this;
}

TweenHandle& TweenHandle::Then(Callback<void()> done)
{
    if (Running* tween = Tweens::Get().Find(m_id))
        tween->done = std::move(done);
    return *this;
}

bool TweenHandle::IsRunning() const
{
    return Tweens::Get().Find(m_id) != nullptr;
}

void TweenHandle::Kill()
{
    // The value stays where it is, and `done` is not called.
    if (Running* tween = Tweens::Get().Find(m_id))
        tween->ended = true;
}

void TweenHandle::Complete()
{
    if (Running* tween = Tweens::Get().Find(m_id))
        Tweens::Get().Finish(*tween);
}

TweenHandle TweenTo(Object& object, TweenKind kind, TweenValue value, float seconds)
{
    return Tweens::Get().Start(object, kind, value, seconds);
}

TweenHandle TypeText(Object& object, std::string_view text, float seconds)
{
    if (Text* label = object.Get<Text>()) {
        if (!text.empty())
            label->SetText(text);
        // Hidden now, because the tween itself writes nothing until its delay is over.
        label->ShowCharacters(0);
    }
    return TweenTo(object, TweenKind::Typed, 1, seconds).With(Ease::Linear);
}

void KillTweens(const Object& object, std::optional<TweenKind> kind)
{
    // Without a kind, all tweens of this object end; those of objects below it go on.
    Tweens::Get().ForEach(object, kind, [](Running& tween) { tween.ended = true; });
}

bool IsTweening(const Object& object, std::optional<TweenKind> kind)
{
    bool isAny = false;
    Tweens::Get().ForEach(object, kind, [&](const Running&) { isAny = true; });
    return isAny;
}

} // namespace engine
