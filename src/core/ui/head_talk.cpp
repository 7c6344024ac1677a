#include "core/ui/head_talk.h"

#include "core/text/language_mgr.h"
#include "engine/app/posted.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

void Register(engine::ClassOf<CUIHeadTalk>& c)
{
    c.Operation("Play", &CUIHeadTalk::Play);
}
static const engine::Registered<CUIHeadTalk> s_registered;
static const engine::Registered<CUIKeepsClear> s_keepsClear;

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

// In pixels of the screen.
static engine::Box OnScreen(const engine::Object& object)
{
    const engine::Canvas* pCanvas = engine::Canvas::RootOf(object);
    const engine::Rect* pRect = object.GetRect();
    if (!pCanvas || !pRect)
        return {};
    const auto corners = pRect->Corners();
    return {pCanvas->ToScreen(corners[0]), pCanvas->ToScreen(corners[2])};
}

static bool IsSeen(const engine::Object& object)
{
    for (const engine::Object* pAt = &object; pAt; pAt = pAt->Parent()) {
        const auto* pGroup = pAt->Get<engine::CanvasGroup>();
        if (pGroup && pGroup->Alpha() < 0.5f)
            return false;
    }
    return true;
}

// The shortest way on which a box comes off another one, along x or y, without leaving the screen.
static glm::vec2 WayOff(const engine::Box& box, const engine::Box& other, const engine::Box& screen)
{
    glm::vec2 v2Best{0, 0};
    float fBest = std::numeric_limits<float>::max();
    for (const glm::vec2 v2Way : {glm::vec2(other.min.x - box.max.x, 0), glm::vec2(other.max.x - box.min.x, 0),
                                  glm::vec2(0, other.min.y - box.max.y), glm::vec2(0, other.max.y - box.min.y)}) {
        const bool bStays = glm::all(glm::greaterThanEqual(box.min + v2Way, screen.min)) &&
                            glm::all(glm::lessThanEqual(box.max + v2Way, screen.max));
        if (const float fLength = std::abs(v2Way.x + v2Way.y); bStays && fLength < fBest) {
            fBest = fLength;
            v2Best = v2Way;
        }
    }
    return v2Best;
}

static bool Meet(const engine::Box& a, const engine::Box& b)
{
    return glm::all(glm::lessThan(a.min, b.max)) && glm::all(glm::lessThan(b.min, a.max));
}

// Where it can be read: on the screen, and beside what has to be seen there.
void CUIHeadTalk::StepAside(bool bAtOnce)
{
    constexpr float MARGIN = 12, HURRY = 10, NEARLY = 0.5f;
    constexpr int TRIES = 4;
    engine::Rect* pRect = GetObject().GetRect();
    const engine::Camera* pCamera = engine::Camera::OnTop();
    if (!pRect || !pCamera || pRect->Width() <= 0)
        return;
    engine::Box box = OnScreen(GetObject());
    const float fPixels = (box.max.x - box.min.x) / pRect->Width(); // of one of its units
    box = {box.min - m_v2Aside * fPixels, box.max - m_v2Aside * fPixels};
    const engine::Box screen{glm::vec2(MARGIN), engine::Screen::Size() - MARGIN};
    glm::vec2 v2Aside{0, 0};
    if (Meet(box, screen)) {
        v2Aside = glm::max(screen.min - box.min, glm::vec2(0)) + glm::min(screen.max - box.max, glm::vec2(0));
        std::vector<engine::Box> listClear;
        for (const CUIKeepsClear& other : CUIKeepsClear::Running()) {
            if (IsSeen(other.GetObject()))
                listClear.push_back(OnScreen(other.GetObject()));
        }
        for (int i = 0; i < TRIES; ++i) { // off one may be onto the next
            for (const engine::Box& clear : listClear) {
                const engine::Box moved{box.min + v2Aside, box.max + v2Aside};
                if (Meet(moved, clear))
                    v2Aside += WayOff(moved, clear, screen);
            }
        }
    }
    v2Aside /= std::max(fPixels, 0.001f);
    const glm::vec2 v2Rest = v2Aside - m_v2Aside;
    if (glm::length(v2Rest) < NEARLY)
        return;
    m_v2Aside += bAtOnce ? v2Rest : v2Rest * std::min(HURRY * engine::time::STEP, 1.0f);
    pRect->SetAnchoredPosition(m_v2Place + m_v2Aside);
}

void CUIHeadTalk::OnCreated()
{
    if (const engine::Rect* pRect = GetObject().GetRect())
        m_v2Place = pRect->AnchoredPosition();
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
    StepAside(true);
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

void CUIHeadTalk::FallSilent()
{
    CancelCalls();
    GetObject().SetActive(false);
    engine::Post(engine::Callback<void()>(*this, &CUIHeadTalk::OnCutOff));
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
