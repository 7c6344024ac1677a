#include "ui/item/pointer_trigger.h"

#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"
#include "ui/common/flow_information.h"
#include "ui/item/item_view.h"

void CUIPointerTrigger::SetConfig(const sConfigBase* pConfig, float fAfter)
{
    m_pConfig = pConfig;
    m_fAfter = fAfter;
}

void CUIPointerTrigger::OnPointerDown(const engine::PointerEvent&)
{
    m_bHasTold = false;
    if (m_fAfter == 0)
        Tell();
    else
        m_waiting = After(m_fAfter, *this, &CUIPointerTrigger::Tell);
}

// On the side where there is more room.
void CUIPointerTrigger::Tell()
{
    const engine::Canvas* pCanvas = engine::Canvas::RootOf(GetObject());
    if (!m_pConfig || !pCanvas)
        return;
    const bool bIsLeft = pCanvas->ToScreen(GetObject().Position()).x < float(engine::Screen::Size().x) / 2;
    m_bHasTold =
        ShowWnd(sFlowInformationData{m_pConfig->szStringName, DescriptionOf(*m_pConfig, "#D9C59C"), &GetObject(),
                                     bIsLeft ? sFlowInformationData::Left : sFlowInformationData::Right});
}

void CUIPointerTrigger::End()
{
    m_waiting.End();
    if (m_bHasTold)
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_FlowInformation);
}

static const engine::Registered<CUIPointerTrigger> s_registered;
