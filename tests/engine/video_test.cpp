#include "engine/app/time.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/mixer.h"
#include "engine/ui/image.h"
#include "engine/video/video_player.h"
#include "engine/video/video_writer.h"
#include "support/world_test.h"

using namespace engine;

namespace {

constexpr glm::ivec2 SIZE{32, 16};

// Two seconds at 10 pictures a second, dark at first, then bright; the lower half is red. A tone goes with it.
std::string Film()
{
    VideoReader::Samples sound{std::vector<int16_t>(2 * 2 * 8000, 3000), 8000};
    VideoWriter writer(SIZE, 10, sound);
    for (int frame = 0; frame < 20; ++frame) {
        std::vector<uint8_t> pixels;
        for (int y = 0; y < SIZE.y; ++y) {
            for (int x = 0; x < SIZE.x; ++x) {
                const uint8_t light = frame < 10 ? 40 : 220;
                const uint8_t other = y < SIZE.y / 2 ? 0 : light;
                pixels.insert(pixels.end(), {light, other, other, 255});
            }
        }
        writer.AddFrame(pixels);
    }
    return writer.Finish();
}

TEST(VideoReader, GivesTheFilmThatWasWritten)
{
    const std::string film = Film();
    const auto reader = VideoReader::Open(film);
    ASSERT_TRUE(reader);
    EXPECT_EQ(reader->Size(), SIZE);
    EXPECT_NEAR(reader->Seconds(), 2, 0.05f);
    const VideoReader::Samples sound = reader->ReadSound();
    EXPECT_EQ(sound.rate, 8000);
    EXPECT_EQ(sound.values.size(), 2u * 2 * 8000);
    for (const int turn : {1, 2}) {
        std::vector<uint8_t> pixels;
        int frames = 0;
        for (; reader->ReadFrame(pixels); ++frames) {
            const size_t top = pixels.size() - 4;
            EXPECT_NEAR(pixels[0], frames < 10 ? 40 : 220, 12) << frames; // the first row is the lowest
            EXPECT_LT(pixels[1], 30);
            EXPECT_NEAR(pixels[top + 1], frames < 10 ? 40 : 220, 12);
        }
        EXPECT_EQ(frames, 20) << turn;
        reader->Rewind();
    }
}

TEST(VideoReader, SurvivesWhatIsNoFilm)
{
    EXPECT_FALSE(VideoReader::Open(""));
    EXPECT_FALSE(VideoReader::Open(std::string(5000, 'x')));
    std::string film = Film();
    film.resize(film.size() / 2);
    if (const auto reader = VideoReader::Open(film)) {
        std::vector<uint8_t> pixels;
        int frames = 0;
        while (reader->ReadFrame(pixels))
            ++frames;
        EXPECT_LT(frames, 20);
    }
}

class Player : public WorldTest {
protected:
    Player()
    {
        Object& screen = Make("<template name='t'><o at='fill'><RawImage/><AudioSource/><VideoPlayer/></o></template>");
        player = screen.Get<VideoPlayer>();
        Mixer::Get().ForgetPlayed();
    }

    const std::unique_ptr<VideoClip> clip = VideoClip::Load("film", Film());
    VideoPlayer* player;
};

TEST_F(Player, ShowsTheFilmInRealTime)
{
    player->SetClip(*clip);
    EXPECT_EQ(player->FrameCount(), 20);
    EXPECT_EQ(player->GetObject().Get<RawImage>()->GetTexture()->Size(), SIZE);
    player->Play();
    engine::time::SetScale(0); // the game stands still, the film doesn't
    Seconds(1);
    engine::time::SetScale(1);
    EXPECT_NEAR(player->Frame(), 10, 1);
    ASSERT_EQ(Mixer::Get().Played().size(), 1u);
    player->Pause();
    Seconds(1);
    EXPECT_NEAR(player->Time(), 1, 0.05f);
    player->Play();
    Seconds(1.1f);
    EXPECT_TRUE(player->HasEnded());
    EXPECT_FALSE(player->IsPlaying());
    player->SetFrame(0);
    EXPECT_FALSE(player->HasEnded());
    EXPECT_EQ(player->Time(), 0);
}

TEST_F(Player, HasEndedWithoutAClip)
{
    player->Play();
    EXPECT_TRUE(player->HasEnded());
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(VideoClip::Load("broken", "no film"), nullptr);
}

} // namespace
