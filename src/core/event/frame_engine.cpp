#include "core/event/frame_engine.h"

#include "engine/app/guard.h"

namespace BaseCore {

bool CFrameEngine::Create()
{
    Release();
    return true;
}

void CFrameEngine::Release()
{
    for (sFrameNode& node : m_listHandlerMgr)
        node.bRemove = true;
}

bool CFrameEngine::SubEngineCallback(IFrameHandler* pFrameHandler, int32_t nCount)
{
    if (!pFrameHandler)
        return false;
    for (sFrameNode& node : m_listHandlerMgr) {
        const bool bIsIn = !node.bRemove || node.bRunning; // one that left in its own call may still change its mind
        if (node.pHandler == pFrameHandler && node.life && bIsIn) {
            node.bRemove = false;
            return true;
        }
    }
    m_listHandlerMgr.push_front({pFrameHandler, pFrameHandler->m_frameLife, nCount});
    return true;
}

void CFrameEngine::UnSubEngineCallback(IFrameHandler* pFrameHandler)
{
    for (sFrameNode& node : m_listHandlerMgr) {
        if (node.pHandler == pFrameHandler)
            node.bRemove = true;
    }
}

void CFrameEngine::OnFrame(float fDt)
{
    m_listHandlerMgr.remove_if([](const sFrameNode& node) { return node.bRemove || !node.life; });
    for (sFrameNode& node : m_listHandlerMgr) {
        if (node.bRemove || !node.life)
            continue;
        node.bRunning = true;
        const auto who = [&] {
            return node.life ? "a frame callback of " + engine::ReadableName(typeid(*node.pHandler))
                             : "a frame callback";
        };
        engine::Guard(who, [&] { node.pHandler->OnFrameCallback(fDt); });
        node.bRunning = false;
        if (node.nCallCount > 0 && --node.nCallCount == 0)
            node.bRemove = true;
    }
}

} // namespace BaseCore
