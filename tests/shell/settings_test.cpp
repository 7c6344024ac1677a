#include "core/event/listen.h"
#include "data/game_data_center.h"
#include "data/survival_book_config.h"
#include "engine/audio/audio_source.h"
#include "persistence/folder_claim.h"
#include "support/menu_test.h"
#include "ui/common/links.h"

namespace {

using Wnd = CUIDefine;

class Settings : public MenuTest {
protected:
    void OpenSettings()
    {
        Tap("Bt_Option");
        ASSERT_TRUE(IsShown(Wnd::UI_Main_Setting));
    }
    static float VolumeOf(std::string_view path)
    {
        const engine::Object* object = engine::FindShown(path);
        return object ? object->Get<engine::AudioSource>()->Volume() : -1;
    }
};

// Nothing that a browser would open.
struct SettingsWithLinks : Settings {
    SettingsWithLinks() { COutsideLinks::Set({"0", "1", "2", "3", "4"}); }
    ~SettingsWithLinks() override { COutsideLinks::Set({}); }
};

TEST_F(SettingsWithLinks, OpenEveryPageAndCloseByTouchAndByEscape)
{
    const std::pair<const char*, const char*> pages[] = {
        {"Bt_SurvivalBook", "Panel_SurvivalBook"}, {"Bt_Account", "Panel_Account"},
        {"Bt_AboutUs", "Panel_AboutUs"},           {"Bt_ContactUs", "Panel_ContactUs"},
        {"Bt_BaseSetting", "Panel_BaseSetting"},
    };
    for (const auto& [tab, page] : pages) {
        OpenSettings();
        EXPECT_TRUE(IsSeen("Panel_BaseSetting")); // wherever it was left
        if (page != std::string("Panel_BaseSetting"))
            Tap(fmt::format("Panel_Toggle/{}", tab));
        for (const auto& [otherTab, other] : pages) {
            EXPECT_EQ(IsSeen(other), other == page) << other;
            EXPECT_EQ(IsSeen(fmt::format("{}/Img_Selected", otherTab)), other == page) << otherTab;
        }
        Press(engine::input::Key::Escape);
        EXPECT_FALSE(IsShown(Wnd::UI_Main_Setting));
        EXPECT_TRUE(IsShown(Wnd::UI_Main));
    }
    OpenSettings();
    Tap("UI_Main_Setting/Bt_Close");
    EXPECT_FALSE(IsShown(Wnd::UI_Main_Setting));
}

TEST_F(Settings, ChangesWhatIsHeardAtOnceAndKeepsIt)
{
    const float full = VolumeOf("MainScene/Music");
    ASSERT_GT(full, 0);
    OpenSettings();
    Tap("Slider_Music"); // in the middle
    EXPECT_NEAR(VolumeOf("MainScene/Music"), full / 2, 0.02f);
    Tap("Toggle_Music_Off");
    EXPECT_EQ(VolumeOf("MainScene/Music"), 0);
    EXPECT_GT(VolumeOf("MainScene/Fire"), 0);
    EXPECT_FALSE(IsSeen("Slider_Music"));
    Tap("Toggle_Effect_Off");
    EXPECT_EQ(VolumeOf("MainScene/Fire"), 0);

    CLayoutMgr::GetInstance().Open<CMainLayout>(); // as after a restart
    Seconds(1);
    EXPECT_EQ(VolumeOf("MainScene/Music"), 0);
    OpenSettings();
    EXPECT_FALSE(IsSeen("Slider_Music"));
    Tap("Toggle_Music_On");
    EXPECT_TRUE(IsSeen("Slider_Music"));
    EXPECT_NEAR(VolumeOf("MainScene/Music"), full / 2, 0.02f);
}

TEST_F(Settings, StoresTheWayToWalkWhenThePageIsLeft)
{
    const auto Stored = [] { return engine::preferences::GetInt("OperateType"); };
    OpenSettings();
    EXPECT_FALSE(IsSeen("Toggle_EightDir")) << "keys have no stick";
    PlayWith(engine::input::MOUSE + 1);
    Tap("Toggle_EightDir");
    EXPECT_EQ(Stored(), 0);
    Tap("Bt_Account");
    EXPECT_EQ(Stored(), 2);
    Tap("Bt_BaseSetting");
    Tap("Toggle_Free");
    Press(engine::input::Key::Escape);
    EXPECT_EQ(Stored(), 1);

    engine::preferences::SetInt("OperateType", 5); // nothing that the game knows
    OpenSettings();
    EXPECT_TRUE(IsSeen("Toggle_Default/On"));
    Press(engine::input::Key::Escape);
    EXPECT_EQ(Stored(), 5);
}

TEST_F(Settings, SpeaksAnotherLanguageEverywhere)
{
    const auto Handbook = [] {
        const auto* pLoader =
            CClientGlobal::CreateClientGlobal()->GetGameDataCenter()->Get<CSurvivalBookConfigLoader>();
        return pLoader->GetAllConfig().front()->szStringTitle;
    };
    OpenSettings();
    EXPECT_FALSE(IsSeen("Panel_LanguageOption")); // this edition has but one
    Press(engine::input::Key::Escape);

    CLanguageMgr::isOnlyEnglish = false;
    OpenSettings();
    const std::string title = TextOf("UI_Main_Setting/Lb_Title");
    const std::string topic = Handbook();
    Tap("Toggle_Simplified");
    EXPECT_NE(TextOf("UI_Main_Setting/Lb_Title"), title);
    EXPECT_NE(Handbook(), topic);
    EXPECT_EQ(engine::preferences::GetInt("LanguageType"), 40);
    Tap("Toggle_English");
    EXPECT_EQ(TextOf("UI_Main_Setting/Lb_Title"), title);
    EXPECT_EQ(Handbook(), topic);
    CLanguageMgr::isOnlyEnglish = true;
}

TEST_F(Settings, DeletesTheSaveOnlyWhenThePlayerMeansIt)
{
    OpenSettings();
    Tap("Bt_DeleteDB"); // there is none
    EXPECT_FALSE(IsShown(Wnd::UI_Common_TipsWnd));
    Press(engine::input::Key::Escape);
    MakeSave();
    CLayoutMgr::GetInstance().Open<CMainLayout>();
    Seconds(1);
    OpenSettings();
    for (const bool means : {false, true}) {
        Tap("Bt_DeleteDB");
        Seconds(0.5f);
        Tap(means ? "UI_Common_TipsWnd/Bt_Yes" : "UI_Common_TipsWnd/Bt_No");
        EXPECT_EQ(HasSave(), !means);
        Seconds(0.5f);
    }
    Press(engine::input::Key::Escape);
    EXPECT_FALSE(IsSeen("Bt_Continue/Lb_Intro"));
}

TEST_F(Settings, SaysWhenTheSaveCantBeDeleted)
{
    MakeSave();
    CDBServer::Instance().SetSettings({});
    const CFolderClaim otherGame(CAccountUtil::GetDBPath());
    CDBServer::Instance().SetSettings({m_data, CAccountUtil::GetDBPath(), USER});
    OpenSettings();
    Tap("Bt_DeleteDB");
    Seconds(0.5f);
    Tap("UI_Common_TipsWnd/Bt_Yes");
    Seconds(0.5f);
    ASSERT_TRUE(IsShown(Wnd::UI_Common_TipsWnd));
    EXPECT_EQ(TextOf("UI_Common_TipsWnd/Lb_Content"), "The old save is still there");
    EXPECT_TRUE(HasSave());
}

TEST_F(Settings, OpensTheHandbookAtTheFirstTopic)
{
    OpenSettings();
    Tap("Bt_SurvivalBook");
    const std::string first = TextOf("Lb_HeadText");
    engine::Object& topics = *engine::FindShown("Panel_Survival_Left/Content");
    ASSERT_GT(topics.ChildCount(), 2);
    topics.Child(1)->SetName("second");
    Tap("second");
    EXPECT_NE(TextOf("Lb_HeadText"), first);
    EXPECT_TRUE(IsSeen("second/Img_Selected"));
    EXPECT_TRUE(IsSeen("Panel_Survival_Right/book_attack"));
    Tap("Bt_Account");
    Tap("Bt_SurvivalBook");
    EXPECT_EQ(TextOf("Lb_HeadText"), first);
    EXPECT_FALSE(IsSeen("Panel_Survival_Right/book_attack"));
}

TEST_F(SettingsWithLinks, AskToLookAtTheSocialPagesOnce)
{
    OpenSettings();
    EXPECT_TRUE(IsSeen("Panel_Toggle/Bt_ContactUs/Img_RedDot"));
    Tap("Bt_ContactUs");
    EXPECT_TRUE(IsSeen("Bt_2/Img_RedDot"));
    Tap("Panel_ContactUs/Bt_1"); // the forum is no social page
    EXPECT_TRUE(IsSeen("Bt_2/Img_RedDot"));
    Tap("Panel_ContactUs/Bt_3");
    EXPECT_FALSE(IsSeen("Bt_2/Img_RedDot") || IsSeen("Bt_3/Img_RedDot"));
    EXPECT_FALSE(IsSeen("Panel_Toggle/Bt_ContactUs/Img_RedDot"));
}

TEST_F(SettingsWithLinks, LeadOutsideWhereEachButtonSays)
{
    using enum COutsideLinks::eLink;
    const struct {
        const char* button;
        COutsideLinks::eLink link;
    } cases[] = {
        {"Bt_ODS", ChatServer}, {"Bt_FaceBook", Page},  {"Bt_YouTube", Video}, {"Bt_Service", Page},
        {"Bt_1", Forum},        {"Bt_2", Page_Chinese}, {"Bt_3", Page},
    };
    OpenSettings();
    Tap("Bt_AboutUs");
    Tap("Bt_JumpTo");
    for (const auto& [button, link] : cases) {
        if (!IsSeen(button))
            Tap("Bt_ContactUs");
        const engine::log::Recorder log;
        Tap(button);
        EXPECT_TRUE(log.Has(fmt::format("the link {} can't be opened", int(link)))) << button;
    }
}

TEST_F(Settings, ShowsNoButtonsThatLeadNowhere)
{
    OpenSettings();
    EXPECT_FALSE(IsSeen("Bt_ContactUs"));
    Tap("Bt_AboutUs");
    EXPECT_FALSE(IsSeen("Bt_JumpTo"));
}

TEST_F(Settings, LinksAGuestsAccount)
{
    test::TestServer server;
    server.Change([](test::Account& account) { account.userId = USER; });
    CAccountUtil::SetServerIP_Login(server.EnterUrl());
    CAccountUtil::SetLoginType("Guest");
    OpenSettings();
    Tap("Bt_Account");
    EXPECT_TRUE(IsSeen("Bt_BindAccount"));

    Fire<eMSG::Account_BindWithChangeToken>({server.Get().tokenWithData});
    ASSERT_TRUE(test::RunPostedUntil([] { return IsShown(Wnd::UI_Common_TipsWnd); }));
    Seconds(0.5f);
    Tap("UI_Common_TipsWnd/Bt_Yes"); // over what the other account has
    const auto& language = CLanguageMgr::Instance();
    ASSERT_TRUE(
        test::RunPostedUntil([&] { return TextOf("UI_Common_TipsWnd/Lb_Content") == language.GetString(1903); }));
    EXPECT_EQ(server.Get().token, server.Get().tokenWithData);
    EXPECT_EQ(server.Faults(), std::vector<std::string>());
    EXPECT_FALSE(CUIMgr::GetInstance().IsEscapeBlocked());
    CAccountUtil::ForgetLogin();
    CAccountUtil::SetServerIP_Login({});
}

// A template may come without some of its nodes: what is there works.
class BareSettings : public WindowTest {
protected:
    BareSettings()
        : WindowTest({R"(<template name="UI_Main_Setting"><use t="full_window">
           <o name="Panel_Toggle" at="left" size="264 430"><use t="page_tab" name="Bt_Account" at="top"/>
            <use t="page_tab" name="Bt_AboutUs" at="bottom"/></o>
           <use t="page" name="Panel_AboutUs"/><use t="close_button"/></use></template>)"})
    {
        CClientGlobal::CreateClientGlobal();
        CLayoutMgr::GetInstance().Open<CMainLayout>();
    }
};

TEST_F(BareSettings, DoWithWhatIsThere)
{
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(Wnd::UI_Main_Setting));
    ASSERT_EQ(engine::FindShown("Panel_BaseSetting"), nullptr);
    Tap("Bt_Account");
    Tap("Bt_AboutUs");
    EXPECT_TRUE(engine::FindShown("Panel_AboutUs")->IsActiveInTree());
    Press(engine::input::Key::Escape);
    EXPECT_FALSE(CUIMgr::GetInstance().GetWnd(Wnd::UI_Main_Setting)->IsVisable());
}

} // namespace
