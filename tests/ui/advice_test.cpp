#include "core/platform/account_util.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/button.h"
#include "persistence/net/net_util.h"
#include "persistence/net/network_helper.h"
#include "persistence/net/server_records.h"
#include "persistence/net/zip_util.h"
#include "sceneobj/scene_windows.h"
#include "support/http_server.h"
#include "support/window_test.h"

#include <fstream>

namespace {

using namespace Server;
namespace fs = std::filesystem;

// An account with a save, and a server that hears what is sent.
class SendingTest : public WindowTest {
protected:
    SendingTest()
    {
        CNetWorkDefine::szPassword_ZIP = "1234567";
        CNetworkHelper::Instance().SetSettings({.bPlainLoopback = true});
        CAccountUtil::InitAccount(1024, m_folder);
        CAccountUtil::SetServerIP_DB(m_server.Url());
        std::ofstream(SavePath()) << "the valley";
        CClientGlobal::CreateClientGlobal();
    }
    ~SendingTest() override
    {
        CAccountUtil::SetServerIP_DB({});
        CNetworkHelper::Instance().SetSettings({});
        CNetWorkDefine::szPassword_ZIP.clear();
        fs::remove_all(m_folder);
    }

    static std::string SavePath() { return CAccountUtil::GetDBPath() + "GameWorld_1.db"; }
    static bool IsLocked() { return CUIMgr::GetInstance().IsEscapeBlocked(); }

    test::HttpReply Answer(const test::HttpCall& call)
    {
        const ByteSpan sent = ByteSpan(call.body).subspan(RecordSize<sNetwork_Req_Base_v2>);
        m_sent = Bytes(sent.begin(), sent.end());
        if (m_bSucc)
            return {.body = CStreamUtil::StructToBytes(sNetwork_Res_Base{true})};
        Bytes refusal = CStreamUtil::StructToBytes(sNetwork_Res_Base{false});
        const Bytes reason = CStreamUtil::StructToBytes(sNetwork_Error_Res{5, "full"});
        refusal.insert(refusal.end(), reason.begin(), reason.end());
        return {.body = refusal};
    }

    const fs::path m_folder = fs::temp_directory_path() / fmt::format("advice_test_{}", getpid());
    Bytes m_sent; // without the head that all requests have
    bool m_bSucc = true;
    test::HttpServer m_server{[this](const test::HttpCall& call) { return Answer(call); }};
};

class AdviceTest : public SendingTest {
protected:
    AdviceTest()
    {
        CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Common_Advice);
        Frames(30);
    }
    static bool IsOpen() { return CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_Advice)->IsVisable(); }
};

TEST_F(AdviceTest, SendsTheTextWithTheSave)
{
    Tap("Toggle_99_Good");
    Type("InputField_Content", "The kettle sings.");
    Tap("Bt_Send");
    EXPECT_TRUE(IsLocked());
    EXPECT_TRUE(test::RunPostedUntil([] { return !IsLocked(); }));
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(TextOf("UI_Common_TipsWnd/Lb_Content"), TextOf(5204));

    const auto sent = CNetUtil::Unpack<sNetwork_SendAdvice_Req>(m_sent);
    ASSERT_TRUE(sent);
    EXPECT_EQ(sent->record.nUserID, 1024);
    EXPECT_EQ(sent->record.nType, 99u);
    EXPECT_EQ(sent->record.szText, "The kettle sings.");
    EXPECT_EQ(sent->record.szMD5, CStreamUtil::GetMD5Hash(sent->trailing));
    CZipUtil::UnZip(sent->trailing, (m_folder / "sent/").string(), "1234567", true);
    std::string szSave;
    std::getline(std::ifstream(m_folder / "sent/GameWorld_1.db"), szSave);
    EXPECT_EQ(szSave, "the valley");
    EXPECT_FALSE(fs::exists(CAccountUtil::GetDBPath() + "1024.zip"));
}

TEST_F(AdviceTest, SaysWhatWentWrongAndStaysOpen)
{
    Type("InputField_Content", "Hello?");
    const auto Send = [&] {
        Tap("Bt_Send");
        EXPECT_TRUE(test::RunPostedUntil([] { return !IsLocked(); }));
        EXPECT_TRUE(IsOpen());
        const std::string szShown = TextOf("UI_Common_TipsWnd/Lb_Content");
        Tap("Bt_Yes");
        return szShown;
    };
    m_bSucc = false;
    EXPECT_EQ(Send(), TextOf(5205) + "full");
    CAccountUtil::SetServerIP_DB({});
    EXPECT_EQ(Send(), TextOf(5208));
    fs::remove(SavePath());
    EXPECT_EQ(Send(), TextOf(5205) + TextOf(5207));
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0); // a player without a save did nothing wrong
    Press(engine::input::Key::Escape);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(TextOf("Lb_Input"), "Hello?");
}

TEST_F(AdviceTest, OnlyATextOfTheRightLengthCanBeSent)
{
    const auto* pSend = engine::FindShown("Bt_Send")->Get<engine::Button>();
    const struct {
        std::string szMore;
        std::string szCount;
        bool bSendable;
    } cases[] = {
        {"", "<color=#880000>0</color>/200", false},
        {std::string(199, 'a'), "199/200", true},
        {"山", "200/200", true},
        {"b", "<color=#880000>201</color>/200", false},
    };
    for (const auto& [szMore, szCount, bSendable] : cases) {
        Type("InputField_Content", szMore);
        EXPECT_EQ(TextOf("Lb_TextCount"), szCount);
        EXPECT_EQ(pSend->IsEnabled(), bSendable);
    }
    // The caret went down with the lines, and a tap finds the last one.
    const engine::Rect& caret = *engine::FindShown("InputField_Content/Caret")->GetRect();
    const glm::vec2 v2End = caret.AnchoredPosition();
    EXPECT_LT(v2End.y, -2 * caret.Height());
    Tap("InputField_Content");
    EXPECT_EQ(caret.AnchoredPosition().y, v2End.y);
    EXPECT_LT(caret.AnchoredPosition().x, v2End.x);
}

// All choices go first, then the texts. Whoever asked goes on only when they have arrived.
TEST_F(SendingTest, AnswersAreSentTogether)
{
    int finished = 0;
    const engine::Tracked scene;
    ASSERT_TRUE(ShowWnd(sVoteData{1, {scene, [&] { ++finished; }}}));
    Frames(30);
    Tap("Bt_Start");
    Tap("Bt_Select_2");
    Seconds(2);
    Tap("Bt_Select_0");
    Tap("Bt_Next"); // nothing is written yet
    Type("InputField_Answer", "Longer tunnels.");
    Tap("Bt_Next");
    m_bSucc = false;
    Tap("Bt_Send");
    EXPECT_TRUE(test::RunPostedUntil([] { return !IsLocked(); }));
    EXPECT_EQ(finished, 0);
    Tap("UI_Common_TipsWnd/Bt_Yes");

    m_bSucc = true;
    Tap("Bt_Send");
    EXPECT_TRUE(test::RunPostedUntil([] { return !IsLocked(); }));
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_Vote)->IsVisable());
    CStreamReader reader(m_sent);
    const auto head = reader.Pop<sNetwork_SendVote_Req>();
    ASSERT_TRUE(head);
    EXPECT_EQ(std::pair(head->nNum_SingleSelect, head->nNum_Answer), std::pair(2, 1));
    EXPECT_EQ(reader.Pop<sNetwork_VoteData_SingleSelect>()->nSelect, 2);
    EXPECT_NEAR(reader.Pop<sNetwork_VoteData_SingleSelect>()->fUseTime, 2, 0.1);
    EXPECT_EQ(reader.Pop<sNetwork_VoteData_Answer>()->szText, "Longer tunnels.");

    // The server takes its time, and she has died over it.
    Tap("UI_Common_TipsWnd/Bt_Yes");
    ASSERT_TRUE(ShowWnd(sVoteData{1, {scene, [&] { ++finished; }}}));
    Frames(30);
    Tap("Bt_Start");
    const glm::vec2 answer = engine::Canvas::MiddleOf(*engine::FindSeen("Bt_Select_2"));
    Tap("Bt_Select_2");
    TapAgainAt(answer); // a double click answers one question
    Tap("Bt_Select_0");
    Type("InputField_Answer", "Longer tunnels.");
    Tap("Bt_Next");
    Tap("Bt_Send");
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Vote);
    EXPECT_TRUE(test::RunPostedUntil([] { return !IsLocked(); }));
    EXPECT_EQ(finished, 2);
}

} // namespace
