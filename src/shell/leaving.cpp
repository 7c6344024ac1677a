#include "shell/leaving.h"

#include "core/text/language_mgr.h"
#include "entity/director.h"
#include "entity/game_world.h"
#include "script/plot.h"

namespace {

enum eText : int32_t { SavedFirst = 111, Lost = 112, AllLost = 113, SaveFailed = 1947 };

bool CanSaveAtHome()
{
    CPlotCommandMgr::EndIfOver();
    const CScene* pScene = CGameWorld::ActiveScene();
    return pScene && pScene->IsHome() && CEntitySystem::GetWorldSave()->IsAutoSaveDB() &&
           EntitySystem().GetDirector()->CanSave();
}

std::string WhatIsLost()
{
    const CGameWorld* pWorld = CGameWorld::Active();
    if (!pWorld || !CEntitySystem::GetWorldSave()->IsDBExist())
        return TextOf(AllLost);
    return TextOf(Lost, int32_t(pWorld->GetUnsavedSeconds() / 60) + 1);
}

} // namespace

bool SaveAtHome()
{
    return CanSaveAtHome() && CGameWorld::Active()->SaveNow();
}

void AskToLeave(int32_t nTitleID, int32_t nTextID, const engine::Callback<void()>& onLeave)
{
    CClientGlobal& global = *CClientGlobal::Instance();
    const bool bSaves = CanSaveAtHome();
    const auto onYes = [&global, nTitleID, nTextID, onLeave, bSaves] {
        if (SaveAtHome() || !bSaves)
            return onLeave();
        if (!CanSaveAtHome()) // something has begun meanwhile, and would be lost
            return AskToLeave(nTitleID, nTextID, onLeave);
        global.GetTipsSystem().ShowWndTips(eTipsUrgentType::Error, TextOf(nTitleID),
                                           TextOf(nTextID, TextOf(SaveFailed) + " " + WhatIsLost()), onLeave);
    };
    global.GetTipsSystem().ShowWndTips(eTipsUrgentType::Warning, TextOf(nTitleID),
                                       TextOf(nTextID, bSaves ? TextOf(SavedFirst) : WhatIsLost()), {global, onYes});
}
