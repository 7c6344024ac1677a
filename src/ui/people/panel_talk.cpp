#include "ui/people/panel_talk.h"

#include "engine/object/register.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

void CUIPanelTalk::Show(float fHideTime, float fDelay)
{
    CancelCalls();
    if (fDelay > 0)
        CallLater("ExShow", fDelay);
    else
        ExShow();
    if (fHideTime > 0)
        CallLater("Hide", fDelay + fHideTime);
}

void CUIPanelTalk::Hide()
{
    CancelCalls();
    GetObject().SetActive(false);
}

void CUIPanelTalk::ExShow()
{
    GetObject().SetActive(true);
    if (auto* pTyping = GetObject().GetBelow<engine::Tween>())
        pTyping->Play();
}

void CUIPanelTalk::SetText(std::string_view szText)
{
    GetObject().NeedBelow<engine::Text>()->SetText(szText);
    engine::RebuildLayout(GetObject());
}

void Register(engine::ClassOf<CUIPanelTalk>& c)
{
    c.Operation("ExShow", &CUIPanelTalk::ExShow);
    c.Operation("Hide", &CUIPanelTalk::Hide);
}
static const engine::Registered<CUIPanelTalk> s_registered;
