#pragma once

#include "engine/audio/audio_source.h"
#include "engine/object/class.h"
#include "engine/object/routine.h"

// Shown to a player who is signed in. Its button begins the way into the game; hiding it ends that way, wherever it is.
class CLoginScene_Start : public engine::Component {
public:
    void OnStart() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void OnClickStart();
    // Ready for another try.
    void OnLoginFailCallback();

private:
    void HideRoad();
    void RefreshTips();

    engine::Ref<engine::Object> Panel_UserCenter;
    engine::Ref<engine::Object> Panel_StartButton;
    engine::Ref<engine::Object> Panel_StartLogin;
    engine::Ref<engine::Object> Panel_StartRequestPlayerData;
    engine::Ref<engine::Object> Panel_RequestDownloadDB;
    engine::Ref<engine::Object> Panel_StartSucc;
    engine::Ref<engine::Object> Panel_ChangeDevice;
    engine::Ref<engine::Object> Panel_AccountTips; // who is signed in

    friend void Register(engine::ClassOf<CLoginScene_Start>&);
};

// The end of the login scene: the music fades, a curtain falls, and the game begins.
class CLoginScene_StartSucc : public engine::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Routine EnterGame();

    engine::Ref<engine::AudioSource> pAudioSource;
    engine::Ref<engine::Object> pPanel_EndMubu;

    friend void Register(engine::ClassOf<CLoginScene_StartSucc>&);
};
