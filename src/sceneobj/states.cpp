#include "combat/fight_part.h"
#include "core/platform/account_util.h"
#include "core/text/language_mgr.h"
#include "data/cell.h"
#include "data/furniture_config.h"
#include "data/table.h"
#include "entity/played.h"
#include "parts/task_query_part.h"
#include "parts/window_data.h"
#include "sceneobj/full_screen_plot.h"
#include "sceneobj/scene_obj.h"
#include "sceneobj/scene_windows.h"
#include "script/condition_group.h"
#include "script/plot.h"

// Most kinds of states: each does one thing, and then leaves, waits for an answer, or stays for the next who comes.
namespace {

using eState = eSceneObjState;
using eWnd = CUIDefine::eUIWnd;

// --- Those that read nothing

struct CSceneObjState_Empty : CSceneObjState_Base {
    void OnKeep() override { Exit(); }
};
const CSceneObjStateKind<CSceneObjState_Empty> s_empty(eState::Empty);

// Whoever comes to it only begins it. The next use leads on.
struct CSceneobjState_Interrupt : CSceneObjState_Empty {
    void ExTrigger() override { IsCurrent() ? OnKeep() : Enter(); }
};
const CSceneObjStateKind<CSceneobjState_Interrupt> s_interrupt(eState::Interrupt);

template <eWnd eShown>
struct CSceneObjState_UIShow : CSceneObjState_Base {
    void OnKeep() override { CUIMgr::GetInstance().ShowWnd(eShown); }
};
using CSceneObjState_UIShow_End = CSceneObjState_UIShow<eWnd::UI_Game_End>;
using CSceneObjState_UIShow_WantedNeil = CSceneObjState_UIShow<eWnd::UI_Game_WantedNeil>;
const CSceneObjStateKind<CSceneObjState_UIShow_End> s_uiShowEnd(eState::UIShow_End);
const CSceneObjStateKind<CSceneObjState_UIShow_WantedNeil> s_uiShowWantedNeil(eState::UIShow_WantedNeil);

// --- Those that read a number

struct CNumberState : CSceneObjState_Base {
    bool OnCreate() override { return ParseNumber(Config().szParam, m_nParamID); }
    int32_t m_nParamID = 0;
};

struct CSceneObjState_PlotTrigger : CNumberState {
    void OnKeep() override
    {
        CPlotCommandMgr::Play(m_nParamID);
        Exit();
    }
};
const CSceneObjStateKind<CSceneObjState_PlotTrigger> s_plotTrigger(eState::PlotTrigger);

struct CSceneObjState_PlayFullScreenPlot : CNumberState {
    void OnKeep() override
    {
        CFullScreenPlotMgr::PlayFullScreenPlot(m_nParamID);
        Exit();
    }
};
const CSceneObjStateKind<CSceneObjState_PlayFullScreenPlot> s_playFullScreenPlot(eState::PlayFullScreenPlot);

struct CSceneObjState_FurnitureBuild : CNumberState {
    void OnKeep() override { ShowWnd(sBuildData{m_nParamID, {*this, &CSceneObjState_FurnitureBuild::Exit}}); }
};
const CSceneObjStateKind<CSceneObjState_FurnitureBuild> s_furnitureBuild(eState::Furniture_Build);

// One works at a table, and sleeps in a bed.
struct CSceneObjState_FurnitureWork : CNumberState {
    // It was built just now. For a bed that counts as a night.
    void OnEnter() override
    {
        if (const CCharacter* pCharacter = Played::Character())
            m_v2Slept = pCharacter->GetPlayerPos();
    }
    void OnKeep() override
    {
        const auto* pFurniture = Table<CFurnitureConfigLoader>().GetConfig(m_nParamID);
        if (pFurniture && pFurniture->eClass == sFurnitureConfig::eFurnitureClass::Bed)
            Sleep();
        else
            ShowWnd(sWorkTableData{m_nParamID});
    }
    // Who got up well takes a step first: one press too many costs no night, and no food.
    void Sleep()
    {
        constexpr int32_t PLOT_SLEEP = 1110, TEXT_NOT_TIRED = 170074;
        const auto* pFight = Played::CharacterPart<CFightPart>();
        if (!pFight)
            return;
        const glm::vec2 v2Here = Played::Character()->GetPlayerPos();
        const bool bIsWell = pFight->GetCurHP() == pFight->GetMaxHP();
        if (std::exchange(m_v2Slept, v2Here) == v2Here && bIsWell)
            return CDirector::Say({{TextOf(TEXT_NOT_TIRED)}});
        CPlotCommandMgr::Play(PLOT_SLEEP);
    }

    std::optional<glm::vec2> m_v2Slept; // where she stood
};
const CSceneObjStateKind<CSceneObjState_FurnitureWork> s_furnitureWork(eState::Furniture_Work);

struct CSceneObjState_UIShow_Activity : CNumberState {
    void OnKeep() override { ShowWnd(sWorkTableData{m_nParamID}, eWnd::UI_Game_ActivityTable); }
};
const CSceneObjStateKind<CSceneObjState_UIShow_Activity> s_uiShowActivity(eState::UIShow_Activity);

// Without a server nobody would ever read the answers.
struct CSceneObjState_Vote : CNumberState {
    void OnKeep() override
    {
        constexpr int32_t TEXT_FULL = 170073;
        if (CAccountUtil::GetServerIP_DB().empty())
            CDirector::Say({{TextOf(TEXT_FULL)}});
        else
            ShowWnd(sVoteData{m_nParamID, {*this, &CSceneObjState_Vote::Exit}});
    }
};
const CSceneObjStateKind<CSceneObjState_Vote> s_vote(eState::Vote);

struct CSceneObjState_ShowPaper : CNumberState {
    void OnKeep() override
    {
        ShowWnd(sPaperData{TextOf(m_nParamID)});
        Exit();
    }
};
const CSceneObjStateKind<CSceneObjState_ShowPaper> s_showPaper(eState::ShowPaper);

// Wants something: a group of conditions, or a thing that is left there.
struct CSceneObjState_ConditionCom : CNumberState {
    void OnKeep() override
    {
        ShowWndHere(sConditionComData{m_nParamID,
                                      Config().szStringTips,
                                      GetDesc(),
                                      {*this, &CSceneObjState_ConditionCom::Exit},
                                      {*this, &CSceneObjState_ConditionCom::ExitFail}},
                    eWnd::UI_Game_Condition_Com);
    }
};
const CSceneObjStateKind<CSceneObjState_ConditionCom> s_conditionCom(eState::Condition_Com);

struct CSceneObjState_ConditionDrop : CNumberState {
    void OnKeep() override
    {
        ShowWndHere(sConditionDropData{m_nParamID,
                                       Config().szStringTips,
                                       GetDesc(),
                                       {*this, &CSceneObjState_ConditionDrop::Exit},
                                       {*this, &CSceneObjState_ConditionDrop::ExitFail}},
                    eWnd::UI_Game_Condition_Drop);
    }
};
const CSceneObjStateKind<CSceneObjState_ConditionDrop> s_conditionDrop(eState::Condition_Drop);

// --- Those that say something: text=seconds, joined by +

// In the language of this moment; none when they aren't written so.
std::vector<sHeadTalkData> ReadLines(std::string_view szText)
{
    std::vector<sHeadTalkData> listData;
    const bool bRead = EachPart(szText, '+', [&](std::string_view szPart) {
        int32_t nTextID = 0;
        const auto pair = SplitPair(szPart);
        sHeadTalkData& line = listData.emplace_back();
        if (!pair || !ParseNumber(pair->first, nTextID) || !ParseNumber(pair->second, line.fKeepTime))
            return false;
        line.szText = TextOf(nTextID);
        return true;
    });
    return bRead ? listData : std::vector<sHeadTalkData>();
}

struct CSceneObjState_PlayerHeadTalkLoop : CSceneObjState_Base {
    bool OnCreate() override { return !ReadLines(Config().szParam).empty(); }
    void OnKeep() override { CDirector::Say(ReadLines(Config().szParam)); }
};
const CSceneObjStateKind<CSceneObjState_PlayerHeadTalkLoop> s_playerHeadTalkLoop(eState::PlayerHeadTalk_Loop);

struct CSceneObjState_PlayerHeadTalk : CSceneObjState_PlayerHeadTalkLoop {
    void OnKeep() override
    {
        CSceneObjState_PlayerHeadTalkLoop::OnKeep();
        Exit();
    }
};
const CSceneObjStateKind<CSceneObjState_PlayerHeadTalk> s_playerHeadTalk(eState::PlayerHeadTalk);

struct CSceneObjState_TaskBoard : CSceneObjState_Base {
    void OnKeep() override
    {
        constexpr int32_t TEXT_NOTHING_NEW = 60020;
        const auto* pTasks = Master().GetPart<CTaskQueryPart>();
        const std::vector<int32_t> listTask = pTasks ? pTasks->GetCanAcceptList() : std::vector<int32_t>();
        if (listTask.empty())
            CDirector::Say({{TextOf(TEXT_NOTHING_NEW)}});
        else
            ShowWnd(sTaskBoardData{listTask});
    }
};
const CSceneObjStateKind<CSceneObjState_TaskBoard> s_taskBoard(eState::TaskBoard);

// The last part is a group of conditions: until it holds, there is nothing but words.
struct CSceneObjState_PlayerHeadTalkLoopCondition : CSceneObjState_Base {
    bool OnCreate() override
    {
        const std::vector<std::string> listPart = SplitText(Config().szParam, '+');
        return listPart.size() == 2 && !ReadLines(listPart[0]).empty() && ParseNumber(listPart[1], m_nCondition);
    }
    void OnKeep() override
    {
        if (CConditionGroup::Judge(m_nCondition))
            Exit();
        else
            CDirector::Say(ReadLines(SplitText(Config().szParam, '+')[0]));
    }

    int32_t m_nCondition = 0;
};
const CSceneObjStateKind<CSceneObjState_PlayerHeadTalkLoopCondition>
    s_playerHeadTalkLoopCondition(eState::PlayerHeadTalk_Loop_Condition);

// --- A question in front of everything: title=text=urgency=anchor

struct CSceneObjState_UIShow_TipsWnd : CSceneObjState_Base {
    bool OnCreate() override { return ParseNumbers(Config().szParam, '=', m_listParam) && m_listParam.size() == 4; }
    void OnKeep() override
    {
        m_listParam.resize(4);
        CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType(m_listParam[2]), TextOf(m_listParam[0]),
                                                               TextOf(m_listParam[1]), {}, {},
                                                               eTipsAnchor(m_listParam[3]));
    }

    std::vector<int32_t> m_listParam;
};
const CSceneObjStateKind<CSceneObjState_UIShow_TipsWnd> s_uiShowTipsWnd(eState::UIShow_TipsWnd);

} // namespace
