/*
 * Plays timelines with markers and tracks, and checks when each of them acts. GlowTrack and Bridge
 * only count and add up what the timeline asks of them, so the tests can read the course of a film
 * from their fields. The film's marker at 0.5 calls Bridge::Hold, which pauses the timeline from
 * inside its own step; tests that want to get past it must call Resume. The last test puts an
 * Animator under a track's control and gives it back.
 */
#include "engine/anim/animator.h"
#include "engine/anim/timeline.h"
#include "engine/asset/assets.h"
#include "engine/draw/sprite_renderer.h"
#include "support/world_test.h"

namespace {

using namespace engine;

// A track of the game's own: how bright something is.
struct GlowClip : TimelineClip {
    float strength = 1;
    friend void Register(FieldsOf<GlowClip>& fields)
    {
        // Adds the fields that clips share, such as at and length; without it the template could
        // set only strength.
        TimelineClip::AddTo(fields);
        fields.Field("strength", &GlowClip::strength);
    }
};
class GlowTrack : public MixerTrack<GlowClip> {
public:
    void Mix(std::span<const float> weights, float) override
    {
        strength = 0;
        // The weights come in the order of the clips, one for each, and a clip that isn't playing
        // weighs 0.
        for (size_t i = 0; i < clips.size(); ++i)
            strength += clips[i].strength * weights[i];
        ++asked;
    }
    void Stop() override { ++stopped; }

    float strength = 0;
    int asked = 0;
    int stopped = 0;

private:
    friend void Register(ClassOf<GlowTrack>& c) { c.Field("clip", &GlowTrack::clips); }
};
const Registered<GlowTrack> s_glow;

class Bridge : public Component {
public:
    void Hold()
    {
        ++held;
        GetObject().Get<Timeline>()->Pause();
    }
    void End() { ++ended; }
    int held = 0;
    int ended = 0;

private:
    friend void Register(ClassOf<Bridge>& c)
    {
        c.Operation("Hold", &Bridge::Hold);
        c.Operation("End", &Bridge::End);
    }
};
const Registered<Bridge> s_bridge;

class TimelineTest : public WorldTest {
protected:
    // Must stay the first member, since the three references below are looked up in it.
    Object& m_film = Make("<template name='film'><o><Timeline length='2' play='yes'>"
                          "<marker at='0.5' call='Hold'/><marker at='1' object='Lamp' active='yes'/>"
                          "<marker at='2' call='End'/></Timeline><Bridge/>"
                          "<GlowTrack><clip at='0' length='1' strength='10'/>"
                          "<clip at='0.8' length='0.4' strength='20' fadeOut='0.1'/></GlowTrack>"
                          "<o name='Lamp' active='no'/></o></template>");
    Timeline& m_timeline = *m_film.Get<Timeline>();
    Bridge& m_bridge = *m_film.Get<Bridge>();
    GlowTrack& m_glow = *m_film.Get<GlowTrack>();
};

TEST_F(TimelineTest, AMarkerHoldsItAtItsMomentAndDoesNotComeAgain)
{
    int ended = 0;
    m_timeline.ended.Add(m_film, [&] { ++ended; });
    Frames(1);
    RunFrame(0.3f);
    // Would carry the time past 0.5, but the marker's pause holds it exactly there.
    RunFrame(0.3f);
    EXPECT_EQ(m_timeline.Time(), 0.5f);
    const int asked = m_glow.asked;
    Seconds(3);
    // A paused timeline doesn't ask its tracks to mix.
    EXPECT_EQ(m_glow.asked, asked);
    m_timeline.Resume();
    m_timeline.Resume();
    // Gets to 1.9: past the lamp's marker at 1, but short of the end at 2, so nothing has ended
    // yet.
    Seconds(1.4f);
    EXPECT_EQ(m_bridge.held, 1);
    EXPECT_TRUE(m_film.Find("Lamp")->IsActive());
    EXPECT_EQ(m_bridge.ended + m_glow.stopped + ended, 0);
    Seconds(1);
    EXPECT_EQ(m_bridge.ended, 1);
    EXPECT_EQ(m_glow.stopped, 1);
    EXPECT_EQ(ended, 1);
}

TEST_F(TimelineTest, ClipsThatOverlapGoOverIntoEachOther)
{
    const auto glowAt = [&](float time) {
        m_timeline.Play();
        Frames(1);
        m_timeline.Resume();
        while (m_timeline.Time() < time - 1e-3f) {
            // Called before each frame because the marker at 0.5 pauses on the way.
            m_timeline.Resume();
            Frames(1);
        }
        return m_glow.strength;
    };
    EXPECT_NEAR(glowAt(0), 10, 1e-3f);
    // Halfway through the overlap from 0.8 to 1.0 both clips weigh half: 5 + 10. At 1.05 the
    // second is alone with its 20, and at 1.15 it is halfway through its fade-out, which leaves
    // 10.
    EXPECT_NEAR(glowAt(0.9f), 15, 0.1f);
    EXPECT_NEAR(glowAt(1.05f), 20, 0.1f);
    EXPECT_NEAR(glowAt(1.15f), 10, 0.1f);
    EXPECT_NEAR(glowAt(1.5f), 0, 1e-3f);
    m_film.SetActive(false); // which stops it
    EXPECT_FALSE(m_timeline.IsPlaying());
}

TEST_F(TimelineTest, MovesSomebodyWhoseAnimatorRestsMeanwhile)
{
    Bundle assets({{"Clip/stand", "<clip length='1' loop='yes'><part node='Arm' place='0 0 0 7 1 1'/></clip>"},
                   {"Clip/bow", "<clip length='1' stay='yes'><part node='Arm' place='0 0 2 0 1 1'/></clip>"},
                   {"Controller/one", "<controller><state name='Idle' clip='stand'/></controller>"}});
    Object& scene = Make("<template name='scene'><o><Timeline length='1'/>"
                         "<AnimationTrack object='Ines'><clip length='1' clip='bow' fadeIn='0.5'/></AnimationTrack>"
                         "<o name='Ines'><Animator controller='one'/><o name='Arm' pos='1 1'/></o></o></template>");
    const Object& arm = *scene.Find("Arm");
    Frames(2);
    EXPECT_NEAR(arm.LocalRotation(), 7, 1e-3f);
    scene.Get<Timeline>()->Play();
    // One frame to begin and fifteen for a quarter of a second, which is half of the fade-in. Half
    // of the bow's 2 is added to the arm's own 1.
    Frames(1 + 15);
    EXPECT_NEAR(arm.LocalPosition().y, 2, 1e-3f);
    // Mixed with the resting animator's 7 degrees this would be 3.5.
    EXPECT_NEAR(arm.LocalRotation(), 0, 1e-3f);
    Seconds(1);
    // The film is over, so the bow's shift is taken back and the animator's state turns the arm
    // again.
    EXPECT_EQ(arm.LocalPosition(), glm::vec2(1, 1));
    EXPECT_NEAR(arm.LocalRotation(), 7, 1e-3f);
}

} // namespace
