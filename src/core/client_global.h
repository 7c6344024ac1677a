#pragma once

#include "core/event/event_engine.h"
#include "core/event/frame_engine.h"
#include "core/event/timer_axis.h"
#include "core/ui/tips_system.h"
#include "engine/object/component.h"

#include <array>
#include <memory>

class CEntitySystem;
class CGameDataCenter;
class CGameWorldSystem;

// A system that the root makes and releases with itself.
struct ISystem {
    virtual ~ISystem() = default;
    virtual bool Create() = 0;
    virtual void Release() = 0;
};

// Systems of folders above this one. Each gives the root its maker beside its own code (see CSystemMaker).
enum class eSystem { DataCenter, Entity, GameWorld, End };

// The root of the running game: it makes the services in a fixed order, runs their part of every frame, and releases them.
// The game's scene makes it. Most of the code reaches it by a shorter way: events and timers by core/event/listen.h, tables
// by data/table.h, entities by entity/entity_system.h.
class CClientGlobal : public engine::Component {
public:
    // None when no game runs: before the login, and after saying goodbye.
    static CClientGlobal* Instance() { return m_pClientGlobal; }
    // The root that there is, or a new one. None when it can't be built; the next call tries again.
    static CClientGlobal* CreateClientGlobal();

    void Release();

    BaseCore::CEventEngine& GetEventSystem() { return m_EventSystem; }
    BaseCore::CTimerAxis& GetTimerAxis() { return m_TimerAxis; }
    BaseCore::CFrameEngine& GetFrameEngine() { return m_FrameEngine; }
    CTipsSystem& GetTipsSystem() { return m_TipsSystem; }
    // Each is defined beside its system. None until that system was created.
    CGameDataCenter* GetGameDataCenter() const;
    CEntitySystem* GetEntitySystem() const;
    CGameWorldSystem* GetGameWorldSystem() const;

    void OnDestroyed() override;

private:
    template <class>
    friend class CSystemMaker;
    using Maker = std::unique_ptr<ISystem> (*)();

    bool Create();
    bool CreateSystem(eSystem eWhich);
    void ReleaseSystem(eSystem eWhich);
    void OnRootStep();
    void OnEscape();
    ISystem* System(eSystem eWhich) const { return m_arraySystem[size_t(eWhich)].get(); }
    static std::array<Maker, size_t(eSystem::End)>& Makers();

    BaseCore::CEventEngine m_EventSystem;
    BaseCore::CTimerAxis m_TimerAxis;
    BaseCore::CFrameEngine m_FrameEngine;
    CTipsSystem m_TipsSystem;
    std::array<std::unique_ptr<ISystem>, size_t(eSystem::End)> m_arraySystem;
    engine::Token m_rootStep;
    bool m_bDestroyed = false; // set once it was released

    // Until Release has ended: what is released with it still asks for it.
    static inline CClientGlobal* m_pClientGlobal = nullptr;
};

// Beside a system's code: `static const CSystemMaker<CEntitySystem> s_maker(eSystem::Entity);`
template <class T>
class CSystemMaker {
public:
    explicit CSystemMaker(eSystem eWhich)
    {
        CClientGlobal::Makers()[size_t(eWhich)] = []() -> std::unique_ptr<ISystem> { return std::make_unique<T>(); };
    }
};
