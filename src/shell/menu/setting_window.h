#pragma once

#include "core/ui/ui_mgr.h"
#include "core/ui/ui_operate.h"

#include <array>

// The settings, the handbook and whom to write to: one window with a page a tab. The running game has the same one.
class CUI_Main_Setting : public CUIBase_FullScreenWnd {
public:
    enum class ePanelType : int32_t { Setting = 0, SurvivalBook = 1, Account = 2, AboutUs = 3, ContactUs = 4, End };

    CUI_Main_Setting() { m_onEscapeCallback = {*this, &CUI_Main_Setting::Hide}; }

protected:
    bool OnLoadWidget() override;
    void OnFreeWidget() override;
    // With the text "isAboutUs" it opens at that page.
    void OnShowPre(const std::any& pData) override;
    void OnHideEnd() override;

private:
    void ShowPanel(ePanelType eType);
    void SetToggleStatus(std::string_view szButton, bool bSelected);
    void RefreshRedDot();

    std::array<std::unique_ptr<CUIOperate>, size_t(ePanelType::End)> m_dicOperate;
    ePanelType m_eCurPanel = ePanelType::Setting;
    engine::Token m_redDot;
};

// In the running game it also leads back to the main menu.
class CUI_Game_Setting : public CUI_Main_Setting {
private:
    bool OnLoadWidget() override;
    void OnClickMain();
    void ExGoBackMain();
};
