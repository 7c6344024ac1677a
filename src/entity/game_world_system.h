#pragma once

#include "core/client_global.h"
#include "data/save_records.h"

// A world that is played: everything in it, and the scene that the player is in.
struct IGameWorld {
    virtual ~IGameWorld() = default;
    // Builds it from the tables or from the save and enters it. False when that can't be done.
    virtual bool OnActive(bool bReBuild, eGameDiffculty eDiffculty) = 0;
    // Also after a failed start: whatever was built goes.
    virtual void OnShutDown() = 0;
};

// Leads from the main menu into a world and back again.
class CGameWorldSystem : public ISystem {
public:
    bool Create() override { return true; }
    void Release() override { m_pCurGameWorld = nullptr; }

    // None while the main menu shows.
    IGameWorld* GetCurActiveWorld() const { return m_pCurGameWorld.get(); }

    // The menu's windows give way to the game's. If the world can't be entered, the menu comes back and says so.
    bool LaunchGameWorld(int32_t nID, bool bReBuild, eGameDiffculty eDiffculty);
    // What wasn't saved is lost.
    void ShutDownCurGameWorld();

    // Tests give worlds of their own.
    using Maker = std::function<std::unique_ptr<IGameWorld>(int32_t nID)>;
    static void SetMaker(Maker maker) { s_makeWorld = std::move(maker); }

private:
    void LeaveWorld();

    std::unique_ptr<IGameWorld> m_pCurGameWorld;
    static inline Maker s_makeWorld;
};
