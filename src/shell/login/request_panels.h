#pragma once

#include "engine/object/class.h"
#include "persistence/net/network_helper.h"

#include <memory>

class CLoginScene_Start;
class CLoginScene_Panel_StartError;
class CLoginScene_Panel_ChangeDevice;

// A panel that asks a server each time it is shown. Once it is hidden, the answer is for nobody: so a way into the game
// that was left, by signing out or by another login, ends there.
class CLoginRequestPanel : public engine::Component {
public:
    CLoginRequestPanel();
    ~CLoginRequestPanel() override;
    void OnDisabled() override;

protected:
    void Send(const std::string& szURL, Server::eNetworkCommand eCommand, Server::Bytes reqStream);
    void GoOnTo(const engine::Ref<engine::Object>& pPanel);

    // What this throws is a failure without a text.
    virtual void OnSucc(const Server::Bytes& answer) = 0;
    virtual void OnRefused(uint32_t /*nErrorCode*/, const std::string& szMsg) { OnFail(szMsg); }
    virtual void OnFail(const std::string& szMsg) = 0;

private:
    struct sRequest;
    std::unique_ptr<sRequest> m_pRequest;
};

// What the servers switch on or off. The login comes next in any case.
class CLoginScene_Panel_RequestDataAfterLaunch : public CLoginRequestPanel {
public:
    static bool IsForThisPlatform();
    void OnEnabled() override;

private:
    void OnSucc(const Server::Bytes& answer) override;
    void OnFail(const std::string&) override { GoOnTo(Panel_Login); }

    engine::Ref<engine::Object> Panel_Login;

    friend void Register(engine::ClassOf<CLoginScene_Panel_RequestDataAfterLaunch>&);
};

// A step between the start button and the game. A failure is shown, and the player may press start again.
class CLoginRoadPanel : public CLoginRequestPanel {
protected:
    void OnFail(const std::string& szMsg) override;

    engine::Ref<CLoginScene_Start> pLoginScene_Start;
    engine::Ref<CLoginScene_Panel_StartError> pLoginScene_Panel_StartError;

    friend void Register(engine::ClassOf<CLoginRoadPanel>&);
};

// Who is this? The answer names the user and the servers to ask from here on. Without servers the player is the only
// one there is, and the road ends here, in the game.
class CLoginScene_Panel_StartLogin : public CLoginRoadPanel {
public:
    void OnEnabled() override;
    // Holds for the next request.
    void SetConfirmChangeDevice(bool bConfirm) { m_bConfirmChangeDevice = bConfirm; }

private:
    void OnSucc(const Server::Bytes& answer) override;
    void OnRefused(uint32_t nErrorCode, const std::string& szMsg) override;
    void OnFail(const std::string& szMsg) override;
    void EnterLocally();

    engine::Ref<engine::Object> Panel_StartRequestPlayerData;
    engine::Ref<engine::Object> Panel_StartSucc;
    engine::Ref<CLoginScene_Panel_ChangeDevice> Panel_ChangeDevice;
    bool m_bConfirmChangeDevice = false;

    friend void Register(engine::ClassOf<CLoginScene_Panel_StartLogin>&);
};

// What the account owns, for the player of the game scene.
class CLoginScene_Panel_StartRequestPlayerData : public CLoginRoadPanel {
public:
    void OnEnabled() override;

private:
    void OnSucc(const Server::Bytes& answer) override;

    engine::Ref<engine::Object> Panel_StartRequestDownloadDB;

    friend void Register(engine::ClassOf<CLoginScene_Panel_StartRequestPlayerData>&);
};

// The save of the cloud, when this device has none. One that can't be opened here holds nobody up: the player hears of it,
// it is kept, and at the next start the game begins without it.
class CLoginScene_Panel_RequestDownloadDB : public CLoginRoadPanel {
public:
    void OnEnabled() override;

private:
    void OnSucc(const Server::Bytes& answer) override;
    void Open(const Server::Bytes& zipped, const std::string& szMD5);

    engine::Ref<engine::Object> Panel_StartSucc;
    std::string m_szDamaged; // checksums of what came last time
    std::string m_szForeign;

    friend void Register(engine::ClassOf<CLoginScene_Panel_RequestDownloadDB>&);
};
