#pragma once

#include "http_server.h"
#include "persistence/net/network_define.h"
#include "persistence/net/server_records.h"

#include <map>
#include <optional>

namespace test {

// How the servers treat a command.
enum class Mood {
    Honest,
    Refuse,   // "no", with the error of the account
    Lie,      // an answer of the right length that was changed on its way
    CutShort, // half of the answer, as if that were all
    HangUp,   // half of it, then the connection ends
    Noise,    // random bytes
    Flood,    // far more bytes than any answer has
    Fail,     // an HTTP error
    Silent,   // never answers
};

// What the servers know of their one player.
struct Account {
    std::string token = "token";
    std::string device; // the only one that may log in without a confirmation; any if empty
    int64_t userId = 1024;
    bool isTester = false;
    uint32_t diamonds = 30;
    std::vector<uint32_t> bought = {7, 8};
    std::optional<uint32_t> boughtCount; // what they say it is, if it isn't the truth
    uint64_t loginTicks = 0;             // 100 ns since 2000
    std::string sdkText;                 // for the platform's SDK, after the login

    std::optional<Bytes> save; // the zipped cloud save
    uint64_t saveGameTime = 0;
    uint32_t saveTime = 0; // seconds since 2000
    uint32_t coldSeconds = 0;

    std::string tokenWithData = "taken"; // of another account, which has data of its own
    std::vector<std::pair<uint8_t, uint8_t>> switches = {{1, 1}, {2, 0}, {3, 1}};
    std::string board = "Welcome";
    std::string groupKey = "group";
    uint32_t errorCode = 0; // of a refusal
    std::string errorText = "Come back later";
};

// The game's four servers on the loopback address, for one player, over real sockets. They check the header, the server
// role, every length and every signature of what they are sent, and speak the commands 4, 5, 6, 15, 17, 18, 22, 23, 24
// and 27. While they live, the signing key, the archive password and the transport are set up for them.
//
//   test::TestServer server;
//   server.SetMood(Mood::Lie, Server::eNetworkCommand::Login_v2);
//   server.Change([](test::Account& account) { account.diamonds = 5; });
//   ... the client talks to server.EnterUrl() ...
//   EXPECT_EQ(server.Faults(), std::vector<std::string>());
class TestServer {
public:
    TestServer();
    ~TestServer();

    std::string EnterUrl() const { return m_http.Url("/enter"); } // of the entry and the login server
    std::string GameUrl() const { return m_http.Url("/game"); }
    std::string DBUrl() const { return m_http.Url("/db"); }

    void SetMood(Mood mood); // for all commands
    void SetMood(Mood mood, Server::eNetworkCommand command);

    Account Get() const;
    void Change(const std::function<void(Account&)>& change);

    std::vector<Server::eNetworkCommand> Heard() const; // in order, also those with a fault
    std::vector<std::string> Faults() const;            // what was wrong with what it was sent

private:
    HttpReply Answer(const HttpCall& call);
    HttpReply InMood(Mood mood, Server::eNetworkCommand command, Bytes answer) const;

    mutable std::mutex m_mutex;
    Account m_account;
    Mood m_mood = Mood::Honest;
    std::map<Server::eNetworkCommand, Mood> m_moods;
    std::vector<Server::eNetworkCommand> m_heard;
    std::vector<std::string> m_faults;
    HttpServer m_http;
};

} // namespace test
