#include "shell/menu/enter_world.h"

#include "core/audio/audio_util.h"
#include "core/client_global.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/app/app.h"
#include "engine/app/preferences.h"
#include "entity/game_world.h"
#include "persistence/db_server.h"

namespace {

constexpr int32_t WORLD = 1;
constexpr float FADE_SECONDS = 2;
enum eText : int32_t { CouldNotStart = 29, RunsAlready = 5119 };

// What belongs to the installation and to the player, not to the game that is over.
constexpr std::string_view KEPT[] = {"LanguageType", "af_complete_registration"};

// Runs while the loading window covers the screen. The menu that asked for it is gone by its end.
void BehindLoading(std::function<void(CGameWorldSystem&)> launch)
{
    CClientGlobal& global = *CClientGlobal::Instance();
    const engine::Callback<void()> onExLoading(global, [&global, launch] { launch(*global.GetGameWorldSystem()); });
    ShowWnd(sLoadingData{onExLoading});
}

} // namespace

bool EnterWorld::OfferToCloseSecondGame()
{
    if (CDBServer::Instance().IsAlone())
        return false;
    CClientGlobal& global = *CClientGlobal::Instance();
    global.GetTipsSystem().ShowWndTips(eTipsUrgentType::Error, TextOf(CouldNotStart), TextOf(RunsAlready),
                                       {global, engine::App::Quit});
    return true;
}

void EnterWorld::Continue()
{
    BehindLoading([](CGameWorldSystem& system) { system.LaunchGameWorld(WORLD, false, eGameDiffculty::Easy); });
}

void EnterWorld::BeginAnew(eGameDiffculty eDiffculty, eSettings settings)
{
    BehindLoading([=](CGameWorldSystem& system) {
        if (!system.LaunchGameWorld(WORLD, true, eDiffculty))
            return;
        const CGameWorld* pWorld = CGameWorld::Active();
        if (!pWorld || !pWorld->IsSaving()) // else the new world is taking the place of the old one already
            CDBServer::Instance().DeleteDB(CDBServer::szDBName_GameWorld);
        if (settings == eSettings::Keep)
            return;
        engine::preferences::RemoveAllBut(KEPT);
        CAudioUtil::Instance().SysVolume();
    });
    CAudioUtil::Instance().FadeOutMusic(FADE_SECONDS, 0, false);
    CAudioUtil::Instance().FadeOutEffect(FADE_SECONDS, 0, false);
}
