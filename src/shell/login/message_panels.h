#pragma once

#include "engine/object/class.h"

class CLoginScene_Start;
class CLoginScene_Panel_StartLogin;

// Sheets with something to say. Their texts may come from a server, with tags like those of the language files.

class CLoginScene_Panel_StartError : public engine::Component {
public:
    void Show(std::string_view szTitle, std::string_view szText);
};

class CLoginScene_Panel_Board : public engine::Component {
public:
    void Show(std::string_view szMsg);
};

// The server asks whether the account moves to this device.
class CLoginScene_Panel_ChangeDevice : public engine::Component {
public:
    void Show(std::string_view szMsg);

private:
    void OnClickConfirm();

    engine::Ref<CLoginScene_Panel_StartLogin> pLoginScene_Panel_StartLogin;
    engine::Ref<CLoginScene_Start> LoginScene_Start;

    friend void Register(engine::ClassOf<CLoginScene_Panel_ChangeDevice>&);
};

class CLoginScene_Panel_ExitGame : public engine::Component {
private:
    void ExitGame();

    friend void Register(engine::ClassOf<CLoginScene_Panel_ExitGame>&);
};
