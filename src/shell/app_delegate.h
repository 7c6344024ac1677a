#pragma once

#include "engine/object/class.h"
#include "persistence/net/network_helper.h"

// Begins the game in its scene: the root with its services, the player's account in it, and the main menu. A moment
// later it asks the game server for news. It hears, too, when the window is to close.
class AppDelegate : public engine::Component, public Server::INetworkHandler {
public:
    void OnCreated() override;
    void RequestBoard();

private:
    void OnCrossed();
    void OnHttpRequestSucc(Server::eNetworkCommand, const Server::Bytes& resStream, const Server::Bytes&) override;
    // A game without news goes on.
    void OnHttpRequestFail(Server::eNetworkCommand, uint32_t, const std::string&, const Server::Bytes&) override {}
    void OnHttpRequestError(Server::eNetworkCommand, Server::eNetworkClientError, const std::string&,
                            const Server::Bytes&) override
    {}

    engine::Ref<engine::Object> Panel_StartError; // when there can be no game

    friend void Register(engine::ClassOf<AppDelegate>& c);
};
