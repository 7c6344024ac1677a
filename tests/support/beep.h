/*
 * Synthesises a mono square wave with libsndfile in a temporary file and returns the encoded
 * bytes.
 */
#pragma once

#include <sndfile.h>

#include <filesystem>
#include <fstream>
#include <random>
#include <string>
#include <vector>

// The bytes of a sound file that lasts so many seconds.
inline std::string Beep(float seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16, const char* comment = nullptr)
{
    // The random number keeps tests that run at the same time out of each other's file.
    const auto path = std::filesystem::temp_directory_path() / ("beep" + std::to_string(std::random_device()()));
    SF_INFO info{0, 8000, 1, format, 0, 0};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (comment)
        sf_set_string(file, SF_STR_COMMENT, comment);
    std::vector<int16_t> samples(size_t(seconds * 8000));
    // A period has 16 samples, eight up and eight down: 500 Hz at 8000 samples a second.
    for (size_t i = 0; i < samples.size(); ++i)
        samples[i] = i % 16 < 8 ? 5000 : -5000;
    sf_writef_short(file, samples.data(), sf_count_t(samples.size()));
    // Closing completes the header, so it has to come before the file is read back.
    sf_close(file);
    std::ifstream stream(path, std::ios::binary);
    std::string bytes{std::istreambuf_iterator(stream), {}};
    std::filesystem::remove(path);
    return bytes;
}
