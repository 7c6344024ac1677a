#pragma once

#include "core/text/language_mgr.h"
#include "entity/player.h"
#include "shell/menu/setting_page.h"

// Sound, the way to walk, the language, and the end of a save. Sound and language change at once, the way to walk when
// the page is left. A new game forgets all settings but those that enter_world.cpp names.
class CUIOperate_Setting_Setting : public CSettingPage {
public:
    CUIOperate_Setting_Setting() : CSettingPage("Panel_BaseSetting") {}

private:
    struct sChannel; // music, or effects

    bool OnLoadWidget() override;
    void OnShow() override;
    void OnHide() override;

    // Calls back when the player switches a toggle, not when the page does.
    template <class Function>
    void OnToggle(std::string_view szToggle, Function onChange);

    void BindChannel(const sChannel& channel);
    void ShowChannel(const sChannel& channel);
    void RefreshState(const sChannel& channel);

    void OnOperateToggleSelect(eJoystickOperateType eType);
    void ShowOperateType();
    void OnLanguageToggleSelect(eSystemLanguage eLanguage);
    void ShowLanguage();

    void RefreshButton_DeleteDB();
    void OnClickDeleteDB();
    void ExDeleteDB();

    eJoystickOperateType m_eJoystickOperateType = eJoystickOperateType::Default;
    bool m_bRefreshing = false; // the page itself sets its toggles and sliders
};
