#include "core/event/listen.h"
#include "core/platform/account_util.h"
#include "core/text/string_format.h"
#include "core/ui/ui_mgr.h"
#include "data/fields/director.h"
#include "engine/app/preferences.h"
#include "entity/director.h"
#include "entity/entity_system.h"
#include "entity/game_world_system.h"
#include "parts/team_part.h"
#include "persistence/db_server.h"
#include "persistence/net/zip_util.h"
#include "persistence/save_part.h"
#include "persistence/world_save.h"
#include "plots/commands/world.h"
#include "script/action_group.h"
#include "support/test_server.h"
#include "support/window_test.h"

namespace {

namespace fs = std::filesystem;
using Command = Server::eNetworkCommand;
using test::Mood;

constexpr int32_t GAME_TIME = 90061;

struct sListener : engine::Tracked {
    void OnSaved() { heard += "event "; }
    std::string heard;
};

// A player of user 1024 in a world, and the servers.
class SavePartTest : public WindowTest {
protected:
    SavePartTest()
    {
        engine::preferences::Open({});
        CAccountUtil::InitAccount(1024, m_folder);
        CAccountUtil::SetServerIP_DB(m_server.DBUrl());
        CDBServer::Instance().SetSettings({m_folder, CAccountUtil::GetDBPath(), 1024, "shared"});
        CDBServer::Instance().SetSaveDBEnable(false);
        CEntitySystem::SetWorldSave(&CWorldSave::Instance());
        engine::Object::Make("SceneRoot");
        CClientGlobal::CreateClientGlobal()->GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Easy);
        SkipFirstMorning();
        Until([] { return !CActionFactory::IsBusy(); }); // her first words at home are said
        EntitySystem().GetDirector()->SetPropNum(CPropValue::Original, DirectorField_GameTime, GAME_TIME);
        On<eMSG::Game_Save_Complete>(m_listener, &sListener::OnSaved);
    }
    ~SavePartTest() override
    {
        EXPECT_EQ(m_server.Faults(), std::vector<std::string>());
        EXPECT_EQ(engine::World::Get().Missing(), std::vector<std::string>());
        CClientGlobal::Instance()->Release();
        CEntitySystem::SetWorldSave(nullptr);
        CAccountUtil::SetServerIP_DB({});
        fs::remove_all(m_folder);
    }

    static CSavePart& Part() { return *EntitySystem().GetDirector()->GetPart<CSavePart>(); }
    CSavePart::OnEnd Hear(std::string szWord)
    {
        return {m_listener, [this, szWord](bool bSucc) { m_heard += szWord + (bSucc ? "+ " : "- "); }};
    }
    std::string HeardWhen(const std::function<bool()>& condition)
    {
        EXPECT_TRUE(Until(condition));
        return std::exchange(m_heard, {});
    }
    static std::string Tip() { return IsSeen("UI_Common_TipsWnd") ? TextOf("UI_Common_TipsWnd/Lb_Content") : ""; }

    const fs::path m_folder = fs::temp_directory_path() / fmt::format("save_part_test_{}", getpid());
    test::TestServer m_server;
    sListener m_listener;
    std::string& m_heard = m_listener.heard;
};

TEST_F(SavePartTest, OneSaveAtATimeAndThePlayerSeesIt)
{
    Part().SaveClient(Hear("first"));
    EXPECT_TRUE(IsSeen("UI_Game_AutoSave/Panel_Saving"));
    Part().SaveClient(Hear("second"));
    Part().SaveServer(Hear("third"));
    Part().AutoSave();
    EXPECT_EQ(m_heard, "second- third- ");
    EXPECT_EQ(HeardWhen([] { return !Part().IsSaving(); }), "second- third- event first+ ");
    EXPECT_TRUE(IsSeen("UI_Game_AutoSave/Panel_SaveSucc"));
    EXPECT_FALSE(IsSeen("UI_Game_AutoSave/Panel_Saving"));
    Seconds(0.6f);
    EXPECT_TRUE(IsSeen("UI_Game_AutoSave/Img_FinishFG"));
    Seconds(3.6f);
    EXPECT_TRUE(IsSeen("UI_Game_AutoSave"));
    Seconds(0.4f);
    EXPECT_FALSE(IsSeen("UI_Game_AutoSave"));

    Part().AutoSave();
    EXPECT_EQ(HeardWhen([] { return !Part().IsSaving(); }), "event ");
    EXPECT_TRUE(m_log.Has("1st_manual_save"));
}

// June comes out after a while, and all that she says and brings is in no save before its end.
TEST_F(SavePartTest, WhatHasBegunIsSavedWhenItIsOver)
{
    constexpr int JUNE_COMES_OUT = 1015;
    const auto team = [] { return EntitySystem().GetDirector()->GetPart<CTeamPart>()->GetAllRecruitCharacter().size(); };
    const size_t before = team();
    CActionFactory::ExAction(JUNE_COMES_OUT, 0);
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Save));
    Seconds(1);
    Tap("UI_Game_Save/Bt_Client");
    ASSERT_TRUE(Until([] { return IsSeen("UI_Game_Dialog"); }));
    Seconds(1);
    EXPECT_TRUE(Part().IsSaving());
    EXPECT_FALSE(CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld));
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Save);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Save);
    EXPECT_TRUE(IsSeen("UI_Game_Save/Panel_Block")) << "who looks again is told that it still waits";
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
    ASSERT_TRUE(Until([] { return !Part().IsSaving(); }));
    Seconds(0.2f);
    EXPECT_TRUE(IsSeen("UI_Game_Save/Panel_Have"));
    CGameWorldSystem& system = *CClientGlobal::Instance()->GetGameWorldSystem();
    system.ShutDownCurGameWorld();
    ASSERT_TRUE(system.LaunchGameWorld(1, false, eGameDiffculty::Easy));
    EXPECT_EQ(team(), before + 1);
}

// Who stamps a card, and is gone or dead a moment later, has saved.
TEST_F(SavePartTest, WhatIsStillToBeSaidHoldsUpNoSave)
{
    constexpr int VALVE_IS_IN = 1066;
    CActionFactory::ExAction(VALVE_IS_IN, 0);
    Part().SaveClient({});
    Seconds(1);
    CDBServer::Instance().WaitForSave();
    EXPECT_TRUE(CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld));
}

TEST_F(SavePartTest, TellsOfAFailure)
{
    CDBServer::Instance().SetSettings({m_folder, "/proc/nowhere", 1024, "shared"});
    Part().SaveClient(Hear("here"));
    EXPECT_EQ(m_heard, "") << "an answer inside the call";
    EXPECT_EQ(HeardWhen([] { return !Part().IsSaving(); }), "here- ");
    EXPECT_FALSE(IsSeen("UI_Game_AutoSave"));
    EXPECT_EQ(Tip(), TextOf(1947));
    Part().SaveServer(Hear("cloud"));
    EXPECT_EQ(HeardWhen([] { return !Part().IsSaving(); }), "cloud- ");
    EXPECT_TRUE(m_server.Heard().empty());
}

// A save that was damaged in a folder that takes no more.
TEST_F(SavePartTest, AFailureWaitsUntilWhatShowsWasRead)
{
    CDBServer::Instance().SetSettings({m_folder, "/proc/nowhere", 1024, "shared"});
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Warning, "", "damaged");
    Part().AutoSave();
    HeardWhen([] { return !Part().IsSaving(); });
    Seconds(1);
    EXPECT_EQ(Tip(), "damaged");
    Tap("UI_Common_TipsWnd/Bt_Yes");
    Seconds(1);
    EXPECT_EQ(Tip(), TextOf(1947));
    Part().AutoSave(); // fails, too
    HeardWhen([] { return !Part().IsSaving(); });
    Tap("UI_Common_TipsWnd/Bt_Yes");
    Seconds(1);
    EXPECT_EQ(Tip(), "") << "once is enough";
}

TEST_F(SavePartTest, BringsTheSaveIntoTheCloud)
{
    Part().SaveServer(Hear("cloud"));
    EXPECT_EQ(HeardWhen([] { return !Part().IsSaving(); }), "event ");
    EXPECT_TRUE(CUIMgr::GetInstance().IsEscapeBlocked());
    Part().AutoSave(); // the other one is on its way
    EXPECT_EQ(HeardWhen([] { return !Part().IsSaving() && !CUIMgr::GetInstance().IsEscapeBlocked(); }).size(),
              strlen("cloud+ event "));
    EXPECT_EQ(Tip(), TextOf(1950));
    EXPECT_NEAR(double(m_server.Get().saveGameTime), GAME_TIME, 120) << "two seconds";
    const auto save = CZipUtil::UnZipOnly(*m_server.Get().save, CDBServer::szDBName_GameWorld,
                                          Server::CNetWorkDefine::szPassword_ZIP);
    EXPECT_TRUE(CDBServer::Instance().ImportDB(CDBServer::szDBName_GameWorld, {save.begin(), save.end()}));
    EXPECT_FALSE(fs::exists(CAccountUtil::GetDBPath() + "1024.zip"));

    m_server.SetMood(Mood::Refuse);
    Part().SaveServer(Hear("cloud"));
    EXPECT_EQ(HeardWhen([this] { return Tip() == m_server.Get().errorText; }), "event cloud- ");
    EXPECT_FALSE(CUIMgr::GetInstance().IsEscapeBlocked());
}

// The punch clock leads to what the cloud has, which says when it takes the next save.
TEST_F(SavePartTest, TheSaveWindowLeadsIntoTheCloud)
{
    const auto openCloud = [this] {
        ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Save));
        Seconds(1);
        Tap("UI_Game_Save/Bt_Upload");
        HeardWhen([] { return !CUIMgr::GetInstance().IsEscapeBlocked(); });
    };
    openCloud();
    EXPECT_FALSE(IsSeen("UI_Game_SaveServer/Lb_TimeCount"));
    Seconds(1);
    Tap("UI_Game_SaveServer/Bt_Save");
    HeardWhen([this] { return m_server.Get().save.has_value() && !CUIMgr::GetInstance().IsEscapeBlocked(); });
    EXPECT_FALSE(IsSeen("UI_Game_SaveServer"));
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_TipsWnd);

    m_server.Change([](auto& account) { account.coldSeconds = 3; });
    openCloud();
    EXPECT_EQ(TextOf("UI_Game_SaveServer/Lb_GameTime"),
              CStringFormat::Fill(TextOf(5003), 1, "01", fmt::format("{:02}", m_server.Get().saveGameTime / 60 % 60)));
    EXPECT_TRUE(IsSeen("UI_Game_SaveServer/Lb_TimeCount"));
    Seconds(3.5f);
    EXPECT_FALSE(IsSeen("UI_Game_SaveServer/Lb_TimeCount"));
}

// Whatever comes back in place of an answer: the player hears of it, and can go on.
TEST_F(SavePartTest, ACloudThatDoesntHelpHoldsNobody)
{
    for (const Mood mood :
         {Mood::Refuse, Mood::Lie, Mood::CutShort, Mood::HangUp, Mood::Noise, Mood::Flood, Mood::Fail}) {
        SCOPED_TRACE(int(mood));
        for (const Command command : {Command::RequestCloudDBInfo, Command::RequestUpLoadDB}) {
            m_server.SetMood(Mood::Honest);
            m_server.SetMood(mood, command);
            ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SaveServer));
            HeardWhen([] { return !CUIMgr::GetInstance().IsEscapeBlocked(); });
            if (command == Command::RequestUpLoadDB) {
                Seconds(1);
                Tap("UI_Game_SaveServer/Bt_Save");
                HeardWhen([] { return IsSeen("UI_Common_TipsWnd") && !Part().IsSaving(); });
            }
            EXPECT_TRUE(IsSeen("UI_Common_TipsWnd")) << int(command);
            EXPECT_FALSE(IsSeen("UI_Game_SaveServer")) << int(command);
            EXPECT_FALSE(CUIMgr::GetInstance().IsEscapeBlocked()) << int(command);
            CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_TipsWnd);
        }
    }
}

} // namespace
