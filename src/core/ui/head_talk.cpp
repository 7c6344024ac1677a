#include "core/ui/head_talk.h"

#include "core/text/language_mgr.h"
#include "core/ui/keeps_clear.h"
#include "engine/app/posted.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/object/object.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

void Register(engine::ClassOf<CUIHeadTalk>& c)
{
    c.Operation("Play", &CUIHeadTalk::Play);
}
static const engine::Registered<CUIHeadTalk> s_registered;

namespace {

// Beside a bubble: who speaks there. He looks at what he speaks of, or to, so while he looks up the bubble hangs below him.
class CUISpeaker : public engine::Component {
public:
    bool LooksUp() const
    {
        constexpr float UPWARDS = 0.5f;
        return m_pTarget && std::sin(glm::radians(m_pTarget->Rotation())) > UPWARDS;
    }

private:
    friend void Register(engine::ClassOf<CUISpeaker>& c) { c.Field("target", &CUISpeaker::m_pTarget); }

    engine::Ref<engine::Object> m_pTarget;
};
const engine::Registered<CUISpeaker> s_speaker;

// Above the speaker, or below his bars. Its tip is always on his side.
void Hang(engine::Object& bubble, bool bBelow, glm::vec2& v2Place)
{
    constexpr float ABOVE = 70, BELOW = -122;
    engine::Rect& rect = *bubble.GetRect();
    v2Place.y = bBelow ? BELOW : ABOVE;
    rect.SetPivot({rect.Pivot().x, bBelow ? 1 : 0});
    rect.SetAnchoredPosition(v2Place);
    if (engine::Object* pTip = bubble.Find("Tip", engine::Need::Optional)) {
        const glm::vec2 v2Corner{0, bBelow ? 1 : 0};
        pTip->GetRect()->SetAnchors(v2Corner, v2Corner);
        pTip->GetRect()->SetAnchoredPosition(
            {pTip->GetRect()->AnchoredPosition().x, bBelow ? pTip->GetRect()->Height() - 6 : -1});
        pTip->SetLocalScale({1, bBelow ? -1 : 1});
    }
}

} // namespace

// The bubble grows with what it says.
static void SetContent(engine::Object& bubble, const std::string& szText)
{
    constexpr float MOST_WIDTH = 340; // of a line; longer texts have several
    if (auto* pText = bubble.NeedBelow<engine::Text>()) {
        pText->SetText(szText);
        pText->GetObject().GetRect()->SetWidth(MOST_WIDTH); // wraps it
        const float fWidth = std::ceil(pText->Laid().Size().x);
        pText->GetObject().GetOrAdd<engine::LayoutElement>().SetPreferredSize({fWidth, -1});
    }
    engine::RebuildLayout(bubble);
}

std::vector<engine::Box> CUIHeadTalk::GetEarlierBubbles() const
{
    std::vector<engine::Box> listBox;
    for (const CUIHeadTalk& other : Running()) {
        if (!other.m_bMurmurs && other.m_nTurn < m_nTurn)
            listBox.push_back(BoxOnScreen(other.GetObject()));
    }
    return listBox;
}

// Who speaks stands so far from the place that the bubble has by itself.
static engine::Box SpeakerAt(glm::vec2 v2Place, glm::vec2 v2Way)
{
    const glm::vec2 v2Half(std::abs(v2Way.y) * 0.8f);
    return {v2Place - v2Way - v2Half, v2Place - v2Way + v2Half};
}

static float SpeakerAlong(const engine::Rect& bubble, glm::vec2 v2Aside)
{
    return bubble.Pivot().x * bubble.Width() - v2Aside.x;
}

// As long as the bubble, moved so far aside, is still above or below him, and no nearer.
static bool PointsAtSpeaker(engine::Object& bubble, glm::vec2 v2Aside)
{
    constexpr float EDGE = 22, SLACK = 10;
    if (!bubble.Find("Tip", engine::Need::Optional))
        return true;
    const engine::Rect& rect = *bubble.GetRect();
    const float fSpeaker = SpeakerAlong(rect, v2Aside);
    return fSpeaker > EDGE && fSpeaker < rect.Width() - EDGE && (rect.Pivot().y > 0 ? -v2Aside.y : v2Aside.y) > -SLACK;
}

void CUIHeadTalk::MoveTo(glm::vec2 v2Aside)
{
    m_v2Aside = v2Aside;
    engine::Rect& rect = *GetObject().GetRect();
    rect.SetAnchoredPosition(m_v2Place + m_v2Aside);
    if (engine::Object* pTip = GetObject().Find("Tip", engine::Need::Optional)) {
        pTip->SetActive(PointsAtSpeaker(GetObject(), m_v2Aside));
        pTip->GetRect()->SetAnchoredPosition({SpeakerAlong(rect, m_v2Aside), pTip->GetRect()->AnchoredPosition().y});
    }
}

// How far from its place it can be read: on the screen, and beside what has to be seen there, who speaks among it.
glm::vec2 CUIHeadTalk::GetWayAside() const
{
    const engine::Rect& rect = *GetObject().GetRect();
    const engine::Box box = BoxOnScreen(GetObject());
    const float fPixels = (box.max.x - box.min.x) / rect.Width(); // of one of its units
    if (!(fPixels > 0) || !engine::Camera::OnTop())
        return m_v2Aside;
    const glm::vec2 v2Now = m_v2Aside * fPixels;
    const engine::Box own{box.min - v2Now, box.max - v2Now};
    std::vector<engine::Box> listClear = GetEarlierBubbles();
    if (m_v2Place.y != 0)
        listClear.push_back(SpeakerAt(glm::mix(own.min, own.max, rect.Pivot()), m_v2Place * fPixels));
    return CUIKeepsClear::WayAside(own, std::move(listClear)) / fPixels;
}

// Where there is no room at his side, the other one is tried.
void CUIHeadTalk::FindRoom()
{
    m_v2Room = GetWayAside();
    for (int i = 0; i < 2 && GetObject().Get<CUISpeaker>() && !PointsAtSpeaker(GetObject(), m_v2Room); ++i) {
        Hang(GetObject(), m_v2Place.y > 0, m_v2Place);
        m_v2Aside = {0, 0};
        m_v2Room = GetWayAside();
        MoveTo(m_v2Room);
    }
}

void CUIHeadTalk::OnCreated()
{
    m_v2Place = GetObject().GetRect()->AnchoredPosition();
    if (m_listTalkData.empty())
        GetObject().SetActive(false);
}

void CUIHeadTalk::PushContent(std::vector<sTalkData> listData, engine::Callback<void()> onEndCallback)
{
    std::exchange(m_onEndCallback, nullptr)();
    m_listTalkData = std::move(listData);
    m_bMurmurs = false;
    m_onEndCallback = std::move(onEndCallback);
}

void CUIHeadTalk::Play()
{
    CancelCalls();
    if (m_listTalkData.empty())
        return OnEnd();
    if (const float fDelayTime = std::exchange(m_listTalkData.front().fDelayTime, 0.0f); fDelayTime > 0) {
        GetObject().SetActive(false);
        return CallLater("Play", fDelayTime);
    }
    const sTalkData data = m_listTalkData.front();
    m_listTalkData.erase(m_listTalkData.begin());
    static int64_t s_nTurn = 0;
    m_nTurn = ++s_nTurn;
    GetObject().SetActive(true);
    SetContent(GetObject(), data.szText);
    if (const auto* pSpeaker = GetObject().Get<CUISpeaker>()) {
        m_v2Aside = {0, 0};
        Hang(GetObject(), pSpeaker->LooksUp(), m_v2Place);
    }
    FindRoom();
    MoveTo(m_v2Room);
    if (m_bMurmurs && !PointsAtSpeaker(GetObject(), m_v2Aside)) // there is no room for it
        return OnEnd();
    for (CUIHeadTalk& other : Running()) {
        if (!Covers(other))
            continue;
        if (m_bMurmurs)
            return OnEnd();
        if (other.m_bMurmurs)
            other.OnEnd();
    }
    CallLater("Play", data.fKeepTime > 0 ? data.fKeepTime : DEFAULT_TIME);
}

void CUIHeadTalk::Murmur(const sTalkData& data)
{
    if (GetObject().IsActive() && !m_bMurmurs)
        return;
    PushContent({data});
    m_bMurmurs = true;
    Play();
}

// Whoever murmurs on his way falls silent where somebody else is to be read, or his words would hang beside others.
void CUIHeadTalk::OnFrame()
{
    constexpr float HURRY = 10, NEARLY = 0.5f;
    if (CUIKeepsClear::IsTimeToLook()) {
        FindRoom();
        if (m_bMurmurs && !PointsAtSpeaker(GetObject(), m_v2Room))
            return OnEnd();
    }
    if (glm::distance(m_v2Room, m_v2Aside) >= NEARLY)
        MoveTo(glm::mix(m_v2Aside, m_v2Room, std::min(HURRY * engine::time::Delta(), 1.0f)));
    if (!m_bMurmurs)
        return;
    for (const CUIHeadTalk& other : Running()) {
        if (Covers(other) && (!other.m_bMurmurs || other.m_nTurn < m_nTurn))
            return OnEnd();
    }
}

void CUIHeadTalk::EndMurmurs()
{
    for (CUIHeadTalk& talk : Running()) {
        if (talk.m_bMurmurs || (talk.m_listTalkData.empty() && !talk.m_onEndCallback))
            talk.OnEnd();
    }
}

void CUIHeadTalk::FallSilent()
{
    CancelCalls();
    GetObject().SetActive(false);
    engine::Post(engine::Callback<void()>(*this, &CUIHeadTalk::OnCutOff));
}

bool CUIHeadTalk::Covers(const CUIHeadTalk& other) const
{
    const auto corners = GetObject().GetRect()->Corners(), others = other.GetObject().GetRect()->Corners();
    return &other != this && Meet({corners[0], corners[2]}, {others[0], others[2]});
}

// It hides itself between two lines. All else ends what it was saying, and holds nobody who waits for that.
void CUIHeadTalk::OnDisabled()
{
    CancelCalls();
    if (GetObject().IsActive())
        engine::Post(engine::Callback<void()>(*this, &CUIHeadTalk::OnCutOff));
}

void CUIHeadTalk::OnCutOff()
{
    if (IsCallPending("Play")) // there is something new to say
        return;
    m_listTalkData.clear();
    OnEnd();
}

void CUIHeadTalk::OnEnd()
{
    GetObject().SetActive(false);
    std::exchange(m_onEndCallback, nullptr)();
}

// --- In staged scenes

static const engine::Registered<CUIPlotHeadTalk> s_plotHeadTalk("text", &CUIPlotHeadTalk::nLanguageID, "target",
                                                                &CUIPlotHeadTalk::pTarget);

void CUIPlotHeadTalk::OnStart()
{
    const std::string szText = TextOf(int32_t(nLanguageID));
    if (!szText.empty())
        SetContent(GetObject(), szText);
}

void CUIPlotHeadTalk::OnFrame()
{
    if (pTarget)
        GetObject().SetPosition(pTarget->Position());
}
