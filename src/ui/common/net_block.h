#pragma once

#include "core/ui/ui_base.h"
#include "core/ui/ui_wait.h"

// Keeps the Escape key from the windows, too.
class CUIBlockWnd : public CUIBase, public IBlockWnd {
public:
    void AddLock() override;
    void SubLock() override;
    bool IsLocked() const { return m_nLock > 0; }
    bool BlocksEscape() const override { return IsLocked(); }

protected:
    CUIBlockWnd() { m_bIgnoreEscape = true; }
    bool OnLoadWidget() override;

private:
    void UpdateMask();

    int32_t m_nLock = 0;
    engine::Ref<engine::Object> m_pMask;
};

// While the game waits for a server.
class CUI_Common_NetBlock : public CUIBlockWnd {
public:
    void AddLock() override;
    void SetText(std::string_view szText);
    void ClearText() { SetText({}); }

protected:
    bool OnLoadWidget() override;
};

// While something takes its time: making, building, repairing.
class CUI_Game_Block : public CUIBlockWnd {};
