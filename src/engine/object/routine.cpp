/*
 * Lets coroutines await one another as one chain, driven through its outermost routine. That one's
 * promise keeps the handle of the innermost and the condition it waits for, so Continue() resumes
 * the deepest directly. Awaiting moves `innermost` down, finishing moves it back to the caller.
 */
#include "engine/object/routine.h"

#include "engine/app/time.h"

namespace engine {

void Routine::Wait::await_suspend(Handle handle)
{
    handle.promise().outermost->ready = std::move(ready);
}

Routine::Handle Routine::await_suspend(Handle caller)
{
    promise_type& promise = m_handle.promise();
    promise.caller = caller;
    promise.outermost = caller.promise().outermost;
    promise.outermost->innermost = m_handle;
    return m_handle;
}

void Routine::await_resume() const
{
    if (m_handle.promise().thrown)
        std::rethrow_exception(m_handle.promise().thrown);
}

std::coroutine_handle<> Routine::Finish::await_suspend(Handle ended) const noexcept
{
    promise_type& promise = ended.promise();
    if (!promise.caller)
        return std::noop_coroutine();
    promise.outermost->innermost = promise.caller;
    return promise.caller;
}

void Routine::Continue()
{
    promise_type& promise = m_handle.promise();
    if (promise.ready && !promise.ready())
        return;
    // Cleared before resuming, because the next co_await may set a new one.
    promise.ready = nullptr;
    const Handle innermost = promise.innermost ? promise.innermost : m_handle;
    innermost.resume();
    // Holds only what left the outermost; await_resume() rethrows an inner routine's exception in
    // its caller.
    if (promise.thrown)
        std::rethrow_exception(std::exchange(promise.thrown, nullptr));
}

Routine::Wait NextFrame()
{
    return {nullptr};
}

Routine::Wait Seconds(float seconds)
{
    return {[end = time::Now() + seconds] { return time::Now() >= end; }};
}

Routine::Wait Until(std::function<bool()> condition)
{
    return {std::move(condition)};
}

} // namespace engine
