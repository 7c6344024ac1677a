#include "character/cinematic_point.h"
#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/space/scene_grid_mgr.h"
#include "core/text/language_mgr.h"
#include "core/ui/head_talk.h"
#include "core/ui/layout.h"
#include "data/bodeng_config.h"
#include "data/fields/character.h"
#include "data/fields/scene.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "entity/npc.h"
#include "entity/played.h"
#include "parts/pack_part.h"
#include "parts/promise_part.h"
#include "parts/team_part.h"
#include "parts/window_data.h"
#include "plots/alive.h"
#include "plots/commands/camera.h"
#include "sceneobj/scene_obj.h"
#include "script/action_group.h"
#include "script/plot.h"

namespace {

using Kind = sActionConfig::eActionType;
using Mgr = CEntitySystem;

// --- The screen

struct CAction_ShowGameUI : CActionBase {
    eResult Do()
    {
        if (CLayoutBase* pLayout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout))
            pLayout->Show();
        return Ended;
    }
};

struct CAction_HideGameUI : CActionBase {
    eResult Do()
    {
        if (CLayoutBase* pLayout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout))
            pLayout->Hide();
        return Ended;
    }
};

struct CAction_ShowUIWnd : CActionBase {
    eResult Do(const std::string& szWnd)
    {
        const auto eWnd = CUIDefine::FindWnd(szWnd);
        return eWnd && CUIMgr::GetInstance().ShowWnd(*eWnd) ? Ended : Failed;
    }
};

struct CAction_ShowTips_Smallmap : CActionBase {
    eResult Do()
    {
        Fire<eMSG::Game_Input_ShowSmallmapTips>();
        return Ended;
    }
};

struct CAction_ShowTips_Home : CActionBase {
    eResult Do()
    {
        Fire<eMSG::Game_Input_ShowHomeTips>();
        return Ended;
    }
};

// The screen has no poisoned look, though content may ask for it.
struct CAction_ScreenEffect_Poison : CActionBase {
    eResult Do() { return EntitySystem().GetEntityMgr(Mgr::Character, m_uTriggerUID) ? Ended : Failed; }
};
using CAction_ActiveScreenEffect_Poison = CAction_ScreenEffect_Poison;
using CAction_ShutdownScreenEffect_Poison = CAction_ScreenEffect_Poison;

// Nor does the book open by itself.
struct CAction_ShowOpenSurvivalBook : CActionBase {
    eResult Do() { return Ended; }
};

// --- What takes time

struct CAction_WaitForSecond : CActionBase {
    eResult Do(int32_t nSeconds)
    {
        After(float(nSeconds), *this, &CAction_WaitForSecond::OnEnd);
        return GoesOn;
    }
};

struct CAction_CameraCinematics : CActionBase {
    eResult Do(const std::vector<int32_t>& listPoint, const std::vector<float>& listMove,
               const std::vector<float>& listPause)
    {
        std::vector<engine::CameraControl::Stop> listStop;
        for (size_t i = 0; i < listPoint.size(); ++i) {
            CCameraCinematicPoint* pPoint = CCameraCinematicPointMgr::GetPoint(listPoint[i]);
            if (!pPoint)
                continue;
            if (i >= listMove.size() || i >= listPause.size())
                return Failed;
            listStop.push_back({&pPoint->GetObject(), listMove[i], listPause[i]});
        }
        if (listStop.empty())
            return Failed;
        engine::CameraControl* pCamera = engine::CameraControl::Get();
        if (!pCamera)
            return Ended; // nobody is looking
        pCamera->Visit(std::move(listStop), {*this, &CAction_CameraCinematics::OnSeen});
        m_look = EachFrame(*this, &CAction_CameraCinematics::Look);
        return GoesOn;
    }

private:
    // Whoever lives there is awake while it looks.
    void Look()
    {
        if (const std::optional<glm::vec2> v2Place = CameraPlace())
            CSceneGridMgr::Instance().Tick(*v2Place);
    }
    void OnSeen()
    {
        m_look.End();
        if (const CCharacter* pCharacter = Played::Character())
            CSceneGridMgr::Instance().Tick(pCharacter->GetPlayerPos());
        OnEnd();
    }

    engine::Token m_look;
};

// Somebody says lines above his head; the next row follows the last of them.
struct CAction_HeadTalk : CActionBase {
    eResult Say(const CEntityUnit* pWho, const std::vector<int32_t>& listText, std::vector<float> listKeep,
                std::vector<float> listDelay)
    {
        if (listText.empty() || listKeep.size() < listText.size() || listDelay.size() < listText.size())
            return Failed;
        CUIHeadTalk* pHeadTalk = pWho ? pWho->GetHeadTalk() : nullptr;
        if (!pHeadTalk)
            return Ended;
        std::vector<sHeadTalkData> listData;
        for (size_t i = 0; i < listText.size(); ++i)
            listData.push_back({TextOf(listText[i]), listDelay[i], listKeep[i]});
        pHeadTalk->PushContent(std::move(listData), {*this, &CAction_HeadTalk::OnEnd});
        pHeadTalk->Play();
        return GoesOn;
    }
};

struct CAction_PlayerHeadTalk : CAction_HeadTalk {
    eResult Do(const std::vector<int32_t>& listText, std::vector<float> listKeep, std::vector<float> listDelay)
    {
        constexpr float KEEP_TIME = 5;
        if (listKeep.size() > listText.size())
            return Failed;
        listKeep.resize(listText.size(), KEEP_TIME);
        if (listDelay.empty())
            listDelay.resize(listText.size());
        return Say(Played::MainCharacter(), listText, listKeep, listDelay);
    }
};

struct CAction_MonsterHeadTalk : CAction_HeadTalk {
    eResult Do(int32_t nConfigID, const std::vector<int32_t>& listText, const std::vector<float>& listKeep)
    {
        return Say(EntitySystem().FindFirst<CMonster>(Mgr::Monster, nConfigID), listText, listKeep,
                   std::vector<float>(listText.size()));
    }
};

// --- Places, people and things

struct CAction_SceneShowOrHide : CActionBase {
    eResult Do(int32_t nSceneID, int32_t nHide)
    {
        if (auto* pScene = EntitySystem().FindFirst<CScene>(Mgr::Scene, nSceneID))
            pScene->SetPropNum(CPropValue::Original, SceneField_IsReached, nHide == 1 ? 0 : 1);
        return Ended;
    }
};

struct CAction_MarkMainCharacter : CActionBase {
    eResult Do(int32_t nCharacterID)
    {
        const CCharacter* pMain = EntitySystem().FindFirst<CCharacter>(Mgr::Character, nCharacterID);
        if (!pMain)
            return Ended;
        for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(Mgr::Character))
            static_cast<CCharacter*>(pEntity)->SetPropNum(CPropValue::Original, CharacterField_IsMain,
                                                          pEntity == pMain);
        return Ended;
    }
};

struct CAtion_AddRecruitCharacter : CActionBase {
    eResult Do(int32_t nCharacterID)
    {
        auto* pTeam = Played::DirectorPart<CTeamPart>();
        const CCharacter* pCharacter = EntitySystem().FindFirst<CCharacter>(Mgr::Character, nCharacterID);
        if (pTeam && pCharacter)
            pTeam->AddRecruitCharacter(pCharacter->GetUID());
        return Ended;
    }
};

struct CAction_RecordBoDengTalk : CActionBase {
    eResult Do(int32_t nTalkID)
    {
        CDirector* pDirector = EntitySystem().GetDirector();
        if (pDirector && Table<CBoDengConfigLoader>().GetConfig(nTalkID))
            pDirector->RecordTalkBoDeng(nTalkID);
        return Ended;
    }
};

struct CAction_AddMaterielToPack : CActionBase {
    eResult Do(ePackType ePack, int32_t nMaterielID, int32_t nNum)
    {
        auto* pPack = Played::DirectorPart<CPackPart_Director>();
        if (!pPack)
            return Failed;
        pPack->AddMateriel(ePack, nMaterielID, nNum, 100, true);
        return Ended;
    }
};

struct CAction_ReduceMaterielFromPack : CActionBase {
    eResult Do(ePackType ePack, int32_t nMaterielID, int32_t nNum)
    {
        auto* pPack = Played::DirectorPart<CPackPart_Director>();
        if (!pPack)
            return Failed;
        pPack->RemoveMateriel(pPack->GetPackOf(nMaterielID, ePack), nMaterielID, nNum);
        return Ended;
    }
};

struct CAction_SceneObjTrigger : CActionBase {
    eResult Do(int32_t nSceneObjID)
    {
        if (auto* pSceneObj = CSceneObj::Find(nSceneObjID))
            pSceneObj->Trigger();
        return Ended;
    }
};

struct CAction_SceneObjGoToEndState : CActionBase {
    eResult Do(int32_t nSceneObjID)
    {
        if (auto* pSceneObj = CSceneObj::Find(nSceneObjID))
            pSceneObj->ForceGoToEndState();
        return Ended;
    }
};

struct CAction_SceneObjForceNextState : CActionBase {
    eResult Do(int32_t nSceneObjID)
    {
        if (auto* pSceneObj = CSceneObj::Find(nSceneObjID))
            pSceneObj->GotoNextStateWithoutTrigger(Played::MainCharacter(), pSceneObj->GetCurStateID());
        return Ended;
    }
};

struct CAction_ChangeMonsterAliveState : CActionBase {
    eResult Do(int32_t nConfigID, int32_t nAlive)
    {
        SetAliveState(nConfigID, nAlive == 1 ? eMonsterAliveState::Live : eMonsterAliveState::Dead);
        return Ended;
    }
};

struct CAction_OpenNPCRewardWnd : CActionBase {
    eResult Do(int32_t nNpcID)
    {
        if (const auto* pNPC = EntitySystem().FindFirst<CNPC>(Mgr::NPC, nNpcID))
            ShowWnd(sTaskRewardData{pNPC->GetUID()});
        return Ended;
    }
};

struct CAction_ShowUIWnd_Game_Exchange : CActionBase {
    eResult Do(int32_t nNpcID)
    {
        if (const auto* pNPC = EntitySystem().FindFirst<CNPC>(Mgr::NPC, nNpcID))
            ShowWnd(sExchangeData{pNPC->GetUID()});
        return Ended;
    }
};

struct CAction_PlayPlotGroup : CActionBase {
    eResult Do(int32_t nPlotID)
    {
        CPlotCommandMgr::Play(nPlotID);
        return Ended;
    }
};

struct CAction_AcceptPromiseAndShowUI : CActionBase {
    eResult Do(int32_t nPromiseID)
    {
        auto* pPromise = Played::DirectorPart<CPromisePart>();
        if (!pPromise)
            return Failed;
        pPromise->AcceptPromise(nPromiseID);
        ShowWnd(sTaskDetailData{sTaskDetailData::ePanelType::Promise, nPromiseID});
        return Ended;
    }
};

struct CAction_AddItemToNPCReward : CActionBase {
    eResult Do(int32_t nNpcID, int32_t nMaterielID, int32_t nNum)
    {
        const auto* pNPC = EntitySystem().FindFirst<CNPC>(Mgr::NPC, nNpcID);
        auto* pPack = pNPC ? pNPC->GetPart<CPackPart>() : nullptr;
        if (pNPC && !pPack)
            return Failed;
        if (pPack)
            pPack->AddMaterielToContainer(eContainerType::Reward, nMaterielID, nNum);
        return Ended;
    }
};

struct CAction_PlayEffectSound_2D : CActionBase {
    eResult Do(const std::string& szSound)
    {
        if (!CGameWorld::ActiveScene())
            return Failed;
        if (!CActionFactory::IsHurrying())
            CAudioUtil::Instance().PlayEffect(szSound, nullptr, false);
        return Ended;
    }
};

const CActionKinds s_kinds{{
    {Kind::SceneShowOrHide, Action<CAction_SceneShowOrHide>("动作表配置错误，CAction_SceneShowOrHide ExAction error")},
    {Kind::CameraCinematic,
     Action<CAction_CameraCinematics>("动作表配置错误，CAction_CameraCinematics ExAction error")},
    {Kind::ShowGameUI, Action<CAction_ShowGameUI>()},
    {Kind::HideGameUI, Action<CAction_HideGameUI>()},
    {Kind::WaitForSecond, Action<CAction_WaitForSecond>("动作表配置，等待几秒等待下一次动作，出错 ")},
    {Kind::PlayerHeadTalk, Action<CAction_PlayerHeadTalk>("动作表，玩家头顶说话配置错误:")},
    {Kind::MonsterHeadTalk, Action<CAction_MonsterHeadTalk>("动作表，怪物、NPC头顶说话配置错误 :")},
    {Kind::SceneObjTrigger, Action<CAction_SceneObjTrigger>("CAction_SceneObjTrigger OnExAction error : ")},
    {Kind::AddItemToNPCReward, Action<CAction_AddItemToNPCReward>("CAction_AddItemToNPCReward OnExAction error : ")},
    {Kind::MarkMainCharacter, Action<CAction_MarkMainCharacter>()},
    {Kind::ShowOpenSurvivalBook, Action<CAction_ShowOpenSurvivalBook>()},
    {Kind::PlayPlotGroup, Action<CAction_PlayPlotGroup>()},
    {Kind::AddRecruitCharacter, Action<CAtion_AddRecruitCharacter>()},
    {Kind::OpenNPCRewardWnd, Action<CAction_OpenNPCRewardWnd>()},
    {Kind::SceneObjGoToEndState,
     Action<CAction_SceneObjGoToEndState>("CAction_SceneObjGoToEndState OnExAction error : ")},
    {Kind::ShowUIWnd, Action<CAction_ShowUIWnd>("CAction_ShowUIWnd OnExAction error : ")},
    {Kind::PlayEffectSound_2D, Action<CAction_PlayEffectSound_2D>("CAction_PlayEffectSound_2D OnExAction error : ")},
    {Kind::ShowUIWnd_Game_Exchange,
     Action<CAction_ShowUIWnd_Game_Exchange>("CAction_ShowUIWnd_Game_Exchange OnExAction error : ")},
    {Kind::RecordBoDengTalk, Action<CAction_RecordBoDengTalk>("CAction_RecordBoDengTalk OnExAction error : ")},
    {Kind::AddMaterielToPack, Action<CAction_AddMaterielToPack>("CAction_AddMaterielToPack OnExAction error : ")},
    {Kind::ChangeMonsterAliveState,
     Action<CAction_ChangeMonsterAliveState>("CAction_ChangeMonsterAliveState OnExAction error : ")},
    {Kind::ReduceMaterielFromPack,
     Action<CAction_ReduceMaterielFromPack>("CAtion_ReduceMaterielFromPack OnExAction error : ")},
    {Kind::SceneObjForceNextState,
     Action<CAction_SceneObjForceNextState>("CAction_SceneObjForceNextState OnExAction error : ")},
    {Kind::AcceptPromiseAndShowUI,
     Action<CAction_AcceptPromiseAndShowUI>("CAction_AcceptPromiseAndShowUI OnExAction error : ")},
    {Kind::ShowTips_Smallmap, Action<CAction_ShowTips_Smallmap>()},
    {Kind::ShowTips_Home, Action<CAction_ShowTips_Home>()},
    {Kind::ActiveScreenEffect_Poison,
     Action<CAction_ActiveScreenEffect_Poison>("CAction_ActiveScreenEffect_Poison OnExAction error : ")},
    {Kind::ShutdownScreenEffect_Poison,
     Action<CAction_ShutdownScreenEffect_Poison>("CAction_ShutdownScreenEffect_Poison OnExAction error : ")},
}};

} // namespace
