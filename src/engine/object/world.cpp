/*
 * Drives the object side of a frame: it keeps components on the lists of the hooks they have,
 * visits those lists, runs routines and delayed calls, and at the end of the frame destroys, loads
 * scenes and frees memory. Refresh is where a component goes on or off the lists. Hooks may start,
 * stop or destroy almost anything, so flags change before a hook is called, loops go by index or
 * over Refs, and memory is freed late.
 */
#include "engine/object/world.h"

#include "engine/app/guard.h"
#include "engine/app/time.h"
#include "engine/object/class.h"
#include "engine/object/template.h"

namespace engine {

namespace {

// Out of the list first, and then freed: whatever happens as they go finds the list whole.
template <class Owned, class IsOver>
bool Free(std::vector<Owned>& all, IsOver isOver)
{
    const auto first = std::stable_partition(all.begin(), all.end(), [&](const Owned& one) { return !isOver(*one); });
    const std::vector<Owned> over(std::make_move_iterator(first), std::make_move_iterator(all.end()));
    all.erase(first, all.end());
    return !over.empty();
}

} // namespace

World& World::Get()
{
    static World world;
    return world;
}

// --- Hooks

// Nobody is visited before its start.
void World::Run(FrameHook& hook)
{
    for (Component& component : RunningList::Walk<Component>(hook.components)) {
        if (component.m_started)
            component.Guard(hook.name, [&] { (component.*hook.call)(); });
    }
}

// Brings a component to the state that is right now. Its hooks may change that state again.
void World::Refresh(Component& component)
{
    const Object& object = component.GetObject();
    // The flag is set before the hook runs, so a Refresh from inside OnCreated doesn't call it
    // again.
    if (object.m_activeInTree && !std::exchange(component.m_created, true))
        component.Guard("OnCreated", [&] { component.OnCreated(); });

    if (!object.m_activeInTree)
        StopRoutines(component);
    // Read only after OnCreated, which may have switched the component off or destroyed it.
    const bool running = component.m_enabled && object.m_activeInTree && !component.IsGone();
    if (running == component.m_running || component.IsGone())
        return;
    if (running) {
        // Lists and flag are done before the hook. If OnEnabled switches the component off again,
        // the nested Refresh finds it running and takes it off properly.
        AddToLists(component);
        component.m_running = true;
        component.Guard("OnEnabled", [&] { component.OnEnabled(); });
        return;
    }
    // This must come before the flag is cleared, because RemoveFromLists does nothing for a
    // component that isn't running.
    RemoveFromLists(component);
    component.m_running = false;
    component.Guard("OnDisabled", [&] { component.OnDisabled(); });
}

void World::AddToLists(Component& component)
{
    const Class& type = component.GetClass();
    for (FrameHook* hook : m_frameHooks) {
        if (type.Has(hook->hook))
            hook->components.Add(component);
    }
    if (type.List())
        type.List()->Add(component);
    // This is only counted up. Space compares it with the count it saw last, to learn that someone
    // new listens.
    if (type.Has(HookTriggerEnter | HookTriggerStay | HookTriggerExit))
        ++m_touchHearers;
    // Without an OnStart there is nothing to wait for, and Run may visit it at once. One that is
    // switched off and on before its start is queued twice, which is harmless because m_started
    // lets only the first through.
    if (!type.Has(HookStart))
        component.m_started = true;
    else if (!component.m_started)
        m_toStart.emplace_back(component);
}

void World::RemoveFromLists(Component& component)
{
    if (!component.m_running)
        return;
    const Class& type = component.GetClass();
    for (FrameHook* hook : m_frameHooks) {
        if (type.Has(hook->hook))
            hook->components.Remove(component);
    }
    if (type.List())
        type.List()->Remove(component);
}

void World::RunPhysicsStep()
{
    Run(m_physics);
}

void World::RunStartAndFrame()
{
    // The size is read anew each time, since OnStart may enable others, and they then start in
    // this same frame. One that isn't running now is skipped, and AddToLists queues it again when
    // it is next enabled.
    for (size_t i = 0; i < m_toStart.size(); ++i) {
        Component* component = m_toStart[i].Get();
        if (component && component->IsRunning() && !std::exchange(component->m_started, true))
            component->Guard("OnStart", [&] { component->OnStart(); });
    }
    m_toStart.clear();
    Run(m_frame);
}

void World::RunLate()
{
    Run(m_late);
}

// --- Routines and delayed calls

void World::Start(Component& owner, Routine routine)
{
    if (owner.IsGone() || !owner.GetObject().IsActiveInTree()) {
        log::Warning("{} of {} is inactive and starts no routine", owner.GetClass().Name(), owner.GetObject().Name());
        return;
    }
    owner.m_hasRoutines = true;
    // It runs to its first wait right here, so its next turn is in the following frame at the
    // earliest. Each has its own memory, so the reference given to Continue holds even if the
    // routine starts others and the vector grows.
    m_routines.push_back(
        std::make_unique<RunningRoutine>(RunningRoutine{owner, std::move(routine), time::Frame() + 1}));
    Continue(*m_routines.back());
}

void World::Continue(RunningRoutine& running)
{
    bool goesOn = false; // also its condition may throw
    running.owner->Guard("a routine", [&] {
        running.routine.Continue();
        goesOn = !running.routine.IsDone();
    });
    // Only ever adds an end: if the routine stopped itself while it ran, that stays.
    running.ended |= !goesOn;
}

// One that stops itself runs on to where it next waits, so nothing is freed before the next step.
void World::StopRoutines(Component& owner)
{
    if (!std::exchange(owner.m_hasRoutines, false))
        return;
    for (const auto& running : m_routines) {
        if (running->owner == &owner)
            running->ended = true;
    }
}

void World::RunRoutinesAndCalls()
{
    // Routines begun during this loop lie beyond the count and wait. None is freed before the loop
    // is over, so the indices stay right.
    const size_t count = m_routines.size();
    for (size_t i = 0; i < count; ++i) {
        RunningRoutine& running = *m_routines[i];
        if (!running.ended && running.firstFrame <= time::Frame())
            Continue(running);
    }
    FreeEndedRoutines();
    RunDueCalls();
}

bool World::FreeEndedRoutines()
{
    return Free(m_routines, [](const RunningRoutine& running) { return running.ended; });
}

void World::RunDueCalls()
{
    const size_t count = m_calls.size();
    for (size_t i = 0; i < count; ++i) {
        // A copy, because the operation may add calls and so move the vector's memory.
        const Call call = m_calls[i];
        if (!call.owner || call.due > time::Now())
            continue;
        // Moved on from when it was due, not from now, so the rhythm doesn't drift. Due at 1.0
        // every 0.5 and reached at 1.7, it runs once, is due at 1.5 and runs again in the next
        // frame.
        if (call.every > 0)
            m_calls[i].due += call.every;
        else
            m_calls[i].owner = nullptr;
        call.owner->Guard(call.operation->name, [&] { call.operation->call(*call.owner, {}); });
    }
    std::erase_if(m_calls, [](const Call& call) { return !call.owner; });
}

// --- End of the frame

void World::EndFrame()
{
    for (size_t i = 0; i < m_toDestroy.size(); ++i) {
        const auto [object, due] = m_toDestroy[i];
        if (object && due <= time::Now())
            object->Destroy();
    }
    std::erase_if(m_toDestroy, [](const auto& one) { return !one.first; });
    RunLastHooks();
    if (!m_pendingScene.empty()) {
        LoadPendingScene();
        RunLastHooks();
    }

    // The list is emptied before anything is freed, so what is added meanwhile waits for the next
    // end of a frame.
    for (Object* object : std::exchange(m_destroyed, {}))
        std::unique_ptr<Object> owned(object);
    // Objects freed just above read as false here, so their components aren't touched.
    for (const Ref<Object>& object : std::exchange(m_withRemoved, {})) {
        if (object)
            Free(object->m_components, [](const Component& component) { return component.IsGone(); });
    }
}

// Those who are told may destroy others, who have something to tell then too.
void World::RunLastHooks()
{
    size_t told = 0;
    do {
        // Freeing a routine also destroys what it holds, which may destroy more objects. So it
        // goes round until no routine was freed and nobody is left to be told.
        for (; told < m_destroyed.size(); ++told)
            m_destroyed[told]->EndHooks();
    } while (FreeEndedRoutines() || told < m_destroyed.size());
}

// With what their last hooks make.
void World::DestroyAllButKept()
{
    const auto isKept = [this](const Object& root) {
        return std::find(m_kept.begin(), m_kept.end(), &root) != m_kept.end();
    };
    for (int round = 0; round < 8; ++round) {
        std::vector<Ref<Object>> leaving; // their hooks may destroy each other
        for (Object& root : Roots()) {
            if (!isKept(root))
                leaving.emplace_back(root);
        }
        if (leaving.empty())
            return;
        for (const Ref<Object>& root : leaving) {
            if (root)
                root->DestroyNow();
        }
        RunLastHooks();
    }
    log::Error("what is destroyed makes new objects without end");
}

void World::LoadScene(std::string_view name)
{
    m_pendingScene = name;
}

void World::LoadPendingScene()
{
    // Taken out first, so a scene asked for by the hooks below stays pending until the next end of
    // a frame.
    const std::string name = std::exchange(m_pendingScene, {});
    // Looked up before anything is destroyed: an unknown name leaves the present scene as it is.
    if (!FindAsset<Template>(name))
        return;
    m_sceneName = name;
    DestroyAllButKept();
    if (const Ref<Template> scene = FindAsset<Template>(name)) // its bundle may have been opened anew
        scene->Instantiate();
}

void World::RecordMissing(std::string what)
{
    if (std::find(m_missing.begin(), m_missing.end(), what) != m_missing.end())
        return;
    log::Write(log::Level::Error, what);
    m_missing.push_back(std::move(what));
}

void World::Clear()
{
    m_kept.clear();
    DestroyAllButKept();
    // Only after the destruction, whose hooks may have asked for a scene that EndFrame would then
    // load.
    m_pendingScene.clear();
    m_sceneName.clear();
    EndFrame();
    m_calls.clear();
    m_missing.clear();
    ++m_run;
}

} // namespace engine
