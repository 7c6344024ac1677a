#include "engine/asset/synth.h"

#include <numbers>

namespace engine::synth {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr int controlStep = 16; // samples between two looks at the glides

// The same chances in every run, so that a recipe always gives the same file.
float Chance(uint32_t& state)
{
    state = state * 1664525u + 1013904223u;
    return static_cast<float>(state >> 8) / static_cast<float>(1 << 23) - 1;
}

// A row of chances that hangs on a moment alone, and not on what was asked before.
uint32_t ChanceAt(float seconds, int number)
{
    uint32_t state = static_cast<uint32_t>(std::lround(seconds * 1000)) + static_cast<uint32_t>(number) * 0x9e3779b9u;
    state = (state ^ state >> 16) * 0x85ebca6bu;
    state = (state ^ state >> 13) * 0xc2b2ae35u;
    return state ^ state >> 16;
}

// Rounds the jumps of a saw or square wave, which would ring in tones that nobody played.
float Smooth(float phase, float step)
{
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

float Shape(Wave wave, float phase, float step, uint32_t& chance)
{
    switch (wave) {
    case Wave::Sine: return std::sin(2 * pi * phase);
    case Wave::Triangle: return 1 - 4 * std::abs(phase - 0.5f);
    case Wave::Saw: return 2 * phase - 1 - Smooth(phase, step);
    case Wave::Square: {
        const float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
        return (phase < 0.5f ? 1.f : -1.f) + Smooth(phase, step) - Smooth(half, step);
    }
    case Wave::String: // has a line of its own
    case Wave::Noise: return Chance(chance);
    case Wave::Crackle: {
        const float loudness = Chance(chance);
        return Chance(chance) * 0.5f + 0.5f < step ? loudness * std::abs(loudness) * 8 : 0;
    }
    }
    return 0;
}

// A state variable filter: stable while its pitch glides.
class Filter {
public:
    enum Kind { Low, High, Band };

    void Tune(float freq, float ring)
    {
        m_isOn = freq > 0;
        const float g = std::tan(pi * std::min(freq, sampleRate * 0.45f) / sampleRate);
        m_k = 1 / std::max(ring, 0.1f);
        m_a = 1 / (1 + g * (g + m_k));
        m_b = g * m_a;
        m_c = g * m_b;
    }
    float Pass(Kind kind, float in)
    {
        if (!m_isOn)
            return in;
        const float v3 = in - m_second;
        const float band = m_a * m_first + m_b * v3;
        const float low = m_second + m_b * m_first + m_c * v3;
        m_first = 2 * band - m_first;
        m_second = 2 * low - m_second;
        return kind == Low ? low : kind == Band ? band * m_k : in - m_k * band - low;
    }

private:
    bool m_isOn = false;
    float m_k = 1, m_a = 0, m_b = 0, m_c = 0;
    float m_first = 0, m_second = 0;
};

// What shakes a voice: evenly, or by chance, with a new value each round.
class Shaker {
public:
    float Next(float rounds, float loose, uint32_t& chance)
    {
        const float smooth = m_phase * m_phase * (3 - 2 * m_phase);
        const float value = std::sin(2 * pi * m_phase) * (1 - loose) + (m_from + (m_to - m_from) * smooth) * loose;
        m_phase += rounds;
        if (m_phase >= 1) {
            m_phase -= std::floor(m_phase);
            m_from = std::exchange(m_to, Chance(chance));
        }
        return value;
    }

private:
    float m_phase = 0, m_from = 0, m_to = 0;
};

// Noise that runs round in a line as long as one period, and loses a little each time: most of what is high.
class PluckedString {
public:
    PluckedString(float freq, float decay, uint32_t& chance)
    {
        constexpr float bright = 2000; // Hz, where it dies away six times as fast
        const float period = sampleRate / std::max(freq, 20.f), turn = 2 * pi / period;
        if (decay > 0)
            m_left = std::exp(-6.9f * period / (decay * sampleRate));
        const double lost =
            std::pow(static_cast<double>(m_left), 10); // power that is left of the bright in five rounds
        const double a = 1 - lost * std::cos(2 * pi * bright / sampleRate), b = 1 - lost;
        if (decay > 0)
            m_soft = static_cast<float>((a - std::sqrt(a * a - b * b)) / b);

        // A whole number of samples and the softening make the most of a period, an all-pass the rest.
        const float late = std::atan2(m_soft * std::sin(turn), 1 - m_soft * std::cos(turn)) / turn;
        m_line.resize(static_cast<size_t>(std::max(period - late - 0.5f, 2.f)));
        const float rest = period - late - static_cast<float>(m_line.size());
        m_tune = std::sin((1 - rest) * turn / 2) / std::sin((1 + rest) * turn / 2);
        Pluck(chance);
    }

    float Next()
    {
        float& place = m_line[m_index];
        const float out = place;
        m_index = m_index + 1 < m_line.size() ? m_index + 1 : 0;
        const float soft = m_left * (1 - m_soft) * out + m_soft * m_lastSoft;
        const float tuned = m_tune * (soft - m_lastTuned) + m_lastSoft;
        m_lastSoft = soft;
        m_lastTuned = tuned;
        return std::exchange(place, tuned);
    }

private:
    // At a fifth of its length, with a soft finger.
    void Pluck(uint32_t& chance)
    {
        std::vector<float> noise(m_line.size());
        std::ranges::generate(noise, [&] { return Chance(chance); });
        for (int i = 0; i < 2; ++i) {
            float soft = noise.back();
            for (float& value : noise)
                value = soft += (value - soft) * 0.35f;
        }
        for (size_t i = 0; i < noise.size(); ++i)
            m_line[i] = 3 * (noise[i] - noise[(i + noise.size() / 5) % noise.size()]);
    }

    std::vector<float> m_line;
    size_t m_index = 0;
    float m_left = 1, m_soft = 0, m_tune = 0;
    float m_lastSoft = 0, m_lastTuned = 0;
};

// Three resonances. The head is larger for deep voices.
class Mouth {
public:
    void Tune(float vowel, float freq)
    {
        struct Resonance {
            float freq, volume;
        };
        static constexpr std::array<std::array<Resonance, 3>, 6> vowels{{
            {{{250, 0.5f}, {1000, 0.03f}, {2200, 0.01f}}}, // m
            {{{310, 0.8f}, {870, 0.25f}, {2240, 0.05f}}},  // u
            {{{500, 1}, {850, 0.5f}, {2410, 0.1f}}},       // o
            {{{740, 1}, {1150, 0.7f}, {2500, 0.25f}}},     // a
            {{{530, 1}, {1800, 0.5f}, {2480, 0.35f}}},     // e
            {{{290, 0.8f}, {2250, 0.35f}, {3000, 0.3f}}},  // i
        }};
        constexpr std::array rings{7.f, 9.f, 11.f};
        const float head = std::pow(freq / 120, 0.25f);
        const float place = std::clamp(vowel, 0.f, 5.f);
        const size_t before = std::min<size_t>(static_cast<size_t>(place), 4);
        const float part = place - static_cast<float>(before);
        for (size_t i = 0; i < m_filters.size(); ++i) {
            const Resonance &from = vowels[before][i], &to = vowels[before + 1][i];
            m_filters[i].Tune((from.freq + (to.freq - from.freq) * part) * head, rings[i]);
            m_volumes[i] = 2 * (from.volume + (to.volume - from.volume) * part);
        }
    }
    float Pass(float in)
    {
        float out = 0;
        for (size_t i = 0; i < m_filters.size(); ++i)
            out += m_filters[i].Pass(Filter::Band, in) * m_volumes[i];
        return out;
    }

private:
    std::array<Filter, 3> m_filters;
    std::array<float, 3> m_volumes{};
};

float Envelope(float time, float attack, float hold, float release)
{
    if (time < attack)
        return time / attack;
    const float left = 1 - (time - attack - hold) / release;
    return left >= 1 ? 1 : std::max(left, 0.f) * std::exp((left - 1) * 4);
}

class Delay {
public:
    explicit Delay(float seconds) : m_line(std::max<size_t>(1, static_cast<size_t>(seconds * sampleRate))) {}

    float Read() const { return m_line[m_index]; }
    void Write(float value)
    {
        m_line[m_index] = value;
        m_index = m_index + 1 < m_line.size() ? m_index + 1 : 0;
    }

private:
    std::vector<float> m_line;
    size_t m_index = 0;
};

// Eight echoes of unlike lengths that grow dull, spread by four that pass everything. What is deep stays out.
class Room {
public:
    Room(float seconds, float later)
    {
        for (float length : {0.0297f, 0.0311f, 0.0337f, 0.0371f, 0.0389f, 0.0411f, 0.0437f, 0.0461f})
            m_echoes.push_back({Delay(length + later), std::pow(0.001f, length / seconds)});
        for (float length : {0.0126f, 0.01f, 0.0077f, 0.0051f})
            m_spreaders.emplace_back(length + later);
    }
    float Next(float in)
    {
        constexpr float deep = 200, thick = 0.6f;
        m_deep += (in - m_deep) * (2 * pi * deep / sampleRate);
        float out = 0;
        for (Echo& echo : m_echoes) {
            const float old = echo.delay.Read();
            echo.dull += (old - echo.dull) * 0.6f;
            echo.delay.Write(in - m_deep + echo.dull * echo.left);
            out += old * 0.4f;
        }
        for (Delay& delay : m_spreaders) {
            const float old = delay.Read(), spread = out + old * thick;
            delay.Write(spread);
            out = old - spread * thick;
        }
        return out;
    }

private:
    struct Echo {
        Delay delay;
        float left; // of one round
        float dull = 0;
    };

    float m_deep = 0;
    std::vector<Echo> m_echoes;
    std::vector<Delay> m_spreaders;
};

} // namespace

// One time that a voice is heard: as it is written, or as chance has it.
struct Sounding {
    float at = 0;   // seconds
    float hold = 0; // besides the voice's own
    float pitch = 1;
    float volume = 1;
    float vowel = 0; // added to the mouth's

    // Up to `late` seconds earlier or later, and softer.
    void Differ(uint32_t chance, float part, float late)
    {
        at += Chance(chance) * late;
        pitch *= 1 + Chance(chance) * part;
        volume *= 1 - std::abs(Chance(chance)) * 2 * part;
        vowel += Chance(chance) * 8 * part;
    }
};

namespace {

// A voice while it sounds.
class Instrument {
public:
    // `side` is its place among those that play together, from -1 to 1.
    Instrument(const Voice& voice, const Sounding& how, float side, uint32_t& chance)
        : m_voice(voice),
          m_how(how),
          m_side(side),
          m_chance(chance),
          m_pitch(how.pitch * (1 + side * voice.detune.from)),
          m_phase(side * 0.37f)
    {
        if (voice.wave == Wave::String)
            m_string = std::make_unique<PluckedString>(voice.freq.from * m_pitch, voice.decay.from, chance);
    }

    // All that glides, to where it is when this part of the time is over.
    void Turn(float part)
    {
        const auto at = [part](const Glide& glide) { return glide.At(part); };
        const float shake = m_shaker.Next(at(m_voice.shake) * controlStep / sampleRate, at(m_voice.loose), m_chance);
        const float pitch = m_pitch * (1 + at(m_voice.vibrato) * shake);
        m_step = at(m_voice.freq) * pitch / sampleRate;
        m_bendStep = m_step * at(m_voice.ratio);
        m_bend = at(m_voice.fm) / (2 * pi);
        m_depth = 1 - at(m_voice.tremolo) * (0.5f + 0.5f * shake);
        m_drive = at(m_voice.drive);
        const float decay = m_string ? 0 : at(m_voice.decay); // a string has lost it already
        m_fading = decay > 0 ? std::exp(-6.9f / (decay * sampleRate)) : 1;

        const bool isNoise = m_voice.wave == Wave::Noise || m_voice.wave == Wave::Crackle;
        const float moved = isNoise ? pitch : 1; // noise has no pitch but that of its filters
        m_low.Tune(at(m_voice.low) * moved, at(m_voice.ring));
        m_high.Tune(at(m_voice.high) * moved, at(m_voice.ring));
        m_band.Tune(at(m_voice.band) * moved, at(m_voice.ring));
        if (IsSpeaking())
            m_mouth.Tune(std::max(at(m_voice.mouth), 0.f) + m_how.vowel, m_voice.freq.from * m_pitch);

        const float pan = std::clamp(at(m_voice.pan) + m_side * 0.6f, -1.f, 1.f);
        const float loudness = at(m_voice.volume) * m_how.volume / std::sqrt(std::max(m_voice.unison.from, 1.f));
        m_loudness = {loudness * std::min(1.f, 1 - pan), loudness * std::min(1.f, 1 + pan)};
    }

    // Left and right.
    std::array<float, 2> Next(float envelope)
    {
        float phase = m_bend == 0 ? m_phase : m_phase + m_bend * std::sin(2 * pi * m_bender);
        phase -= std::floor(phase);
        m_phase += m_step;
        m_phase -= std::floor(m_phase);
        m_bender += m_bendStep;
        m_bender -= std::floor(m_bender);

        float value = m_depth * (m_string ? m_string->Next() : Shape(m_voice.wave, phase, m_step, m_chance));
        if (IsSpeaking())
            value = m_mouth.Pass(value);
        value = m_high.Pass(Filter::High, m_low.Pass(Filter::Low, m_band.Pass(Filter::Band, value)));
        value *= m_fade * envelope;
        m_fade *= m_fading;
        if (m_drive > 0)
            value = std::tanh(value * (1 + m_drive)) / std::tanh(1 + m_drive);
        return {value * m_loudness[0], value * m_loudness[1]};
    }

private:
    bool IsSpeaking() const { return m_voice.mouth.from >= 0; }

    const Voice& m_voice;
    const Sounding& m_how;
    const float m_side;
    uint32_t& m_chance;
    const float m_pitch;
    std::unique_ptr<PluckedString> m_string;
    Shaker m_shaker;
    Mouth m_mouth;
    Filter m_low, m_high, m_band;
    float m_phase, m_bender = 0, m_fade = 1;
    float m_step = 0, m_bendStep = 0, m_bend = 0, m_depth = 0, m_drive = 0, m_fading = 1;
    std::array<float, 2> m_loudness{};
};

} // namespace

const std::array<Field, 26> fields{{
    {"freq", &Voice::freq},       {"volume", &Voice::volume},   {"pan", &Voice::pan},
    {"at", &Voice::at},           {"attack", &Voice::attack},   {"hold", &Voice::hold},
    {"release", &Voice::release}, {"decay", &Voice::decay},     {"low", &Voice::low},
    {"high", &Voice::high},       {"band", &Voice::band},       {"ring", &Voice::ring},
    {"mouth", &Voice::mouth},     {"fm", &Voice::fm},           {"ratio", &Voice::ratio},
    {"vibrato", &Voice::vibrato}, {"tremolo", &Voice::tremolo}, {"shake", &Voice::shake},
    {"loose", &Voice::loose},     {"drive", &Voice::drive},     {"unison", &Voice::unison},
    {"detune", &Voice::detune},   {"repeat", &Voice::repeat},   {"every", &Voice::every},
    {"fall", &Voice::fall},       {"wander", &Voice::wander},
}};

float Glide::At(float part) const
{
    if (from == to)
        return from;
    return from > 0 && to > 0 ? from * std::pow(to / from, part) : from + (to - from) * part;
}

Mix::Mix(const Form& form)
    : m_loop(static_cast<size_t>(form.loop * sampleRate)),
      m_take(form.take),
      m_differ(form.take == 0 ? 0 : form.differ),
      m_channels(static_cast<size_t>(form.channels)),
      m_chance(static_cast<uint32_t>(form.take) + 1)
{}

void Mix::Play(const Voice& voice)
{
    PlayRepeated(voice, {.at = voice.at.from});
}

// One that comes early or out of tune isn't a different note but a wrong one.
void Mix::PlayNote(const Voice& voice, float at, float pitch, float hold)
{
    Sounding how{.at = at + voice.at.from, .hold = hold};
    const float late = 0.03f * voice.wander.from;
    how.Differ(ChanceAt(how.at, -1), voice.wander.from / 2, late);
    how.at += late;
    how.pitch = pitch;
    PlayRepeated(voice, how);
}

void Mix::PlayRepeated(const Voice& voice, Sounding how)
{
    const float begin = how.at, part = voice.wander.from / 2;
    how.Differ(ChanceAt(begin, -2 - m_take), m_differ, begin * m_differ);
    for (int i = 0; i < static_cast<int>(voice.repeat.from); ++i) {
        Sounding next = how;
        if (i > 0)
            next.Differ(ChanceAt(begin, i), part, part * voice.every.from);
        PlayOnce(voice, next);
        how.at += voice.every.from;
        how.volume *= voice.fall.from;
    }
}

void Mix::PlayOnce(const Voice& voice, const Sounding& how)
{
    const int unison = std::max(1, static_cast<int>(voice.unison.from));
    const float attack = std::max(voice.attack.from, 0.0005f), release = std::max(voice.release.from, 0.001f);
    const float hold = voice.hold.from + how.hold;
    const auto count = static_cast<size_t>((attack + hold + release) * sampleRate);
    const auto begin = static_cast<size_t>(std::max(how.at, 0.f) * sampleRate);
    for (int i = 0; i < unison; ++i) {
        const float side = unison == 1 ? 0 : 2 * static_cast<float>(i) / static_cast<float>(unison - 1) - 1;
        Instrument instrument(voice, how, side, m_chance);
        for (size_t k = 0; k < count; ++k) {
            if (k % controlStep == 0)
                instrument.Turn(static_cast<float>(k) / static_cast<float>(count));
            const auto [left, right] =
                instrument.Next(Envelope(static_cast<float>(k) / sampleRate, attack, hold, release));
            Add(begin + k, left, right);
        }
    }
}

void Mix::Add(size_t index, float left, float right)
{
    if (IsLoop())
        index %= m_loop;
    if (index >= m_channels[0].size())
        for (std::vector<float>& channel : m_channels)
            channel.resize(IsLoop() ? m_loop : index + 1);
    if (m_channels.size() == 1) {
        m_channels[0][index] += (left + right) / 2;
        return;
    }
    m_channels[0][index] += left;
    m_channels[1][index] += right;
}

// A loop is run twice: the second time the effect still hears the end of the first.
template <class Effect>
void Mix::Run(float tail, Effect effect)
{
    for (size_t side = 0; side < m_channels.size(); ++side) {
        std::vector<float>& channel = m_channels[side];
        if (!IsLoop())
            channel.resize(channel.size() + static_cast<size_t>(tail * sampleRate));
        auto next = effect(side);
        if (IsLoop())
            for (float value : channel)
                next(value);
        for (float& value : channel)
            value = next(value);
    }
}

void Mix::AddEcho(float seconds, float feedback)
{
    Run(seconds * (1 + std::log(0.01f) / std::log(std::clamp(feedback, 0.01f, 0.95f))), [&](size_t) {
        return [delay = Delay(seconds), feedback](float in) mutable {
            const float old = delay.Read();
            delay.Write(in + old * feedback);
            return in + old * feedback;
        };
    });
}

void Mix::AddRoom(float part, float seconds)
{
    Run(seconds, [&](size_t side) {
        return [room = Room(seconds, side == 0 ? 0 : 0.0007f), part](float in) mutable {
            return in + room.Next(in) * part;
        };
    });
}

// What is too slow to be heard only takes away room.
void Mix::RemoveDrift()
{
    for (std::vector<float>& channel : m_channels) {
        float drift = 0;
        for (float& value : channel) {
            drift += (value - drift) * 0.004f;
            value -= drift;
        }
    }
}

float Mix::Peak() const
{
    float peak = 0;
    for (const std::vector<float>& channel : m_channels)
        for (float value : channel)
            peak = std::max(peak, std::abs(value));
    return peak;
}

// Chance may choose a vowel that hardly carries a high voice: no take is much louder or softer than the first.
void Mix::ComeNear(const Mix& first)
{
    constexpr double near = 0.7;
    const auto loudness = [](const Mix& mix) {
        double power = 0;
        for (const std::vector<float>& channel : mix.m_channels)
            for (float value : channel)
                power += static_cast<double>(value) * value;
        return std::sqrt(power);
    };
    const double part = loudness(*this) / loudness(first);
    if (!(part > 0))
        return;
    const auto more = static_cast<float>(std::clamp(part, near, 1 / near) / part);
    for (std::vector<float>& channel : m_channels)
        for (float& value : channel)
            value *= more;
}

void Finish(std::span<Mix> takes, float decibels, float press)
{
    float peak = 0;
    for (Mix& take : takes) {
        take.RemoveDrift();
        take.ComeNear(takes[0]);
        peak = std::max(peak, take.Peak());
    }
    if (peak == 0)
        return;
    const float level = std::pow(10.f, decibels / 20);
    size_t length = 0;
    for (Mix& take : takes)
        for (std::vector<float>& channel : take.m_channels)
            for (size_t i = 0; i < channel.size(); ++i) {
                const float value = channel[i] / peak;
                channel[i] = level * (press > 0 ? std::tanh(value * press) / std::tanh(press) : value);
                if (take.IsLoop() || std::abs(channel[i]) > 0.0005f)
                    length = std::max(length, i + 1);
            }
    for (Mix& take : takes)
        for (std::vector<float>& channel : take.m_channels)
            channel.resize(length);
}

} // namespace engine::synth
