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
        m_index = (m_index + 1) % m_line.size();
    }

private:
    std::vector<float> m_line;
    size_t m_index = 0;
};

// Four echoes of unlike lengths that grow dull, spread by two that pass everything.
class Room {
public:
    Room(float seconds, float spread) : m_seconds(seconds)
    {
        for (float length : {0.0297f, 0.0371f, 0.0411f, 0.0437f})
            m_echoes.emplace_back(length + spread, 0.f);
        for (float length : {0.005f, 0.0017f})
            m_spreaders.emplace_back(length + spread);
    }
    float Next(float in)
    {
        constexpr std::array lengths{0.0297f, 0.0371f, 0.0411f, 0.0437f};
        float out = 0;
        for (size_t i = 0; i < m_echoes.size(); ++i) {
            auto& [delay, dull] = m_echoes[i];
            const float old = delay.Read();
            dull += (old - dull) * 0.6f;
            delay.Write(in + dull * std::pow(0.001f, lengths[i] / m_seconds));
            out += old * 0.25f;
        }
        for (Delay& delay : m_spreaders) {
            const float old = delay.Read();
            delay.Write(out + old * 0.6f);
            out = old - out * 0.6f;
        }
        return out;
    }

private:
    float m_seconds;
    std::vector<std::pair<Delay, float>> m_echoes;
    std::vector<Delay> m_spreaders;
};

} // namespace

const std::array<Field, 23> fields{{
    {"freq", &Voice::freq},     {"volume", &Voice::volume},   {"pan", &Voice::pan},         {"at", &Voice::at},
    {"attack", &Voice::attack}, {"hold", &Voice::hold},       {"release", &Voice::release}, {"low", &Voice::low},
    {"high", &Voice::high},     {"band", &Voice::band},       {"ring", &Voice::ring},       {"fm", &Voice::fm},
    {"ratio", &Voice::ratio},   {"vibrato", &Voice::vibrato}, {"tremolo", &Voice::tremolo}, {"shake", &Voice::shake},
    {"drive", &Voice::drive},   {"unison", &Voice::unison},   {"detune", &Voice::detune},   {"repeat", &Voice::repeat},
    {"every", &Voice::every},   {"fall", &Voice::fall},       {"wander", &Voice::wander},
}};

float Glide::At(float part) const
{
    if (from == to)
        return from;
    return from > 0 && to > 0 ? from * std::pow(to / from, part) : from + (to - from) * part;
}

void Mix::Play(const Voice& voice, float at, float pitch, float hold)
{
    float volume = 1;
    for (int i = 0; i < static_cast<int>(voice.repeat.from); ++i) {
        const float wander = i == 0 ? 0 : voice.wander.from;
        const float late = Chance(m_chance) * wander * voice.every.from * 0.5f;
        const float bend = 1 + Chance(m_chance) * wander * 0.5f;
        const float loudness = volume * (1 - std::abs(Chance(m_chance)) * wander);
        PlayOnce(voice, at + voice.at.from + voice.every.from * static_cast<float>(i) + late, pitch * bend, hold,
                 loudness);
        volume *= voice.fall.from;
    }
}

void Mix::PlayOnce(const Voice& voice, float at, float pitch, float hold, float volume)
{
    const int unison = std::max(1, static_cast<int>(voice.unison.from));
    const float attack = std::max(voice.attack.from, 0.0005f), release = std::max(voice.release.from, 0.001f);
    const float seconds = attack + voice.hold.from + hold + release;
    const auto count = static_cast<size_t>(seconds * sampleRate);
    const auto begin = static_cast<size_t>(std::max(at, 0.f) * sampleRate);

    for (int side = 0; side < unison; ++side) {
        const float place = unison == 1 ? 0 : 2 * static_cast<float>(side) / static_cast<float>(unison - 1) - 1;
        const float tuned = pitch * (1 + place * voice.detune.from);
        Filter low, high, band;
        float phase = static_cast<float>(side) * 0.37f, bender = 0, shaker = 0;
        float step = 0, bendStep = 0, bend = 0, left = 0, right = 0, drive = 0, depth = 0;
        for (size_t i = 0; i < count; ++i) {
            if (i % controlStep == 0) {
                const float part = static_cast<float>(i) / static_cast<float>(count);
                const float shake = std::sin(2 * pi * shaker);
                shaker += voice.shake.At(part) * controlStep / sampleRate;
                step = voice.freq.At(part) * tuned * (1 + voice.vibrato.At(part) * shake) / sampleRate;
                bendStep = step * voice.ratio.At(part);
                bend = voice.fm.At(part) / (2 * pi);
                depth = 1 - voice.tremolo.At(part) * (0.5f + 0.5f * shake);
                drive = voice.drive.At(part);
                low.Tune(voice.low.At(part), voice.ring.At(part));
                high.Tune(voice.high.At(part), voice.ring.At(part));
                band.Tune(voice.band.At(part), voice.ring.At(part));
                const float pan = std::clamp(voice.pan.At(part) + place * 0.6f, -1.f, 1.f);
                const float loudness = voice.volume.At(part) * volume / std::sqrt(static_cast<float>(unison));
                left = loudness * std::min(1.f, 1 - pan);
                right = loudness * std::min(1.f, 1 + pan);
            }
            float bent = phase + bend * std::sin(2 * pi * bender);
            bent -= std::floor(bent);
            float value = Shape(voice.wave, bent, step, m_chance) * depth;
            value = high.Pass(Filter::High, low.Pass(Filter::Low, band.Pass(Filter::Band, value)));
            value *= Envelope(static_cast<float>(i) / sampleRate, attack, voice.hold.from + hold, release);
            if (drive > 0)
                value = std::tanh(value * (1 + drive)) / std::tanh(1 + drive);
            Add(begin + i, value * left, value * right);
            phase = std::fmod(phase + step, 1.f);
            bender = std::fmod(bender + bendStep, 1.f);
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

void Mix::Finish(float decibels, float press)
{
    float peak = 0;
    for (std::vector<float>& channel : m_channels) {
        float drift = 0; // what is too slow to be heard only takes away room
        for (float& value : channel) {
            drift += (value - drift) * 0.004f;
            value -= drift;
            peak = std::max(peak, std::abs(value));
        }
    }
    if (peak == 0)
        return;
    const float level = std::pow(10.f, decibels / 20);
    size_t length = 0;
    for (std::vector<float>& channel : m_channels)
        for (size_t i = 0; i < channel.size(); ++i) {
            const float value = channel[i] / peak;
            channel[i] = level * (press > 0 ? std::tanh(value * press) / std::tanh(press) : value);
            if (std::abs(channel[i]) > 0.0005f)
                length = std::max(length, i + 1);
        }
    if (!IsLoop())
        for (std::vector<float>& channel : m_channels)
            channel.resize(length);
}

} // namespace engine::synth
