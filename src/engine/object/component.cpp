/*
 * Carries out what a component asks of the World: being switched on and off, routines, delayed
 * calls, and its end. Delayed calls lie in one list shared by all components, so each search
 * compares the owner. At the end Leave takes the component out of the lists, and EndHooks then
 * runs the hooks that it is still owed.
 */
#include "engine/object/component.h"

#include "engine/app/guard.h"
#include "engine/app/time.h"
#include "engine/object/rect.h"
#include "engine/object/world.h"
#include "engine/ui/pointers.h"

namespace engine {

void Component::SetEnabled(bool enabled)
{
    if (m_enabled == enabled)
        return;
    m_enabled = enabled;
    // One that is gone keeps the new flag, but must not get back into the World's lists.
    if (IsGone())
        return;
    if (!enabled)
        Pointers::Get().LetGo(*this);
    if (m_object->GetRect())
        m_object->GetRect()->NeedLayout();
    World::Get().Refresh(*this);
}

void Component::StartRoutine(Routine routine)
{
    World::Get().Start(*this, std::move(routine));
}

void Component::StopRoutines()
{
    World::Get().StopRoutines(*this);
}

void Component::CallLater(std::string_view operation, float seconds)
{
    CallRepeating(operation, seconds, 0);
}

void Component::CallRepeating(std::string_view operation, float firstSeconds, float everySeconds)
{
    // An interval of 0 means a single call: CallLater with 2 seconds at time 10 is due at 12. An
    // unknown name is logged and queues nothing.
    if (const Operation* found = m_class->FindOperation(operation))
        World::Get().m_calls.push_back({*this, found, time::Now() + firstSeconds, everySeconds});
    else
        log::Error("{} has no operation {}", m_class->Name(), operation);
}

void Component::CancelCalls(std::string_view operation)
{
    for (World::Call& call : World::Get().m_calls) {
        if (call.owner == this && call.operation->name == operation)
            call.owner = nullptr;
    }
}

void Component::CancelCalls()
{
    for (World::Call& call : World::Get().m_calls) {
        if (call.owner == this)
            call.owner = nullptr;
    }
}

bool Component::IsCallPending(std::string_view operation) const
{
    const auto& calls = World::Get().m_calls;
    return std::any_of(calls.begin(), calls.end(), [&](const World::Call& call) {
        return call.owner == this && call.operation->name == operation;
    });
}

std::string Component::Describe(std::string_view hook) const
{
    return fmt::format("{} of {}: {}", m_class->Name(), m_object->Path(), hook);
}

// Out of every list and Ref, at once; its last hooks are still to come.
void Component::Leave()
{
    // m_running and m_created stay as they are, because EndHooks reads them later.
    World::Get().RemoveFromLists(*this);
    StopRoutines();
    DropRefs();
}

void Component::EndHooks()
{
    // The flag is cleared before the hook runs, so a repeated call can't run it twice. Each hook
    // has its own Guard, so one that throws doesn't cost the component its OnDestroyed.
    if (std::exchange(m_running, false))
        Guard("OnDisabled", [this] { OnDisabled(); });
    if (std::exchange(m_created, false))
        Guard("OnDestroyed", [this] { OnDestroyed(); });
}

} // namespace engine
