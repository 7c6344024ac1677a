#include "entity/travel.h"

#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "entity/game_world.h"

void TravelTo(int32_t nSceneID, int32_t nSpawnPointID)
{
    CGameWorld* pWorld = CGameWorld::Active();
    const CScene* pGoal = pWorld ? pWorld->GetScene(nSceneID) : nullptr;
    if (!pGoal)
        return;
    const auto onExLoading = [=, nPoint = nSpawnPointID ? nSpawnPointID : pGoal->GetConfig().nSpawnPointID] {
        if (!pWorld->GoToScene(nSceneID, nPoint)) // still here, and they are awake again
            Fire<eMSG::Game_Fight_Resume>();
    };
    if (ShowWnd(sLoadingData{{*pWorld, onExLoading}}))
        Fire<eMSG::Game_Fight_Pause>();
}
