#pragma once

#include "core/event/emsg.h"
#include "core/event/handler.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace BaseCore {

// What a listener gets who doesn't know beforehand which event it will be: a look at the firer's own record, good for the
// time of the call.
class CEventData {
public:
    CEventData(eMSG::EVENT eEvent, int32_t nSrcID, const void* pRecord = nullptr)
        : m_eEvent(eEvent), m_nSrcID(nSrcID), m_pRecord(pRecord)
    {}

    eMSG::EVENT GetEvent() const { return m_eEvent; }
    int32_t GetSrcID() const { return m_nSrcID; }
    // None when it is another event.
    template <eMSG::EVENT eEvent>
    const eMSG::Record<eEvent>* Get() const
    {
        return m_eEvent == eEvent ? static_cast<const eMSG::Record<eEvent>*>(m_pRecord) : nullptr;
    }

private:
    eMSG::EVENT m_eEvent;
    int32_t m_nSrcID;
    const void* m_pRecord;
};

// Who listens to which event of which source, in the order in which they are called. A listener may come, go and fire
// while it is being called: who left isn't called any more, who came is called from the next event on.
class CEventChannel {
public:
    using Listener = std::function<bool(const CEventData&)>;

    // Before all others.
    engine::Token SubFirst(const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID, Listener listener);
    // After those of the same priority and before those of a higher one.
    engine::Token SubByPriority(int32_t nPriority, const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID,
                                Listener listener);
    // Calls those of that source until one answers false, and says whether none did.
    bool Fire(const CEventData& data, int32_t nSrcID) const;
    void Release();

private:
    struct sListener : sHandler<bool(const CEventData&)> {
        using sHandler::sHandler;
        int32_t nPriority = 0;
    };
    using ListenerList = std::vector<std::shared_ptr<sListener>>;

    static uint64_t Key(eMSG::EVENT eEvent, int32_t nSrcID)
    {
        return uint64_t(uint32_t(nSrcID)) << 32 | uint32_t(eEvent);
    }
    ListenerList& TidyList(eMSG::EVENT eEvent, int32_t nSrcID);

    std::unordered_map<uint64_t, ListenerList> m_dicListener;
    size_t m_nTidyAt = 256; // so many lists at most, before those that nobody is in any more are dropped
};

// The game's messages: whoever fires an event reaches all its listeners before the call returns. Those of that very source
// hear it first, then those of any source; of each, the newest listener first. core/event/listen.h is how one uses it.
class CEventEngine {
public:
    static constexpr int32_t ANY_SOURCE = 0;

    // What a listener throws is logged, and the others hear the event all the same. Subscribing the same method twice to
    // one event and source changes nothing.
    engine::Token SubExecoute(const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID,
                              std::function<void(const CEventData&)> listener);
    void FireExecoute(const CEventData& data);

    // A vote is over with the first listener that answers false. Nobody asks for it yet.
    engine::Token SubVote(const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID, CEventChannel::Listener listener);
    bool FireVote(const CEventData& data);

    // A listener that answers false keeps the event from all who come after it. Nobody asks for it yet.
    engine::Token SubIntercept(eMSG::PRIORITY ePriority, const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID,
                               CEventChannel::Listener listener);
    void FireIntercept(const CEventData& data);

    void Release();

private:
    CEventChannel m_EventVote;
    CEventChannel m_EventExecoute;
    CEventChannel m_EventIntercept;
};

} // namespace BaseCore
