#pragma once

#include "engine/object/tracked.h"

#include <cstdint>
#include <list>

namespace BaseCore {

struct IFrameHandler {
    virtual void OnFrameCallback(float fDt) = 0;
    const engine::Tracked m_frameLife; // a handler that is destroyed is forgotten silently
};

// Calls its handlers once a frame, the newest first, for a number of frames or for ever (0).
class IFrameEngine {
public:
    virtual ~IFrameEngine() = default;
    virtual bool Create() = 0;
    virtual void Release() = 0;
    // One that is already in keeps its count.
    virtual bool SubEngineCallback(IFrameHandler* pFrameHandler, int32_t nCount = 0) = 0;
    virtual void UnSubEngineCallback(IFrameHandler* pFrameHandler) = 0;
    virtual void OnFrame(float fDt) = 0;
};

class CFrameEngine : public IFrameEngine {
public:
    bool Create() override;
    void Release() override;
    bool SubEngineCallback(IFrameHandler* pFrameHandler, int32_t nCount = 0) override;
    void UnSubEngineCallback(IFrameHandler* pFrameHandler) override;
    // What a handler throws is logged; the others are called all the same.
    void OnFrame(float fDt) override;

private:
    struct sFrameNode {
        IFrameHandler* pHandler;
        engine::AnyRef life;
        int32_t nCallCount;
        bool bRunning = false;
        bool bRemove = false;
    };

    // Nodes leave the list only between two frames, so that a handler may unsubscribe anyone.
    std::list<sFrameNode> m_listHandlerMgr;
};

} // namespace BaseCore
