#include "core/client_global.h"

#include "core/event/listen.h"
#include "core/platform/platform_util.h"
#include "core/space/scene_grid_mgr.h"
#include "core/ui/layout.h"
#include "engine/app/frame.h"
#include "engine/app/guard.h"
#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/audio/speaker.h"
#include "engine/object/object.h"

std::array<CClientGlobal::Maker, size_t(eSystem::End)>& CClientGlobal::Makers()
{
    static std::array<Maker, size_t(eSystem::End)> makers{};
    return makers;
}

CClientGlobal* CClientGlobal::CreateClientGlobal()
{
    if (m_pClientGlobal)
        return m_pClientGlobal;
    CClientGlobal& root = engine::Object::Make("ClientGlobal").Add<CClientGlobal>();
    m_pClientGlobal = &root; // a service that asks for the root while it is being made gets this one
    bool bCreated = false;
    engine::Guard("CClientGlobal Create", [&] { bCreated = root.Create(); });
    if (bCreated)
        return &root;
    engine::log::Error("CClientGlobal Create error : the game's systems can't be made");
    root.Release();
    return nullptr;
}

bool CClientGlobal::Create()
{
    m_rootStep = engine::Frame().root.Add(*this, [this] { OnRootStep(); });
    if (!engine::HasSpeaker())
        engine::log::Error("声音引擎创建失败"); // one can play without
    for (const eSystem eWhich : {eSystem::DataCenter, eSystem::Entity, eSystem::GameWorld}) {
        if (CreateSystem(eWhich))
            continue;
        if (eWhich == eSystem::DataCenter)
            engine::log::Error("数据中心创建失败");
        return false;
    }
    CSceneGridMgr::Instance().Create();
    Fire<eMSG::SystemInitComplete>();
    CLayoutMgr::GetInstance().Open<CCommonLayout>();
    return true;
}

// A folder that isn't part of this program has no system; the root does without.
bool CClientGlobal::CreateSystem(eSystem eWhich)
{
    const Maker make = Makers()[size_t(eWhich)];
    if (!make)
        return true;
    std::unique_ptr<ISystem> system = make();
    if (!system->Create())
        return false;
    m_arraySystem[size_t(eWhich)] = std::move(system);
    return true;
}

void CClientGlobal::ReleaseSystem(eSystem eWhich)
{
    if (ISystem* system = System(eWhich))
        system->Release();
}

void CClientGlobal::Release()
{
    if (std::exchange(m_bDestroyed, true))
        return;
    CSceneGridMgr::Instance().Release();
    ReleaseSystem(eSystem::GameWorld);
    CLayoutMgr::GetInstance().Release();
    CUIMgr::GetInstance().Release();
    ReleaseSystem(eSystem::Entity);
    m_rootStep.End();
    m_TimerAxis.Release();
    m_EventSystem.Release();
    m_FrameEngine.Release();
    ReleaseSystem(eSystem::DataCenter);
    m_pClientGlobal = nullptr;
    GetObject().Destroy();
}

void CClientGlobal::OnDestroyed()
{
    Release();
}

void CClientGlobal::OnRootStep()
{
    m_FrameEngine.OnFrame(engine::time::Delta());
    m_TimerAxis.CheckTimer(engine::time::Delta());
    if (!m_bDestroyed && engine::input::WentDown(engine::input::Key::Escape))
        OnEscape();
}

void CClientGlobal::OnEscape()
{
    CUIMgr& uiMgr = CUIMgr::GetInstance();
    if (uiMgr.IsEscapeBlocked())
        return;
    if (uiMgr.HaveEscapeAction())
        uiMgr.ExEscapeAction();
    else
        CPlatformUtil::RequestExit();
}
