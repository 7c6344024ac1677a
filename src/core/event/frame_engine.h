#pragma once

#include "core/event/handler.h"

#include <memory>
#include <vector>

namespace BaseCore {

// Calls its handlers once a frame, the newest first, for a number of frames or for ever (0). core/event/listen.h is how one
// uses it.
class CFrameEngine {
public:
    // One that is already in keeps its count.
    engine::Token SubEngineCallback(const CHandlerID& id, std::function<void(float)> handler, int32_t nCount = 0);
    // What a handler throws is logged; the others are called all the same.
    void OnFrame(float fDt);
    void Release();

private:
    struct sFrameNode : sHandler<void(float)> {
        using sHandler::sHandler;
        int32_t nCallCount = 0;
    };

    std::vector<std::shared_ptr<sFrameNode>> m_listHandlerMgr; // the newest last
};

} // namespace BaseCore
