#pragma once

#include "engine/object/component.h"

// Work that takes some seconds, as a bar that fills; its object shows only meanwhile, and nothing else can be pressed. If the
// window goes before the bar is full, nothing comes of it.
class CUIProgress : public engine::Component {
public:
    void Begin(float fSeconds, engine::Callback<void()> onDone);

    void OnFrame() override;
    void OnDisabled() override;

private:
    float m_fSeconds = 0;
    float m_fTimeCount = 0;
    bool m_bLocks = false;
    engine::Callback<void()> m_onDone;
};
