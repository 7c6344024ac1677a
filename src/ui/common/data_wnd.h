#pragma once

#include "core/ui/ui_base.h"

// A window that is shown for something. Shown for nothing, it hides again.
template <class Data>
class CUIDataWnd : public CUIBase {
public:
    using sShowData = Data;

protected:
    CUIDataWnd() { m_bIgnoreEscape = true; }

    virtual void OnBegin() = 0;

    void OnShowEnd(const std::any& pData) override
    {
        const auto* pShowData = std::any_cast<Data>(&pData);
        if (!pShowData)
            return Hide();
        m_pCurData = *pShowData;
        OnBegin();
    }
    void OnHideEnd() override { m_pCurData = {}; }

    Data m_pCurData;
};
