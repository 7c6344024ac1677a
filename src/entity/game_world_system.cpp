#include "entity/game_world_system.h"

#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "core/ui/layout.h"
#include "core/ui/tips_system.h"
#include "data/table.h"
#include "data/world_config.h"
#include "engine/app/log.h"
#include "entity/game_world.h"

namespace {

const CSystemMaker<CGameWorldSystem> s_maker(eSystem::GameWorld);

enum eText : int32_t { LaunchFailedTitle = 29, LaunchFailed = 5118 };

} // namespace

CGameWorldSystem* CClientGlobal::GetGameWorldSystem() const
{
    return static_cast<CGameWorldSystem*>(System(eSystem::GameWorld));
}

bool CGameWorldSystem::LaunchGameWorld(int32_t nID, bool bReBuild, eGameDiffculty eDiffculty)
{
    if (m_pCurGameWorld)
        return false;
    CClientGlobal& global = *CClientGlobal::Instance();
    if (!Table<CWorldConfigLoader>().GetConfig(nID)) {
        engine::log::Error("LaunchGameWorld 传入了一个不存在的ID， id ={}", nID);
        return false;
    }
    // What is built asks for the active world from its first moment on.
    m_pCurGameWorld = s_makeWorld ? s_makeWorld(nID) : std::make_unique<CGameWorld>(nID);
    CLayoutMgr::GetInstance().Close(CUIDefine::MainLayout);
    CLayoutMgr::GetInstance().Open<CGameLayout>();
    if (m_pCurGameWorld->OnActive(bReBuild, eDiffculty)) {
        Fire<eMSG::GameWorldInitComplete>();
        return true;
    }
    engine::log::Error("LaunchGameWorld 激活游戏世界失败");
    LeaveWorld();
    global.GetTipsSystem().ShowWndTips(eTipsUrgentType::Error, TextOf(LaunchFailedTitle), TextOf(LaunchFailed));
    return false;
}

void CGameWorldSystem::ShutDownCurGameWorld()
{
    if (m_pCurGameWorld)
        LeaveWorld();
}

void CGameWorldSystem::LeaveWorld()
{
    CLayoutMgr::GetInstance().Close(CUIDefine::GameLayout);
    CLayoutMgr::GetInstance().Open<CMainLayout>();
    if (m_pCurGameWorld)
        m_pCurGameWorld->OnShutDown();
    m_pCurGameWorld = nullptr;
}
