#pragma once

#include "data/reply_config.h"
#include "engine/object/callback.h"

#include <memory>
#include <optional>

struct IDialogStage;

// What a row of a conversation does. It plays, by itself or with the player's taps, and when it has finished the next row
// follows. Some wait for a tap when they have played.
class CDialogAction_Base : public engine::Tracked {
public:
    // Hears of the end, once, with the row that the player has chosen, if there was a choice.
    using Finished = engine::Callback<void(std::optional<int32_t> nReceiptID)>;

    // None, with a line in the log, for a row that isn't there. nDepth: so many rows are around it.
    static std::shared_ptr<CDialogAction_Base> Create(int32_t nActionID, IDialogStage& stage, Finished onFinish,
                                                      int nDepth = 0);

    void Play();
    void Finish(std::optional<int32_t> nReceiptID = {});
    // The player taps: what plays is hurried on, what has played is left behind.
    void Tap() { m_bIsPlaying ? OnSpeedUp() : Finish(); }
    bool IsPlaying() const { return m_bIsPlaying; }

    virtual bool CanFinishWhenPlayEnd() const { return true; }
    // Whether the story builds on it: it happens also when nobody hears the conversation out.
    virtual bool IsLasting() const { return false; }
    // Its conversation is over.
    void Drop() { m_bIsFinished = true; }

protected:
    virtual void OnPlay() = 0;
    virtual void OnSpeedUp() {}
    virtual void OnFinish() {}
    void PlayEnd();
    // Its parameter can't be read, or what it needs isn't there: the conversation goes on.
    void Fail();

    const sReplyConfig& Config() const { return *m_pConfig; }
    IDialogStage& Stage() const { return *m_pStage; }

    int m_nDepth = 0;

private:
    const sReplyConfig* m_pConfig = nullptr;
    IDialogStage* m_pStage = nullptr;
    Finished m_onFinish;
    bool m_bIsPlaying = false;
    bool m_bIsFinished = false;
};
