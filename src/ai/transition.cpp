#include "ai/transition.h"

#include "ai/monster_root.h"
#include "engine/app/time.h"

bool Compare(float fMeasured, eCompareType eCompare, float fWith)
{
    switch (eCompare) {
    case eCompareType::Less: return fMeasured < fWith;
    case eCompareType::LessOrEqual: return fMeasured <= fWith;
    case eCompareType::Equal: return fMeasured == fWith;
    case eCompareType::Greater: return fMeasured > fWith;
    case eCompareType::GeraterOrEqual: return fMeasured >= fWith;
    case eCompareType::NotEqual: return fMeasured != fWith;
    }
    return false;
}

void CTransitionBase::Create(CMonsterRoot& owner, int32_t nTargetStateID)
{
    m_pOwner = &owner;
    m_nTargetStateID = nTargetStateID;
}

bool CTransitionBase::Tick(const BaseCore::CEventData* pData)
{
    if (!CheckAchieve(pData))
        return false;
    OnTrigger();
    Owner().SetCurState(m_nTargetStateID);
    return true;
}

void CTransitionBase_MsgEvent::OnExecute(const BaseCore::CEventData& data)
{
    m_bReceiveMsg = true;
    Tick(&data);
}

void CTransitionBase_TimeCount::Active()
{
    CTransitionBase_RealTime::Active();
    if (m_fLastTime == 0)
        m_fLastTime = engine::time::Now();
}

bool CTransitionBase_TimeCount::CheckAchieve(const BaseCore::CEventData*)
{
    return engine::time::Now() >= m_fLastTime + m_fNeedTime;
}

void CTransitionBase_TimeCount::OnTrigger()
{
    m_fLastTime = engine::time::Now();
}

void CTransitionBase_Event_Time::Active()
{
    m_watching += On(m_eEvent, *this, &CTransitionBase_Event_Time::OnExecute);
    CTransitionBase_RealTime::Active();
}
