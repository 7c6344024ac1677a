#pragma once

#include "engine/object/component.h"

#include <string_view>

// What somebody says inside a window, in a balloon beside his picture. A text that has a tween is typed anew each time.
class CUIPanelTalk : public engine::Component {
public:
    // After a while, for a while; 0: at once, until it is hidden. A newer order takes the place of the one before.
    void Show(float fHideTime = 0, float fDelay = 0);
    void Hide();
    void SetText(std::string_view szText);

private:
    void ExShow();

    friend void Register(engine::ClassOf<CUIPanelTalk>&);
};
