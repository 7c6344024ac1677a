#include "engine/asset/assets.h"
#include "engine/audio/mixer.h"
#include "support/beep.h"
#include "support/world_test.h"

namespace {

using namespace engine;

class AudioTest : public WorldTest {
protected:
    AudioTest() { Mixer::Get().ForgetPlayed(); }

    // What began since the last call.
    std::string Heard()
    {
        std::string heard;
        for (const PlayedSound& played : Mixer::Get().Played())
            heard += fmt::format("{}:{} {:.2f};", played.object, played.sound, played.loudness);
        Mixer::Get().ForgetPlayed();
        return heard;
    }
    AudioSource& MakeSource(std::string_view attributes = "clip='long'")
    {
        return *Make(fmt::format("<template name='radio'><o><AudioSource {}/></o></template>", attributes))
                    .Get<AudioSource>();
    }

    Bundle m_bundle{{{"Sound/long", Beep(1)}, {"Sound/short", Beep(0.1f)}, {"Sound/broken", "RIFF"}}};
};

TEST_F(AudioTest, ReadsWhatTheSoundsAreMadeOf)
{
    for (const int format : {SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_OGG | SF_FORMAT_VORBIS,
                             SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III}) {
        const auto sound = Sound::Load("beep", Beep(0.5f, format));
        ASSERT_TRUE(sound) << format;
        EXPECT_NEAR(sound->Seconds(), 0.5f, 0.15f) << format;
    }
    EXPECT_FALSE(FindAsset<Sound>("broken"));
}

TEST_F(AudioTest, KnowsHowLongOneTakeIs)
{
    const auto length = [](std::string bytes) { return Sound::Load("sound", std::move(bytes))->Seconds(); };
    EXPECT_EQ(length(Beep(60)), 60);
    EXPECT_NEAR(length(Beep(2, SF_FORMAT_WAV | SF_FORMAT_PCM_16, "4 takes")), 0.4f, 1e-3f);
    EXPECT_EQ(length(Beep(0.3f, SF_FORMAT_WAV | SF_FORMAT_PCM_16, "4 takes")), 0.3f) << "too short for them";
    EXPECT_EQ(length(Beep(2, SF_FORMAT_WAV | SF_FORMAT_PCM_16, "0 takes")), 2);
}

TEST_F(AudioTest, PlayGoesOnAfterAPauseAndBeginsAnewOtherwise)
{
    AudioSource& source = MakeSource();
    source.Play();
    source.SetVolume(0.5f);
    Seconds(0.6f);
    EXPECT_EQ(Heard(), "radio:long 0.50;");
    source.Pause();
    Seconds(2);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    Seconds(0.3f);
    EXPECT_TRUE(source.IsPlaying());
    Seconds(0.2f);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(Heard(), "");

    source.Play();
    Seconds(0.6f);
    source.Play();
    Seconds(0.6f);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(Heard(), "radio:long 0.50;radio:long 0.50;");
    source.SetLoop(true);
    Seconds(3);
    EXPECT_TRUE(source.IsPlaying());
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, OneShotsMixOverTheClip)
{
    AudioSource& source = MakeSource("clip='long' volume='0.5' play='yes'");
    source.PlayOneShot(FindAsset<Sound>("short"), 0.5f);
    source.PlayOneShot(nullptr);
    Frames(1);
    EXPECT_EQ(Heard(), "radio:long 0.50;radio:short 0.25;");
    Seconds(0.5f);
    EXPECT_TRUE(source.IsPlaying());
}

TEST_F(AudioTest, WhatSeveralAskForAtOnceIsHeardOnceInEachPlace)
{
    MakeSource("clip='short' play='yes'");
    MakeSource("clip='short' play='yes'");
    MakeSource("clip='short' play='yes'").GetObject().SetPosition({1, 0});
    Frames(1);
    EXPECT_EQ(Heard(), "radio:short 1.00;radio:short 1.00;");
}

TEST_F(AudioTest, WhatIsSwitchedOffInTheFrameInWhichItBeganIsNeverHeard)
{
    AudioSource& source = MakeSource("clip='long' play='yes'");
    source.GetObject().SetActive(false);
    source.Play();
    AudioSource& destroyed = MakeSource();
    destroyed.Play();
    destroyed.GetObject().Destroy();
    Frames(1);
    EXPECT_EQ(Heard(), "");
    source.GetObject().SetActive(true);
    Frames(1);
    EXPECT_EQ(Heard(), "radio:long 1.00;");
}

TEST_F(AudioTest, IsHeardLessWithTheDistanceToTheListener)
{
    AudioSource& source = MakeSource("clip='long' distance='10'");
    Object& ear = Object::Make("ear");
    const std::pair<glm::vec2, float> places[] = {{{0, 0}, 1}, {{3, 4}, 0.5f}, {{0, 10}, 0}, {{99, 0}, 0}};
    EXPECT_EQ(source.Loudness(), 0); // nobody hears it
    ear.Add<AudioListener>();
    for (const auto& [place, loudness] : places) {
        ear.SetPosition(place);
        EXPECT_NEAR(source.Loudness(), loudness, 1e-5f);
    }
}

} // namespace
