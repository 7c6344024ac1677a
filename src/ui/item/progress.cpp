#include "ui/item/progress.h"

#include "core/ui/ui_mgr.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "ui/common/net_block.h"

static CUI_Game_Block* BlockWnd()
{
    return CUIMgr::GetInstance().GetWnd<CUI_Game_Block>(CUIDefine::UI_Game_Block);
}

void CUIProgress::Begin(float fSeconds, engine::Callback<void()> onDone)
{
    m_fSeconds = fSeconds;
    m_fTimeCount = 0;
    m_onDone = std::move(onDone);
    GetObject().SetActive(true);
    if (auto* pBlock = std::exchange(m_bLocks, true) ? nullptr : BlockWnd())
        pBlock->AddLock();
}

void CUIProgress::OnFrame()
{
    m_fTimeCount += engine::time::Delta();
    GetObject().Find("Img_Fill")->Get<engine::Image>()->SetFill(std::min(m_fTimeCount / m_fSeconds, 1.0f));
    if (m_fTimeCount < m_fSeconds)
        return;
    const auto onDone = std::exchange(m_onDone, {});
    GetObject().SetActive(false);
    onDone();
}

void CUIProgress::OnDisabled()
{
    m_onDone = {};
    GetObject().SetActive(false);
    if (auto* pBlock = std::exchange(m_bLocks, false) ? BlockWnd() : nullptr)
        pBlock->SubLock();
}

static const engine::Registered<CUIProgress> s_registered;
