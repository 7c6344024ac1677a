#include "core/audio/sys_audio_volume.h"
#include "engine/app/preferences.h"
#include "engine/asset/assets.h"
#include "engine/audio/mixer.h"
#include "support/beep.h"
#include "support/world_test.h"

namespace {

using engine::AudioSource;
using engine::FindAsset;
using engine::Mixer;
using engine::Object;
using engine::Sound;

class AudioUtilTest : public WorldTest {
protected:
    AudioUtilTest()
    {
        engine::preferences::Open({});
        Mixer::Get().ForgetPlayed();
    }

    AudioSource& MakeSource(std::string_view type)
    {
        return *Make(fmt::format("<template name='{0}'><o><AudioSource clip='long' loop='yes' play='yes'/>"
                                 "<CSysAudioVolume type='{0}'/></o></template>",
                                 type))
                    .Get<AudioSource>();
    }

    CAudioUtil& m_audio = CAudioUtil::Instance();
    engine::Bundle m_bundle{{{"Sound/long", Beep(5)}, {"Sound/short", Beep(0.5f)}}};
};

TEST_F(AudioUtilTest, SettingsReachEverySourceOfTheirChannelAtOnce)
{
    EXPECT_TRUE(m_audio.GetMusicState() && m_audio.GetEffectState());
    EXPECT_EQ(m_audio.GetPlotVolume(), 1);
    EXPECT_EQ(engine::preferences::GetFloat("PlotVolume"), 1); // stored by the first look

    AudioSource& music = MakeSource("music");
    AudioSource& effect = MakeSource("effect");
    AudioSource& plot = MakeSource("plot");
    m_audio.SetMusicVolume(0.25f);
    m_audio.SetEffectVolume(0.5f);
    m_audio.SetPlotVolume(0.75f);
    m_audio.SetEffectState(false);
    EXPECT_EQ(music.Volume(), 0.25f);
    EXPECT_EQ(effect.Volume(), 0);
    EXPECT_EQ(plot.Volume(), 0.75f);
    EXPECT_EQ(m_audio.GetEffectVolume(true), 0.5f);

    music.GetObject().SetActive(false);
    m_audio.SetMusicVolume(0.3f);
    music.GetObject().SetActive(true);
    EXPECT_EQ(music.Volume(), 0.3f);
    m_audio.SetMusicVolume(0.4f);
    EXPECT_EQ(music.Volume(), 0.4f);
}

TEST_F(AudioUtilTest, EffectsPlayOnceWhereTheyBelongAndLeaveNothing)
{
    Object& place = Object::Make("place");
    auto& parent = Object::Make("parent");
    place.Add<engine::AudioListener>();
    m_audio.SetEffectVolume(0.8f);
    m_audio.PlayEffect("short", &place, false);
    m_audio.PlayEffect("short", &place, true); // in the same place: it makes the other no louder
    m_audio.PlayEffect("long", &parent, true);
    m_audio.PlayEffect("nothing", &place, false);
    m_audio.PlayEffectAtPoint({9, 12 - 7.5f}, "short", &place, 0);
    m_audio.PlayEffectAtPoint({0, 3}, "short", &place, 4);
    EXPECT_EQ(place.ChildCount(), 3);
    EXPECT_EQ(m_audio.PlayEffectLoop("nothing", &place), nullptr);
    parent.Destroy();
    Frames(2);

    const auto& played = Mixer::Get().Played();
    ASSERT_EQ(played.size(), 4u);
    EXPECT_NEAR(played[0].loudness, 0.8f, 1e-4f);
    EXPECT_NEAR(played[1].loudness, 0.8f * (1 - std::hypot(9, 4.5f) / 15), 1e-4f);
    EXPECT_EQ(played[1].position, glm::vec2(9, 4.5f));
    EXPECT_NEAR(played[2].loudness, 0.2f, 1e-4f);
    EXPECT_EQ(place.ChildCount(), 4);
    Seconds(0.6f);
    EXPECT_EQ(place.ChildCount(), 0);

    AudioSource* loop = m_audio.PlayEffectLoop("short", &place);
    Seconds(2);
    EXPECT_TRUE(loop->IsPlaying());
}

TEST_F(AudioUtilTest, OneShotsAndInterfaceSoundsUseTheEffectVolume)
{
    AudioSource& source = MakeSource("plot");
    source.SetVolume(0.5f);
    m_audio.SetEffectVolume(0.5f);
    m_audio.PlayUISound("short"); // nobody plays them yet
    m_audio.SetUISoundPlayer(
        {source, [&](std::string_view name) { m_audio.PlayOneShot(&source, FindAsset<Sound>(name)); }});
    source.SetVolume(0.5f);
    m_audio.PlayUISound("short");
    m_audio.PlayOneShot(nullptr, FindAsset<Sound>("short"));
    Frames(1);
    ASSERT_EQ(Mixer::Get().Played().size(), 2u);
    EXPECT_EQ(Mixer::Get().Played()[1].loudness, 0.25f);
}

TEST_F(AudioUtilTest, AFadeOutStopsTheSourceAndGivesItsVolumeBack)
{
    m_audio.SetMusicVolume(0.6f);
    AudioSource& music = MakeSource("music");
    m_audio.FadeOutMusic(2, 0.5f, false);
    Seconds(0.5f + 1);
    EXPECT_NEAR(music.Volume(), 0.3f, 0.02f);
    Seconds(1.1f);
    EXPECT_FALSE(music.IsPlaying());
    EXPECT_EQ(music.Volume(), 0.6f);
    m_audio.ResumeMusic();
    EXPECT_TRUE(music.IsPlaying());

    m_audio.FadeOutMusic(1, 0, false);
    Seconds(0.5f);
    m_audio.ResumeMusic(); // in the middle of the fade
    Seconds(1);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(music.Volume(), 0.6f);

    m_audio.FadeInMusic(1, 0);
    m_audio.FadeOutMusic(1, 0, false);
    m_audio.SysVolume(); // a setting is changed meanwhile
    Seconds(0.1f);
    EXPECT_LT(music.Volume(), 0.1f);
    Seconds(1);
    EXPECT_FALSE(music.IsPlaying());

    m_audio.FadeOutMusic(0, 0, true);
    Frames(2);
    EXPECT_FALSE(music.IsEnabled());
    m_audio.ResumeMusic();
    EXPECT_FALSE(music.IsPlaying());
}

TEST_F(AudioUtilTest, AFadeInGoesToTheVolumeOfItsChannelAndEnds)
{
    m_audio.SetMusicVolume(0.5f);
    m_audio.SetEffectVolume(0.1f);
    AudioSource& music = MakeSource("music");
    m_audio.FadeInMusic(1, 0);
    Seconds(0.5f);
    EXPECT_NEAR(music.Volume(), 0.25f, 0.02f);
    Seconds(0.6f);
    EXPECT_EQ(music.Volume(), 0.5f);
    m_audio.FadeOutMusic(1, 0, false); // nothing holds it up
    Seconds(1.1f);
    EXPECT_FALSE(music.IsPlaying());
    m_audio.FadeInMusic(1, 1);
    m_audio.SysVolume(); // a setting is changed before it begins
    Seconds(1.5f);
    EXPECT_NEAR(music.Volume(), 0.25f, 0.02f);

    m_audio.FadeInMusic(0, 0);
    m_audio.FadeOutMusic(3, 0, false);
    Seconds(1);
    m_audio.FadeInMusic(3, 0); // a short fight
    Seconds(4);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(music.Volume(), 0.5f);
}

TEST_F(AudioUtilTest, AFilmOnlyHushesItsPlace)
{
    m_audio.SetMusicVolume(0.5f);
    AudioSource& music = MakeSource("music");
    m_audio.FadeOutMusic(0, 0, false);
    Frames(2);
    m_audio.FadeInMusic(1, 4);
    Seconds(2);
    m_audio.Hush();
    const AudioSource& heart = *m_audio.PlayEffectLoop("long", nullptr); // whoever bleeds is badly hurt before it ends
    Seconds(3);
    EXPECT_EQ(music.Loudness(), 0);
    EXPECT_EQ(heart.Loudness(), 0);
    m_audio.ComeBack();
    Seconds(1);
    AudioSource& ofTheNextPlace = MakeSource("music");
    Seconds(1);
    for (const AudioSource* pMusic : {&music, &ofTheNextPlace}) {
        EXPECT_GT(pMusic->Loudness(), 0);
        EXPECT_LT(pMusic->Loudness(), 0.1f) << "the next film may follow soon";
    }
    Seconds(2.1f);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(music.Loudness(), 0.5f);
    EXPECT_EQ(ofTheNextPlace.Loudness(), 0.5f);

    m_audio.FadeOutMusic(0, 0, false);
    Frames(2);
    m_audio.Hush();
    m_audio.FadeInMusic(1, 0); // the last foe falls in the middle of it
    Seconds(2);
    m_audio.SysVolume(); // a setting is changed meanwhile
    EXPECT_EQ(music.Loudness(), 0);
    m_audio.ComeBack();
    Seconds(4.1f);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(music.Loudness(), 0.5f);

    m_audio.FadeOutMusic(3, 0, false);
    Seconds(1);
    m_audio.Hush(); // what dies away does so under a film, too
    Seconds(3);
    m_audio.ComeBack();
    Seconds(3);
    EXPECT_FALSE(music.IsPlaying());
}

} // namespace
