#pragma once

#include "engine/tween/tween_to.h"

namespace engine {

// A motion that a template sets up: <Tween id="0" kind="alpha" to="1" seconds="0.3" play="yes"/>. Code finds it by its id,
// changes what it likes, and plays it again. What is changed counts from the next Play() on.
class Tween : public Component {
public:
    // From the present value, whatever it was doing.
    void Play();
    // Leaves everything as it stands and tells nobody.
    void Kill();
    // Jumps to the end and tells those who listen.
    void Complete();
    bool IsPlaying() const { return m_running.IsRunning(); }

    // Plays by itself the first time that it is shown, unless code was there before.
    void OnStart() override;

    std::string id;
    TweenKind kind = TweenKind::Position;
    TweenValue to;
    std::string text;  // what is typed; when empty, what the label shows
    bool from = false; // begins at `to` and ends at the present value
    float seconds = 1;
    float delay = 0;
    Ease ease = Ease::OutQuad;
    int loops = 1; // 0: for ever
    bool backAndForth = false;
    bool play = false;
    Event<> done; // heard after every playing that reaches its end

private:
    TweenHandle Begin();

    TweenHandle m_running;
    bool m_isDriven = false;

    friend void Register(ClassOf<Tween>& c);
};

// Those of one id on an object and below it: a template's way to say what moves together.
std::vector<Tween*> FindTweens(const Object& object, std::string_view id);

} // namespace engine
