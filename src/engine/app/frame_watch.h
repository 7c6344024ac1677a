#pragma once

namespace engine {

// Stands around a frame. The log then tells of each one that takes the processor too long, and what came up in it.
class FrameWatch {
public:
    // Too long, from now on. Before that nobody watches.
    static void Begin(float milliseconds) { s_limit = milliseconds; }
    static bool IsOn() { return s_limit > 0; }

    FrameWatch();
    ~FrameWatch();
    FrameWatch(const FrameWatch&) = delete;
    FrameWatch& operator=(const FrameWatch&) = delete;

private:
    static inline float s_limit = 0;

    double m_began = 0;
};

} // namespace engine
