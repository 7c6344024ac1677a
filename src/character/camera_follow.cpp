#include "core/event/listen.h"
#include "engine/draw/camera_control.h"
#include "engine/object/register.h"
#include "entity/director.h"
#include "entity/entity_system.h"

// Puts the game's camera on the player wherever they arrive.
class CCameraFollow : public engine::Component {
public:
    void OnStart() override { On<eMSG::Game_Character_Enter_Scene>(*this, &CCameraFollow::Follow); }

private:
    void Follow()
    {
        auto* pControl = GetObject().Get<engine::CameraControl>();
        const CDirector* pDirector = EntitySystem().GetDirector();
        engine::Object* pPlayer =
            pDirector && pDirector->GetPlayerWorldRoot() ? pDirector->GetPlayerWorldRoot()->Find("Player") : nullptr;
        if (!pControl || !pPlayer)
            return;
        GetObject().SetPosition(pPlayer->Position()); // it is there, and doesn't come
        pControl->Follow({.object = pPlayer});
    }
};

static const engine::Registered<CCameraFollow> s_registered;
