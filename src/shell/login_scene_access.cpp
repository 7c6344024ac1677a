/*
 * Recognises the login scene by name, and returns to it after shutting down the world and
 * releasing any client.
 */
#include "shell/login_scene_access.h"

#include "entity/game_world_system.h"

bool LoginScene::IsActive()
{
    return engine::World::Get().SceneName() == Name;
}

void LoginScene::Return()
{
    if (CClientGlobal* client = CClientGlobal::Instance()) {
        client->GetGameWorldSystem()->ShutDownCurGameWorld();
        client->Release();
    }
    engine::World::Get().LoadScene(Name);
}
