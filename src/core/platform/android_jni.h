#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

using PlatformValue = std::variant<std::monostate, bool, int32_t, std::string, std::vector<uint8_t>>;

// One call that the game makes to what the device and the publisher give the app.
struct sPlatformCall {
    enum eOnFailure { Raise, Ignore, Answer };

    std::string_view szTarget; // a class with static methods, or the app's running activity
    std::string_view szMethod;
    eOnFailure onFailure;
    PlatformValue failureAnswer = {}; // for Answer; it also says which type the call gives
};

// The layer below the game: an app on a phone has one in front of the publisher's SDK, the desktop one of its own. It
// answers at once. What comes of a request is told later, in a named message.
class IPlatformLayer {
public:
    virtual ~IPlatformLayer() = default;

    // Throws when it doesn't know the call or can't do it.
    virtual PlatformValue Call(const sPlatformCall& call, const PlatformValue& argument) = 0;
};

struct CPlatformError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Makes the calls by name. Their table says for each what follows when it fails; without a layer, all fail.
class CAndroidJni {
public:
    static void SetLayer(std::unique_ptr<IPlatformLayer> pLayer);

    static void Call(std::string_view szMethod, const PlatformValue& argument = {}) { Ask(szMethod, argument); }
    template <class T>
    static T Get(std::string_view szMethod, const PlatformValue& argument = {})
    {
        return std::get<T>(Ask(szMethod, argument));
    }

    static std::vector<uint8_t> LoadFile(const std::string& path)
    {
        return Get<std::vector<uint8_t>>("LoadFile", path);
    }
    // Where there is no such file, the text says so. Nobody asks for it yet.
    static std::string LoadTextFile(const std::string& path)
    {
        const PlatformValue answer = Ask("LoadFile", path);
        const auto* bytes = std::get_if<std::vector<uint8_t>>(&answer);
        return bytes ? std::string(bytes->begin(), bytes->end()) : "Error bytes=null";
    }
    static int32_t GetTimeSincePhoneLaunch() { return Get<int32_t>("GetTimeSincePhoneLaunch"); }
    static int32_t GetVersionCode() { return Get<int32_t>("GetVersionCode"); }
    static void RequestShowUserCenter() { Call("ShowUserCenter"); }
    static std::string GetUUID_Wren() { return Get<std::string>("GetUUID"); }
    static std::string ChangeAppLanguage_Wren(const std::string& lan)
    {
        return Get<std::string>("ChangeAppLanguage", lan);
    }

private:
    static PlatformValue Ask(std::string_view szMethod, const PlatformValue& argument);
};
