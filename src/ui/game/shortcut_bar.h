#pragma once

#include "engine/object/component.h"

// What is at hand: up to three things, side by side, each with its own key. The one that is in the hand is marked; a tap on it
// takes the weapon that can't be lost instead.
class CUIShortcutGroup : public engine::Component {
public:
    void OnCreated() override;
    void Refresh();

private:
    void OnClickShortcut(int32_t nIndex);
};
