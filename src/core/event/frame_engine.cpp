/*
 * Keeps the subscribed handlers in one list, calls them from the back once a frame, and drops the
 * ended ones before the next walk.
 */
#include "core/event/frame_engine.h"

#include "engine/app/guard.h"

namespace BaseCore {

engine::Token CFrameEngine::SubEngineCallback(const CHandlerID& id, std::function<void(float)> handler, int32_t nCount)
{
    for (const auto& pNode : m_listHandlerMgr) {
        if (pNode->IsOn() && pNode->id == id)
            return engine::Token(*pNode);
    }
    const auto& pNew = m_listHandlerMgr.emplace_back(std::make_shared<sFrameNode>(id, std::move(handler)));
    pNew->nCallCount = nCount;
    return engine::Token(*pNew);
}

// Nodes leave the list only between two frames, so that a handler may come and go as it likes.
void CFrameEngine::OnFrame(float fDt)
{
    std::erase_if(m_listHandlerMgr, [](const auto& pNode) { return !pNode->IsOn(); });
    // A handler added meanwhile lands at the end, above i, and waits for the next frame. If a
    // handler calls Release, the list is empty and the second test stops the walk.
    for (size_t i = m_listHandlerMgr.size(); i-- > 0 && i < m_listHandlerMgr.size();) {
        const auto pNode = m_listHandlerMgr[i];
        if (!pNode->IsOn())
            continue;
        // Ended before its last call, so that the handler can subscribe anew from within it.
        if (pNode->nCallCount > 0 && --pNode->nCallCount == 0)
            pNode->End();
        engine::Guard([&] { return "a frame callback of " + pNode->id.GetOwnerName(); }, [&] { pNode->call(fDt); });
    }
}

void CFrameEngine::Release()
{
    for (const auto& pNode : std::exchange(m_listHandlerMgr, {}))
        pNode->End();
}

} // namespace BaseCore
