#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace engine {

// Reads the samples of a sound file in memory: wav, ogg or mp3, whatever its name says.
//
// A file may hold several takes of its sound, equally long, with a gap after each. Its comment says how many: "4 takes".
class SoundReader {
public:
    static constexpr float TAKE_GAP = 0.1f; // seconds

    using Bytes = std::shared_ptr<const std::string>;

    // None when the bytes are no sound of one or two channels; the log says why.
    static std::unique_ptr<SoundReader> Open(std::string_view name, Bytes bytes);
    ~SoundReader();

    int Channels() const { return m_channels; }
    int Rate() const { return m_rate; } // samples a second
    int Takes() const { return m_takes; }
    // How long each take is. It is what the file claims; reading may end sooner.
    float Seconds() const { return float(m_length) / float(m_rate); }

    // Reading begins with the first take.
    void GoToTake(int take);
    // 16-bit samples, those of the channels side by side. Fewer than there is place for when the take is over.
    size_t Read(std::span<int16_t> samples);

private:
    struct File;

    explicit SoundReader(std::unique_ptr<File> file);

    std::unique_ptr<File> m_file;
    int m_channels;
    int m_rate;
    int m_takes = 1;
    int64_t m_length; // of a take; this and the next count moments, not samples
    int64_t m_left;
};

} // namespace engine
