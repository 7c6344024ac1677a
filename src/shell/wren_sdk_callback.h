#pragma once

#include "engine/object/class.h"

#include <string_view>

// Hears from the publisher's SDK how a login or logout went. It stays for the whole run, on an object of its own name.
class WrenSDKCallbackForTolv : public engine::Component {
public:
    static void DoInstance();

    void onLoginSuccess(std::string_view szAccount); // JSON with "name", "type", "login_type" and "token"
    void onLoginFail();
    void onLoginCancel() { onLoginFail(); }
    void onLogoutSuccess();

    // Does it after so many seconds. Nobody asks for it yet.
    void DoDelayMethod(engine::Callback<void()> act, float fSeconds);

private:
    friend void Register(engine::ClassOf<WrenSDKCallbackForTolv>&);
};
