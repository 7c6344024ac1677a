#include "character/view_part.h"
#include "core/space/geometry.h"
#include "core/space/scene_grid_mgr.h"
#include "core/space/wayfen_agent.h"
#include "engine/draw/camera_control.h"
#include "engine/object/register.h"
#include "entity/played.h"

// Walks the player's figure, for traps that are set somewhere and for scenes that are played. It runs, whatever it is asked.
class WayfenAgent_Player : public WayfenAgent {
public:
    void Stop() override
    {
        WayfenAgent::Stop();
        if (m_pAgent)
            m_pAgent->SetEnabled(false);
    }
    void SysMovingData() override
    {
        Play(eCharaterAnimationState::Run, moveSpeed / CUnitUtil::TranslateToPixel(1));
        m_pAgent->SetSpeed(moveSpeed);
        // Who watches something else wakes up what is there.
        const auto* pCamera = engine::CameraControl::Get();
        if (pCamera && pCamera->IsFollowing(GetObject()))
            CSceneGridMgr::Instance().Tick(GetObject().Position());
    }
    void SetPostion(glm::vec2 v2Pos) override
    {
        if (CCharacter* pCharacter = Played::Character())
            pCharacter->SetPlayerPos(v2Pos, false);
    }
    void SetDirection(float fAngle) override
    {
        if (CCharacter* pCharacter = Played::Character())
            pCharacter->SetPlayerDirection(pCharacter->GetPlayerDirection() + fAngle);
    }
    void PlayIdle() override { Play(eCharaterAnimationState::Idle, 1); }

private:
    static void Play(eCharaterAnimationState eState, float fSpeed)
    {
        if (auto* pView = Played::CharacterPart<CViewPart_Character>()) {
            pView->PlayAnim(eState);
            pView->SetAnimationSpeed(fSpeed);
        }
    }
};

static const engine::Registered<WayfenAgent_Player, WayfenAgent> s_registered;
