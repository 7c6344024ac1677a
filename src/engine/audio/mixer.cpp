#include "engine/audio/mixer.h"

#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "engine/object/object.h"

namespace engine {

namespace {

constexpr size_t REMEMBERED = 200;
constexpr float TAIL = 0.5f; // seconds by which the device may be behind the frames

} // namespace

Mixer& Mixer::Get()
{
    static Mixer mixer;
    return mixer;
}

Mixer::Mixer()
{
    HasSpeaker(); // the device outlives what still fades as the game ends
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
        if (voice.source == &source)
            voice.isPaused = paused;
    }
}

void Mixer::Stop(const AudioSource& source)
{
    for (Voice& voice : m_voices) {
        if (voice.source == &source)
            voice.source = nullptr;
    }
}

bool Mixer::IsLooping(const Voice& voice)
{
    return !voice.isOneShot && voice.source->IsLooping();
}

bool Mixer::HasEnded(const Voice& voice, float tail)
{
    if (!voice.source)
        return !voice.heard || !voice.how.isLooping || voice.how.isPaused || voice.how.loudness <= 0;
    return !voice.sound || (!IsLooping(voice) && voice.position >= voice.sound->Seconds() + tail);
}

void Mixer::Step()
{
    std::erase_if(m_voices, [](const Voice& voice) { return HasEnded(voice, TAIL); });
    for (Voice& voice : m_voices) {
        if (!voice.source) {
            Hear(voice, {0, true, IsPaused()});
            continue;
        }
        const bool isPaused = voice.isPaused || IsPaused();
        const float loudness = voice.source->Loudness() * voice.volume;
        if (voice.heard && !isPaused)
            voice.position += time::RealDelta();
        if (IsLooping(voice) && voice.position >= voice.sound->Seconds())
            voice.position -= voice.sound->Seconds();
        if (!voice.heard && IsEcho(voice))
            voice.sound = nullptr;
        else if (!voice.heard && !isPaused)
            Begin(voice, loudness);
        if (voice.heard)
            Hear(voice, {loudness, IsLooping(voice), isPaused});
    }
}

// Music, and what else goes on for ever, neither breaks off nor bursts in: as one leaves a place, gets into the next fight, or
// as a film begins and ends.
void Mixer::Hear(Voice& voice, SpeakerVoice::How how)
{
    constexpr float FADE = 0.4f;     // seconds
    constexpr float LONGEST = 0.05f; // the frame in which a place changes takes more
    const float step = std::min(time::RealDelta(), LONGEST) / FADE;
    if (voice.how.isLooping)
        how.loudness = std::clamp(how.loudness, voice.how.loudness - step, voice.how.loudness + step);
    voice.how = how;
    voice.heard->Hear(how);
}

// What several ask for at once, in one place, would only be louder: a bell that three rules ring.
bool Mixer::IsEcho(const Voice& voice) const
{
    const glm::vec2 position = voice.source->GetObject().Position();
    return !IsLooping(voice) && std::ranges::any_of(m_played, [&](const PlayedSound& played) {
        return played.frame == time::Frame() && played.sound == voice.sound->Name() && played.position == position;
    });
}

void Mixer::Begin(Voice& voice, float loudness)
{
    const Object& object = voice.source->GetObject();
    voice.heard = voice.sound->Play();
    m_played.push_back({voice.sound->Name(), object.Name(), object.Position(), loudness, time::Frame()});
    if (m_played.size() > REMEMBERED)
        m_played.pop_front();
}

} // namespace engine
