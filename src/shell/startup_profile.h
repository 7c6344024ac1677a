#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

// How this installation starts: "profile.json" in the game's folder, which its owner alone can read. Everything in it may
// be left out. Without an entry address the game is in local mode: no server is asked, and the login road leads straight
// into the game. Saves from the cloud open on every device with the same archive password.
//
//   {
//     "entry_address": "https://enter.example.com/",   "channel": 1,   "server_version": 1,
//     "sign_key": "…",          "archive_password": "…",     both shared with the servers
//     "plain_loopback": true,                                also speak http, with servers on this machine
//     "login_kind": "Guest",    "login_name": "…",    "token": "…",
//     "data_folder": "/home/me/game",                        in place of the usual one
//     "all_languages": false,                                English alone
//     "link_chat": "https://…",     "link_page": "…",     "link_page_chinese": "…",     "link_video": "…",
//     "link_forum": "…"                                      where the menu's buttons lead
//   }
struct sStartupProfile {
    std::string szServerIP_Enter;
    uint32_t nChannel = 0;
    uint32_t nServerVersion = 0;
    std::string szSign_Key;
    std::string szPassword_ZIP;
    bool bPlainLoopback = false;

    std::string szLoginType = "Desktop";
    std::string szLoginName;
    std::string szToken;

    std::string szDataFolder;
    bool bAllLanguages = true;

    std::string szLink_Chat;
    std::string szLink_Page;
    std::string szLink_Page_Chinese;
    std::string szLink_Video;
    std::string szLink_Forum;

    // What is missing or can't be used keeps its default; the log names the key, never a value.
    static sStartupProfile Load(const std::filesystem::path& file);

    // Sets up the servers, the languages, the platform layer and, in local mode, the account. Called once the app stands,
    // before the first scene.
    void Apply() const;
};
