#include "core/ui/ui_mgr.h"
#include "ui/game/controls_joystick.h"

namespace {

// What the player's thumbs need: both sticks, what is at hand, and what is in reach.
class CUI_Game_Input : public CUIBase {
protected:
    bool OnLoadWidget() override
    {
        for (const char* szStick : {"Panel_JoystickMove"})
            GetNode<CUIJoystick>(szStick)->Init();
        return true;
    }
};

const CWndMaker<CUI_Game_Input> s_maker(CUIDefine::UI_Game_Input, "UI_Game_Input");

} // namespace
