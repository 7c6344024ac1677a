#include "script/action_group.h"

#include "core/event/listen.h"
#include "data/table.h"

namespace {

// A group on its way. It belongs to itself until it is done, or its world is left.
class CActionGroupExecutor : public engine::Tracked {
public:
    static void ExAction(sActionConfigGroup listAction, uint64_t uUID)
    {
        const auto pGroup = std::make_shared<CActionGroupExecutor>();
        pGroup->m_pSelf = pGroup;
        s_listRunning.push_back(pGroup);
        pGroup->m_listAction = listAction;
        pGroup->m_uTriggerUID = uUID;
        pGroup->m_leave = On<eMSG::Game_Director_ShutDown>(*pGroup, &CActionGroupExecutor::Stop);
        pGroup->Do();
    }
    static void HurryAll()
    {
        const bool bWasHurrying = std::exchange(s_bIsHurrying, true);
        for (const auto& pRunning : std::vector(s_listRunning)) {
            const auto pGroup = pRunning.lock();
            while (pGroup && !pGroup->m_listAction.empty())
                pGroup->Do();
        }
        s_bIsHurrying = bWasHurrying;
    }
    static bool IsHurrying() { return s_bIsHurrying; }
    static bool IsBusy() { return !s_listRunning.empty(); }

private:
    void Do()
    {
        const auto pSelf = m_pSelf;
        while (!m_listAction.empty()) {
            const sActionConfig& config = *m_listAction.front();
            m_listAction = m_listAction.subspan(1);
            const sActionKind* pKind = CActionKinds::Find(config.eType);
            if (!pKind)
                return Stop();
            const auto pAction = m_pAction = pKind->make();
            pAction->Prepare(m_uTriggerUID, {*this, &CActionGroupExecutor::OnEnd});
            const auto eResult = pKind->start(*pAction, config);
            if (eResult == CActionBase::GoesOn)
                return;
            if (eResult == CActionBase::Failed && pKind->szError)
                engine::log::Error("{}{}", pKind->szError, config.nGroupID);
        }
        Stop();
    }
    void OnEnd()
    {
        const auto pEnded = m_pAction; // it is still speaking
        Do();
    }
    void Stop()
    {
        m_listAction = {};
        m_leave.End();
        std::erase_if(s_listRunning, [this](const auto& pGroup) { return pGroup.lock().get() == this; });
        m_pSelf = nullptr;
    }

    static inline std::vector<std::weak_ptr<CActionGroupExecutor>> s_listRunning;
    static inline bool s_bIsHurrying = false;
    sActionConfigGroup m_listAction; // those that are left
    std::shared_ptr<CActionBase> m_pAction;
    uint64_t m_uTriggerUID = 0;
    engine::Token m_leave;
    std::shared_ptr<CActionGroupExecutor> m_pSelf;
};

} // namespace

void CActionFactory::ExAction(int32_t nGroupID, uint64_t uUID)
{
    if (nGroupID != 0)
        CActionGroupExecutor::ExAction(Table<CActionConfigLoader>().GetConfigGroup(nGroupID), uUID);
}

void CActionFactory::HurryAll()
{
    CActionGroupExecutor::HurryAll();
}

bool CActionFactory::IsHurrying()
{
    return CActionGroupExecutor::IsHurrying();
}

bool CActionFactory::IsBusy()
{
    return CActionGroupExecutor::IsBusy();
}

CActionKinds::KindMap& CActionKinds::All()
{
    static KindMap dicKind;
    return dicKind;
}

const sActionKind* CActionKinds::Find(sActionConfig::eActionType eType)
{
    const auto found = All().find(eType);
    return found == All().end() ? nullptr : &found->second;
}
