#include "script/plot.h"

#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "engine/app/log.h"

// --- A row

void CPlotCommand::Step(CPlotCommandGroup& plot, float fNow, float fDt)
{
    if (m_bIsFinished || fNow < m_fTriggerTime)
        return;
    if (!std::exchange(m_bIsTrigger, true))
        OnTrigger(plot);
    if (m_bIsFinished) // it has stopped its own plot
        return;
    OnUpdate(fDt);
    m_fTimeCount += fDt;
    if (m_fTimeCount >= m_fTimeLength)
        Stop();
}

void CPlotCommand::Stop()
{
    if (std::exchange(m_bIsFinished, true))
        return;
    if (!m_bIsTrigger)
        OnMissed();
    OnEnd();
}

// --- A plot

engine::Callback<void()> CPlotCommandGroup::Hold()
{
    return {*m_listHold.emplace_back(std::make_unique<sHold>(*this)), &sHold::Release};
}

void CPlotCommandGroup::HoldUntil(eMSG::EVENT eEvent)
{
    On(eEvent, *m_listHold.emplace_back(std::make_unique<sHold>(*this)), &sHold::Release);
}

void CPlotCommandGroup::sHold::Release()
{
    std::erase_if(plot.m_listHold, [this](const auto& pHold) { return pHold.get() == this; });
}

void CPlotCommandGroup::Update(float fDt)
{
    if (IsPause())
        return;
    const auto pSelf = CPlotCommandMgr::s_pCurPlotGroup;
    for (const auto& pCommand : m_listCommand) {
        pCommand->Step(*this, m_fTimeCount, fDt);
        if (CPlotCommandMgr::s_pCurPlotGroup != pSelf)
            return;
    }
    if (m_fTimeCount >= m_fTimeLength) {
        if (!EachRow(&CPlotCommand::HasCome))
            engine::log::Error("a row of this scene comes after its end, at {} seconds", m_fTimeLength);
        CPlotCommandMgr::Finish(*this);
        CPlotCommandMgr::GiveBack();
    }
    m_fTimeCount += fDt;
}

bool CPlotCommandGroup::EachRow(bool (CPlotCommand::*is)() const) const
{
    return std::ranges::all_of(m_listCommand, is, &std::unique_ptr<CPlotCommand>::operator*);
}

void CPlotCommandGroup::Stop()
{
    for (const auto& pCommand : m_listCommand)
        pCommand->Stop();
}

// --- All plots

bool CPlotCommandMgr::Play(int32_t nPlotID, engine::Callback<void()> onEnd)
{
    const auto pPlot = CPlotGroupFactory::GetPlotGroup(nPlotID);
    if (!pPlot)
        return false;
    pPlot->m_onEndCallback = std::move(onEnd);
    StopCurPlot();
    s_pCurPlotGroup = pPlot;
    EachFrame(*pPlot, &CPlotCommandGroup::Update);
    return true;
}

void CPlotCommandMgr::PauseCurPlot()
{
    if (s_pCurPlotGroup)
        ++s_pCurPlotGroup->m_nPause;
}

void CPlotCommandMgr::ResumeCurPlot()
{
    if (s_pCurPlotGroup && s_pCurPlotGroup->m_nPause > 0)
        --s_pCurPlotGroup->m_nPause;
}

void CPlotCommandMgr::BreakOffCurPlot()
{
    StopCurPlot();
    GiveBack();
}

void CPlotCommandMgr::EndIfOver()
{
    const auto pPlot = s_pCurPlotGroup;
    if (!pPlot || pPlot->IsPause() || !pPlot->EachRow(&CPlotCommand::IsOver))
        return;
    Finish(*pPlot);
    GiveBack();
}

// In small steps: its rows follow each other as they always do.
void CPlotCommandMgr::PlayOn(float fSeconds)
{
    constexpr float STEP = 0.1f;
    const auto pPlot = s_pCurPlotGroup;
    for (; fSeconds > 0 && pPlot && pPlot == s_pCurPlotGroup && !pPlot->IsPause(); fSeconds -= STEP)
        pPlot->Update(std::min(STEP, fSeconds));
}

void CPlotCommandMgr::Leave()
{
    s_pCurPlotGroup = nullptr;
    PlayAtOnce(CPlotGroupFactory::CLEAR_STAGE);
    s_bOwes = true;
    GiveBack();
}

// Whoever waits for the end of one may play the next, which has to end too.
void CPlotCommandMgr::StopCurPlot()
{
    constexpr int MOST = 16;
    for (int i = 0; s_pCurPlotGroup && i < MOST; ++i) {
        s_bOwes = true;
        const auto pPlot = s_pCurPlotGroup;
        if (pPlot->IsPause()) // for a talk
            CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
        pPlot->Stop();
        PlayAtOnce(CPlotGroupFactory::CLEAR_STAGE);
        Finish(*pPlot);
    }
    if (s_pCurPlotGroup) {
        engine::log::Error("CPlotCommandMgr: plots whose ends play each other");
        s_pCurPlotGroup = nullptr;
    }
}

void CPlotCommandMgr::Finish(CPlotCommandGroup& plot)
{
    if (s_pCurPlotGroup.get() != &plot)
        return;
    const auto pEnded = std::exchange(s_pCurPlotGroup, nullptr);
    pEnded->m_onEndCallback();
    OnEnded();
}

void CPlotCommandMgr::GiveBack()
{
    if (!s_pCurPlotGroup && std::exchange(s_bOwes, false))
        PlayAtOnce(CPlotGroupFactory::GIVE_BACK);
}

void CPlotCommandMgr::PlayAtOnce(int32_t nPlotID)
{
    const auto pPlot = CPlotGroupFactory::GetPlotGroup(nPlotID);
    if (!pPlot)
        return;
    for (const auto& pCommand : pPlot->m_listCommand)
        pCommand->Step(*pPlot, 0, 0);
}

std::map<int32_t, CPlotGroupFactory::Make>& CPlotGroupFactory::Makers()
{
    static std::map<int32_t, Make> dicMaker;
    return dicMaker;
}

std::shared_ptr<CPlotCommandGroup> CPlotGroupFactory::GetPlotGroup(int32_t nID)
{
    const auto found = Makers().find(nID);
    return found == Makers().end() ? nullptr : found->second();
}
