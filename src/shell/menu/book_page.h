#pragma once

#include "shell/menu/setting_page.h"
#include "ui/item/survival_book.h"

// The handbook: its topics on the left, the open one on the right. It always opens at the first.
class CUIOperate_Setting_SurvivalBook : public CSettingPage {
public:
    CUIOperate_Setting_SurvivalBook() : CSettingPage("Panel_SurvivalBook") {}

private:
    bool OnLoadWidget() override;
    void OnShow() override;
    void OnHide() override;

    void RefreshSurvivalPanel();
    void OnClickSurvivalItem(int32_t nConfigID);

    engine::Ref<CUISurvivalGroup> m_pSurvivalGroup;
    engine::Ref<CUISurvivalContent> m_pSurvivalContent;
    int32_t m_nCurSurvivalID = 0; // 0: none yet
};
