#pragma once

#include "engine/object/component.h"

namespace engine {
class Text;
}

// Frames a second, measured over half a second at a time.
class QFPSCounter {
public:
    // Once a frame. Whether there is a new figure.
    bool Update(float fRealDelta)
    {
        ++frameCount;
        rateDuration += fRealDelta;
        if (rateDuration <= calcRate)
            return false;
        fps = float(frameCount) / rateDuration;
        frameCount = 0;
        rateDuration = 0;
        return true;
    }
    float GetFPS() const { return fps; }

private:
    static constexpr float calcRate = 0.5f; // seconds

    int frameCount = 0;
    float rateDuration = 0;
    float fps = 0;
};

// Shows it on a label, for scenes that carry one.
class ShowFPS : public engine::Component {
public:
    void OnFrame() override;
    friend void Register(engine::ClassOf<ShowFPS>&);

private:
    engine::Ref<engine::Text> text;
    bool m_bEnableDebug = false;
    QFPSCounter m_counter;
};
