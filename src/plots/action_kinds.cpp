#include "character/cinematic_point.h"
#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/ui/layout.h"
#include "data/bodeng_config.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/draw/camera_control.h"
#include "entity/game_world.h"
#include "parts/pack_part.h"
#include "parts/team_part.h"
#include "plots/finders.h"
#include "script/action_group.h"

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
        if (!eWnd)
            return Failed;
        CUIMgr::GetInstance().ShowWnd(*eWnd);
        return Ended;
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

// The screen's poisoned look was given up; content may still ask for it.
struct CAction_ScreenEffect_Poison : CActionBase {
    eResult Do() { return EntitySystem().GetEntityMgr(Mgr::Character, m_uTriggerUID) ? Ended : Failed; }
};
using CAction_ActiveScreenEffect_Poison = CAction_ScreenEffect_Poison;
using CAction_ShutdownScreenEffect_Poison = CAction_ScreenEffect_Poison;

// So was the book that opens by itself.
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
        engine::CameraControl* pCamera = engine::CameraControl::Get();
        if (!pCamera || listStop.empty())
            return Failed;
        pCamera->Visit(std::move(listStop), {*this, &CAction_CameraCinematics::OnEnd});
        return GoesOn;
    }
};

// --- Places, people and things

struct CAction_SceneShowOrHide : CActionBase {
    eResult Do(int32_t nSceneID, int32_t nHide)
    {
        if (auto* pScene = FindFirst<CScene>(Mgr::Scene, nSceneID))
            pScene->SetPropNum(CPropValue::Original, SceneField_IsReached, nHide == 1 ? 0 : 1);
        return Ended;
    }
};

struct CAction_MarkMainCharacter : CActionBase {
    eResult Do(int32_t nCharacterID)
    {
        const CCharacter* pMain = FindFirst<CCharacter>(Mgr::Character, nCharacterID);
        if (!pMain)
            return Ended;
        for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(Mgr::Character))
            pEntity->SetPropNum(CPropValue::Original, CharacterField_IsMain, pEntity == pMain);
        return Ended;
    }
};

struct CAtion_AddRecruitCharacter : CActionBase {
    eResult Do(int32_t nCharacterID)
    {
        auto* pTeam = DirectorPart<CTeamPart>();
        const CCharacter* pCharacter = FindFirst<CCharacter>(Mgr::Character, nCharacterID);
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
        auto* pPack = DirectorPart<CPackPart_Director>();
        if (!pPack)
            return Failed;
        pPack->AddMateriel(ePack, nMaterielID, nNum, 100, true);
        return Ended;
    }
};

struct CAction_ReduceMaterielFromPack : CActionBase {
    eResult Do(ePackType ePack, int32_t nMaterielID, int32_t nNum)
    {
        auto* pPack = DirectorPart<CPackPart_Director>();
        if (!pPack)
            return Failed;
        pPack->RemoveMateriel(PackOf(nMaterielID, ePack), nMaterielID, nNum);
        return Ended;
    }
};

struct CAction_PlayEffectSound_2D : CActionBase {
    eResult Do(const std::string& szSound)
    {
        const CGameWorld* pWorld = CGameWorld::Active();
        if (!pWorld || !pWorld->GetCurScene())
            return Failed;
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
    {Kind::MarkMainCharacter, Action<CAction_MarkMainCharacter>()},
    {Kind::ShowOpenSurvivalBook, Action<CAction_ShowOpenSurvivalBook>()},
    {Kind::AddRecruitCharacter, Action<CAtion_AddRecruitCharacter>()},
    {Kind::ShowUIWnd, Action<CAction_ShowUIWnd>("CAction_ShowUIWnd OnExAction error : ")},
    {Kind::PlayEffectSound_2D, Action<CAction_PlayEffectSound_2D>("CAction_PlayEffectSound_2D OnExAction error : ")},
    {Kind::RecordBoDengTalk, Action<CAction_RecordBoDengTalk>("CAction_RecordBoDengTalk OnExAction error : ")},
    {Kind::AddMaterielToPack, Action<CAction_AddMaterielToPack>("CAction_AddMaterielToPack OnExAction error : ")},
    {Kind::ReduceMaterielFromPack,
     Action<CAction_ReduceMaterielFromPack>("CAtion_ReduceMaterielFromPack OnExAction error : ")},
    {Kind::ShowTips_Smallmap, Action<CAction_ShowTips_Smallmap>()},
    {Kind::ShowTips_Home, Action<CAction_ShowTips_Home>()},
    {Kind::ActiveScreenEffect_Poison,
     Action<CAction_ActiveScreenEffect_Poison>("CAction_ActiveScreenEffect_Poison OnExAction error : ")},
    {Kind::ShutdownScreenEffect_Poison,
     Action<CAction_ShutdownScreenEffect_Poison>("CAction_ShutdownScreenEffect_Poison OnExAction error : ")},
}};

} // namespace
