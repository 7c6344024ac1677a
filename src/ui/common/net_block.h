#pragma once

#include "core/ui/ui_base.h"

// Keeps the player's fingers from the screen, and the Escape key from the windows, while anyone holds a lock. Whoever takes
// one gives it back on every road.
class CUIBlockWnd : public CUIBase {
public:
    void AddLock();
    // One too many changes nothing.
    void SubLock();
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
    void SetText(std::string_view szText);
    void ClearText() { SetText({}); }

protected:
    bool OnLoadWidget() override;
};

// While something takes its time: making, building, repairing.
class CUI_Game_Block : public CUIBlockWnd {};
