#pragma once

#include "data/reply_config.h"
#include "engine/object/component.h"

#include <string>

// Those who talk, at the edges of the screen. Who speaks is lit and stands further in.
class CUITalkHeads : public engine::Component {
public:
    using Slot = sReplyConfig::eSlotType;

    // Nobody is there. Those who come next slide in, or are there at once.
    void Clear(bool bSlideIn = true);
    // Without a picture he keeps the one that he has; who never had one isn't seen.
    void Speak(Slot eSlot, const std::string& szIcon_Head = "");

private:
    bool m_bSlideIn = true;
};
