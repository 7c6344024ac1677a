#include "character/cinematic_point.h"
#include "character/particle.h"
#include "core/event/listen.h"
#include "core/space/wayfen.h"
#include "engine/anim/animator.h"
#include "engine/draw/camera_control.h"
#include "engine/draw/screen.h"
#include "support/game_test.h"

namespace {

class EffectsTest : public GameTest {};

TEST_F(EffectsTest, BloodFliesFromWhoIsHitTheWayOfTheBlowAndIsGoneByItself)
{
    EXPECT_FALSE(CParticleMgr::Instance().GetParticle("BloodBleed_nobody"));
    const engine::Ref<CParticleBase> pBlood = CParticleMgr::Instance().GetParticle("BloodBleed_hit");
    ASSERT_TRUE(pBlood);
    pBlood->Create({3, 4}, {0, -2});
    pBlood->Active();
    EXPECT_EQ(pBlood->GetObject().Position(), glm::vec2(3, 4));
    EXPECT_NEAR(pBlood->GetObject().Rotation(), 270, 1e-3f);
    EXPECT_EQ(pBlood->GetObject().Parent()->Name(), "ParticleMgr");
    Seconds(13);
    EXPECT_FALSE(pBlood);
}

TEST_F(EffectsTest, TheGroundShakesAsHardAsItIsTold)
{
    CClientGlobal::CreateClientGlobal();
    engine::Camera& camera =
        *Make("<template name='eye'><o><Camera/><CameraControl/><CCameraShake/></o></template>").Get<engine::Camera>();
    Make("<template name='shell'><o><CEventSource_CameraShake/></o></template>");
    Frames();
    const auto farthest = [&] {
        float fMost = 0;
        for (int i = 0; i < 60; ++i) {
            Frames();
            const glm::vec2 v2Shift = camera.ToWorld(engine::Screen::Size() / 2.0f);
            fMost = std::max(fMost, std::hypot(v2Shift.x, v2Shift.y));
        }
        return fMost;
    };
    using Data = eMSG::sCameraShakeData;
    Fire<eMSG::Game_Camera_Shake>({Data::Slight});
    const float fSlight = farthest();
    Fire<eMSG::Game_Camera_Shake>({Data::Custom, {5, 5}, 1, 0.5f});
    const float fCustom = farthest();
    EXPECT_GT(fSlight, 0.1f);
    EXPECT_LT(fSlight, 0.31f);
    EXPECT_NEAR(fCustom, 5, 0.3f);
}

TEST_F(EffectsTest, FindsTheFirstPointOfANumber)
{
    engine::Object& points = Make("<template name='points'><o><o name='a'><CCameraCinematicPoint id='7'/></o>"
                                  "<o name='b'><CCameraCinematicPoint id='7'/></o></o></template>");
    EXPECT_EQ(CCameraCinematicPointMgr::GetPoint(7)->GetObject().Name(), "a");
    points.Find("a")->SetActive(false);
    EXPECT_EQ(CCameraCinematicPointMgr::GetPoint(7)->GetObject().Name(), "b");
    EXPECT_FALSE(CCameraCinematicPointMgr::GetPoint(8));
}

TEST_F(EffectsTest, SceneryMovesOnceEachTimeThatThePlayerWalksIn)
{
    engine::Bundle bundle{{{"Clip/still", "<clip length='1' loop='yes'/>"},
                           {"Clip/rustle", "<clip length='0.2'/>"},
                           {"Controller/bush", "<controller><state name='Idle' clip='still'/>"
                                               "<state name='tEnter' trigger='yes' clip='rustle'/></controller>"}}};
    engine::Object& player =
        Make("<template name='player'><o pos='9 0'><Body/><Circle radius='0.3' trigger='yes'/></o></template>");
    Wayfen2D::current().SetPlayerRoot(player);
    const engine::Animator& bush = *Make("<template name='bush'><o><Animator controller='bush'/>"
                                         "<Circle radius='1' trigger='yes'/><CSceneEffectTrigger/></o></template>")
                                        .Get<engine::Animator>();
    int nRustles = 0;
    for (const float fPlace : {9.0f, 0.0f, 0.5f, 9.0f, 0.0f}) {
        player.SetPosition({fPlace, 0});
        for (int i = 0; i < 60; ++i) {
            const bool bWasStill = bush.State() == "Idle";
            Frames();
            nRustles += bWasStill && bush.State() != "Idle";
        }
    }
    EXPECT_EQ(nRustles, 2);
}

} // namespace
