#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

#include <string>
#include <vector>

// The speech bubble over somebody in the world. It says one line after another and hides when it is done, or when whoever
// speaks is gone:
//
//   if (CUIHeadTalk* pHeadTalk = pUnit->GetHeadTalk())
//       pHeadTalk->PlayImediately({szText});
class CUIHeadTalk : public engine::Listed<CUIHeadTalk> {
public:
    using NeedsRect = void;

    struct sTalkData {
        std::string szText;
        float fDelayTime = 0; // seconds before it shows
        float fKeepTime = 0;  // and for which it stays; 0: the usual time
    };

    // Takes the place of what it was saying: whoever waited for the end of that is told now. Play() begins.
    void PushContent(std::vector<sTalkData> listData, engine::Callback<void()> onEndCallback = {});
    void Play();
    void PlayImediately(const sTalkData& data, engine::Callback<void()> onEndCallback = {})
    {
        PushContent({data}, std::move(onEndCallback));
        Play();
    }

    // What people say by themselves. In a crowd they take turns: nothing is said over somebody else's words, and whoever
    // has something to tell cuts short what he would cover.
    void Murmur(const sTalkData& data); // not while IsPlayerListening(): a scene cuts it off
    // A conversation begins: ends what everybody murmurs, and last words for which nobody waits.
    static void EndMurmurs();
    bool IsMurmuring() const { return m_bMurmurs; }

    // Says no more, not even what was still to come. Whoever waits for the end hears of it in the next frame.
    void FallSilent();

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    friend void Register(engine::ClassOf<CUIHeadTalk>&);
    static constexpr float DEFAULT_TIME = 4;

    bool Covers(const CUIHeadTalk& other) const;
    std::vector<engine::Box> GetEarlierBubbles() const;
    glm::vec2 GetWayAside() const;
    void FindRoom();
    void MoveTo(glm::vec2 v2Aside);
    void OnCutOff();
    void OnEnd();

    std::vector<sTalkData> m_listTalkData; // still to be said
    engine::Callback<void()> m_onEndCallback;
    bool m_bMurmurs = false;
    int64_t m_nTurn = 0;       // who spoke later steps aside
    glm::vec2 m_v2Place{0, 0}; // over who speaks
    glm::vec2 m_v2Aside{0, 0}; // from there
    glm::vec2 m_v2Room{0, 0};  // the way aside that it is on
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
