#include "parts/window_data.h"

#include "entity/game_world.h"

bool IsAtHome()
{
    const CGameWorld* pWorld = CGameWorld::Active();
    const CScene* pScene = pWorld ? pWorld->GetCurScene() : nullptr;
    return pScene && pScene->IsHome();
}
