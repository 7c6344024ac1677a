#include "engine/audio/audio_source.h"

#include "engine/audio/mixer.h"
#include "engine/object/register.h"

namespace engine {

float AudioSource::Loudness() const
{
    if (m_distance <= 0)
        return m_volume * m_share;
    const AudioListener* listener = AudioListener::Current();
    if (!listener)
        return 0;
    const glm::vec2 way = listener->GetObject().Position() - GetObject().Position();
    return m_volume * m_share * std::max(0.0f, 1 - std::hypot(way.x, way.y) / m_distance);
}

void AudioSource::Play()
{
    if (!IsRunning())
        return;
    Mixer& mixer = Mixer::Get();
    Mixer::Voice* playing = mixer.FindClip(*this);
    const bool goesOn = playing && playing->isPaused;
    mixer.SetPaused(*this, false);
    if (goesOn)
        return;
    if (playing)
        playing->source = nullptr;
    mixer.Start(*this, m_clip, 1, false);
}

void AudioSource::Pause()
{
    Mixer::Get().SetPaused(*this, true);
}

void AudioSource::Stop()
{
    Mixer::Get().Stop(*this);
}

void AudioSource::PlayOneShot(Ref<Sound> sound, float volume)
{
    if (IsRunning())
        Mixer::Get().Start(*this, sound, volume, true);
}

bool AudioSource::IsPlaying() const
{
    const Mixer::Voice* playing = Mixer::Get().FindClip(*this);
    return playing && !playing->isPaused;
}

void AudioSource::OnEnabled()
{
    if (m_play)
        Play();
}

void AudioSource::OnDisabled()
{
    Stop();
}

void Register(ClassOf<AudioSource>& c)
{
    c.Field("clip", &AudioSource::m_clip);
    c.Field("volume", &AudioSource::m_volume);
    c.Field("loop", &AudioSource::m_loop);
    c.Field("play", &AudioSource::m_play);
    c.Field("distance", &AudioSource::m_distance);
    c.Operation("Play", &AudioSource::Play);
    c.Operation("Pause", &AudioSource::Pause);
    c.Operation("Stop", &AudioSource::Stop);
}
static const Registered<AudioSource> s_source;

AudioListener* AudioListener::Current()
{
    AudioListener* newest = nullptr;
    for (AudioListener& listener : Running())
        newest = &listener;
    return newest;
}

static const Registered<AudioListener> s_listener;

} // namespace engine
