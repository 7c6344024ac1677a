#include "shell/login_scene_access.h"

#include "engine/object/class.h"
#include "engine/object/world.h"
#include "entity/game_world_system.h"

bool LoginScene::IsActive()
{
    return engine::World::Get().SceneName() == Name;
}

void LoginScene::Return()
{
    if (CClientGlobal* client = CClientGlobal::Current()) {
        client->GetGameWorldSystem()->ShutDownCurGameWorld();
        client->Release();
    }
    engine::World::Get().LoadScene(Name);
}

engine::Component* LoginScene::Find(std::string_view szClass)
{
    for (engine::Object& root : engine::World::Get().Roots()) {
        for (engine::Component* component : root.GetAllBelow<engine::Component>(engine::Search::ActiveOnly)) {
            if (component->GetClass().Name() == szClass && component->GetObject().IsActiveInTree())
                return component;
        }
    }
    return nullptr;
}

void LoginScene::Call(std::string_view szClass, std::string_view szOperation)
{
    if (engine::Component* component = Find(szClass))
        component->GetObject().Call(szOperation);
}
