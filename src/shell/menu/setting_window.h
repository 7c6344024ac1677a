#pragma once

#include "core/ui/ui_mgr.h"
#include "core/ui/ui_operate.h"
#include "ui/common/setting_data.h"

#include <array>

// The settings, the handbook and whom to write to: one window with a page a tab. The running game has the same one.
class CUI_Main_Setting : public CUIWindow<sSettingData, CUIBase_FullScreenWnd> {
public:
    using ePanelType = sSettingData::ePanelType;

    bool Show() override { return CUIWindow::Show({}); }

protected:
    bool OnLoadWidget() override;
    void OnFreeWidget() override;
    bool OnShowPre(const sSettingData& data) override;
    void OnHideEnd(const sSettingData&) override;

private:
    void ShowPanel(ePanelType eType);
    void RefreshRedDot();

    std::array<std::unique_ptr<CUIOperate>, sSettingData::End> m_dicOperate;
    ePanelType m_eCurPanel = sSettingData::Setting;
    engine::Token m_redDot;
};

// In the running game it also leads back to the main menu.
class CUI_Game_Setting : public CUI_Main_Setting {
private:
    bool OnLoadWidget() override;
    void OnClickMain();
    void ExGoBackMain();
};
