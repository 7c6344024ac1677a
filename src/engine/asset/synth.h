#pragma once

#include <array>
#include <string_view>
#include <vector>

// A small synthesizer for the bakers: voices are played into a mix, which then gets its room and its level.
namespace engine::synth {

inline constexpr int sampleRate = 32000;

enum class Wave { Sine, Triangle, Saw, Square, Noise, Crackle };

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
    Glide low{0};      // only what is below this many Hz passes; 0: all
    Glide high{0};     // only what is above
    Glide band{0};     // only what is near
    Glide ring{0.7f};  // how sharp the three filters are
    Glide fm{0};       // how strongly a second sine bends the first ...
    Glide ratio{2};    // ... and how many times faster it is
    Glide vibrato{0};  // part of the pitch
    Glide tremolo{0};  // part of the volume
    Glide shake{5};    // Hz of both
    Glide drive{0};    // warmth, then distortion
    Glide unison{1};   // voices side by side ...
    Glide detune{0};   // ... and their distance, a part of the pitch
    Glide repeat{1};   // times
    Glide every{0.1f}; // seconds from one to the next
    Glide fall{1};     // volume of each next one
    Glide wander{0};   // how much the repeated ones differ, by chance
};

struct Field {
    std::string_view word;
    Glide Voice::*member;
};
extern const std::array<Field, 23> fields;

class Mix {
public:
    // A loop of this many seconds: what sounds on past the end is heard at the beginning. 0: as long as it takes.
    explicit Mix(float loop = 0) : m_loop(static_cast<size_t>(loop * sampleRate)) {}

    // `hold` is in seconds, besides the voice's own.
    void Play(const Voice& voice, float at = 0, float pitch = 1, float hold = 0);
    void AddEcho(float seconds, float feedback);
    void AddRoom(float part, float seconds);
    // Brings the loudest sample to this level, and ends where nothing is left to be heard. Pressing brings the quiet
    // parts nearer to the loudest: 0 leaves all as it is, 5 is a shot next to one's ear.
    void Finish(float decibels, float press);

    bool IsLoop() const { return m_loop > 0; }
    const std::array<std::vector<float>, 2>& Channels() const { return m_channels; }

private:
    void PlayOnce(const Voice& voice, float at, float pitch, float hold, float volume);
    void Add(size_t index, float left, float right);
    template <class Effect>
    void Run(float tail, Effect effect);

    size_t m_loop;
    std::array<std::vector<float>, 2> m_channels;
    uint32_t m_chance = 1;
};

} // namespace engine::synth
