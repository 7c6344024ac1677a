#include "shell/menu/link_pages.h"

#include "core/event/listen.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "engine/app/preferences.h"

using enum COutsideLinks::eLink;

namespace {

constexpr std::string_view SEEN = "HW_Contract_Clicked";

bool ReadsChinese()
{
    return CLanguageMgr::Instance().GetCurrentLanguage() != eSystemLanguage::English;
}

COutsideLinks::eLink GetServicePage()
{
    return ReadsChinese() ? Page_Chinese : Page;
}

// The social pages and the forum, as the contact page and its kin have them.
constexpr std::pair<std::string_view, COutsideLinks::eLink> SocialPages[] = {
    {"Bt_1", Forum}, {"Bt_2", Page_Chinese}, {"Bt_3", Page}};

} // namespace

void CLinkPage::OnClickOpen(std::string_view szButton, COutsideLinks::eLink eWhich)
{
    const auto open = [this, eWhich] {
        OnOpen(eWhich);
        COutsideLinks::Open(eWhich);
    };
    OnButtonClick(Nodes::Find<engine::Button>(GetPanel(), szButton), {*this, open});
    m_listButton.emplace_back(szButton, eWhich);
}

void CLinkPage::OnShow()
{
    CSettingPage::OnShow();
    for (const auto& [szButton, eWhich] : m_listButton)
        Nodes::Show(GetPanel(), szButton, COutsideLinks::Has(eWhich));
}

void CLinkPage::ShowLabels()
{
    engine::Object* const arrayLabel[] = {Nodes::Find(GetPanel(), "Lb_1"), Nodes::Find(GetPanel(), "Lb_2"),
                                          Nodes::Find(GetPanel(), "Lb_3")};
    if (std::ranges::count(arrayLabel, nullptr) > 0)
        return;
    arrayLabel[0]->SetActive(ReadsChinese());
    arrayLabel[1]->SetActive(ReadsChinese());
    arrayLabel[2]->SetActive(!ReadsChinese());
}

// --- About us

void CUIOperate_Setting_AboutUs::OnShow()
{
    CLinkPage::OnShow();
    Nodes::Show(GetPanel(), "Bt_JumpTo", std::ranges::any_of(std::array{ChatServer, Page, Video}, COutsideLinks::Has));
}

bool CUIOperate_Setting_AboutUs::OnLoadWidget()
{
    Nodes::Show(GetPanel(), "Panel_CommunityJump", false);
    Nodes::OnClick(GetPanel(), "Bt_JumpTo", *this, &CUIOperate_Setting_AboutUs::OnClickJumpTo);
    OnClickOpen("Bt_ODS", ChatServer);
    OnClickOpen("Bt_FaceBook", Page);
    OnClickOpen("Bt_YouTube", Video);
    return true;
}

void CUIOperate_Setting_AboutUs::OnHide()
{
    CLinkPage::OnHide();
    Nodes::Show(GetPanel(), "Panel_CommunityJump", false);
}

// --- Contact us

bool CUIOperate_Setting_ContactUs::IsRedDotShown()
{
    return engine::preferences::GetInt(SEEN) == 0 && (COutsideLinks::Has(Page) || COutsideLinks::Has(Page_Chinese));
}

bool CUIOperate_Setting_ContactUs::OnLoadWidget()
{
    Nodes::OnClick(GetPanel(), "Bt_FAQ", *this, &CUIOperate_Setting_ContactUs::OnClickFAQ);
    Nodes::OnClick(GetPanel(), "Bt_Service", *this, &CUIOperate_Setting_ContactUs::OnClickService);
    for (const auto& [szButton, eWhich] : SocialPages)
        OnClickOpen(szButton, eWhich);
    return true;
}

void CUIOperate_Setting_ContactUs::OnShow()
{
    CLinkPage::OnShow();
    Nodes::Show(GetPanel(), "Bt_FAQ", COutsideLinks::Has(Forum));
    Nodes::Show(GetPanel(), "Bt_Service", COutsideLinks::Has(GetServicePage()));
    ShowLabels();
    RefreshRedDot();
}

void CUIOperate_Setting_ContactUs::RefreshRedDot()
{
    for (const std::string_view szButton : {"Bt_2", "Bt_3"})
        Nodes::Show(Nodes::Find(GetPanel(), szButton), "Img_RedDot", IsRedDotShown());
}

void CUIOperate_Setting_ContactUs::OnClickFAQ()
{
    CPlatformUtil::ShowContact_FAQ();
}

void CUIOperate_Setting_ContactUs::OnClickService()
{
    COutsideLinks::Open(GetServicePage());
}

void CUIOperate_Setting_ContactUs::OnOpen(COutsideLinks::eLink eWhich)
{
    if (eWhich == Forum)
        return;
    engine::preferences::SetInt(SEEN, 1);
    RefreshRedDot();
    Fire<eMSG::RefreshRedDot>();
}

// --- About us, for some channels

bool CUIOperate_Setting_AboutUs_HW::OnLoadWidget()
{
    for (const auto& [szButton, eWhich] : SocialPages)
        OnClickOpen(szButton, eWhich);
    return true;
}

void CUIOperate_Setting_AboutUs_HW::OnShow()
{
    CLinkPage::OnShow();
    ShowLabels();
}
