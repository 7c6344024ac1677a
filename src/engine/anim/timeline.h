#pragma once

#include "engine/object/register.h"
#include "engine/object/running.h"

#include <span>

namespace engine {

// What a timeline does at a moment, once: <marker at="4" object="Bell" call="Ring"/>, or active="yes" or "no".
struct Marker {
    float at = 0;
    Ref<Object> target;
    detail::Handler what;
};

template <>
struct Form<Marker> {
    struct Kept {
        float at = 0;
        std::optional<detail::Handler> what;
    };
    static void Read(Reading& reading, const FieldText& text, Kept& kept);
    static Marker Make(const Kept& kept, Nodes nodes);
};

// Plays what was arranged beforehand: the tracks that stand on its object and below it, and its markers.
//
//   <Timeline length="9" play="yes"><marker at="9" call="TimeLine_End"/></Timeline>
//   <AnimationTrack object="/Ines"><clip at="0" length="4" clip="person_walk"/>…</AnimationTrack>
//
// A marker that pauses it holds it at its moment, and doesn't come again when it goes on. Switched off, it has stopped.
class Timeline : public Listed<Timeline> {
public:
    enum class End { Stop, Hold, Loop };

    // From its beginning. What it moves, it moves from this frame on; its first marker comes in the next one.
    void Play();
    void Pause() { m_isPaused = true; }
    void Resume() { m_isPaused = false; }
    // Gives back what its tracks have changed.
    void Stop();
    bool IsPlaying() const { return m_isPlaying; } // also while it is paused
    float Time() const { return m_time; }

    Event<> ended; // not when it was stopped

    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

private:
    friend class AnimationStep;
    friend void Register(ClassOf<Timeline>& c);

    void Advance(float seconds);
    void TellMarkers();
    void Finish();

    float m_length = 1;
    bool m_playsByItself = false;
    End m_atEnd = End::Stop;
    std::vector<Marker> m_markers; // in order

    std::vector<Ref<class TimelineTrack>> m_tracks;
    float m_time = 0;
    size_t m_nextMarker = 0;
    bool m_isPlaying = false;
    bool m_isPaused = false;
    bool m_isNew = false; // its first frame hasn't come yet
    bool m_hasEnded = false;
};
std::vector<std::pair<std::string_view, Timeline::End>> Words(Timeline::End);

// Something that a timeline moves. It is asked once a frame while the timeline plays, and told once when that stops.
class TimelineTrack : public Component {
public:
    virtual void Play(float time) = 0;
    virtual void Stop() = 0;
};

// When a clip of a track plays. Two that overlap go over into each other.
struct TimelineClip {
    float at = 0;
    float length = 1;
    float fadeIn = 0;
    float fadeOut = 0;

    template <class T>
    static void AddTo(FieldsOf<T>& fields)
    {
        fields.Field("at", &TimelineClip::at);
        fields.Field("length", &TimelineClip::length);
        fields.Field("fadeIn", &TimelineClip::fadeIn);
        fields.Field("fadeOut", &TimelineClip::fadeOut);
    }
};

// Base of the tracks whose clips blend. Clip derives from TimelineClip, and its Register() begins with TimelineClip::AddTo().
template <class Clip>
class MixerTrack : public TimelineTrack {
public:
    // What each clip has to say at that time, 0 to 1; together at most 1.
    virtual void Mix(std::span<const float> weights, float time) = 0;

    void Play(float time) final
    {
        std::vector<float> weights;
        for (size_t i = 0; i < clips.size(); ++i) {
            const float overlapBefore = i == 0 ? 0 : clips[i - 1].at + clips[i - 1].length - clips[i].at;
            const float overlapAfter = i + 1 == clips.size() ? 0 : clips[i].at + clips[i].length - clips[i + 1].at;
            weights.push_back(WeightAt(clips[i], time, overlapBefore, overlapAfter));
        }
        Mix(weights, time);
    }

    std::vector<Clip> clips; // in order

private:
    static float WeightAt(const TimelineClip& clip, float time, float overlapBefore, float overlapAfter)
    {
        const float since = time - clip.at;
        const float left = clip.length - since;
        if (since < 0 || left <= 0)
            return 0;
        const float in = std::max(clip.fadeIn, overlapBefore);
        const float out = std::max(clip.fadeOut, overlapAfter);
        return std::min(in > 0 ? std::min(since / in, 1.0f) : 1, out > 0 ? std::min(left / out, 1.0f) : 1);
    }
};

} // namespace engine
