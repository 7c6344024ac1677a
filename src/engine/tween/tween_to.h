#pragma once

#include "engine/tween/ease.h"
#include "engine/tween/tween_kind.h"

#include <optional>

namespace engine {

// A motion under way. It may be kept to steer it, or thrown away: it ends by itself, with its object, and when killed.
class TweenHandle {
public:
    TweenHandle() = default;

    // How it goes; told where it is made.
    TweenHandle& After(float seconds);
    TweenHandle& With(Ease ease);
    // 0: for ever. Back and forth, every second turn runs backwards.
    TweenHandle& Loop(int times, bool backAndForth = false);
    // Called when it has reached its end, and never if it is killed or if the object or the owner is gone.
    TweenHandle& Then(Callback<void()> done);
    template <class Owner, class Function>
    TweenHandle& Then(Owner& owner, Function function)
    {
        return Then(Callback<void()>(owner, std::move(function)));
    }

    bool IsRunning() const;
    // Leaves everything as it stands and calls nothing.
    void Kill();
    // Jumps to its end, and calls who waits for that.
    void Complete();

private:
    friend class Tweens;
    explicit TweenHandle(uint64_t id) : m_id(id) {}

    uint64_t m_id = 0;
};

// Brings something of an object to a value, also while the object is inactive:
//
//   engine::TweenTo(*pPanel, engine::TweenKind::Scale, 1, 0.3f).Then(*this, [this] { Refresh(); });
//   engine::TweenTo(*pTitle, engine::TweenKind::Alpha, 0, 0.5f).After(3);
//
// It begins at the value that is there when its delay is over.
TweenHandle TweenTo(Object& object, TweenKind kind, TweenValue value, float seconds);
// Types a text into the object's label, or the one that is there if none is given.
TweenHandle TypeText(Object& object, std::string_view text, float seconds);

// All motions of an object, or those of one kind, however they were started.
void KillTweens(const Object& object, std::optional<TweenKind> kind = {});
bool IsTweening(const Object& object, std::optional<TweenKind> kind = {});

} // namespace engine
