#pragma once

#include "engine/object/callback.h"
#include "persistence/net/net_util.h"
#include "persistence/net/network_helper.h"
#include "persistence/net/server_records.h"

#include <optional>

// Asks a server one thing at a time, behind the network mask. The mask lifts exactly once: with the answer, or when the
// one who asked goes away; then the answer is told to nobody.
class CMaskedRequest : private Server::INetworkHandler {
public:
    // A refusal has a code; no usable answer has none.
    using OnFail = engine::Callback<void(std::optional<uint32_t> nErrorCode, const std::string& szMsg)>;
    using OnSucc = engine::Callback<void(const Server::Bytes& answer)>;

    CMaskedRequest() = default;
    CMaskedRequest(const CMaskedRequest&) = delete;
    CMaskedRequest& operator=(const CMaskedRequest&) = delete;
    ~CMaskedRequest() { Unlock(); }

    // A packed record. Nothing happens while an answer is awaited.
    void Send(const std::string& szURL, Server::eNetworkCommand eCommand, const Server::Bytes& record, OnSucc onSucc,
              OnFail onFail = {});
    bool IsWaiting() const { return m_bLocked; }

private:
    void OnHttpRequestSucc(Server::eNetworkCommand, const Server::Bytes& resStream, const Server::Bytes&) override;
    void OnHttpRequestFail(Server::eNetworkCommand, uint32_t nErrorCode, const std::string& szMsg,
                           const Server::Bytes&) override;
    void OnHttpRequestError(Server::eNetworkCommand, Server::eNetworkClientError, const std::string& szMsg,
                            const Server::Bytes&) override;
    void Unlock();
    void Fail(std::optional<uint32_t> nErrorCode, const std::string& szMsg);

    OnSucc m_onSucc;
    OnFail m_onFail;
    bool m_bLocked = false;
};
