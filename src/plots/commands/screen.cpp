#include "plots/commands/screen.h"

#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "core/text/language_mgr.h"
#include "core/ui/head_talk.h"
#include "core/ui/layout.h"
#include "core/ui/ui_stage.h"
#include "engine/object/template.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "script/dialog.h"

namespace {

constexpr std::string_view HEAD_TALK_TEMPLATE = "worldobj_ui_head_talk";

// With no text somebody falls silent.
void Say(const CEntityUnit* pWho, Text content, float fDelayTime, float fKeepTime)
{
    CUIHeadTalk* pHeadTalk = pWho ? pWho->GetHeadTalk() : nullptr;
    if (pHeadTalk && content.nID == 0)
        pHeadTalk->FallSilent();
    else if (pHeadTalk)
        pHeadTalk->PlayImediately({TextOf(content.nID), fDelayTime, fKeepTime});
}

// The player is in it.
engine::Object* CurSceneRoot()
{
    const CScene* pScene = CGameWorld::ActiveScene();
    return pScene ? pScene->GetSceneGameObjRoot() : nullptr;
}

} // namespace

// --- Talking

void CPlotCommand_Dialog::OnTrigger(CPlotCommandGroup& plot) const
{
    PlayDialog(first.nID, plot.Hold());
}

// It may hand out a task, or open a way.
void CPlotCommand_Dialog::OnMissed() const
{
    ShowWnd(sDialogData{first.nID});
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
}

void CPlotCommand_HeadTalk_NPC::OnTrigger() const
{
    Say(EntitySystem().FindFirst<CEntityUnit>(CEntitySystem::NPC, who.nID), content, fDelayTime, fKeepTime);
}

void CPlotCommand_HeadTalk_Player::OnTrigger() const
{
    Say(Played::Director(), content, fDelayTime, fKeepTime);
}

template <class Where>
void CPlotCommand_HeadTalk_At<Where>::OnTrigger() const
{
    const auto v2Place = PlaceOf(where, eFirst::OfAll);
    const auto pTemplate = engine::FindAsset<engine::Template>(HEAD_TALK_TEMPLATE);
    engine::Object* pRoot = CurSceneRoot();
    if (!v2Place || !pTemplate || !pRoot)
        return;
    engine::Object& bubble = pTemplate->Instantiate(pRoot);
    bubble.SetPosition(*v2Place);
    if (auto* pHeadTalk = bubble.GetBelow<CUIHeadTalk>())
        pHeadTalk->PlayImediately({TextOf(content.nID), fDelayTime, fKeepTime});
    bubble.DestroyAfter(fDestroyTime);
}
template struct CPlotCommand_HeadTalk_At<Point>;
template struct CPlotCommand_HeadTalk_At<SceneObj>;

// --- Windows

void CPlotCommand_GameLayout_Hide::OnTrigger() const
{
    if (CLayoutBase* pLayout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout))
        pLayout->Hide();
    for (int32_t eWnd = CUIDefine::UI_COMMON_PLOT_HIDE_START; eWnd < CUIDefine::UI_COMMON_PLOT_HIDE_END; ++eWnd)
        CUIMgr::GetInstance().HideWnd(CUIDefine::eUIWnd(eWnd));
}

void CPlotCommand_GameLayout_Show::OnTrigger() const
{
    if (CLayoutBase* pLayout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout))
        pLayout->Show();
}

void CPlotCommand_UI_Show::OnTrigger() const
{
    CUIMgr::GetInstance().ShowWnd(eUIWnd);
}

void CPlotCommand_UI_Hide::OnTrigger() const
{
    CUIMgr::GetInstance().HideWnd(eUIWnd);
}

void CPlotCommand_UI_ShowTextIntro::OnTrigger() const
{
    ShowWnd(sTextIntroData{fFadeInTime, fKeepTime, fFadeOutTime, TextOf(content.nID), bFadeIn});
}

void CPlotCommand_ScreenFader_Show::OnTrigger() const
{
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_ScreenFader);
    ShowWnd(sScreenFaderData{fFadeInTime, fKeepTime, fFadeOutTime});
}

void CPlotCommand_NewGuide_ShowRunfastTips::OnTrigger() const
{
    Fire<eMSG::Game_Input_ShowFastrunTips>();
}

// --- Sound

namespace {

// Waits by itself: the plot may stand still, or be over.
struct CSoundLater : engine::Component {
    void Play()
    {
        CAudioUtil::Instance().PlayEffect(szName, GetObject().Parent(), bAsync);
        GetObject().Destroy();
    }

    std::string szName;
    bool bAsync = false;
};

} // namespace

void CPlotCommand_Sound_PlayOneShoot2D::OnTrigger() const
{
    engine::Object* pRoot = CurSceneRoot();
    if (!pRoot)
        return;
    auto& later = engine::Object::Make("sound later", pRoot).Add<CSoundLater>();
    later.szName = szName;
    later.bAsync = bAsync;
    if (fDelay > 0)
        After(fDelay, later, &CSoundLater::Play);
    else
        later.Play();
}

void CPlotCommand_Sound_PlayOneShoot3D::OnTrigger() const
{
    if (engine::Object* pRoot = CurSceneRoot())
        CAudioUtil::Instance().PlayEffectAtPoint(where, szName, pRoot, fDistance);
}

// --- Waiting

// As long as it does, it can be skipped.
bool IsFilmPlaying()
{
    return CUIMgr::GetInstance().IsVisable(sSkipData::WND);
}

void CPlotCommand_WaitForEvent::OnTrigger(CPlotCommandGroup& plot) const
{
    if (eEvent != eMSG::Game_TimeLine_Finish || IsFilmPlaying()) // else it was skipped already
        plot.HoldUntil(eEvent);
}
