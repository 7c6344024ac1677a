#include "ui/game/kept_press.h"

#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "engine/app/time.h"

void CKeptPress::Do(std::function<bool()> act)
{
    m_act = std::move(act);
    m_fPressed = engine::time::Now();
    if (!m_act())
        m_frame = EachFrame(*this, &CKeptPress::Try);
    else
        m_frame.End();
}

void CKeptPress::Try()
{
    constexpr float KEPT = 1.5f; // seconds: longer than any blow
    const bool bIsLate = engine::time::Now() - m_fPressed > KEPT || CUIMgr::GetInstance().GetCover();
    if (bIsLate || m_act())
        m_frame.End();
}
