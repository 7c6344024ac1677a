#include "core/ui/head_talk.h"

#include "engine/object/object.h"
#include "engine/object/register.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

void Register(engine::ClassOf<CUIHeadTalk>& c)
{
    c.Operation("Play", &CUIHeadTalk::Play);
}
static const engine::Registered<CUIHeadTalk> s_registered;

void CUIHeadTalk::OnCreated()
{
    if (m_listTalkData.empty())
        GetObject().SetActive(false);
}

void CUIHeadTalk::PushContent(std::vector<sTalkData> listData, engine::Callback<void()> onEndCallback)
{
    std::exchange(m_onEndCallback, nullptr)();
    m_listTalkData = std::move(listData);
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
    if (auto* pText = GetObject().NeedBelow<engine::Text>()) {
        pText->SetText(data.szText);
        const float fWidth = std::min(std::ceil(pText->PreferredWidth()), MOST_WIDTH);
        pText->GetObject().GetOrAdd<engine::LayoutElement>().SetPreferredSize({fWidth, -1});
    }
    engine::RebuildLayout(GetObject());
    CallLater("Play", data.fKeepTime > 0 ? data.fKeepTime : DEFAULT_TIME);
}

void CUIHeadTalk::OnEnd()
{
    GetObject().SetActive(false);
    std::exchange(m_onEndCallback, nullptr)();
}
