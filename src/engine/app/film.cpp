/*
 * Take() adds up real time while a film runs, writes down the sounds that began after the last
 * frame it listened to, and saves a picture when one is due. Without a film it does nothing.
 */
#include "engine/app/film.h"

#include "engine/app/app.h"
#include "engine/app/time.h"
#include "engine/audio/mixer.h"

#include <fstream>

namespace engine {

namespace {

constexpr double GAP = 0.1; // seconds

struct Running {
    std::filesystem::path name;
    std::ofstream sounds;
    int frame = time::Frame(); // the last one that was listened to
    double time = 0;
    int pictures = 0;
};
std::optional<Running> s_film;

} // namespace

void Film::Begin(const std::filesystem::path& name)
{
    s_film.reset();
    if (!name.empty())
        s_film.emplace(name, std::ofstream(name.string() + ".txt"));
}

void Film::Take()
{
    if (!s_film)
        return;
    s_film->time += time::RealDelta();
    for (const PlayedSound& one : Mixer::Get().Played()) {
        if (one.frame > s_film->frame)
            s_film->sounds << fmt::format("{:7.2f} {:.3f} {} {}", s_film->time, one.loudness, one.sound, one.object)
                           << std::endl;
    }
    s_film->frame = time::Frame();
    // Due at 0, 0.1, 0.2 s and so on. After one frame of 0.35 s each call saves one picture until
    // the count has caught up.
    if (s_film->time >= s_film->pictures * GAP)
        App::SavePicture(fmt::format("{}_{:04}.png", s_film->name.string(), ++s_film->pictures));
}

} // namespace engine
