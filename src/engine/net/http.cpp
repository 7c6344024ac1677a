#include "engine/net/http.h"

#include "engine/app/posted.h"

#include <curl/curl.h>

#include <mutex>
#include <thread>

namespace engine {

namespace {

// One exchange with everything that libcurl reads from or writes to while it runs.
struct Exchange {
    Exchange(HttpRequest given, Callback<void(const HttpResult&)> callback)
        : request(std::move(given))
        , done(std::move(callback))
    {
    }
    Exchange(const Exchange&) = delete;
    Exchange& operator=(const Exchange&) = delete;
    ~Exchange()
    {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }

    HttpRequest request;
    Callback<void(const HttpResult&)> done;
    HttpResult result;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
};

using ExchangePtr = std::shared_ptr<Exchange>;

void Report(ExchangePtr exchange)
{
    Post([exchange = std::move(exchange)] { exchange->done(exchange->result); });
}

std::string UrlPart(CURLU* url, CURLUPart part)
{
    char* text = nullptr;
    if (curl_url_get(url, part, &text, 0) != CURLUE_OK)
        return {};
    std::string result = text;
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
    const auto host = UrlPart(url.get(), CURLUPART_HOST);
    return request.allowPlainLoopback && scheme == "http" && (host == "127.0.0.1" || host == "[::1]");
}

size_t OnBytes(const char* bytes, size_t one, size_t count, void* target)
{
    auto& exchange = *static_cast<Exchange*>(target);
    auto& body = exchange.result.body;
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
    exchange.headers = curl_slist_append(exchange.headers, "Expect:");

    exchange.handle = curl_easy_init();
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(exchange.handle, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, request.allowPlainLoopback ? "https,http" : "https");
    if (curl_strnequal(request.url.c_str(), "http:", 5))
        set(CURLOPT_NOPROXY, "*");
    set(CURLOPT_FOLLOWLOCATION, 0L);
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
        result.body.clear();
        result.reason = code == CURLE_WRITE_ERROR ? "the answer is too long" : curl_easy_strerror(code);
        return;
    }
    long status = 0;
    curl_easy_getinfo(exchange.handle, CURLINFO_RESPONSE_CODE, &status);
    result.status = int(status);
    result.kind = status >= 200 && status < 300 ? HttpResult::Kind::Answered : HttpResult::Kind::Refused;
}

// Runs all exchanges on one thread of its own, started with the first of them. Those that are still open when the
// program ends are dropped.
class HttpThread {
public:
    HttpThread()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        m_multi = curl_multi_init();
        m_thread = std::jthread([this](std::stop_token stop) { Run(stop); });
    }
    ~HttpThread()
    {
        m_thread.request_stop();
        curl_multi_wakeup(m_multi);
        m_thread.join();
        for (const auto& exchange : m_running)
            curl_multi_remove_handle(m_multi, exchange->handle);
        m_running.clear();
        curl_multi_cleanup(m_multi);
    }

    void Add(ExchangePtr exchange)
    {
        {
            std::lock_guard lock(m_mutex);
            m_new.push_back(std::move(exchange));
        }
        curl_multi_wakeup(m_multi);
    }

private:
    void Run(std::stop_token stop)
    {
        while (!stop.stop_requested()) {
            StartNew();
            int running = 0;
            curl_multi_perform(m_multi, &running);
            ReportDone();
            curl_multi_poll(m_multi, nullptr, 0, 1000, nullptr);
        }
    }

    void StartNew()
    {
        std::vector<ExchangePtr> started;
        {
            std::lock_guard lock(m_mutex);
            started.swap(m_new);
        }
        for (auto& exchange : started) {
            Prepare(*exchange);
            curl_multi_add_handle(m_multi, exchange->handle);
            m_running.push_back(std::move(exchange));
        }
    }

    void ReportDone()
    {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(m_multi, &left)) {
            const auto code = message->data.result;
            const auto found = std::find_if(m_running.begin(), m_running.end(), [&](const auto& exchange) {
                return exchange->handle == message->easy_handle;
            });
            curl_multi_remove_handle(m_multi, (*found)->handle);
            Finish(**found, code);
            Report(std::move(*found));
            m_running.erase(found);
        }
    }

    CURLM* m_multi = nullptr;
    std::mutex m_mutex;
    std::vector<ExchangePtr> m_new;
    std::vector<ExchangePtr> m_running; // the thread's own
    std::jthread m_thread;
};

} // namespace

void SendHttp(HttpRequest request, Callback<void(const HttpResult&)> done)
{
    static HttpThread s_thread;
    auto exchange = std::make_shared<Exchange>(std::move(request), std::move(done));
    if (IsAllowed(exchange->request)) {
        s_thread.Add(std::move(exchange));
        return;
    }
    exchange->result.reason = "the address is not allowed";
    Report(std::move(exchange));
}

} // namespace engine
