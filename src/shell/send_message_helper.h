#pragma once

#include "core/singleton.h"
#include "engine/object/class.h"

#include <string_view>

// Hears what the platform layer has to say of logins, binding, adverts, updates and the wish to quit. Its operations
// are the layer's messages; the login scene makes it.
class CSendMessageHelper : public CSingleton<CSendMessageHelper> {
public:
    bool Create() { return true; }
    void Release() {}

    void OnSDKLoginCallback(std::string_view szToken);
    void OnSDKLogoutCallback();
    // Back to the login: within its scene at once, from anywhere else by leaving the game.
    void OnSDKSwitchAccountCallback();
    void OnSDKBindAccountCallback();
    void OnSDKBindAccountOverride(std::string_view szToken);
    void OnNoVersionCallback();
    void OnHotFixErrorCallback();
    void OnRequestExitGameByGame();
    void OnADReward(std::string_view szText);  // "FLAG+PARAMETER"
    void ShowWndTips(std::string_view szText); // "LEVEL+TITLE ID+TEXT ID"

private:
    friend void Register(engine::ClassOf<CSendMessageHelper>&);
};
