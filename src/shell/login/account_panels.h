#pragma once

#include "engine/object/class.h"

// Asks for what one channel needs of the device, and is gone at once where that is no question.
class CLoginScene_Permission : public engine::Component {
public:
    void OnEnabled() override;

    // The system asks the player, if that isn't allowed yet.
    static void AskForPhoneState();

private:
    void OnClickSetting();
    void AskForTheRest();

    friend void Register(engine::ClassOf<CLoginScene_Permission>&);
};

// The button to the platform's own account pages.
class CLoginScene_Panel_UserCenter : public engine::Component {
private:
    void OnClickUserCenter();

    engine::Ref<engine::Object> Panel_LoginAccount;

    friend void Register(engine::ClassOf<CLoginScene_Panel_UserCenter>&);
};

// Takes an account by hand. What was typed last is there again.
class CLoginScene_Panel_LoginAccount : public engine::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnClickLogin();
    void OnClickClose();

    friend void Register(engine::ClassOf<CLoginScene_Panel_LoginAccount>&);
};
