#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>

struct sDBPlayer;

// The account for the whole life of the process: who is logged in, where the servers and the account's files are, and
// the player record on its way from the login scene to the game scene. Loading a scene changes nothing here.
class CAccountUtil {
public:
    // Makes the user's folders below the app's own if they aren't there. Until then both are empty, and nothing may be
    // written.
    static void InitAccount(int64_t id);
    static void InitAccount(int64_t id, const std::filesystem::path& data);
    static int64_t user_id() { return _user_id; }
    static const std::string& GetDBPath() { return m_szDBPath; } // ends with "/"
    static const std::string& GetOssDBPath() { return m_szOssDBPath; }

    static void SetAutoLogin(bool bValue) { m_bAutoLogin = bValue; }
    static bool GetAutoLogin() { return m_bAutoLogin; }
    static void SetServerVersion(uint32_t unVersion) { unServerVersion = unVersion; }
    static uint32_t GetServerVersion() { return unServerVersion; }
    static void SetChannel(uint32_t nChannel) { m_nChannel = nChannel; }
    static uint32_t GetChannel() { return m_nChannel; }

    static void SetLoginToken(std::string szToken) { m_szToken = std::move(szToken); }
    static const std::string& GetLoginToken() { return m_szToken; }
    static void SetLoginType(std::string loginType) { login_type = std::move(loginType); }
    static const std::string& GetLoginType() { return login_type; } // "Guest": not bound to anyone
    static void SetLoginName(std::string loginName) { login_name = std::move(loginName); }
    static const std::string& GetLoginName() { return login_name; }
    static bool IsSDKLogined() { return !m_szToken.empty(); }
    static void ForgetLogin(); // token, type and name
    static void SetIsTester(bool b) { m_bTester = b; }
    static bool GetIsTester() { return m_bTester; }

    static void SetServerIP_Enter(std::string szServerIP_Enter) { m_szServerIP_Enter = std::move(szServerIP_Enter); }
    static const std::string& GetServerIP_Enter() { return m_szServerIP_Enter; }
    static void SetServerIP_Login(std::string szServerIP_Login) { m_szServerIP_Login = std::move(szServerIP_Login); }
    static const std::string& GetServerIP_Login() { return m_szServerIP_Login; }
    static void SetServerIP_Game(std::string szServerIP_Game) { m_szServerIP_Game = std::move(szServerIP_Game); }
    static const std::string& GetServerIP_Game() { return m_szServerIP_Game; }
    static void SetServerIP_DB(std::string szServerIP_DB) { m_szServerIP_DB = std::move(szServerIP_DB); }
    static const std::string& GetServerIP_DB() { return m_szServerIP_DB; }

    // The servers' switches; one that they never named is off.
    static void SetSwitchState(uint8_t nSwitch, bool bState) { m_dicSwitch[nSwitch] = bState; }
    static bool GetSwitchState(uint8_t nSwitch);

    static void SetPlayerDBData(std::shared_ptr<sDBPlayer> db) { m_pPlayerDB = std::move(db); }
    static std::shared_ptr<sDBPlayer> GetPlayerDBData() { return std::exchange(m_pPlayerDB, nullptr); } // once

private:
    static inline std::string m_szDBPath;
    static inline std::string m_szOssDBPath;
    static inline int64_t _user_id = 0;
    static inline bool m_bAutoLogin = true;
    static inline uint32_t unServerVersion = 0;
    static inline uint32_t m_nChannel = 0;
    static inline std::string m_szToken;
    static inline std::string login_type;
    static inline std::string login_name;
    static inline bool m_bTester = false;
    static inline std::string m_szServerIP_Enter;
    static inline std::string m_szServerIP_Login;
    static inline std::string m_szServerIP_Game;
    static inline std::string m_szServerIP_DB;
    static inline std::map<uint8_t, bool> m_dicSwitch;
    static inline std::shared_ptr<sDBPlayer> m_pPlayerDB;
};
