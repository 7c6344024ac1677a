#pragma once

#include "persistence/net/record.h"

// The records of the server protocol, command by command. `_Req` goes to a server, `_Res` comes back.
namespace Server {

using enum eFieldRole;

// In front of every request.
struct sNetwork_Req_Base {
    using R = sNetwork_Req_Base;
    uint32_t nChannel = 0;
    uint32_t nVersion = 0;
    static constexpr sField<R> Fields[] = {{0, &R::nChannel}, {4, &R::nVersion}};
};

struct sNetwork_Req_Base_v2 : sNetwork_Req_Base {
    using Base = sNetwork_Req_Base;
    using R = sNetwork_Req_Base_v2;
    uint32_t nLanguage = 0;
    static constexpr sField<R> Fields[] = {{8, &R::nLanguage}};
};

// In front of every answer. After a false one comes an error instead of the command's own record.
struct sNetwork_Res_Base {
    using R = sNetwork_Res_Base;
    bool bSucc = false;
    static constexpr sField<R> Fields[] = {{0, &R::bSucc}};
};

struct sNetwork_Error_Res {
    using R = sNetwork_Error_Res;
    uint32_t errorCode = 0;
    std::string szError; // for the player
    static constexpr sField<R> Fields[] = {{0, &R::errorCode}, {4, &R::szError, 256}};
};

// 1 Login and 24 Login_v2. The platform SDK's own data may follow the request and the answer.
struct sNetwork_Login_Req {
    using R = sNetwork_Login_Req;
    enum ePlatformType : uint32_t { Unknown = 0, iOS = 1, Android = 2 };

    std::string szToken;
    uint32_t nVersion = 0;
    std::string szIMEI;
    uint32_t ePlatform = Unknown;
    uint32_t nChannel = 0;
    std::string szReserved1;
    std::string szReserved2;
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {
        {0, &R::szToken, 64},       {128, &R::nVersion},
        {132, &R::szIMEI, 64},      {260, &R::ePlatform},
        {264, &R::nChannel},        {268, &R::szReserved1, 64},
        {396, &R::szReserved2, 64}, {524, &R::szSignMD5, 64, SignatureWithTrailing},
    };
};

struct sNetwork_Login_v2_Req : sNetwork_Login_Req {
    using Base = sNetwork_Login_Req;
    using R = sNetwork_Login_v2_Req;
    bool bConformChangeDevice = false; // the player wants to move the account to this device
    static constexpr sField<R> Fields[] = {{652, &R::bConformChangeDevice}};
};

struct sNetwork_Login_Res {
    using R = sNetwork_Login_Res;
    enum eErrorCode : uint32_t { Common = 0, VersionError = 1, ChannelError = 2, ConfirmChangeIMEI = 5 };

    std::string szLogicUrl; // the game server
    std::string szDBUrl;    // the database server
    int64_t nUserID = 0;
    uint64_t nDataTime = 0; // 100 ns ticks since CNetWorkDefine::timeStart
    bool bTester = false;
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {
        {0, &R::szLogicUrl, 64}, {128, &R::szDBUrl, 64}, {256, &R::nUserID},
        {264, &R::nDataTime},    {272, &R::bTester},     {276, &R::szSignMD5, 64, SignatureWithTrailing},
    };
};

// 6 RequestPlayerData. nBuyNum ids of four bytes follow the answer.
struct sNetwork_RequestPlayerData_Req {
    using R = sNetwork_RequestPlayerData_Req;
    int64_t nUserID = 0;
    std::string szMD5;
    static constexpr sField<R> Fields[] = {{0, &R::nUserID}, {8, &R::szMD5, 64, Signature}};
};

struct sNetwork_RequestPlayerData_Res {
    using R = sNetwork_RequestPlayerData_Res;
    enum eErrorCode : uint32_t { Common = 0, VersionError = 1, ChannelError = 2 };

    uint32_t nDiamondNum = 0;
    uint32_t nBuyNum = 0;
    bool bFirstPay = false;
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {
        {0, &R::nDiamondNum}, {4, &R::nBuyNum}, {8, &R::bFirstPay}, {12, &R::szSignMD5, 64, Signature}};
};

// 4 RequestDownLoadDB. The zipped save follows the answer when there is one; szMD5 is its checksum.
struct sNetwork_RequestDownLoadDB_Req {
    using R = sNetwork_RequestDownLoadDB_Req;
    int64_t nUserID = 0;
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {{0, &R::nUserID}, {8, &R::szSignMD5, 64, Signature}};
};

struct sNetwork_RequestDownLoadDB_Res {
    using R = sNetwork_RequestDownLoadDB_Res;
    enum eErrorCode : uint32_t { Common = 0, VersionError = 1, ChannelError = 2 };

    bool bExist = false;
    std::string szMD5;
    static constexpr sField<R> Fields[] = {{0, &R::bExist}, {4, &R::szMD5, 64}};
};

// 5 RequestUpLoadDB. The zipped save follows; szMD5 is its checksum. The answer is empty.
struct sNetwork_RequestUpLoadDB_Req {
    using R = sNetwork_RequestUpLoadDB_Req;
    int64_t nUserID = 0;
    uint64_t nGameTime = 0; // game seconds
    std::string szMD5;
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {
        {0, &R::nUserID}, {8, &R::nGameTime}, {16, &R::szMD5, 64}, {144, &R::szSignMD5, 64, Signature}};
};

// 22 RequestCloudDBInfo
struct sNetwork_RequestCloudDBInfo_Req : sNetwork_RequestDownLoadDB_Req {};

struct sNetwork_RequestCloudDBInfo_Res {
    using R = sNetwork_RequestCloudDBInfo_Res;
    bool bExist = false;
    uint32_t nColdTimeSecond = 0; // until the next upload is allowed
    uint32_t nFileTimeSpamp = 0;  // of the last upload, in seconds since CNetWorkDefine::timeStart
    uint64_t nGameTime = 0;       // game seconds
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {{0, &R::bExist},
                                           {4, &R::nColdTimeSecond},
                                           {8, &R::nFileTimeSpamp},
                                           {12, &R::nGameTime},
                                           {20, &R::szSignMD5, 64, Signature}};
};

// 15 RequestDeleteDB. The answer is empty.
struct sNetwork_RequestDeleteDB_Req : sNetwork_RequestDownLoadDB_Req {};

// 7 SendAdvice. A zipped save follows; szMD5 is its checksum. The answer is empty.
struct sNetwork_SendAdvice_Req {
    using R = sNetwork_SendAdvice_Req;
    enum eAdviceType : uint32_t { Improve = 1, BUG = 2, Other = 99 };

    int64_t nUserID = 0;
    uint32_t nType = Other;
    std::string szMD5;
    std::string szText;
    static constexpr sField<R> Fields[] = {
        {0, &R::nUserID}, {8, &R::nType}, {12, &R::szMD5, 64}, {140, &R::szText, 400}};
};

// 8 SendVote. The choices follow, then the texts. The answer is empty.
struct sNetwork_SendVote_Req {
    using R = sNetwork_SendVote_Req;
    int64_t nUserID = 0;
    int32_t nNum_SingleSelect = 0;
    int32_t nNum_Answer = 0;
    static constexpr sField<R> Fields[] = {{0, &R::nUserID}, {8, &R::nNum_SingleSelect}, {12, &R::nNum_Answer}};
};

struct sNetwork_VoteData_SingleSelect {
    using R = sNetwork_VoteData_SingleSelect;
    int32_t nVoteID = 0;
    float fUseTime = 0; // seconds spent on the question
    int32_t nSelect = 0;
    static constexpr sField<R> Fields[] = {{0, &R::nVoteID}, {4, &R::fUseTime}, {8, &R::nSelect}};
};

struct sNetwork_VoteData_Answer {
    using R = sNetwork_VoteData_Answer;
    int32_t nVoteID = 0;
    float fUseTime = 0;
    std::string szText;
    static constexpr sField<R> Fields[] = {{0, &R::nVoteID}, {4, &R::fUseTime}, {8, &R::szText, 400}};
};

// 17 RequestBoard
struct sNetwork_RequestBoard_Req : sNetwork_Req_Base {};

struct sNetwork_RequestBoard_Res {
    using R = sNetwork_RequestBoard_Res;
    bool bExist = false;
    std::string szMsg;
    static constexpr sField<R> Fields[] = {{0, &R::bExist}, {4, &R::szMsg, 1024}};
};

// 18 RequestQQGroupKey
struct sNetwork_RequestQQGroupKey_Req {
    using R = sNetwork_RequestQQGroupKey_Req;
    uint32_t nChannel = 0;
    static constexpr sField<R> Fields[] = {{0, &R::nChannel}};
};

struct sNetwork_RequestQQGroupKey_Res {
    using R = sNetwork_RequestQQGroupKey_Res;
    std::string szKey;
    static constexpr sField<R> Fields[] = {{0, &R::szKey, 64}};
};

// 23 RequestDataAfterLaunch. nSwitchNum switches follow the head of the answer.
struct sNetwork_RequestDataAfterLaunch_Req : sNetwork_Req_Base {};

struct sNetwork_RequestDataAfterLaunch_SwitchHead {
    using R = sNetwork_RequestDataAfterLaunch_SwitchHead;
    uint8_t nSwitchNum = 0;
    static constexpr sField<R> Fields[] = {{0, &R::nSwitchNum}};
};

struct sNetwork_RequestDataAfterLaunch_SwitchData {
    using R = sNetwork_RequestDataAfterLaunch_SwitchData;
    uint8_t nSwitchEnum = 0;  // eNetworkSwitch
    uint8_t nSwitchState = 0; // 1 is on
    static constexpr sField<R> Fields[] = {{0, &R::nSwitchEnum}, {1, &R::nSwitchState}};
};

// 27 RequestChangeToken. The answer is empty.
struct sNetwork_RequestChangeToken_Req {
    using R = sNetwork_RequestChangeToken_Req;
    int64_t nUserID = 0;
    uint32_t nChannel = 0;
    std::string szToken;    // of the account to bind to
    bool bOverride = false; // replace the data that it already has
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {{0, &R::nUserID},
                                           {8, &R::nChannel},
                                           {12, &R::szToken, 64},
                                           {140, &R::bOverride},
                                           {144, &R::szSignMD5, 64, Signature}};
};

struct sNetwork_RequestChangeToken_Res {
    enum eErrorCode : uint32_t { Common = 0, HaveData = 1 };
};

// Part of the protocol, not sent by this client: 10, 26 and 9 (a file follows; szMD5 is its checksum).
struct sNetwork_RequestRegistUser_Req {
    using R = sNetwork_RequestRegistUser_Req;
    std::string szToken;
    std::string szTips;
    uint32_t nChannel = 0;
    static constexpr sField<R> Fields[] = {{0, &R::szToken, 128}, {256, &R::szTips, 64}, {384, &R::nChannel}};
};

struct sNetwork_RequestReportCUser_Req {
    using R = sNetwork_RequestReportCUser_Req;
    int64_t nUserID = 0;
    uint32_t nEnum = 0;
    std::string szSignMD5;
    static constexpr sField<R> Fields[] = {{0, &R::nUserID}, {8, &R::nEnum}, {12, &R::szSignMD5, 64, Signature}};
};

struct sNetwork_SendOSS_Req {
    using R = sNetwork_SendOSS_Req;
    int64_t nUserID = 0;
    std::string szMD5;
    static constexpr sField<R> Fields[] = {{0, &R::nUserID}, {8, &R::szMD5, 64}};
};

} // namespace Server
