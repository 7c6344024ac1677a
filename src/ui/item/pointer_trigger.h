#pragma once

#include "data/config_base.h"
#include "engine/object/component.h"

// Tells more about a thing for as long as a finger rests on its picture: its name, and what it says.
class CUIPointerTrigger : public engine::Component {
public:
    static constexpr float LONG_PRESS = 0.2f;

    // None when there is nothing to tell. Where a tap does something, only a longer press is to tell.
    void SetConfig(const sConfigBase* pConfig, float fAfter = 0);
    // The press has told something, so it was no click.
    bool HasTold() const { return m_bHasTold; }

    void OnPointerDown(const engine::PointerEvent&) override;
    void OnPointerUp(const engine::PointerEvent&) override { End(); }
    void OnDisabled() override { End(); }

private:
    void Tell();
    void End();

    const sConfigBase* m_pConfig = nullptr;
    float m_fAfter = 0; // seconds
    bool m_bHasTold = false;
    engine::Token m_waiting;
};
