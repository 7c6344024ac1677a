#include "core/platform/account_util.h"
#include "engine/app/posted.h"
#include "engine/object/register.h"
#include "persistence/net/net_util.h"
#include "persistence/net/network_helper.h"
#include "support/game_test.h"
#include "support/test_server.h"

#include <gtest/gtest.h>

namespace {

using namespace Server;
using test::Mood;
using Command = eNetworkCommand;

struct Sender : INetworkHandler {
    std::string heard; // "succ", "fail 5 text", "error text"
    Bytes answer, request;
    int calls = 0;

    void OnHttpRequestSucc(Command, const Bytes& resStream, const Bytes& reqStream) override
    {
        Hear("succ", reqStream);
        answer = resStream;
    }
    void OnHttpRequestFail(Command, uint32_t nErrorCode, const std::string& szMsg, const Bytes& reqStream) override
    {
        Hear(fmt::format("fail {} {}", nErrorCode, szMsg), reqStream);
    }
    void OnHttpRequestError(Command, eNetworkClientError, const std::string& szMsg, const Bytes& reqStream) override
    {
        std::string id;
        for (const int text : {30, 31}) {
            if (szMsg == CLanguageMgr::Instance().GetString(text))
                id = std::to_string(text);
        }
        Hear("error " + id, reqStream);
    }
    void Hear(std::string what, const Bytes& reqStream)
    {
        heard = std::move(what);
        request = reqStream;
        ++calls;
    }
    std::string Ask(const std::string& url, Command command, const Bytes& bytes)
    {
        calls = 0;
        CNetworkHelper::Instance().SendUrlMessage(this, url, command, bytes);
        EXPECT_EQ(calls, int(url.empty())) << "only a missing address is told inside the call";
        EXPECT_TRUE(test::RunPostedUntil([this] { return calls > 0; }));
        engine::RunPosted();
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(request, bytes);
        return heard;
    }
};

struct Panel : engine::Component, Sender {};
void Register(engine::ClassOf<Panel>&) {}
const engine::Registered<Panel> s_panel;

struct Transport : GameTest {
    test::TestServer server;
    Sender sender;
};

TEST_F(Transport, ReportsEveryOutcomeOnce)
{
    const auto request = CNetUtil::Pack(sNetwork_RequestPlayerData_Req{.nUserID = 1024});
    const std::pair<Mood, const char*> cases[] = {
        {Mood::Honest, "succ"},     {Mood::Refuse, "fail 5 Later"},
        {Mood::CutShort, "succ"},   {Mood::HangUp, "error 30"},
        {Mood::Flood, "error 30"},  {Mood::Fail, "error 31"},
        {Mood::Silent, "error 30"}, {Mood::Lie, "succ"},
    };
    server.Change([](auto& account) {
        account.errorCode = 5;
        account.errorText = "Later";
    });
    for (const auto& [mood, heard] : cases) {
        server.SetMood(mood);
        EXPECT_EQ(sender.Ask(server.GameUrl(), Command::RequestPlayerData, request), heard);
        EXPECT_EQ(CNetUtil::Unpack<sNetwork_RequestPlayerData_Res>(sender.answer).has_value(), mood == Mood::Honest);
        sender.answer.clear();
    }
    EXPECT_EQ(sender.Ask("", Command::RequestPlayerData, request), "error ");
    EXPECT_EQ(server.Faults(), std::vector<std::string>());
}

TEST_F(Transport, TellsACutRefusalFromARefusal)
{
    test::HttpServer cut([](const auto&) { return test::HttpReply{.body = test::Bytes(104)}; });
    EXPECT_EQ(sender.Ask(cut.Url(), Command::RequestBoard, {}), "error 31");
    test::HttpServer headless([](const auto&) { return test::HttpReply{.body = {1, 0, 0}}; });
    EXPECT_EQ(sender.Ask(headless.Url(), Command::RequestBoard, {}), "error 31");
    test::HttpServer headOnly([](const auto&) { return test::HttpReply{.body = {1, 0, 0, 0}}; });
    EXPECT_EQ(sender.Ask(headOnly.Url(), Command::RequestBoard, {}), "succ");
    EXPECT_TRUE(sender.answer.empty());
}

TEST_F(Transport, PutsTheHeaderInFrontAndForgetsASenderThatLeft)
{
    test::HttpCall heard;
    test::HttpServer any([&](const test::HttpCall& call) {
        if (call.Header("command") == "4")
            heard = call;
        return test::HttpReply{.body = {1, 0, 0, 0}};
    });
    CAccountUtil::SetChannel(7);
    CAccountUtil::SetServerVersion(258);
    auto leaves = std::make_unique<Sender>();
    CNetworkHelper::Instance().SendUrlMessage(leaves.get(), any.Url(), Command::SendVote, {9});
    leaves.reset();
    sender.Ask(any.Url(), Command::RequestDownLoadDB, {9});
    EXPECT_EQ(heard.body, (Bytes{7, 0, 0, 0, 2, 1, 0, 0, 10, 0, 0, 0, 9}));
}

TEST_F(Transport, TellsNothingToAComponentThatWasDestroyedAMomentAgo)
{
    engine::Object& object = engine::Object::Make("Panel");
    auto& panel = object.Add<Panel>();
    CNetworkHelper::Instance().SendUrlMessage(&panel, server.GameUrl(), Command::RequestBoard, {});
    object.Destroy();
    sender.Ask(server.GameUrl(), Command::RequestBoard, {});
    EXPECT_EQ(panel.calls, 0);
}

TEST_F(Transport, TheTestServerKeepsAnAccountAndChecksWhatItIsSent)
{
    const Bytes archive = {1, 2, 3};
    const sNetwork_RequestUpLoadDB_Req upload{1024, 99, CStreamUtil::GetMD5Hash(archive)};
    EXPECT_EQ(sender.Ask(server.DBUrl(), Command::RequestUpLoadDB, CNetUtil::Pack(upload, archive)), "succ");

    sNetwork_RequestDownLoadDB_Req user{1024};
    sender.Ask(server.DBUrl(), Command::RequestDownLoadDB, CNetUtil::Pack(user));
    EXPECT_EQ(CNetUtil::Unpack<sNetwork_RequestDownLoadDB_Res>(sender.answer)->trailing, archive);
    sender.Ask(server.DBUrl(), Command::RequestCloudDBInfo, CNetUtil::Pack(user));
    EXPECT_EQ(CNetUtil::Unpack<sNetwork_RequestCloudDBInfo_Res>(sender.answer)->record.nGameTime, 99u);
    EXPECT_EQ(sender.Ask(server.DBUrl(), Command::RequestDeleteDB, CNetUtil::Pack(user)), "succ");
    EXPECT_FALSE(server.Get().save);

    sNetwork_RequestChangeToken_Req change{.nUserID = 1024, .szToken = "taken"};
    EXPECT_EQ(sender.Ask(server.EnterUrl(), Command::RequestChangeToken, CNetUtil::Pack(change)),
              "fail 1 That account has data");
    change.bOverride = true;
    EXPECT_EQ(sender.Ask(server.EnterUrl(), Command::RequestChangeToken, CNetUtil::Pack(change)), "succ");
    EXPECT_EQ(server.Faults(), std::vector<std::string>());

    auto forged = CNetUtil::Pack(user);
    forged[0] ^= 1;
    sender.Ask(server.DBUrl(), Command::RequestDeleteDB, forged);
    sender.Ask(server.GameUrl(), Command::RequestDeleteDB, CNetUtil::Pack(user));
    EXPECT_EQ(server.Faults(), (std::vector<std::string>{"command 15: the signature doesn't hold",
                                                         "command 15: not a command of /game"}));
}

} // namespace
