#pragma once

#include "core/ui/ui_base.h"
#include "core/ui/ui_operate.h"
#include "shell/nodes.h"

// A page of the settings window: it lives on one panel of the window's template, which shows while the page does.
class CSettingPage : public CUIOperate {
public:
    void Attach(CUIBase& pOwner) override { m_pOwner = &pOwner; }

protected:
    explicit CSettingPage(const char* szPanel) : m_szPanel(szPanel) {}

    engine::Object* GetPanel() const { return m_pOwner ? m_pOwner->GetNode(m_szPanel) : nullptr; }
    bool IsShown() const
    {
        const engine::Object* pPanel = GetPanel();
        return pPanel && pPanel->IsActive();
    }

    bool OnLoadWidget() override { return true; }
    void OnShow() override { SetShown(true); }
    void OnHide() override { SetShown(false); }
    void OnFreeWidget() override { m_pOwner = nullptr; }

private:
    void SetShown(bool bShown)
    {
        if (engine::Object* pPanel = GetPanel())
            pPanel->SetActive(bShown);
    }

    const char* m_szPanel;
    engine::Ref<CUIBase> m_pOwner;
};
