#include "engine/audio/mixer.h"

#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "engine/object/object.h"

namespace engine {

namespace {

constexpr size_t REMEMBERED = 200;
constexpr float TAIL = 0.2f; // seconds by which the device may be behind the frames

} // namespace

Mixer& Mixer::Get()
{
    static Mixer mixer;
    return mixer;
}

Mixer::Mixer()
{
    m_step = Frame().sound.Add(m_owner, [this] { Step(); });
}

void Mixer::Start(AudioSource& source, Ref<Sound> sound, float volume, bool isOneShot)
{
    if (sound)
        m_voices.push_back({source, sound, volume, isOneShot});
}

Mixer::Voice* Mixer::FindClip(const AudioSource& source)
{
    const auto found = std::find_if(m_voices.begin(), m_voices.end(), [&](const Voice& voice) {
        return voice.source == &source && !voice.isOneShot && !HasEnded(voice);
    });
    return found == m_voices.end() ? nullptr : &*found;
}

void Mixer::SetPaused(const AudioSource& source, bool paused)
{
    for (Voice& voice : m_voices) {
        if (voice.source != &source || std::exchange(voice.isPaused, paused) == paused)
            continue;
        if (voice.heard)
            voice.heard->SetPaused(paused);
    }
}

void Mixer::Stop(const AudioSource& source)
{
    std::erase_if(m_voices, [&](const Voice& voice) { return voice.source == &source; });
}

bool Mixer::HasEnded(const Voice& voice, float tail)
{
    if (!voice.source || !voice.sound)
        return true;
    const bool isLooping = !voice.isOneShot && voice.source->IsLooping();
    return !isLooping && voice.position >= voice.sound->Seconds() + tail;
}

void Mixer::Step()
{
    const bool isAppPaused = IsPaused();
    if (std::exchange(m_isAppPaused, isAppPaused) != isAppPaused) {
        for (Voice& voice : m_voices) {
            if (voice.heard && !voice.isPaused)
                voice.heard->SetPaused(isAppPaused);
        }
    }
    if (isAppPaused)
        return;

    std::erase_if(m_voices, [](const Voice& voice) { return HasEnded(voice, TAIL); });
    for (Voice& voice : m_voices) {
        if (voice.isPaused)
            continue;
        if (!voice.heard)
            Begin(voice);
        else
            voice.position += time::RealDelta();
        voice.heard->SetLoudness(voice.source->Loudness() * voice.volume);
        voice.heard->SetLoop(!voice.isOneShot && voice.source->IsLooping());
    }
}

void Mixer::Begin(Voice& voice)
{
    const AudioSource& source = *voice.source;
    const float loudness = source.Loudness() * voice.volume;
    voice.heard = std::make_unique<SpeakerVoice>(voice.sound->m_buffer, loudness);
    m_played.push_back({voice.sound->Name(), source.GetObject().Name(), source.GetObject().Position(), loudness,
                        time::Frame()});
    if (m_played.size() > REMEMBERED)
        m_played.pop_front();
}

} // namespace engine
