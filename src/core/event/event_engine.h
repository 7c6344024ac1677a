#pragma once

#include "core/event/emsg.h"
#include "engine/object/tracked.h"

#include <limits>
#include <list>
#include <string_view>
#include <typeinfo>
#include <unordered_map>

namespace BaseCore {

// What an event carries: a look at the firer's own value, good for the time of the call. A listener knows from the event
// which record to expect; asking for another one gives none.
class CEventData {
public:
    CEventData() = default;
    template <class Record>
        requires(!std::is_same_v<Record, CEventData>)
    CEventData(const Record& record) : m_pRecord(&record), m_pType(&typeid(Record)) {}

    template <class Record>
    const Record* As() const
    {
        return m_pType && *m_pType == typeid(Record) ? static_cast<const Record*>(m_pRecord) : nullptr;
    }

private:
    const void* m_pRecord = nullptr;
    const std::type_info* m_pType = nullptr;
};

// Listeners unsubscribe when they stop. One that is destroyed without doing so is forgotten silently.
struct IEventSink {
    const engine::Tracked m_life;
};
struct IEventExecuteSink : IEventSink {
    virtual void OnExecute(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData) = 0;
};
struct IEventVoteSink : IEventSink {
    virtual bool OnVote(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData) = 0; // false: a veto
};
struct IEventInterceptSink : IEventSink {
    virtual bool OnIntercept(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData) = 0; // false: no further
};

// One channel: who listens to which event of which source. A listener may subscribe and unsubscribe anyone while it is
// being called: who left is not called any more, who came is called from the next event on.
template <class Sink>
class CEventChannel {
public:
    // False when this sink already listens to that event of that source.
    bool Sub(Sink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID, int32_t nPriority);
    bool UnSub(Sink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID);
    // Calls every listener until one answers false, and says whether none did.
    template <class Call>
    bool Fire(eMSG::EVENT eEvent, int32_t dwSrcID, Call call);
    void Release();

private:
    struct EventNode {
        Sink* pSink;
        engine::AnyRef life;
        int32_t nPriority;
        int32_t nLocked = 0; // calls of this sink that are running
        bool bRemove = false;
    };
    using EventList = std::list<EventNode>;

    static uint64_t Key(eMSG::EVENT eEvent, int32_t dwSrcID)
    {
        return uint64_t(uint32_t(dwSrcID)) << 32 | uint32_t(eEvent);
    }

    std::unordered_map<uint64_t, EventList> m_DicEventList;
};

// The game's messages: whoever fires an event reaches all its listeners before the call returns. Those of that very source
// hear it first, then those of any source (0); of each, the newest listener first.
// emsg.h says what each event carries.
//
//   IEventEngine& events = CClientGlobal::Instance()->GetEventSystem();
//   events.SubExecoute(this, eMSG::Game_Scene_Refresh, 0, "CPanel"); // a CPanel is an IEventExecuteSink
//   events.FireExecoute(eMSG::Game_Scene_Refresh, 0, eMSG::sScene_Refresh{nSceneID});
//
//   void CPanel::OnExecute(eMSG::EVENT, int32_t, const BaseCore::CEventData& sData)
//   {
//       if (const auto* pRefresh = sData.As<eMSG::sScene_Refresh>())
//           Show(pRefresh->nSceneID);
//   }
class IEventEngine {
public:
    static constexpr int32_t ANY_SOURCE = 0;

    virtual ~IEventEngine() = default;
    virtual bool Create() = 0;
    virtual void Release() = 0;
    // False when someone vetoed.
    virtual bool FireVote(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData = {}) = 0;
    virtual void FireExecoute(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData = {}) = 0;
    virtual void FireIntercept(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData = {}) = 0;
    virtual bool SubVote(IEventVoteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID, std::string_view szLog = {}) = 0;
    virtual bool UnSubVote(IEventVoteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID) = 0;
    virtual bool SubExecoute(IEventExecuteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID,
                             std::string_view szLog = {}) = 0;
    virtual bool UnSubExecoute(IEventExecuteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID) = 0;
    virtual bool SubIntercept(eMSG::PRIORITY ePrioritye, IEventInterceptSink* pSink, eMSG::EVENT eEvent,
                              int32_t dwSrcID, std::string_view szLog = {}) = 0;
    virtual bool UnSubIntercept(IEventInterceptSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID) = 0;
};

class CEventEngine : public IEventEngine {
public:
    bool Create() override;
    void Release() override;
    bool FireVote(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData = {}) override;
    void FireExecoute(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData = {}) override;
    void FireIntercept(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData = {}) override;
    bool SubVote(IEventVoteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID, std::string_view szLog = {}) override;
    bool UnSubVote(IEventVoteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID) override;
    bool SubExecoute(IEventExecuteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID,
                     std::string_view szLog = {}) override;
    bool UnSubExecoute(IEventExecuteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID) override;
    bool SubIntercept(eMSG::PRIORITY ePrioritye, IEventInterceptSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID,
                      std::string_view szLog = {}) override;
    bool UnSubIntercept(IEventInterceptSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID) override;

private:
    CEventChannel<IEventVoteSink> m_EventVote;
    CEventChannel<IEventExecuteSink> m_EventExecoute;
    CEventChannel<IEventInterceptSink> m_EventIntercept;
};

} // namespace BaseCore
