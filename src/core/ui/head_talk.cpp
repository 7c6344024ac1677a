#include "core/ui/head_talk.h"

#include "core/text/language_mgr.h"
#include "core/ui/keeps_clear.h"
#include "engine/app/posted.h"
#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/tween/tween.h"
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
static const engine::Registered<CUIBubblePlace> s_place;

// The bubble grows with what it says.
static void SetContent(engine::Object& bubble, const std::string& szText)
{
    constexpr float MOST_WIDTH = 340; // of a line; longer texts have several
    if (auto* pText = bubble.NeedBelow<engine::Text>()) {
        pText->SetText(szText);
        pText->WrapAt(MOST_WIDTH);
        if (auto* pTyping = pText->GetObject().Get<engine::Tween>())
            pTyping->Play();
    }
    engine::RebuildLayout(bubble);
}

void CUIHeadTalk::OnCreated()
{
    if (m_listTalkData.empty())
        GetObject().SetActive(false);
}

void CUIHeadTalk::PushContent(std::vector<sTalkData> listData, engine::Callback<void()> onEndCallback)
{
    while (m_onEndCallback) // who hears that it is over may have more to say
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
    m_fSince = engine::time::Now();
    GetObject().SetActive(true);
    SetContent(GetObject(), data.szText);
    if (auto* pPlace = GetObject().Get<CUIBubblePlace>())
        pPlace->NeedRoom();
    const float fSeconds = data.fKeepTime > 0 ? data.fKeepTime : DEFAULT_TIME;
    m_fUntil = m_fSince + fSeconds;
    CallLater("Play", fSeconds);
}

static bool IsWindowOpen()
{
    return CUIBackdrop::Running().begin() != nullptr;
}

void CUIHeadTalk::Murmur(const sTalkData& data)
{
    if (IsWindowOpen() || m_onEndCallback || (GetObject().IsActive() && !m_bMurmurs))
        return;
    PushContent({data});
    m_bMurmurs = true;
    Play();
}

bool CUIHeadTalk::IsItsTurn() const
{
    const auto isOnScreen = [](const CUIHeadTalk& talk) {
        return Meet(BoxOnScreen(talk.GetObject()), {glm::vec2(0), engine::Screen::Size()});
    };
    for (const CUIHeadTalk& talk : Running()) {
        if (isOnScreen(talk))
            return false;
    }
    return !IsWindowOpen() && isOnScreen(*this);
}

void CUIHeadTalk::EndMurmurs()
{
    for (CUIHeadTalk& talk : Running()) {
        if (talk.m_bMurmurs || (talk.m_listTalkData.empty() && !talk.m_onEndCallback)) {
            talk.OnEnd();
        } else if (talk.m_listTalkData.empty()) {
            talk.GetObject().SetActive(false);
            talk.CallLater("Play", float(talk.m_fUntil - engine::time::Now()));
        }
    }
}

void CUIHeadTalk::FallSilent()
{
    CancelCalls();
    GetObject().SetActive(false);
    engine::Post(engine::Callback<void()>(*this, &CUIHeadTalk::OnCutOff));
}

// It hides itself between two lines. All else ends what it was saying, and holds nobody who waits for that.
void CUIHeadTalk::OnDisabled()
{
    CancelCalls();
    if (GetObject().IsActive())
        engine::Post(engine::Callback<void()>(*this, &CUIHeadTalk::OnCutOff));
}

// Half the place is gone with it by now.
void CUIHeadTalk::OnDestroyed()
{
    if (m_onEndCallback)
        engine::Post(std::exchange(m_onEndCallback, nullptr));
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

static void LeaveOutSaid(std::vector<int32_t>& listText, const CUIHeadTalk& talk)
{
    const auto* pSaid = talk.GetObject().NeedBelow<engine::Text>();
    std::vector<int32_t> listOther = listText;
    std::erase_if(listOther, [&](int32_t nText) { return TextOf(nText) == pSaid->GetText(); });
    if (!listOther.empty())
        listText = std::move(listOther);
}

int32_t PickTalk(std::vector<int32_t> listText, const CUIHeadTalk* pBubble)
{
    if (pBubble)
        LeaveOutSaid(listText, *pBubble);
    for (const CUIHeadTalk& talk : CUIHeadTalk::Running())
        LeaveOutSaid(listText, talk);
    return listText[size_t(engine::RandomLook(0, int32_t(listText.size())))];
}

// --- Where it hangs

namespace {

// Beside a bubble: who speaks there. He looks at what he speaks of, or to, so while he looks up the bubble hangs below him.
struct CUISpeaker : engine::Component {
    engine::Ref<engine::Object> pTarget;
};
const engine::Registered<CUISpeaker> s_speaker("target", &CUISpeaker::pTarget);

enum ePlace : int32_t { Above, Below, Beside };

} // namespace

void CUIBubblePlace::OnCreated()
{
    m_v2Home = GetObject().GetRect()->AnchoredPosition();
}

float CUIBubblePlace::GetTurn() const
{
    const auto& talk = *GetObject().Get<CUIHeadTalk>();
    return (talk.IsMurmuring() ? MURMUR : BUBBLE) + 1 / (2 + float(engine::time::Now() - talk.GetSince()));
}

bool CUIBubblePlace::CanBeLeftOut() const
{
    return GetObject().Get<CUIHeadTalk>()->IsMurmuring();
}

bool CUIBubblePlace::LooksUp() const
{
    constexpr float UPWARDS = 0.5f;
    const auto* pSpeaker = GetObject().Get<CUISpeaker>();
    return pSpeaker && pSpeaker->pTarget && std::sin(glm::radians(pSpeaker->pTarget->Rotation())) > UPWARDS;
}

glm::vec2 CUIBubblePlace::GetHome(bool bIsBelow) const
{
    constexpr float LOWER = 192;
    return m_v2Home - glm::vec2(0, bIsBelow ? LOWER : 0);
}

// Over the speaker's head or at his feet its tip points at him. It stays on that side while he speaks on, whoever comes and goes
// there. What he murmurs isn't read elsewhere.
std::vector<CUIWords::sPlace> CUIBubblePlace::GetPlaces() const
{
    constexpr float EDGE = 22, SLACK = 10, FAR = 375, BEGINNING = 0.1f;
    const engine::Rect& rect = *GetObject().GetRect();
    const float fPixels = PixelsOfUnit(GetObject());
    const auto place = [&](ePlace eWhere, const engine::Box& way) {
        const bool bIsBelow = eWhere == Below;
        const glm::vec2 v2Pivot{rect.Pivot().x, bIsBelow ? 1 : 0};
        const glm::vec2 v2Min = GetHome(bIsBelow) - rect.AnchoredPosition() - v2Pivot * rect.Size();
        return sPlace{.nID = eWhere,
                      .box = BoxOnScreen(GetObject(), {v2Min, v2Min + rect.Size()}),
                      .way = {way.min * fPixels, way.max * fPixels},
                      .nPoints = eWhere == Beside ? 0
                                 : bIsBelow       ? 1
                                                  : -1};
    };
    const float fMost = rect.Pivot().x * rect.Width() - EDGE, fLeast = fMost - rect.Width() + 2 * EDGE;
    std::vector<sPlace> listPlace{place(Above, {{fLeast, -SLACK}, {fMost, FAR}}),
                                  place(Below, {{fLeast, -FAR}, {fMost, SLACK}})};
    const bool bSpeaksOn = engine::time::Now() - GetObject().Get<CUIHeadTalk>()->GetSince() > BEGINNING;
    if (bSpeaksOn ? rect.Pivot().y == 1 : LooksUp())
        std::swap(listPlace[0], listPlace[1]);
    if (!CanBeLeftOut())
        listPlace.push_back(place(Beside, {glm::vec2(-FAR), glm::vec2(FAR)}));
    return listPlace;
}

void CUIBubblePlace::StandAt(int32_t nPlace, glm::vec2 v2Aside)
{
    if (nPlace == NOWHERE)
        return GetObject().Get<CUIHeadTalk>()->FallSilent();
    const bool bIsBelow = nPlace == Below;
    engine::Rect& rect = *GetObject().GetRect();
    const glm::vec2 v2Way = v2Aside / std::max(PixelsOfUnit(GetObject()), 0.01f);
    rect.SetPivot({rect.Pivot().x, bIsBelow ? 1 : 0});
    rect.SetAnchoredPosition(GetHome(bIsBelow) + v2Way);
    if (engine::Object* pTip = GetObject().Find("Tip", engine::Need::Optional)) {
        pTip->SetActive(nPlace != Beside);
        pTip->GetRect()->SetAnchors({0, bIsBelow ? 1 : 0}, {0, bIsBelow ? 1 : 0});
        pTip->GetRect()->SetAnchoredPosition(
            {rect.Pivot().x * rect.Width() - v2Way.x, bIsBelow ? pTip->GetRect()->Height() - 6 : -1});
        pTip->SetLocalScale({1, bIsBelow ? -1 : 1});
    }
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
