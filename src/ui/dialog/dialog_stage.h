#pragma once

#include "data/reply_config.h"
#include "engine/object/object.h"

// The window of a conversation, as its rows see it.
struct IDialogStage {
    // A new object below all that was said. While the background is hidden it stands beside the speaker instead.
    virtual engine::Object* AddEntry(std::string_view szTemplate, sReplyConfig::eSlotType eSlot) = 0;
    // What stood beside the speaker joins the rest of what was said.
    virtual void KeepEntry(engine::Object& entry) = 0;
    // Its size has changed.
    virtual void Arrange() = 0;
    // It waits for an answer; a tap anywhere doesn't lead on.
    virtual void SetAsks(bool bAsks) = 0;
    // Lets go whom the talk holds, but not before the player has closed it: its last words may be read for long.
    virtual void LetGoAtEnd() = 0;
    virtual void ShowDialogBG(bool bShow) = 0;
    virtual void SetCurSpeaker(sReplyConfig::eSlotType eSlot, const std::string& szIcon_Head) = 0;

protected:
    ~IDialogStage() = default;
};
