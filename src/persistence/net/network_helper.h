#pragma once

#include "engine/object/callback.h"
#include "persistence/net/network_define.h"
#include "persistence/net/record.h"

#include <string>

namespace Server {

// What a sender hears of its request: exactly one of the three. `reqStream` is what it sent, so it can read that again.
// A component inherits this publicly: so it is known for one, and hears nothing more from the moment it is destroyed.
struct INetworkHandler {
    const engine::Tracked m_life;

    // The server did it; `resStream` is its answer.
    virtual void OnHttpRequestSucc(eNetworkCommand eCommand, const Bytes& resStream, const Bytes& reqStream) = 0;
    // The server refused, and says why in a text for the player.
    virtual void OnHttpRequestFail(eNetworkCommand eCommand, uint32_t nErrorCode, const std::string& szMsg,
                                   const Bytes& reqStream) = 0;
    // No usable answer came. The text for the player is empty when there is no server to ask.
    virtual void OnHttpRequestError(eNetworkCommand eCommand, eNetworkClientError eError, const std::string& szMsg,
                                    const Bytes& reqStream) = 0;
};

} // namespace Server

// Carries commands to the game's servers, any number at once. Retries and blocked input are the senders' affair.
class CNetworkHelper {
public:
    struct sSettings {
        bool bPlainLoopback = false; // also speak plain http, with servers on this machine
        float fTimeOut = 45;         // seconds
    };

    static CNetworkHelper& Instance();

    void SetSettings(const sSettings& settings) { m_settings = settings; }

    // The handler hears of it at the beginning of a later frame, and not if it is gone by then. Only that there is no address
    // is told inside this call.
    void SendUrlMessage(Server::INetworkHandler* pHandler, const std::string& szURL, Server::eNetworkCommand eCommand,
                        Server::Bytes reqStream);

private:
    sSettings m_settings;
};
