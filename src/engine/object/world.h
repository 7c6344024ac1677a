#pragma once

#include "engine/object/object.h"
#include "engine/object/routine.h"
#include "engine/object/running.h"

#include <string>
#include <vector>

namespace engine {

struct Operation;

// All objects that exist, and the parts of the frame that visit them. Only components that override a hook and run are
// on its lists, so what is hidden costs nothing.
class World {
public:
    static World& Get();

    // The frame's steps, in this order.
    void RunPhysicsStep();
    void RunStartAndFrame();
    void RunRoutinesAndCalls();
    void RunLate();
    void EndFrame();

    // Grows whenever someone begins to run who hears of touches.
    int TouchHearers() const { return m_touchHearers; }

    // The objects without a parent, in order.
    Object::ChildRange Roots() const { return Object::ChildRange(m_roots.first); }

    // At the end of this frame everything that isn't kept is destroyed, and the scene's objects are made. Without such a
    // scene everything stays.
    void LoadScene(std::string_view name);
    const std::string& SceneName() const { return m_sceneName; }
    // An object without a parent that stays when a scene is loaded.
    void Keep(Object& root) { m_kept.emplace_back(root); }

    // Destroys everything, at once, and begins a new run.
    void Clear();
    int Run() const { return m_run; }

    // Lookups of needed objects that found nothing, each once. The log tells them too, and tests fail on them.
    const std::vector<std::string>& Missing() const { return m_missing; }

private:
    friend class Object;
    friend class Component;
    friend class Template;

    // A hook that comes in every frame, or at every step of physics, and who has it.
    struct FrameHook {
        uint32_t hook;
        const char* name;
        void (Component::*call)();
        RunningList components;
    };
    struct RunningRoutine {
        Ref<Component> owner;
        Routine routine;
        int firstFrame;
        bool ended = false;
    };
    struct Call {
        Ref<Component> owner;
        const Operation* operation;
        double due;
        float every; // 0: once
    };

    void Refresh(Component& component);
    void AddToLists(Component& component);
    void RemoveFromLists(Component& component);
    void Run(FrameHook& hook);
    void Start(Component& owner, Routine routine);
    void Continue(RunningRoutine& running);
    void StopRoutines(Component& owner);
    bool FreeEndedRoutines();
    void RunDueCalls();
    void RunLastHooks();
    void DestroyAllButKept();
    void LoadPendingScene();
    void RecordMissing(std::string what);

    Object::ChildList m_roots;
    FrameHook m_frame{HookFrame, "OnFrame", &Component::OnFrame, RunningList(&Component::m_frameIndex)};
    FrameHook m_late{HookLate, "OnLate", &Component::OnLate, RunningList(&Component::m_lateIndex)};
    FrameHook m_physics{HookPhysicsStep, "OnPhysicsStep", &Component::OnPhysicsStep,
                        RunningList(&Component::m_physicsIndex)};
    const std::array<FrameHook*, 3> m_frameHooks{&m_frame, &m_late, &m_physics};
    std::vector<Ref<Component>> m_toStart;
    std::vector<Ref<Component>> m_toRefresh; // a stack of lists, shared by nested calls
    std::vector<std::unique_ptr<RunningRoutine>> m_routines;
    std::vector<Call> m_calls;
    std::vector<std::pair<Ref<Object>, double>> m_toDestroy;
    std::vector<Object*> m_destroyed;       // out of the tree; their memory goes at the end of the frame
    std::vector<Ref<Object>> m_withRemoved; // they still hold components that were taken off
    std::vector<Ref<Object>> m_kept;
    std::vector<std::string> m_missing;
    std::string m_sceneName;
    std::string m_pendingScene;
    int m_run = 0;
    int m_touchHearers = 0;
};

} // namespace engine
