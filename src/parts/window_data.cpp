#include "parts/window_data.h"

#include "entity/game_world.h"

bool IsAtHome()
{
    const CScene* pScene = CGameWorld::ActiveScene();
    return pScene && pScene->IsHome();
}
