#include "engine/net/http.h"
#include "support/http_server.h"

#include <gtest/gtest.h>

#include <atomic>

namespace {

using namespace engine;
using Kind = HttpResult::Kind;

struct Asker : Tracked {
    std::vector<HttpResult> results;

    void Send(HttpRequest request)
    {
        request.allowPlainLoopback = true;
        SendHttp(std::move(request), {*this, [this](const HttpResult& result) { results.push_back(result); }});
    }
    HttpResult Ask(HttpRequest request)
    {
        results.clear();
        Send(std::move(request));
        EXPECT_TRUE(results.empty()) << "a result came inside the call";
        EXPECT_TRUE(test::RunPostedUntil([this] { return !results.empty(); }));
        return results.empty() ? HttpResult{} : results.front();
    }
};

TEST(Http, PostsBytesWithHeadersAndGivesTheAnswer)
{
    test::HttpCall heard;
    test::HttpServer server([&](const test::HttpCall& call) {
        heard = call;
        return test::HttpReply{.body = {3, 0, 4}};
    });
    Asker asker;
    const auto result = asker.Ask({.url = server.Url("/door"), .headers = {"command: 24"}, .body = {1, 0, 2}});

    EXPECT_EQ(result.kind, Kind::Answered);
    EXPECT_EQ(result.body, (test::Bytes{3, 0, 4}));
    EXPECT_TRUE(heard.headers.starts_with("POST /door "));
    EXPECT_EQ(heard.Header("command"), "24");
    EXPECT_EQ(heard.body, (test::Bytes{1, 0, 2}));
}

TEST(Http, TellsFailureRefusalAndAnswerApart)
{
    const struct {
        const char* what;
        test::HttpReply reply;
        Kind kind;
    } cases[] = {
        {"an empty answer", {}, Kind::Answered},
        {"a server error", {.status = 500, .body = {1}}, Kind::Refused},
        {"a redirect", {.status = 302, .headers = "Location: /elsewhere\r\n"}, Kind::Refused},
        {"a cut answer", {.body = test::Bytes(100), .hangsUp = true}, Kind::NetworkFailure},
        {"an answer over the limit", {.body = test::Bytes(2000)}, Kind::NetworkFailure},
        {"silence", {.silent = true}, Kind::NetworkFailure},
    };
    for (const auto& one : cases) {
        std::atomic<int> calls = 0;
        test::HttpServer server([&](const auto&) {
            ++calls;
            return one.reply;
        });
        Asker asker;
        const auto result = asker.Ask({.url = server.Url(), .seconds = 0.3f, .answerLimit = 1000});
        EXPECT_EQ(result.kind, one.kind) << one.what << ": " << result.reason;
        EXPECT_EQ(calls, 1) << one.what;
    }
}

TEST(Http, TakesNoAnswerForThatOfAnotherRequest)
{
    uint8_t nCalls = 0;
    test::HttpServer server([&](const auto&) { return test::HttpReply{.body = {++nCalls}, .twice = true}; });
    Asker asker;
    for (const uint8_t nCall : {1, 2, 3, 4})
        EXPECT_EQ(asker.Ask({.url = server.Url()}).body, test::Bytes{nCall});
}

TEST(Http, SpeaksOnlyToCheckedServersAndToThisMachine)
{
    test::HttpServer impostor([](const auto&) { return test::HttpReply{}; }, true);
    const std::string addresses[] = {
        impostor.Url(),
        "http://192.0.2.1/",
        "http://127.0.0.1.example.com/",
        "http://user@192.0.2.1:80/127.0.0.1",
        "file:///etc/hostname",
        "ftp://127.0.0.1/",
        "",
        "http://",
    };
    for (const auto& address : addresses) {
        Asker asker;
        const auto result = asker.Ask({.url = address, .seconds = 5});
        EXPECT_EQ(result.kind, Kind::NetworkFailure) << address;
        EXPECT_EQ(result.reason, address == impostor.Url() ? "SSL peer certificate or SSH remote key was not OK"
                                                           : "the address is not allowed");
    }
}

TEST(Http, ASlowAnswerHoldsUpNobodyAndFindsNoOwnerThatLeft)
{
    test::HttpServer silent([](const auto&) { return test::HttpReply{.silent = true}; });
    test::HttpServer quick([](const auto&) { return test::HttpReply{}; });
    Asker waits;
    waits.Send({.url = silent.Url(), .seconds = 0.3f});
    auto leaves = std::make_unique<Asker>();
    leaves->Send({.url = quick.Url()});
    leaves.reset();

    EXPECT_EQ(Asker().Ask({.url = quick.Url()}).kind, Kind::Answered);
    EXPECT_TRUE(waits.results.empty());
    EXPECT_TRUE(test::RunPostedUntil([&] { return !waits.results.empty(); }));
}

} // namespace
