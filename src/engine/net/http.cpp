/*
 * Posts bytes to servers through libcurl without blocking the frame. SendHttp checks the address,
 * then hands an Exchange to the one Exchanges object, which prepares it and joins it to a shared
 * multi handle. A step that posts itself again while anything is open moves all transfers on, and
 * those that ended are finished and reported to their callbacks. An Exchange must stay at its
 * address until it is off the multi handle, since libcurl keeps pointers into it.
 */
#include "engine/net/http.h"

#include "engine/app/guard.h"
#include "engine/app/posted.h"

#include <curl/curl.h>

namespace engine {

namespace {

// One exchange with everything that libcurl reads from or writes to while it runs.
struct Exchange {
    Exchange(HttpRequest given, Callback<void(const HttpResult&)> callback)
        : request(std::move(given)), done(std::move(callback))
    {}
    Exchange(const Exchange&) = delete;
    Exchange& operator=(const Exchange&) = delete;
    ~Exchange()
    {
        // The handle goes first, because it still refers to the header list. Both calls accept
        // null, so an exchange that was never prepared can be destroyed too.
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }

    HttpRequest request;
    Callback<void(const HttpResult&)> done;
    HttpResult result;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
};

std::string UrlPart(CURLU* url, CURLUPart part)
{
    char* text = nullptr;
    if (curl_url_get(url, part, &text, 0) != CURLUE_OK)
        return {};
    std::string result = text;
    // The text was allocated by libcurl and has to go back to it, after the copy is made.
    curl_free(text);
    return result;
}

bool IsAllowed(const HttpRequest& request)
{
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    if (curl_url_set(url.get(), CURLUPART_URL, request.url.c_str(), 0) != CURLUE_OK)
        return false;
    const auto scheme = UrlPart(url.get(), CURLUPART_SCHEME);
    if (scheme == "https")
        return true;
    const auto host = UrlPart(url.get(), CURLUPART_HOST); // libcurl never looks "localhost" up
    const bool isLoopback = host == "127.0.0.1" || host == "[::1]" || host == "localhost";
    return request.allowPlainLoopback && scheme == "http" && isLoopback;
}

size_t OnBytes(const char* bytes, size_t one, size_t count, void* target)
{
    auto& exchange = *static_cast<Exchange*>(target);
    auto& body = exchange.result.body;
    // The body never outgrows the limit, so the subtraction can't wrap. With a limit of 100 and 90
    // bytes held, 10 more fit, but 16 end the exchange with CURLE_WRITE_ERROR, which Finish
    // reports as too long.
    if (one * count > exchange.request.answerLimit - body.size())
        return 0; // ends the exchange
    body.insert(body.end(), bytes, bytes + one * count);
    return one * count;
}

void Prepare(Exchange& exchange)
{
    const auto& request = exchange.request;
    for (const auto& header : request.headers)
        exchange.headers = curl_slist_append(exchange.headers, header.c_str());
    exchange.headers = curl_slist_append(exchange.headers, "Content-Type: application/octet-stream");
    // A header without a value is left out by libcurl, so a large body is sent without waiting for
    // "100 Continue".
    exchange.headers = curl_slist_append(exchange.headers, "Expect:");

    exchange.handle = curl_easy_init();
    // curl_easy_setopt is variadic and converts nothing: numbers must arrive as exactly long or
    // curl_off_t, hence the casts and suffixes below. The body isn't copied, and its size is given
    // because it may contain zero bytes.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(exchange.handle, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, request.allowPlainLoopback ? "https,http" : "https");
    // Plain http is meant for this machine only, so no proxy from the environment may come
    // between. "https:" doesn't match, as its fifth character differs.
    if (curl_strnequal(request.url.c_str(), "http:", 5))
        set(CURLOPT_NOPROXY, "*");
    set(CURLOPT_FOLLOWLOCATION, 0L);
    set(CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1)); // later ones change the headers' names
    // Whatever else comes over a connection would be taken for the answer to its next request.
    set(CURLOPT_FORBID_REUSE, 1L);
    set(CURLOPT_SSL_VERIFYPEER, 1L);
    set(CURLOPT_SSL_VERIFYHOST, 2L);
    set(CURLOPT_SSLVERSION, long(CURL_SSLVERSION_TLSv1_2));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_TIMEOUT_MS, long(request.seconds * 1000));
    set(CURLOPT_HTTPHEADER, exchange.headers);
    set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    set(CURLOPT_POSTFIELDS, request.body.empty() ? "" : reinterpret_cast<const char*>(request.body.data()));
    set(CURLOPT_WRITEFUNCTION, OnBytes);
    set(CURLOPT_WRITEDATA, &exchange);
}

void Finish(Exchange& exchange, CURLcode code)
{
    auto& result = exchange.result;
    if (code != CURLE_OK) {
        // Part of an answer may have come before the failure and must not pass for a whole one.
        // The kind is still NetworkFailure from the start.
        result.body.clear();
        result.reason = code == CURLE_WRITE_ERROR ? "the answer is too long" : curl_easy_strerror(code);
        return;
    }
    long status = 0;
    curl_easy_getinfo(exchange.handle, CURLINFO_RESPONSE_CODE, &status);
    result.status = int(status);
    // Redirects aren't followed, so a 302 ends up as Refused, with its body kept.
    result.kind = status >= 200 && status < 300 ? HttpResult::Kind::Answered : HttpResult::Kind::Refused;
}

// All exchanges that are under way. They go on a little in the first step of every frame, so none of this needs a
// thread. Those that are still open when the program ends are dropped.
class Exchanges {
public:
    Exchanges()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        m_multi = curl_multi_init();
    }
    ~Exchanges()
    {
        // Easy handles must leave the multi handle before they are cleaned up, and the multi
        // handle goes last.
        for (const auto& exchange : m_running)
            curl_multi_remove_handle(m_multi, exchange->handle);
        m_running.clear();
        curl_multi_cleanup(m_multi);
    }

    void Add(std::unique_ptr<Exchange> exchange)
    {
        Prepare(*exchange);
        curl_multi_add_handle(m_multi, exchange->handle);
        m_running.push_back(std::move(exchange));
        // Only the first exchange posts a step; those added while one is posted or running join
        // it.
        if (!std::exchange(m_isGoing, true))
            Post([this] { GoOn(); });
    }

private:
    void GoOn()
    {
        int running = 0;
        curl_multi_perform(m_multi, &running);
        while (const CURLMsg* message = curl_multi_info_read(m_multi, &running))
            Report(message->easy_handle, message->data.result);
        // Decided after the reports, since a callback may have sent a new request. Until here the
        // flag is still true, so that Add didn't post a second step.
        m_isGoing = !m_running.empty();
        if (m_isGoing)
            Post([this] { GoOn(); });
    }

    void Report(CURL* handle, CURLcode code)
    {
        const auto found = std::find_if(m_running.begin(), m_running.end(),
                                        [&](const auto& exchange) { return exchange->handle == handle; });
        // Taken out of the list before the callback runs, because the callback may add to the
        // list. The exchange and its result live until this method returns.
        const auto exchange = std::move(*found);
        m_running.erase(found);
        curl_multi_remove_handle(m_multi, handle);
        Finish(*exchange, code);
        Guard("an HTTP answer", [&] { exchange->done(exchange->result); });
    }

    CURLM* m_multi = nullptr;
    std::vector<std::unique_ptr<Exchange>> m_running;
    bool m_isGoing = false; // the next step is posted
};

} // namespace

void SendHttp(HttpRequest request, Callback<void(const HttpResult&)> done)
{
    // Even a refusal is posted, so that the callback never runs inside this call.
    if (!IsAllowed(request))
        return Post([done = std::move(done)] { done({.reason = "the address is not allowed"}); });
    static Exchanges s_exchanges;
    s_exchanges.Add(std::make_unique<Exchange>(std::move(request), std::move(done)));
}

} // namespace engine
