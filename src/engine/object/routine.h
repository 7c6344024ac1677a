#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

namespace engine {

// A member function that takes its time. A component starts it with StartRoutine() and owns it.
//
//   engine::Routine CPanel::Fade()
//   {
//       co_await engine::Seconds(0.5f);
//       Hide();
//       co_await engine::Until([this] { return m_answered; });
//       co_await Shrink(); // another routine
//   }
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    // What a routine waits for: it goes on in the first frame after this one in which `ready` says so.
    struct Wait {
        std::function<bool()> ready;

        bool await_ready() const { return false; }
        void await_suspend(Handle handle);
        void await_resume() const {}
    };

    struct promise_type {
        std::function<bool()> ready; // of the innermost routine
        promise_type* outermost = this;
        Handle innermost; // kept by the outermost
        Handle caller;    // who awaits this one
        std::exception_ptr thrown;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() const { return {}; }
        auto final_suspend() const noexcept { return Finish{}; }
        void return_void() const {}
        void unhandled_exception() { thrown = std::current_exception(); }
    };

    Routine(Routine&& other) noexcept : m_handle(std::exchange(other.m_handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~Routine()
    {
        if (m_handle)
            m_handle.destroy();
    }

    // Awaiting another routine runs it to its end first.
    bool await_ready() const { return false; }
    Handle await_suspend(Handle caller);
    void await_resume() const;

    // For the engine's step: goes on if what it waits for has come. What the routine throws comes out here.
    void Continue();
    bool IsDone() const { return m_handle.done(); }

private:
    struct Finish {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) const noexcept;
        void await_resume() const noexcept {}
    };

    explicit Routine(Handle handle) : m_handle(handle) {}

    Handle m_handle;
};

Routine::Wait NextFrame();
Routine::Wait Seconds(float seconds);
Routine::Wait Until(std::function<bool()> condition);

} // namespace engine
