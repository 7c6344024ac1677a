#pragma once

#include "engine/video/video_reader.h"

#include <string>

namespace engine {

// Makes a film, for the packer and for tests. Pictures come as VideoReader gives them, and so does the sound.
class VideoWriter {
public:
    // Even sizes only.
    VideoWriter(glm::ivec2 size, int framesPerSecond, const VideoReader::Samples& sound);
    ~VideoWriter();

    void AddFrame(const std::vector<uint8_t>& pixels);
    // The bytes of the file. Nothing can be added after it.
    std::string Finish();

private:
    struct Parts;
    std::unique_ptr<Parts> m_parts;
};

} // namespace engine
