/*
 * Serves HTTP/1.1 on the loopback address for tests of the network code, in plain text or over
 * TLS. One thread accepts connections and gives each a thread of its own, which reads a call, asks
 * the handler for a reply and writes it, or misbehaves in the way the reply demands. The
 * destructor ends the accepting thread first and the connections after it, so nothing is added to
 * the list while it is being walked.
 */
#include "http_server.h"

#include "engine/app/posted.h"

#include <openssl/ssl.h>
#include <openssl/x509.h>

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>

namespace test {

namespace {

// The result is a whole SSL_CTX, held as shared_ptr<void> with its own deleter, so that the header
// needs nothing of OpenSSL.
std::shared_ptr<void> MakeUnsignedCertificate()
{
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Versions count from zero: 2 means X.509 v3.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    const auto name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("127.0.0.1"), -1, -1, 0);
    // Issuer and subject are the same and the key signs itself, so no authority vouches for it.
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key, EVP_sha256());

    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate(context, certificate);
    SSL_CTX_use_PrivateKey(context, key);
    // The context keeps its own references to both, so ours can be given up.
    X509_free(certificate);
    EVP_PKEY_free(key);
    return {context, [](void* given) { SSL_CTX_free(static_cast<SSL_CTX*>(given)); }};
}

} // namespace

std::string HttpCall::Header(std::string_view name) const
{
    // The line break in front keeps a name from matching in the middle of a line. The 4 below
    // counts that break and the colon with its space: for Host found at 14, the value starts at
    // 22. Case matters, and a header that is missing gives an empty string.
    const auto start = headers.find("\r\n" + std::string(name) + ": ");
    if (start == std::string::npos)
        return {};
    const auto value = start + name.size() + 4;
    return headers.substr(value, headers.find("\r\n", value) - value);
}

struct HttpServer::Connection {
    int socket = -1;
    SSL* ssl = nullptr;
    std::thread thread;

    int Read(void* target, size_t size)
    {
        return ssl ? SSL_read(ssl, target, int(size)) : int(recv(socket, target, size, 0));
    }
    void Write(const void* bytes, size_t size)
    {
        auto at = static_cast<const char*>(bytes);
        while (size > 0) {
            // One call may take only part of the bytes, hence the loop. MSG_NOSIGNAL makes a
            // client that has hung up an error here instead of a SIGPIPE that ends the test
            // program.
            const int sent = ssl ? SSL_write(ssl, at, int(size)) : int(send(socket, at, size, MSG_NOSIGNAL));
            if (sent <= 0)
                return;
            at += sent;
            size -= sent;
        }
    }

    bool ReadCall(HttpCall& call)
    {
        std::string text;
        char part[16384];
        size_t bodyStart = std::string::npos;
        size_t bodySize = 0;
        // A call may come in any number of pieces. Until the blank line is found the size of the
        // body is unknown; from then on the loop waits for that many bytes.
        while (bodyStart == std::string::npos || text.size() < bodyStart + bodySize) {
            const int size = Read(part, sizeof part);
            if (size <= 0)
                return false;
            text.append(part, size);
            const auto end = text.find("\r\n\r\n");
            if (bodyStart != std::string::npos || end == std::string::npos)
                continue;
            bodyStart = end + 4;
            // Two of the four bytes stay, so that the last header too has the line end Header()
            // looks for.
            call.headers = text.substr(0, end + 2);
            // The zero in front turns a missing header into 0 where stoul would throw, and 12 into
            // 012, which is still twelve in base ten.
            bodySize = std::stoul("0" + call.Header("Content-Length"));
        }
        // In "GET /a HTTP/1.1" the path starts at 4 and the next space is at 6, which leaves "/a".
        const auto path = text.find(' ') + 1;
        call.path = text.substr(path, text.find(' ', path) - path);
        call.body.assign(text.begin() + bodyStart, text.end());
        return true;
    }
};

HttpServer::HttpServer(std::function<HttpReply(const HttpCall&)> handler, bool secure) : m_handler(std::move(handler))
{
    if (secure)
        m_certificate = MakeUnsignedCertificate();
    // The port stays 0, so the system picks a free one; getsockname then tells which.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    m_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (bind(m_socket, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(m_socket, 64) != 0)
        throw std::runtime_error("the test server can't listen");
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    m_port = ntohs(address.sin_port);
    m_thread = std::thread([this] { Accept(); });
}

HttpServer::~HttpServer()
{
    // Set before the shutdown wakes accept4, or the loop would go round again. The sockets are
    // closed only after the join, so their numbers can't be reused while a thread still works with
    // them.
    m_ended = true;
    shutdown(m_socket, SHUT_RDWR);
    m_thread.join();
    close(m_socket);
    for (auto& connection : m_connections) {
        shutdown(connection.socket, SHUT_RDWR);
        connection.thread.join();
        close(connection.socket);
    }
}

std::string HttpServer::Url(std::string_view path) const
{
    return fmt::format("{}://127.0.0.1:{}{}", m_certificate ? "https" : "http", m_port, path);
}

void HttpServer::Accept()
{
    while (!m_ended) {
        const int socket = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC);
        if (socket < 0)
            continue;
        // A list, because its elements stay where they are when more are added, and the thread
        // keeps a reference to this one.
        auto& connection = m_connections.emplace_back();
        connection.socket = socket;
        connection.thread = std::thread([this, &connection] { Serve(connection); });
    }
}

void HttpServer::Serve(Connection& connection)
{
    if (m_certificate) {
        connection.ssl = SSL_new(static_cast<SSL_CTX*>(m_certificate.get()));
        SSL_set_fd(connection.ssl, connection.socket);
    }
    // A client that refuses the certificate fails here; then no call is read and the connection
    // just ends.
    const bool isOpen = !connection.ssl || SSL_accept(connection.ssl) == 1;
    for (HttpCall call; isOpen && connection.ReadCall(call);) {
        HttpReply reply;
        {
            std::lock_guard lock(m_handling);
            reply = m_handler(call);
        }
        // Back to reading, which blocks until the client gives up or the destructor shuts the
        // socket down.
        if (reply.silent)
            continue;
        // The length is that of the full body even when only half is sent: of 100 bytes promised,
        // a client sees 50 and then the end.
        const auto head =
            fmt::format("HTTP/1.1 {} Status\r\nConnection: {}\r\nContent-Length: {}\r\n{}\r\n", reply.status,
                        reply.twice ? "keep-alive" : "close", reply.body.size(), reply.headers);
        // As a number `twice` is 1 or 0, which makes two rounds or one.
        for (int i = reply.twice; i >= 0; --i) {
            connection.Write(head.data(), head.size());
            connection.Write(reply.body.data(), reply.hangsUp ? reply.body.size() / 2 : reply.body.size());
        }
        if (!reply.twice)
            break;
    }
    // SSL_free accepts null, so plain connections pass here too. The socket itself is closed by
    // the destructor.
    SSL_free(connection.ssl);
    shutdown(connection.socket, SHUT_RDWR);
}

bool RunPostedUntil(const std::function<bool()>& condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    // The condition is checked first, so nothing posted runs if it holds already.
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            return false;
        engine::RunPosted();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

} // namespace test
