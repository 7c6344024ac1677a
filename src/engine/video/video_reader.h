#pragma once

#include <glm/vec2.hpp>

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// Takes a film apart: its pictures one after the other, its sound as a whole.
class VideoReader {
public:
    // None when the bytes are no film. They must outlast the reader.
    static std::unique_ptr<VideoReader> Open(std::string_view bytes);
    ~VideoReader();

    glm::ivec2 Size() const;
    float Seconds() const;
    float FrameSeconds() const; // each picture

    // The next picture: four bytes a pixel, row 0 at the bottom. False at the end, also where the film is broken.
    bool ReadFrame(std::vector<uint8_t>& pixels);
    void Rewind();

    struct Samples {
        std::vector<int16_t> values; // both channels side by side
        int rate = 0;                // 0: it is silent
    };
    Samples ReadSound();

private:
    struct Parts;
    explicit VideoReader(std::unique_ptr<Parts> parts);

    std::unique_ptr<Parts> m_parts;
};

} // namespace engine
