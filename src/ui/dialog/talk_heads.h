#pragma once

#include "data/reply_config.h"
#include "engine/object/running.h"

#include <string>

// Those who talk, at the edges of the screen. Who speaks is lit and stands further in. The controls make room for them.
class CUITalkHeads : public engine::Listed<CUITalkHeads> {
public:
    using Slot = sReplyConfig::eSlotType;

    // Nobody is there. Those who come next slide in, or are there at once.
    void Clear(bool bSlideIn = true);
    // Without a picture he keeps the one that he has; who never had one isn't seen.
    void Speak(Slot eSlot, const std::string& szIcon_Head = "");
    static void ShowControls(bool bShow);

    void OnEnabled() override { ShowControls(false); }
    void OnDisabled() override;

private:
    bool m_bSlideIn = true;
};
