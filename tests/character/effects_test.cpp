#include "character/cinematic_point.h"
#include "character/particle.h"
#include "core/event/listen.h"
#include "core/space/wayfen.h"
#include "engine/anim/animator.h"
#include "engine/audio/mixer.h"
#include "engine/draw/camera_control.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/template.h"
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

TEST_F(EffectsTest, ABubbleIsNeverSeenSlantedWhileItsSpeakerTurns)
{
    engine::Object& speaker = Make("<template name='speaker'><o><o name='Bubble'><CKeepRotation/></o></o></template>");
    float fSeen = 0;
    engine::Tracked game, eye;
    engine::Frame().root.Add(game, [&] { speaker.SetRotation(speaker.Rotation() + 80); });
    engine::Frame().sound.Add(eye, [&] { fSeen = std::max(fSeen, std::abs(speaker.Child(0)->Rotation())); });
    Frames(3);
    EXPECT_NEAR(fSeen, 0, 1e-3f);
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

TEST_F(EffectsTest, TimelinesFadePicturesInAndOut)
{
    engine::Object& film =
        Make("<template name='film'><o><Timeline length='4' play='yes'/>"
             "<SpriteFaderTrack object='One'><clip at='1' length='2' color='#FF0000' fadeIn='1'/></SpriteFaderTrack>"
             "<SpriteFaderGroupTrack object='All'><clip at='1' length='2' color='#00FF00'/></SpriteFaderGroupTrack>"
             "<o name='One'><SpriteRenderer color='#0000FF'/></o>"
             "<o name='All'><o><SpriteRenderer/></o></o></o></template>");
    const auto& one = *film.Find("One")->Get<engine::SpriteRenderer>();
    const auto& two = *film.Find("All")->GetBelow<engine::SpriteRenderer>();
    Seconds(0.5f);
    EXPECT_EQ(one.GetColor(), (engine::Color{0, 0, 1, 0}));
    EXPECT_EQ(two.GetColor(), (engine::Color{1, 1, 1, 0}));
    Seconds(1);
    EXPECT_NEAR(one.GetColor().a, 0.5f, 0.02f);
    Seconds(1);
    EXPECT_EQ(one.GetColor(), (engine::Color{1, 0, 0, 1}));
    EXPECT_EQ(two.GetColor(), (engine::Color{0, 1, 0, 1}));
    Seconds(2);
    EXPECT_EQ(one.GetColor(), (engine::Color{0, 0, 1, 1}));
    EXPECT_EQ(two.GetColor(), engine::Color::White);
}

TEST_F(EffectsTest, AStepSoundsAsWhatItFallsOn)
{
    Make(
        "<template name='place'><o><AudioListener/>"
        "<o><ShapeRenderer sprite='ground_planks' points='4 -2, 8 -2, 8 2, 4 2' order='-12'/><CGround "
        "of='ground_planks'/></o>"
        "<o><ShapeRenderer sprite='ground_forest' points='-2 -2, 8 -2, 8 2, -2 2' order='-20'/><CGround "
        "of='ground_forest'/></o>"
        "<o><ShapeRenderer color='#2B2542' points='-2 -2, 8 -2, 8 2, -2 2' order='-11'/><CGround/></o></o></template>");
    engine::Object& ines = engine::FindAsset<engine::Template>("character_ines")->Instantiate();
    ines.Get<engine::Animator>()->SetBool("Run", true);
    for (const auto& [fPlace, szStep] : {std::pair(0.0f, "grass"), {6.0f, "wood"}, {10.0f, "gravel"}}) {
        ines.SetPosition({fPlace, 0});
        Frames();
        engine::Mixer::Get().ForgetPlayed();
        Seconds(2);
        const auto& listPlayed = engine::Mixer::Get().Played();
        ASSERT_FALSE(listPlayed.empty()) << szStep;
        for (const engine::PlayedSound& played : listPlayed)
            EXPECT_EQ(played.sound, "sound_step_" + std::string(szStep) + ".mp3");
    }
}

} // namespace
