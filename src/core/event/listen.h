#pragma once

#include "core/client_global.h"

// How everybody hears events, waits, and works every frame. A method of the game's own objects is called until its token
// ends it or its owner is gone, whichever comes first; a window, an entity, a part or a component need do nothing for it.
//
//   m_dead = On<eMSG::Game_Unit_Dead>(*this, &CFightPart::OnUnitDead); // void OnUnitDead(const eMSG::sUnitDead& dead);
//   Fire<eMSG::Game_Unit_Dead>({uUnitUID, nConfigID, uAttackerUID});
//   m_regain = Every(0.5f, *this, &CLifePart::Regain);
//   After(2, *this, &CLifePart::Wake);
//   EachFrame(*this, &CLifePart::Follow); // void Follow(float fDt);
//
// Methods that don't need what they are told leave it out. The same method of the same owner waits only once for one thing:
// asking again changes nothing and answers with the first token. A method may end its own subscription and begin it anew.
// Without a running game nothing happens.

namespace detail {

template <class Owner, class Method, class... Args>
void CallMethod(Owner& owner, Method method, const Args&... args)
{
    if constexpr (std::is_invocable_v<Method, Owner&, const Args&...>)
        (owner.*method)(args...);
    else
        (owner.*method)();
}

} // namespace detail

// The method takes the event's record. With a source it hears only what is fired with that source.
template <eMSG::EVENT eEvent, class Owner, class Method>
engine::Token On(Owner& owner, Method method, int32_t nSrcID = BaseCore::CEventEngine::ANY_SOURCE)
{
    CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (!pGlobal)
        return {};
    return pGlobal->GetEventSystem().SubExecoute(
        {owner, method}, eEvent, nSrcID,
        [&owner, method](const BaseCore::CEventData& data) { detail::CallMethod(owner, method, *data.Get<eEvent>()); });
}

// After any of these events, for those who only look again at what may have changed:
//
//   OnAny<eMSG::Game_Director_AcceptTask, eMSG::Game_Director_FinishTask>(*this, &CBadge::Refresh);
template <eMSG::EVENT... eEvents, class Owner, class Method>
void OnAny(Owner& owner, Method method)
{
    (On<eEvents>(owner, method), ...);
}

// For those who learn from content what to wait for. The method takes a BaseCore::CEventData.
template <class Owner, class Method>
engine::Token On(eMSG::EVENT eEvent, Owner& owner, Method method)
{
    CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (!pGlobal)
        return {};
    return pGlobal->GetEventSystem().SubExecoute(
        {owner, method}, eEvent, BaseCore::CEventEngine::ANY_SOURCE,
        [&owner, method](const BaseCore::CEventData& data) { detail::CallMethod(owner, method, data); });
}

template <eMSG::EVENT eEvent>
void Fire(const eMSG::Record<eEvent>& record = {}, int32_t nSrcID = BaseCore::CEventEngine::ANY_SOURCE)
{
    if (CClientGlobal* pGlobal = CClientGlobal::Instance())
        pGlobal->GetEventSystem().FireExecoute({eEvent, nSrcID, &record});
}

// Every so many seconds, so many times or for ever (0).
template <class Owner, class Method>
engine::Token Every(float fSeconds, Owner& owner, Method method, int32_t nTimes = 0)
{
    CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (!pGlobal)
        return {};
    return pGlobal->GetTimerAxis().SubTimer(
        {owner, method}, [&owner, method] { (owner.*method)(); }, fSeconds, nTimes);
}

template <class Owner, class Method>
engine::Token After(float fSeconds, Owner& owner, Method method)
{
    return Every(fSeconds, owner, method, 1);
}

template <class Owner, class Method>
engine::Token EachFrame(Owner& owner, Method method, int32_t nTimes = 0)
{
    CClientGlobal* pGlobal = CClientGlobal::Instance();
    if (!pGlobal)
        return {};
    return pGlobal->GetFrameEngine().SubEngineCallback(
        {owner, method}, [&owner, method](float fDt) { detail::CallMethod(owner, method, fDt); }, nTimes);
}

// Subscriptions that end together.
class CTokens {
public:
    void operator+=(engine::Token token) { m_listToken.push_back(token); }
    void End()
    {
        for (engine::Token& token : std::exchange(m_listToken, {}))
            token.End();
    }

private:
    std::vector<engine::Token> m_listToken;
};
