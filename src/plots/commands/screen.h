#pragma once

#include "core/audio/audio_util.h"
#include "core/event/emsg.h"
#include "core/ui/ui_define.h"
#include "plots/actors.h"
#include "script/plot.h"

// What a plot says, shows and lets hear. See CPlotCommand for what the functions are.

// --- Talking

// The plot waits until it is over.
struct CPlotCommand_Dialog {
    Reply first;
    void OnTrigger(CPlotCommandGroup& plot) const;
    void OnMissed() const;
};

struct CPlotCommand_HeadTalk_NPC {
    Npc who;
    Text content;
    float fDelayTime;
    float fKeepTime;
    void OnTrigger() const;
};
struct CPlotCommand_HeadTalk_Player {
    Text content;
    float fDelayTime;
    float fKeepTime;
    void OnTrigger() const;
};
// Where nobody stands. It is gone after so many seconds, whether all was said or not.
template <class Where>
struct CPlotCommand_HeadTalk_At {
    float fDestroyTime;
    Text content;
    float fDelayTime;
    float fKeepTime;
    Where where;
    void OnTrigger() const;
};
using CPlotCommand_HeadTalk_Point = CPlotCommand_HeadTalk_At<Point>;
using CPlotCommand_HeadTalk_SceneObj = CPlotCommand_HeadTalk_At<SceneObj>;

// --- Windows

struct CPlotCommand_GameLayout_Hide {
    void OnTrigger() const;
};
struct CPlotCommand_GameLayout_Show {
    void OnTrigger() const;
};
struct CPlotCommand_UI_Show {
    CUIDefine::eUIWnd eUIWnd;
    void OnTrigger() const;
};
struct CPlotCommand_UI_Hide {
    CUIDefine::eUIWnd eUIWnd;
    void OnTrigger() const;
};
struct CPlotCommand_UI_ShowFinal {
    void OnTrigger() const { CPlotCommand_UI_Show{CUIDefine::UI_Common_Final}.OnTrigger(); }
};
struct CPlotCommand_UI_ShowTextIntro {
    Text content;
    float fFadeInTime;
    float fKeepTime;
    float fFadeOutTime;
    bool bFadeIn;
    void OnTrigger() const;
};
struct CPlotCommand_ScreenFader_Show {
    float fFadeInTime;
    float fKeepTime;
    float fFadeOutTime;
    void OnTrigger() const;
};
// How the fast run works, and where.
struct CPlotCommand_NewGuide_ShowRunfastTips {
    void OnTrigger() const;
};

// --- Sound

struct CPlotCommand_Audio_FadeInEffect {
    float fFadeTime;
    void OnTrigger() const { CAudioUtil::Instance().FadeInEffect(fFadeTime, 0); }
};
struct CPlotCommand_Audio_FadeInMusic {
    float fFadeTime;
    void OnTrigger() const { CAudioUtil::Instance().FadeInMusic(fFadeTime, 0); }
};
struct CPlotCommand_Audio_FadeOutEffect {
    float fFadeOutTime;
    bool bDisEnable;
    void OnTrigger() const { CAudioUtil::Instance().FadeOutEffect(fFadeOutTime, 0, bDisEnable); }
};
struct CPlotCommand_Audio_FadeOutMusic {
    float fFadeOutTime;
    bool bDisEnable;
    void OnTrigger() const { CAudioUtil::Instance().FadeOutMusic(fFadeOutTime, 0, bDisEnable); }
};
struct CPlotCommand_Sound_PlayOneShoot2D {
    const char* szName;
    bool bAsync;
    float fDelay;
    void OnTrigger() const;
};
struct CPlotCommand_Sound_PlayOneShoot3D {
    const char* szName;
    Point where;
    float fDistance; // 0: as far as sounds are usually heard
    void OnTrigger() const;
};

// --- Waiting

// In the place where the player is, also while it stands still for a talk.
bool IsFilmPlaying();

// The plot goes on when this has happened.
struct CPlotCommand_WaitForEvent {
    eMSG::EVENT eEvent;
    void OnTrigger(CPlotCommandGroup& plot) const;
};
