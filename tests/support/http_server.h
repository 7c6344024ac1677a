#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace test {

using Bytes = std::vector<uint8_t>;

struct HttpCall {
    std::string path;
    std::string headers; // as they came, a line each
    Bytes body;

    std::string Header(std::string_view name) const;
};

// What goes back over the wire. A server that behaves sets the status and the body only.
struct HttpReply {
    int status = 200;
    Bytes body;
    std::string headers;  // further ones, each with its line end
    bool silent = false;  // never answers; the connection stays open
    bool hangsUp = false; // closes it in the middle of the body
    bool twice = false;   // sends all of it again, and waits for the next call on the same connection
};

// A web server on the loopback address with a thread for each connection, which usually ends with its answer.
class HttpServer {
public:
    // The handler is called on the connections' threads, one call at a time. With `secure` it speaks https with a
    // certificate that nobody has signed.
    explicit HttpServer(std::function<HttpReply(const HttpCall&)> handler, bool secure = false);
    ~HttpServer();

    std::string Url(std::string_view path = "/") const; // http://127.0.0.1:PORT/...

private:
    struct Connection;

    void Accept();
    void Serve(Connection& connection);

    std::function<HttpReply(const HttpCall&)> m_handler;
    std::shared_ptr<void> m_certificate;
    int m_socket = -1;
    int m_port = 0;
    std::mutex m_handling;
    std::list<Connection> m_connections;
    std::atomic<bool> m_ended = false;
    std::thread m_thread;
};

// Runs frames' first steps until the condition holds; false when it doesn't within ten seconds.
bool RunPostedUntil(const std::function<bool()>& condition);

} // namespace test
