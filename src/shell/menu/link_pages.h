#pragma once

#include "shell/menu/setting_page.h"
#include "ui/common/links.h"

// A page of buttons that lead out of the game. Those that lead nowhere aren't shown.
class CLinkPage : public CSettingPage {
protected:
    using CSettingPage::CSettingPage;

    void OnShow() override;
    void OnClickOpen(std::string_view szButton, COutsideLinks::eLink eWhich);
    virtual void OnOpen(COutsideLinks::eLink /*eWhich*/) {} // just before
    // "Lb_1" to "Lb_3" say which of the pages are written in the player's language.
    void ShowLabels();

private:
    std::vector<std::pair<std::string, COutsideLinks::eLink>> m_listButton;
};

class CUIOperate_Setting_AboutUs : public CLinkPage {
public:
    CUIOperate_Setting_AboutUs() : CLinkPage("Panel_AboutUs") {}

private:
    bool OnLoadWidget() override;
    void OnShow() override;
    void OnHide() override;
    void OnClickJumpTo() { Nodes::Show(GetPanel(), "Panel_CommunityJump", true); }
};

// Red dots ask to look at the social pages, until one was opened.
class CUIOperate_Setting_ContactUs : public CLinkPage {
public:
    CUIOperate_Setting_ContactUs() : CLinkPage("Panel_ContactUs") {}

    static bool IsRedDotShown();

private:
    bool OnLoadWidget() override;
    void OnShow() override;
    void OnOpen(COutsideLinks::eLink eWhich) override;

    void RefreshRedDot();
    void OnClickFAQ();
    void OnClickService();
};

// In place of "about us" where a channel asks for it. None does yet: the settings have no panel for it.
class CUIOperate_Setting_AboutUs_HW : public CLinkPage {
public:
    CUIOperate_Setting_AboutUs_HW() : CLinkPage("Panel_AboutUs_HW") {}

private:
    bool OnLoadWidget() override;
    void OnShow() override;
};
