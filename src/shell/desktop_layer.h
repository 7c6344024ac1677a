#pragma once

#include "core/platform/android_jni.h"
#include "shell/startup_profile.h"

#include <functional>
#include <map>

// What a desktop has in place of the publisher's SDK and the phone: a login by the start-up profile, a clipboard.
// Whatever else the game asks for can't be done here, and fails the way that the call's table says.
class CDesktopLayer : public IPlatformLayer {
public:
    explicit CDesktopLayer(sStartupProfile profile);

    PlatformValue Call(const sPlatformCall& call, const PlatformValue& argument) override;

private:
    PlatformValue Login() const;

    sStartupProfile m_profile;
    std::map<std::string_view, std::function<PlatformValue(const PlatformValue&)>> m_dicCall;
};
