#pragma once

#include "core/platform/account_util.h"
#include "engine/app/preferences.h"
#include "engine/audio/mixer.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "entity/game_world_system.h"
#include "entity/player.h"
#include "persistence/db_server.h"
#include "shell/app_delegate.h"
#include "support/sample_world.h"
#include "support/test_server.h"
#include "support/window_test.h"

// The game after the login, with the main menu open and a player who has no save.
class MenuTest : public WindowTest {
protected:
    static constexpr int64_t USER = 7;
    static constexpr float LOADING = 8; // seconds after which the loading window has done its work and is gone

    MenuTest()
    {
        engine::preferences::Open({});
        CAccountUtil::InitAccount(USER, m_data);
        OpenGame();
    }
    ~MenuTest() override
    {
        EXPECT_EQ(engine::World::Get().Missing(), std::vector<std::string>());
        CGameWorldSystem::SetMaker({});
        if (CClientGlobal* pGlobal = CClientGlobal::Instance())
            pGlobal->Release();
        CAccountUtil::SetServerIP_Enter({});
        CAccountUtil::SetServerIP_DB({});
        std::filesystem::remove_all(m_data);
    }

    void OpenGame()
    {
        CDBServer::Instance().SetSettings({m_data, CAccountUtil::GetDBPath(), USER});
        engine::Object::Make("AppDelegate").Add<AppDelegate>();
        Seconds(1); // until the buttons are in their places
    }
    // A day, an hour and a minute were played, and some diamonds spent.
    void MakeSave()
    {
        auto pWorld = SampleWorld(1);
        pWorld->pDBDirector->PropTable["DirectorField_GameTime"] = 90061;
        pWorld->pDBDirector->PropTable["DirectorField_UseDiamond"] = 30;
        CDBServer& server = CDBServer::Instance();
        server.SaveGameWorldDB(CDBServer::szDBName_GameWorld, nullptr, std::move(pWorld), 0);
        ASSERT_TRUE(test::RunPostedUntil([&] { return !server.IsDBLocked(); }));
        ASSERT_TRUE(HasSave());
    }
    static bool HasSave() { return CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld); }

    static bool IsShown(CUIDefine::eUIWnd eWnd)
    {
        const CUIBase* pWnd = CUIMgr::GetInstance().GetWnd(eWnd);
        return pWnd && pWnd->IsVisable();
    }

    const std::filesystem::path m_data = std::filesystem::temp_directory_path() / fmt::format("menu_test_{}", getpid());
};
