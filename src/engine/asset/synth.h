#pragma once

#include <array>
#include <span>
#include <string_view>
#include <vector>

// A small synthesizer for the bakers: voices are played into a mix, which then gets its room and its level.
namespace engine::synth {

inline constexpr int sampleRate = 32000;

enum class Wave { Sine, Triangle, Saw, Square, String, Noise, Crackle };

// A value that goes from one to the other while the voice sounds.
struct Glide {
    float from = 0;
    float to = from;

    float At(float part) const;
};

// Every number of a voice has its word in a recipe; see `fields`.
struct Voice {
    Wave wave = Wave::Sine;
    Glide freq{440}; // Hz; of Crackle: cracks a second
    Glide volume{1};
    Glide pan{0};         // -1 left, 1 right
    Glide at{0};          // seconds until it begins
    Glide attack{0.002f}; // seconds
    Glide hold{0};
    Glide release{0.1f};
    Glide decay{0};    // seconds until what was plucked or struck is gone, however long it is held; 0: it stays
    Glide low{0};      // only what is below this many Hz passes; 0: all
    Glide high{0};     // only what is above
    Glide band{0};     // only what is near
    Glide ring{0.7f};  // how sharp the three filters are
    Glide mouth{-1};   // it speaks: 0 m, 1 u, 2 o, 3 a, 4 e, 5 i, and all between; below 0 it doesn't
    Glide fm{0};       // how strongly a second sine bends the first ...
    Glide ratio{2};    // ... and how many times faster it is
    Glide vibrato{0};  // part of the pitch
    Glide tremolo{0};  // part of the volume
    Glide shake{5};    // Hz of both
    Glide loose{0};    // 0: both shake evenly, 1: by chance
    Glide drive{0};    // warmth, then distortion
    Glide unison{1};   // voices side by side ...
    Glide detune{0};   // ... and their distance, a part of the pitch
    Glide repeat{1};   // times
    Glide every{0.1f}; // seconds from one to the next
    Glide fall{1};     // volume of each next one
    Glide wander{0};   // how much the repeated ones, and notes, differ by chance
};

struct Field {
    std::string_view word;
    Glide Voice::*member;
};
extern const std::array<Field, 26> fields;

struct Sounding;

// One take of a sound. What begins together differs together, from take to take and from note to note: the voice and the
// breath of one word stay with each other.
class Mix {
public:
    struct Form {
        int channels = 1;
        // Seconds of a loop: what sounds on past the end is heard at the beginning. 0: as long as it takes.
        float loop = 0;
        // The takes after the first differ from what is written by this part of pitch and start, more in loudness and vowels.
        int take = 0;
        float differ = 0;
    };

    explicit Mix(const Form& form);

    void Play(const Voice& voice);
    // `hold` is in seconds, besides the voice's own.
    void PlayNote(const Voice& voice, float at, float pitch, float hold);
    void AddEcho(float seconds, float feedback);
    void AddRoom(float part, float seconds);

    // All equally long.
    const std::vector<std::vector<float>>& Channels() const { return m_channels; }

private:
    friend void Finish(std::span<Mix> takes, float decibels, float press);

    void PlayRepeated(const Voice& voice, Sounding how);
    void PlayOnce(const Voice& voice, const Sounding& how);
    bool IsLoop() const { return m_loop > 0; }
    void Add(size_t index, float left, float right);
    void RemoveDrift();
    void ComeNear(const Mix& first);
    float Peak() const;
    template <class Effect>
    void Run(float tail, Effect effect);

    size_t m_loop;
    int m_take;
    float m_differ;
    std::vector<std::vector<float>> m_channels;
    uint32_t m_chance;
};

// Brings the loudest sample of all takes to this level, and ends them together, where nothing is left to be heard. Pressing
// brings the quiet parts nearer to the loudest: 0 leaves all as it is, 5 is a shot next to one's ear.
void Finish(std::span<Mix> takes, float decibels, float press);

} // namespace engine::synth
