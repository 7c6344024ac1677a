#pragma once

#include "core/ui/ui_define.h"
#include "engine/object/callback.h"

#include <glm/vec2.hpp>

#include <map>
#include <string>

// How windows cover the screen and set a scene for the player. The records stand here because scripts and fights, which lie
// below the windows, use them too. Each window hides by itself, but for the plot window.
//
//   ShowWnd(sLoadingData{{*this, &CWorld::ChangeScene}}); // core/ui/ui_mgr.h

// What is asked for while it shows comes after what it is doing.
struct sLoadingData {
    static constexpr auto WND = CUIDefine::UI_Common_Loading;

    engine::Callback<void()> onExLoading; // runs once the screen is covered
    bool bOnlyFadeOut = false;            // the screen is covered already: it runs at once
};

// A scene of its own in place of the game. Whoever shows it hides it.
struct sPlotSceneData {
    static constexpr auto WND = CUIDefine::UI_Common_Plot;

    std::string szSceneName;
    float fTimeLength = 0; // seconds until the callback
    engine::Callback<void()> onPlayEndCallback;
};

// What the player may leave out. Whoever shows it hides it, when nothing of that is to be seen any more.
struct sSkipData {
    static constexpr CUIDefine::eUIWnd WND{CUIDefine::UI_Common_Tips + 100}; // below the question whether to leave

    engine::Callback<void()> onSkip;
};

// Fades the screen to black and back, in seconds. To begin anew, hide it first.
struct sScreenFaderData {
    static constexpr auto WND = CUIDefine::UI_Common_ScreenFader;

    float fTime_FadeIn = 0;
    float fTime_Keep = 0;
    float fTime_FadeOut = 0;
};

// A few words on an empty screen, in seconds.
struct sTextIntroData {
    static constexpr auto WND = CUIDefine::UI_Common_TextIntro;

    float fFadeInTime = 1;
    float fKeepTime = 0; // from the show to the fade-out, and fFadeInTime more
    float fFadeOutTime = 1;
    std::string szText;
    bool bFadeIn = false;
};

// UI_Common_Cinematic, which always shows: CUIMgr::GetInstance().GetWnd<ICinematicBars>(CUIDefine::UI_Common_Cinematic).
struct ICinematicBars {
    virtual ~ICinematicBars() = default;
    virtual void FadeIn(bool bImmediately) = 0;
    virtual void FadeOut(bool bImmediately) = 0;
    virtual bool AreSeen() const = 0;
};

// UI_Game_ScreenEffect.
struct IScreenEffect {
    enum eBloodStrength : int32_t { Slight = 1, Normal = 2, Heavy = 3 };

    virtual ~IScreenEffect() = default;
    virtual void ShowBloodEffect(eBloodStrength eStrength) = 0;
};

// UI_Game_CommonTips, which has more in core/ui/tips_system.h: what was brought home, by the items' rows.
struct ITakenHomeTips {
    virtual ~ITakenHomeTips() = default;
    virtual void PlayTips_TakeBackMateriel(const std::map<int32_t, int32_t>& dicMateriel) = 0;
};

// UI_Game_TrackPosition: arrows at the edge of the screen, each to a place of the world that lies beyond it.
struct ITrackPosition {
    virtual ~ITrackPosition() = default;
    // The arrow's number, to take it away by; 0 when there is none.
    virtual int32_t InsertNode(glm::vec2 v2TargetPos, std::string_view szIcon) = 0;
    virtual void RemoveNode(int32_t nIndex) = 0;
};
