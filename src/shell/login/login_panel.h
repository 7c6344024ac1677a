#pragma once

#include "engine/object/class.h"

// Asks the platform for a login, and stays behind the panels that follow: it hears when the player signs in or out.
class CLoginScene_Login : public engine::Component {
public:
    // Ready for a login; also after one that failed.
    void OnEnabled() override;
    // Another login during the way into the game begins that way anew.
    void OnLoginCallback();
    void OnLogoutCallback();

private:
    void OnClickLogin();
    void OnClickLogin_Galvory(int32_t nType);
    void OnClickLogin_Pavrin(int32_t nType);
    void OnClickLogin_iOS_HW(int32_t nType);
    void OnClickLogin_Fashel(int32_t nType);
    void OnClickLogin_Dunmere(int32_t nType);

    void SetLoading(bool bLoading);
    // That one alone; none hides them all.
    void ShowLoginButton(engine::Ref<engine::Object> pButton);

    engine::Ref<engine::Object> Panel_Permission;
    engine::Ref<engine::Object> Panel_LoginAccount;
    engine::Ref<engine::Object> Panel_UserCenter;
    engine::Ref<engine::Object> Panel_LoginButton; // of every channel that has none of its own
    engine::Ref<engine::Object> Panel_LoginButton_Galvory;
    engine::Ref<engine::Object> Panel_LoginButton_Pavrin;
    engine::Ref<engine::Object> Panel_LoginButton_iOW_HW;
    engine::Ref<engine::Object> Panel_LoginButton_Fashel;
    engine::Ref<engine::Object> Panel_LoginButton_Dunmere;
    engine::Ref<engine::Object> Panel_Language;
    engine::Ref<engine::Object> Panel_LanguageSelect;
    engine::Ref<engine::Object> Panel_Start;
    bool isLoading = false;

    struct sChannel {
        engine::Ref<engine::Object> CLoginScene_Login::*pButton;
        bool (*isChannel)();
    };
    static const sChannel Channels[]; // in the order in which they are asked

    friend void Register(engine::ClassOf<CLoginScene_Login>&);
};
