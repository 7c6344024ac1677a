#include "character/game_camera.h"
#include "core/event/listen.h"
#include "engine/draw/camera_control.h"
#include "engine/draw/cover.h"
#include "engine/object/register.h"
#include "entity/director.h"
#include "entity/entity_system.h"

// Gives the menu's camera to the world: it looks at the player wherever they arrive, and goes back when they leave.
class CCameraFollow : public engine::Component, public IGameCamera {
public:
    void OnStart() override
    {
        On<eMSG::Game_Character_Enter_Scene>(*this, &CCameraFollow::FollowPlayer);
        On<eMSG::Game_Director_ShutDown>(*this, &CCameraFollow::GoBack);
    }

    void FollowPlayer() override
    {
        const CDirector* pDirector = EntitySystem().GetDirector();
        engine::Object* pPlayer =
            pDirector && pDirector->GetPlayerWorldRoot() ? pDirector->GetPlayerWorldRoot()->Find("Player") : nullptr;
        if (!pPlayer)
            return;
        GetObject().SetActive(true); // a plot may have left it off
        if (m_fMenuSize == 0)
            m_fMenuSize = Camera().Size();
        Camera().SetSize(m_fSize);
        Camera().SetKeepsWidth(true);
        GetObject().SetPosition(pPlayer->Position()); // it is there, and doesn't come
        GetObject().Get<engine::CameraControl>()->StopFollowing();
        GetObject().Get<engine::CameraControl>()->Follow({.object = pPlayer});
        engine::Cover::Reveal(pPlayer);
    }

    float m_fSize = 0; // half the height that is seen of the world, on a screen of 16 to 9

private:
    void GoBack()
    {
        GetObject().SetActive(true);
        GetObject().Get<engine::CameraControl>()->StopFollowing();
        GetObject().SetPosition({});
        if (m_fMenuSize != 0)
            Camera().SetSize(m_fMenuSize);
        Camera().SetKeepsWidth(false);
    }
    engine::Camera& Camera() const { return *GetObject().Get<engine::Camera>(); }

    float m_fMenuSize = 0;
};

static const engine::Registered<CCameraFollow> s_registered("size", &CCameraFollow::m_fSize);
