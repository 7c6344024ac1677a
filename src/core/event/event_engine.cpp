#include "core/event/event_engine.h"

namespace BaseCore {

CEventChannel::ListenerList& CEventChannel::TidyList(eMSG::EVENT eEvent, int32_t nSrcID)
{
    const auto isOn = [](const auto& pListener) { return pListener->IsOn(); };
    if (m_dicListener.size() >= m_nTidyAt) {
        std::erase_if(m_dicListener, [&](const auto& entry) { return std::ranges::none_of(entry.second, isOn); });
        m_nTidyAt = std::max(m_nTidyAt, 2 * m_dicListener.size());
    }
    ListenerList& list = m_dicListener[Key(eEvent, nSrcID)];
    std::erase_if(list, std::not_fn(isOn));
    return list;
}

engine::Token CEventChannel::SubFirst(const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID, Listener listener)
{
    return SubByPriority(std::numeric_limits<int32_t>::min(), id, eEvent, nSrcID, std::move(listener));
}

engine::Token CEventChannel::SubByPriority(int32_t nPriority, const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID,
                                           Listener listener)
{
    ListenerList& list = TidyList(eEvent, nSrcID);
    const auto same =
        std::find_if(list.begin(), list.end(), [&](const auto& pListener) { return pListener->id == id; });
    if (same != list.end())
        return engine::Token(**same);
    const auto pNew = std::make_shared<sListener>(id, std::move(listener));
    pNew->nPriority = nPriority;
    const auto isLater = [&](const auto& pListener) {
        return pListener->nPriority > nPriority || nPriority == std::numeric_limits<int32_t>::min();
    };
    list.insert(std::find_if(list.begin(), list.end(), isLater), pNew);
    return engine::Token(*pNew);
}

bool CEventChannel::Fire(const CEventData& data, int32_t nSrcID) const
{
    const auto found = m_dicListener.find(Key(data.GetEvent(), nSrcID));
    if (found == m_dicListener.end())
        return true;
    for (const auto& pListener : ListenerList(found->second)) {
        if (!pListener->IsOn())
            continue;
        bool bGoOn = true;
        engine::Guard([&] { return "a listener of " + pListener->id.GetOwnerName(); },
                      [&] { bGoOn = pListener->call(data); });
        if (!bGoOn)
            return false;
    }
    return true;
}

// Also those end that a running call would still come to.
void CEventChannel::Release()
{
    for (const auto& [key, list] : m_dicListener) {
        for (const auto& pListener : list)
            pListener->End();
    }
    m_dicListener.clear();
}

engine::Token CEventEngine::SubExecoute(const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID,
                                        std::function<void(const CEventData&)> listener)
{
    return m_EventExecoute.SubFirst(id, eEvent, nSrcID, [listener = std::move(listener)](const CEventData& data) {
        listener(data);
        return true;
    });
}

engine::Token CEventEngine::SubVote(const CHandlerID& id, eMSG::EVENT eEvent, int32_t nSrcID,
                                    CEventChannel::Listener listener)
{
    return m_EventVote.SubFirst(id, eEvent, nSrcID, std::move(listener));
}

engine::Token CEventEngine::SubIntercept(eMSG::PRIORITY ePriority, const CHandlerID& id, eMSG::EVENT eEvent,
                                         int32_t nSrcID, CEventChannel::Listener listener)
{
    return m_EventIntercept.SubByPriority(ePriority, id, eEvent, nSrcID, std::move(listener));
}

void CEventEngine::FireExecoute(const CEventData& data)
{
    if (data.GetSrcID() != ANY_SOURCE)
        m_EventExecoute.Fire(data, data.GetSrcID());
    m_EventExecoute.Fire(data, ANY_SOURCE);
}

bool CEventEngine::FireVote(const CEventData& data)
{
    if (data.GetSrcID() != ANY_SOURCE && !m_EventVote.Fire(data, data.GetSrcID()))
        return false;
    return m_EventVote.Fire(data, ANY_SOURCE);
}

void CEventEngine::FireIntercept(const CEventData& data)
{
    if (data.GetSrcID() != ANY_SOURCE)
        m_EventIntercept.Fire(data, data.GetSrcID());
    m_EventIntercept.Fire(data, ANY_SOURCE);
}

void CEventEngine::Release()
{
    m_EventVote.Release();
    m_EventExecoute.Release();
    m_EventIntercept.Release();
}

} // namespace BaseCore
