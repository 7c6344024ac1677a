#include "ui/game/makes_room.h"

#include "core/ui/ui_mgr.h"
#include "engine/object/register.h"
#include "engine/tween/tween_to.h"

void CMakesRoom::ShowControls(bool bShow)
{
    constexpr float FADE_TIME = 0.2f;
    const CUIBase* pControls = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Input);
    if (engine::Object* pRoot = pControls ? pControls->GetRootNode() : nullptr)
        engine::TweenTo(*pRoot, engine::TweenKind::Alpha, bShow ? 1 : 0, FADE_TIME);
}

// One window may have followed the other.
void CMakesRoom::OnDisabled()
{
    if (Running().begin() != nullptr)
        return;
    ShowControls(true);
}

static const engine::Registered<CMakesRoom> s_registered;
