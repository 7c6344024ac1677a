#pragma once

#include <cstdint>
#include <string>

namespace Server {

// Constants of the server protocol. The two secrets are shared with the servers and come from the start-up profile;
// without them the server functions are off. They are never logged.
struct CNetWorkDefine {
    static constexpr const char* szHeader_Command = "command";
    static constexpr int64_t timeStart = 946684800; // 2000-01-01 00:00:00 in Unix time: server times count from it
    static inline std::string szSign_Key;
    static inline std::string szPassword_ZIP;
};

enum class eNetworkCommand {
    Command_Start = 1,
    Login = 1,
    RequestDownLoadDB = 4,
    RequestUpLoadDB = 5,
    RequestPlayerData = 6,
    SendAdvice = 7,
    SendVote = 8,
    SendOss = 9,
    RequestRegistUser = 10,
    RequestDeleteDB = 15,
    RequestBoard = 17,
    RequestQQGroupKey = 18,
    RequestCloudDBInfo = 22,
    RequestDataAfterLaunch = 23,
    Login_v2 = 24,
    RequestReportCUser = 26,
    RequestChangeToken = 27,
    Command_End = 28,
};

enum class eNetworkSwitch : uint8_t { Start = 0, ForceAccountLogin = 1, AllowComment = 2, ShowMapCloud = 3, End = 4 };

enum class eNetworkClientError { TimeOut = 0, RequestError = 1 };

} // namespace Server
