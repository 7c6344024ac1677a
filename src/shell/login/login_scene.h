#pragma once

#include "engine/audio/audio_source.h"
#include "engine/object/class.h"

class CLoginScene_Panel_StartError;

// The login scene leads the player into the game, panel by panel: each does its work when it is shown, and hands over
// by showing the next one.
//
//   CLoginScene → (the servers' switches) → CLoginScene_Login → CLoginScene_Start → CLoginScene_Panel_StartLogin →
//   …StartRequestPlayerData → …RequestDownloadDB → CLoginScene_StartSucc → the game
//
// Who shows whom is set in content/scenes/LoginScene.xml, in fields that are named like the panels.

// Either may be the app's first scene.
class CSplashScene : public engine::Component {
public:
    void OnStart() override;
};
class CStartScene : public engine::Component {
public:
    void OnCreated() override;
};

// The root of the login scene. It sets up what the whole run needs, and begins the login once the splash was seen.
class CLoginScene : public engine::Component {
public:
    void OnCreated() override;
    void OnFrame() override;

    void ShowFirstPanel();
    void ShowPanel_ExitGame();

private:
    void Launch();
    void MakeButtonsHeard();
    void OnEscape();

    engine::Ref<engine::Object> Panel_ExitGame;
    engine::Ref<engine::Object> Panel_RequestDataAfterLaunch;
    engine::Ref<engine::Object> Panel_Login;
    engine::Ref<CLoginScene_Panel_StartError> pLoginScene_Panel_StartError;
    engine::Ref<engine::AudioSource> pClickSound; // of every button

    friend void Register(engine::ClassOf<CLoginScene>&);
};

// A sheet in front of the login scene, until the player is done with it. The Escape key closes the topmost one, if that
// may be passed over.
class CLoginScene_Sheet : public engine::Component {
public:
    void OnEnabled() override; // it rises to its place
    bool ClosesOnEscape() const { return m_bEscape; }

private:
    bool m_bEscape = true;

    friend void Register(engine::ClassOf<CLoginScene_Sheet>&);
};
