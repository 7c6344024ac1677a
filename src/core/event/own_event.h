#pragma once

#include "core/event/listen.h"

// An event that is only a record. It stands beside who fires it, and needs no number and no place in emsg.h:
//
//   struct sBellRung { int32_t nTimes; };
//   Fire(sBellRung{3});
//   m_rung = On<sBellRung>(*this, &CPorter::OnRung); // void OnRung(const sBellRung& rung);
//
// All that core/event/listen.h says of events holds for these, too.

namespace detail {

// From 1000 on, in the order in which they are first asked for: it holds for this run only.
inline eMSG::EVENT NextEvent()
{
    static int32_t nEvent = 1000;
    return eMSG::EVENT(nEvent++);
}
template <class Record>
eMSG::EVENT EventOf()
{
    static const eMSG::EVENT eEvent = NextEvent();
    return eEvent;
}

template <class Record>
struct sOwnEvent : BaseCore::CEventData {
    sOwnEvent(const Record& given, int32_t nSrcID) : CEventData(EventOf<Record>(), nSrcID), record(given) {}
    const Record& record;
};

} // namespace detail

template <class Record, class Owner, class Method>
engine::Token On(Owner& owner, Method method, int32_t nSrcID = BaseCore::CEventEngine::ANY_SOURCE)
{
    CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (!pGlobal)
        return {};
    return pGlobal->GetEventSystem().SubExecoute(
        {owner, method}, detail::EventOf<Record>(), nSrcID, [&owner, method](const BaseCore::CEventData& data) {
            detail::CallMethod(owner, method, static_cast<const detail::sOwnEvent<Record>&>(data).record);
        });
}

template <class Record>
void Fire(const Record& record, int32_t nSrcID = BaseCore::CEventEngine::ANY_SOURCE)
{
    if (CClientGlobal* pGlobal = CClientGlobal::Instance())
        pGlobal->GetEventSystem().FireExecoute(detail::sOwnEvent<Record>(record, nSrcID));
}
