#include "shell/menu/setting_window.h"

#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_parts.h"
#include "core/ui/ui_stage.h"
#include "entity/game_world_system.h"
#include "shell/leaving.h"
#include "shell/menu/account_page.h"
#include "shell/menu/basic_page.h"
#include "shell/menu/book_page.h"
#include "shell/menu/link_pages.h"

namespace {

const CWndMaker<CUI_Main_Setting> s_main("UI_Main_Setting");
const CWndMaker<CUI_Game_Setting> s_game(CUIDefine::UI_Game_Setting, "UI_Main_Setting");

enum eText : int32_t { LeaveTitle = 1883, LeaveQuestion = 1884 };

template <class Page>
std::unique_ptr<CUIOperate> Make()
{
    return std::make_unique<Page>();
}

// In the order of ePanelType.
struct sPage {
    std::string_view szTab;
    std::unique_ptr<CUIOperate> (*make)();
};
constexpr sPage Pages[] = {
    {"Bt_BaseSetting", &Make<CUIOperate_Setting_Setting>}, {"Bt_SurvivalBook", &Make<CUIOperate_Setting_SurvivalBook>},
    {"Bt_Account", &Make<CUIOperate_Setting_Account>},     {"Bt_AboutUs", &Make<CUIOperate_Setting_AboutUs>},
    {"Bt_ContactUs", &Make<CUIOperate_Setting_ContactUs>},
};

} // namespace

bool CUI_Main_Setting::OnLoadWidget()
{
    for (size_t i = 0; i < std::size(Pages); ++i) {
        OnButtonClick(Nodes::Find<engine::Button>(GetNode("Panel_Toggle"), Pages[i].szTab),
                      {*this, [this, i] { ShowPanel(ePanelType(i)); }});
        m_dicOperate[i] = Pages[i].make();
        m_dicOperate[i]->Attach(*this);
        m_dicOperate[i]->LoadWidget();
    }
    Nodes::Show(GetRootNode(), "Panel_MainMenu", false);
    return true;
}

void CUI_Main_Setting::OnFreeWidget()
{
    for (const auto& pPage : m_dicOperate)
        pPage->FreeWidget();
}

bool CUI_Main_Setting::OnShowPre(const sSettingData& data)
{
    Nodes::Show(GetNode("Panel_Toggle"), "Bt_ContactUs", COutsideLinks::HasAny());
    ShowPanel(data.ePanel);
    RefreshRedDot();
    m_redDot = On<eMSG::RefreshRedDot>(*this, &CUI_Main_Setting::RefreshRedDot);
    return true;
}

void CUI_Main_Setting::OnHideEnd(const sSettingData&)
{
    m_dicOperate[size_t(m_eCurPanel)]->Hide();
    m_redDot.End();
}

void CUI_Main_Setting::ShowPanel(ePanelType eType)
{
    m_eCurPanel = eType;
    for (size_t i = 0; i < std::size(Pages); ++i) {
        const bool bSelected = ePanelType(i) == eType;
        if (bSelected)
            m_dicOperate[i]->Show();
        else
            m_dicOperate[i]->Hide();
        if (engine::Object* pTab = Nodes::Find(GetNode("Panel_Toggle"), Pages[i].szTab))
            SelectTab(*pTab, bSelected);
    }
}

void CUI_Main_Setting::RefreshRedDot()
{
    Nodes::Show(GetNode("Bt_ContactUs"), "Img_RedDot", CUIOperate_Setting_ContactUs::IsRedDotShown());
}

// --- In the running game

bool CUI_Game_Setting::OnLoadWidget()
{
    if (!CUI_Main_Setting::OnLoadWidget())
        return false;
    OnClick("Bt_Main", &CUI_Game_Setting::OnClickMain);
    Nodes::Show(GetRootNode(), "Panel_DBOption", false);
    Nodes::Show(GetRootNode(), "Panel_MainMenu", true);
    return true;
}

void CUI_Game_Setting::OnClickMain()
{
    AskToLeave(LeaveTitle, LeaveQuestion, {*this, &CUI_Game_Setting::ExGoBackMain});
}

void CUI_Game_Setting::ExGoBackMain()
{
    CClientGlobal& global = *CClientGlobal::Instance();
    const engine::Callback<void()> onExLoading(global,
                                               [&global] { global.GetGameWorldSystem()->ShutDownCurGameWorld(); });
    ShowWnd(sLoadingData{onExLoading});
}
