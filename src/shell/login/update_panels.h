#pragma once

#include "engine/object/class.h"

class CLoginScene;

// Asks the platform for a newer state of the game's files. Nothing shows it by itself.
class CLoginScene_HotFix : public engine::Component {
public:
    void OnEnabled() override;
    void OnNoVersionCallback();
    void OnHotFixErrorCallback();

private:
    void HandOver(const engine::Ref<engine::Object>& pPanel);

    engine::Ref<engine::Object> Panel_VersionError;
    engine::Ref<engine::Object> Panel_HotFixError;

    friend void Register(engine::ClassOf<CLoginScene_HotFix>&);
};

class CLoginScene_Panel_HotFixError : public engine::Component {
private:
    void OnClickRetry();

    engine::Ref<engine::Object> Panel_CheckHotFixTips;

    friend void Register(engine::ClassOf<CLoginScene_Panel_HotFixError>&);
};

// This version is too old. Where the platform lets it be closed, the login begins all the same.
class CLoginScene_Panel_VersionError : public engine::Component {
public:
    void OnEnabled() override;

private:
    void RequestUpdate();
    void OnClickClose();

    engine::Ref<CLoginScene> pLoginScene;
    engine::Ref<engine::Object> Bt_Close;

    friend void Register(engine::ClassOf<CLoginScene_Panel_VersionError>&);
};
