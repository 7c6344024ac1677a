#include "core/ui/head_talk.h"

#include "core/text/language_mgr.h"
#include "engine/app/posted.h"
#include "engine/object/object.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

#include <glm/vector_relational.hpp>

void Register(engine::ClassOf<CUIHeadTalk>& c)
{
    c.Operation("Play", &CUIHeadTalk::Play);
}
static const engine::Registered<CUIHeadTalk> s_registered;

// The bubble grows with what it says.
static void SetContent(engine::Object& bubble, const std::string& szText)
{
    constexpr float MOST_WIDTH = 340; // of a line; longer texts have several
    if (auto* pText = bubble.NeedBelow<engine::Text>()) {
        pText->SetText(szText);
        const float fWidth = std::min(std::ceil(pText->PreferredWidth()), MOST_WIDTH);
        pText->GetObject().GetOrAdd<engine::LayoutElement>().SetPreferredSize({fWidth, -1});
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
    GetObject().SetActive(true);
    SetContent(GetObject(), data.szText);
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

bool CUIHeadTalk::Covers(const CUIHeadTalk& other) const
{
    const engine::Rect* pRect = GetObject().GetRect();
    const engine::Rect* pOther = other.GetObject().GetRect();
    if (&other == this || !pRect || !pOther)
        return false;
    const auto corners = pRect->Corners(), others = pOther->Corners();
    return glm::all(glm::lessThan(corners[0], others[2])) && glm::all(glm::lessThan(others[0], corners[2]));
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
    const std::string szText = CLanguageMgr::Instance().GetString(int32_t(nLanguageID));
    if (!szText.empty())
        SetContent(GetObject(), szText);
}

void CUIPlotHeadTalk::OnFrame()
{
    if (pTarget)
        GetObject().SetPosition(pTarget->Position());
}
