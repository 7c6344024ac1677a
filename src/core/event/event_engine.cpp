#include "core/event/event_engine.h"

namespace BaseCore {

namespace {

constexpr int32_t NEWEST_FIRST = std::numeric_limits<int32_t>::min();

} // namespace

template <class Sink>
bool CEventChannel<Sink>::Sub(Sink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID, int32_t nPriority)
{
    EventList& list = m_DicEventList[Key(eEvent, dwSrcID)];
    const auto isSame = [&](const EventNode& node) { return node.pSink == pSink && node.life; };
    if (!pSink || std::any_of(list.begin(), list.end(), isSame))
        return false;
    const auto place =
        nPriority == NEWEST_FIRST
            ? list.begin()
            : std::find_if(list.begin(), list.end(), [&](const auto& node) { return node.nPriority > nPriority; });
    list.insert(place, EventNode{pSink, pSink->m_life, nPriority});
    return true;
}

template <class Sink>
bool CEventChannel<Sink>::UnSub(Sink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID)
{
    const auto found = m_DicEventList.find(Key(eEvent, dwSrcID));
    if (found == m_DicEventList.end())
        return false;
    EventList& list = found->second;
    const auto node = std::find_if(list.begin(), list.end(), [&](const EventNode& one) { return one.pSink == pSink; });
    if (node == list.end())
        return false;
    if (node->nLocked > 0)
        node->bRemove = true;
    else
        list.erase(node);
    return true;
}

template <class Sink>
template <class Call>
bool CEventChannel<Sink>::Fire(eMSG::EVENT eEvent, int32_t dwSrcID, Call call)
{
    struct Lock {
        EventNode& node;
        explicit Lock(EventNode& locked) : node(locked) { ++node.nLocked; }
        ~Lock() { --node.nLocked; }
    };

    const auto found = m_DicEventList.find(Key(eEvent, dwSrcID));
    if (found == m_DicEventList.end())
        return true;
    EventList& list = found->second;
    for (auto node = list.begin(); node != list.end();) {
        bool bGoOn = true;
        if (!node->bRemove && node->life) {
            const Lock lock(*node);
            bGoOn = call(*node->pSink);
        }
        const auto current = node++;
        if (current->nLocked == 0 && (current->bRemove || !current->life))
            list.erase(current);
        if (!bGoOn)
            return false;
    }
    return true;
}

// A node whose sink is being called right now goes when that call is over.
template <class Sink>
void CEventChannel<Sink>::Release()
{
    for (auto& [key, list] : m_DicEventList) {
        list.remove_if([](const EventNode& node) { return node.nLocked == 0; });
        for (EventNode& node : list)
            node.bRemove = true;
    }
}

bool CEventEngine::Create()
{
    m_EventExecoute.Release();
    m_EventVote.Release();
    return true;
}

void CEventEngine::Release()
{
    m_EventExecoute.Release();
    m_EventVote.Release();
}

bool CEventEngine::FireVote(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData)
{
    const auto vote = [&](IEventVoteSink& sink) { return sink.OnVote(eEvent, dwSrcID, sData); };
    if (dwSrcID != ANY_SOURCE && !m_EventVote.Fire(eEvent, dwSrcID, vote))
        return false;
    return m_EventVote.Fire(eEvent, ANY_SOURCE, vote);
}

void CEventEngine::FireExecoute(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData)
{
    const auto execute = [&](IEventExecuteSink& sink) {
        sink.OnExecute(eEvent, dwSrcID, sData);
        return true;
    };
    if (dwSrcID != ANY_SOURCE)
        m_EventExecoute.Fire(eEvent, dwSrcID, execute);
    m_EventExecoute.Fire(eEvent, ANY_SOURCE, execute);
}

// Who intercepts an event stops the others of its own list only.
void CEventEngine::FireIntercept(eMSG::EVENT eEvent, int32_t dwSrcID, const CEventData& sData)
{
    const auto intercept = [&](IEventInterceptSink& sink) { return sink.OnIntercept(eEvent, dwSrcID, sData); };
    if (dwSrcID != ANY_SOURCE)
        m_EventIntercept.Fire(eEvent, dwSrcID, intercept);
    m_EventIntercept.Fire(eEvent, ANY_SOURCE, intercept);
}

bool CEventEngine::SubVote(IEventVoteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID, std::string_view)
{
    return m_EventVote.Sub(pSink, eEvent, dwSrcID, NEWEST_FIRST);
}

bool CEventEngine::UnSubVote(IEventVoteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID)
{
    return m_EventVote.UnSub(pSink, eEvent, dwSrcID);
}

bool CEventEngine::SubExecoute(IEventExecuteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID, std::string_view)
{
    return m_EventExecoute.Sub(pSink, eEvent, dwSrcID, NEWEST_FIRST);
}

bool CEventEngine::UnSubExecoute(IEventExecuteSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID)
{
    return m_EventExecoute.UnSub(pSink, eEvent, dwSrcID);
}

bool CEventEngine::SubIntercept(eMSG::PRIORITY ePrioritye, IEventInterceptSink* pSink, eMSG::EVENT eEvent,
                                int32_t dwSrcID, std::string_view)
{
    return m_EventIntercept.Sub(pSink, eEvent, dwSrcID, ePrioritye);
}

bool CEventEngine::UnSubIntercept(IEventInterceptSink* pSink, eMSG::EVENT eEvent, int32_t dwSrcID)
{
    return m_EventIntercept.UnSub(pSink, eEvent, dwSrcID);
}

} // namespace BaseCore
