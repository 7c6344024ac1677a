#pragma once

#include "core/ui/ui_define.h"
#include "engine/object/callback.h"

// Which of the three places at hand? Nobody asks for it yet.
struct sShortcutConfirmData {
    static constexpr CUIDefine::eUIWnd WND{CUIDefine::UI_Game_PickNumber + 100};

    engine::Callback<void(int32_t nIndex)> callback; // not when the player thinks better of it
};
