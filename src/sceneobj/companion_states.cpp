/*
 * Two states of the companion at home share a base that plays a state's animation again on each
 * entry into a home scene. The ill state opens a window for the cure, and its callback leaves the
 * state and starts a short timer that moves the scene object on from the state after it. The talk
 * state keeps an arrow on screen in step with the director's talk list. Both depend on the base's
 * OnCreate, which subscribes to the scene message.
 */
#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/cell.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "entity/played.h"
#include "sceneobj/scene_obj.h"
#include "sceneobj/scene_obj_root.h"
#include "sceneobj/scene_windows.h"

// The friend at home, who falls ill, gets well, and has things to say.
namespace {

using eAnimType = CSceneObjRoot_Bodeng::eAnimType;

class CCompanionState : public CSceneObjState_Base {
protected:
    explicit CCompanionState(eAnimType eAnim) : m_eAnim(eAnim) {}

    bool OnCreate() override
    {
        // A derived OnCreate has to call this one, or neither the animation nor OnComeHome follows
        // an entry.
        On<eMSG::Game_Character_Enter_Scene>(*this, &CCompanionState::OnEnterScene);
        return true;
    }
    void PlayAnim(eAnimType eAnim) const
    {
        if (auto* pRoot = dynamic_cast<CSceneObjRoot_Bodeng*>(Master().GetGameObjRoot()))
            pRoot->PlayAnim(eAnim);
    }
    virtual void OnComeHome() {}

private:
    // His figure is a new one each time.
    void OnEnterScene(const eMSG::sCharacter_Enter_Scene& enter)
    {
        const sSceneConfig* pScene = Table<CSceneConfigLoader>().GetConfig(enter.nSceneID);
        if (!pScene || !pScene->bIsHome)
            return;
        // The message also reaches a state that is not current. That one must not touch the
        // animation, but still gets OnComeHome, because the ill state has work to do just after it
        // has been left.
        if (IsCurrent())
            PlayAnim(m_eAnim);
        OnComeHome();
    }

    const eAnimType m_eAnim;
};

class CSceneObjState_Bodeng : public CCompanionState {
public:
    CSceneObjState_Bodeng() : CCompanionState(eAnimType::Weak) {}

private:
    static constexpr int32_t TEXT_STATE = 3053;
    static constexpr float REST = 5; // seconds

    bool OnCreate() override
    {
        return CCompanionState::OnCreate() && ParseNumber(Config().szParam, m_nSolveMaterielID);
    }
    void OnEnter() override { PlayAnim(eAnimType::Weak); }
    void OnExit() override { PlayAnim(eAnimType::Health); }
    void OnKeep() override
    {
        ShowWnd(
            sSaveBodengData{m_nSolveMaterielID, TextOf(TEXT_STATE), {*this, &CSceneObjState_Bodeng::OnSolveCallback}});
    }
    void OnSolveCallback()
    {
        // The order matters: OnComeHome starts the timer only when the state after this one is
        // current, so Exit has to come first.
        Exit();
        OnComeHome();
    }
    // Who was healed rests a little in the next state; also after the game was left meanwhile.
    void OnComeHome() override
    {
        if (IsResting())
            After(REST, *this, &CSceneObjState_Bodeng::OnTimer);
    }
    void OnTimer()
    {
        // Asked again, since the state may have changed during the five seconds. A step into an
        // end state is not taken by the timer.
        const int32_t nStateID = Master().GetCurStateID();
        if (IsResting() && !Master().NextStateIsEndState(nStateID))
            Master().GotoNextStateWithoutTrigger(nullptr, nStateID);
    }
    bool IsResting() const
    {
        const CSceneObjState_Base* pNow = Master().GetCurState();
        // Without the null check, no current state and no following state would compare as equal
        // and count as resting.
        return pNow && pNow == Master().GetStateAfter(GetID());
    }

    int32_t m_nSolveMaterielID = 0;
};
const CSceneObjStateKind<CSceneObjState_Bodeng> s_bodeng(eSceneObjState::BoDeng);

// While he has something to say, an arrow at the edge of the screen leads to him.
class CSceneObjState_BodengTalk : public CCompanionState {
public:
    CSceneObjState_BodengTalk() : CCompanionState(eAnimType::Health) {}

private:
    bool OnCreate() override
    {
        On<eMSG::Game_Character_Exit_Scene>(*this, &CSceneObjState_BodengTalk::HideTrack);
        On<eMSG::Game_BoDeng_RecordTalk>(*this, &CSceneObjState_BodengTalk::UpdateTrack);
        On<eMSG::Game_BoDeng_RemoveTalk>(*this, &CSceneObjState_BodengTalk::UpdateTrack);
        return CCompanionState::OnCreate();
    }
    void OnKeep() override { CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_TalkBoDeng); }
    void OnComeHome() override { UpdateTrack(); }

    void UpdateTrack()
    {
        const CDirector* pDirector = Played::Director();
        const bool bHasTalk = pDirector && !pDirector->GetTalkBoDengList().empty();
        const engine::Object* pFigure = Master().GetTransform();
        auto* pTrack = CUIMgr::GetInstance().GetWnd<ITrackPosition>(CUIDefine::UI_Game_TrackPosition);
        // Hiding needs no current state, but showing does. The test for index 0 keeps repeated
        // talk messages from adding a second arrow.
        if (!bHasTalk)
            HideTrack();
        else if (pTrack && pFigure && m_nTrackNodeIndex == 0 && IsCurrent())
            m_nTrackNodeIndex = pTrack->InsertNode(pFigure->Position(), "new_ui_caozuo_bodeng.png");
    }
    void HideTrack()
    {
        auto* pTrack = CUIMgr::GetInstance().GetWnd<ITrackPosition>(CUIDefine::UI_Game_TrackPosition);
        // The index is cleared even when the window is gone, so that a later UpdateTrack can
        // insert an arrow again.
        if (const int32_t nIndex = std::exchange(m_nTrackNodeIndex, 0); pTrack && nIndex != 0)
            pTrack->RemoveNode(nIndex);
    }

    // 0 means that no arrow is shown.
    int32_t m_nTrackNodeIndex = 0;
};
const CSceneObjStateKind<CSceneObjState_BodengTalk> s_bodengTalk(eSceneObjState::BoDengTalk);

} // namespace
