#pragma once

#include "core/ui/head_talk_data.h"
#include "core/ui/words.h"

#include <vector>

// The speech bubble over somebody in the world. It says one line after another and hides when it is done, or when whoever
// speaks is gone. A text that has a tween, as none has yet, is typed anew for each line. Who waits for the end hears of it,
// however it comes:
//
//   if (CUIHeadTalk* pHeadTalk = pUnit->GetHeadTalk())
//       pHeadTalk->PlayImediately({szText});
class CUIHeadTalk : public engine::Listed<CUIHeadTalk> {
public:
    using NeedsRect = void;

    using sTalkData = sHeadTalkData;

    // Takes the place of what it was saying: whoever waited for the end of that is told now. Play() begins.
    void PushContent(std::vector<sTalkData> listData, engine::Callback<void()> onEndCallback = {});
    void Play();
    void PlayImediately(const sTalkData& data, engine::Callback<void()> onEndCallback = {})
    {
        PushContent({data}, std::move(onEndCallback));
        Play();
    }

    // What people say by themselves, as long as there is room for it, and no window to look at.
    void Murmur(const sTalkData& data); // not while IsPlayerListening(): a scene cuts it off
    // In a crowd people take turns: whether it could be read now, and nothing else is being read.
    bool IsItsTurn() const;
    // A conversation begins: ends what everybody murmurs, and last words. Whoever waits for the end of those is told when it
    // would have come.
    static void EndMurmurs();
    bool IsMurmuring() const { return m_bMurmurs; }
    double GetSince() const { return m_fSince; } // when its line began

    // Says no more, not even what was still to come. Whoever waits for the end hears of it in the next frame.
    void FallSilent();

    void OnCreated() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    friend void Register(engine::ClassOf<CUIHeadTalk>&);
    static constexpr float DEFAULT_TIME = 4;

    void OnCutOff();
    void OnEnd();

    std::vector<sTalkData> m_listTalkData; // still to be said
    engine::Callback<void()> m_onEndCallback;
    bool m_bMurmurs = false;
    double m_fSince = 0, m_fUntil = 0; // of the line that is shown
};

// One of these texts, by chance; if there are others, neither what was just said there nor what somebody else is saying. There
// must be one.
int32_t PickTalk(std::vector<int32_t> listText, const CUIHeadTalk* pBubble);

// Beside a CUIHeadTalk: hangs it over the speaker or below him, and its tip points at him, as long as there is room.
class CUIBubblePlace : public CUIWords {
public:
    using CUIWords::NeedRoom;
    void OnCreated() override;

private:
    float GetTurn() const override;
    std::vector<sPlace> GetPlaces() const override;
    void StandAt(int32_t nPlace, glm::vec2 v2Aside) override;
    bool CanBeLeftOut() const override;
    bool LooksUp() const;
    glm::vec2 GetHome(bool bIsBelow) const;

    glm::vec2 m_v2Home{0, 0}; // above who speaks
};

// What somebody says in a staged scene, as its template has it, for as long as the bubble is there:
//
//   <o name="Says" at="center"><CUIPlotHeadTalk text="80030" target="/Holt"/>…</o>
class CUIPlotHeadTalk : public engine::Component {
public:
    void OnStart() override;
    void OnFrame() override;

    engine::TextId nLanguageID{};
    engine::Ref<engine::Object> pTarget; // whom it follows
};
