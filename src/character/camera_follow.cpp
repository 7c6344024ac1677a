#include "character/character_states.h"
#include "character/game_camera.h"
#include "core/event/listen.h"
#include "core/space/geometry.h"
#include "data/fields/character.h"
#include "engine/app/time.h"
#include "engine/draw/camera_control.h"
#include "engine/draw/revealed.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "script/plot.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

// Gives the menu's camera to the world: it looks at the player wherever they arrive, and goes back when they leave. Whoever
// runs, or aims at what is far, sees more of what lies ahead.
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
        Camera().SetSight(GetSight());
        Camera().SetKeepsWidth(true);
        GetObject().Get<engine::CameraControl>()->StopFollowing();
        GetObject().Get<engine::CameraControl>()->Follow({.object = pPlayer});
        pPlayer->GetOrAdd<engine::Revealed>();
        m_pPlayer = pPlayer;
        m_v2LastPos = pPlayer->Position();
        m_v2Ahead = {0, 0};
        GetObject().SetPosition(pPlayer->Position() + GetOffset()); // it is there, and doesn't come
    }

    void OnPhysicsStep() override
    {
        if (m_pPlayer)
            m_v2Way = m_pPlayer->Position() - std::exchange(m_v2LastPos, m_pPlayer->Position());
    }
    void OnFrame() override
    {
        constexpr float fSlow = 0.45f; // seconds that it takes its time
        if (!m_pPlayer)
            return;
        const float fShare = 1 - std::exp(-engine::time::Delta() / fSlow);
        m_v2Ahead = glm::mix(m_v2Ahead, GetGoal(), fShare);
        Camera().SetSight(glm::mix(Camera().Sight(), GetSight(), fShare));
        GetObject().Get<engine::CameraControl>()->SetOffset(*m_pPlayer, GetOffset());
    }

    float m_fSize = 0; // half the height that is seen of the world, on a screen of 16 to 9

private:
    // Whoever can't see as far has less in the picture, but for a scene, which shows as much as it wants.
    static float GetSight()
    {
        const CCharacter* pCharacter = CPlotCommandMgr::IsPlaying() ? nullptr : Played::Character();
        const int32_t nPercent = pCharacter ? pCharacter->GetPropNum(CPropValue::Percent, CharacterField_ViewRange) : 0;
        return 1 + float(nPercent) / 100;
    }
    // The tasks lie on the left: the player is in the middle of what they leave free, and not behind them on a way to the right.
    glm::vec2 GetOffset() const
    {
        constexpr glm::vec2 v2Tasks{-0.4f, 0};
        return WithinPlace(m_v2Ahead + v2Tasks) + GetLower();
    }
    // A phone shows less of what lies above and below, and what is at hand covers the lower edge: there one sees further down.
    glm::vec2 GetLower() const { return {0, std::min(GetSeen() - Camera().Size(), 0.0f) / 2}; }
    // Above and below the middle.
    float GetSeen() const { return engine::Screen::Size().y / Camera().PixelsPerUnit() / 2; }
    // Places are painted as far as one sees from their edges.
    glm::vec2 WithinPlace(glm::vec2 v2Ahead) const
    {
        constexpr float fEdge = 0.3f;
        const CScene* pScene = CGameWorld::ActiveScene();
        if (!pScene)
            return v2Ahead;
        const glm::vec2 v2Pos = m_pPlayer->Position();
        const glm::vec2 v2Size{pScene->GetConfig().fSceneWidth, pScene->GetConfig().fSceneHeight};
        return glm::clamp(v2Pos + v2Ahead, glm::min(v2Pos, glm::vec2(fEdge)), glm::max(v2Pos, v2Size - fEdge)) - v2Pos;
    }
    glm::vec2 GetGoal() const
    {
        constexpr float fAhead = 0.3f, fMost = 1.5f; // seconds, units
        const auto* pStates = Played::CharacterPart<CCharacterStates>();
        if (pStates && pStates->GetCurState() == eCharacterState::Attack) {
            const float fAngle = glm::radians(Played::Character()->GetPlayerDirection());
            return AimsFar(*Played::Character()) ? fMost * glm::vec2(std::cos(fAngle), std::sin(fAngle)) : glm::vec2(0);
        }
        const glm::vec2 v2Goal = m_v2Way / engine::time::STEP * fAhead;
        const glm::vec2 v2Ahead = v2Goal * std::min(fMost / std::max(glm::length(v2Goal), 0.01f), 1.0f);
        const float fHigh = GetSeen() / 5; // whoever is behind stays in the picture, which is low
        return {v2Ahead.x, std::clamp(v2Ahead.y, -fHigh, fHigh)};
    }
    static bool AimsFar(const CCharacter& character)
    {
        constexpr float fFar = 4;
        const int32_t nReach = character.GetPropNum(CPropValue::AfterCul, CharacterField_Fight_AttackRange);
        return CUnitUtil::TranslateToWorld(float(nReach)) >= fFar;
    }
    void GoBack()
    {
        m_pPlayer = nullptr;
        GetObject().SetActive(true);
        GetObject().Get<engine::CameraControl>()->StopFollowing();
        GetObject().SetPosition({});
        if (m_fMenuSize != 0)
            Camera().SetSize(m_fMenuSize);
        Camera().SetSight(1);
        Camera().SetKeepsWidth(false);
    }
    engine::Camera& Camera() const { return *GetObject().Get<engine::Camera>(); }

    float m_fMenuSize = 0;
    engine::Ref<engine::Object> m_pPlayer;
    glm::vec2 m_v2LastPos{0, 0};
    glm::vec2 m_v2Way{0, 0}; // of the last step
    glm::vec2 m_v2Ahead{0, 0};
};

static const engine::Registered<CCameraFollow> s_registered("size", &CCameraFollow::m_fSize);
