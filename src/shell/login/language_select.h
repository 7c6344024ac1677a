#pragma once

#include "core/text/language_mgr.h"
#include "engine/object/class.h"

// Lets the player choose a language. The one that is on can't be pressed.
class CLoginScene_Panel_LanguageSelect : public engine::Component {
public:
    void OnEnabled() override;

private:
    void OnClickCN() { ChangeSoon(eSystemLanguage::ChineseSimplified); }
    void OnClickCN_T() { ChangeSoon(eSystemLanguage::ChineseTraditional); }
    void OnClickEN() { ChangeSoon(eSystemLanguage::English); }
    // First it is seen that something happens.
    void ChangeSoon(eSystemLanguage eLanguage);
    void Change();
    void Refresh();

    engine::Ref<engine::Object> Bt_CN;
    engine::Ref<engine::Object> Bt_CN_T;
    engine::Ref<engine::Object> Bt_EN;
    engine::Ref<engine::Object> Panel_WaitTips;
    eSystemLanguage m_eTargetLanguage = eSystemLanguage::English;

    friend void Register(engine::ClassOf<CLoginScene_Panel_LanguageSelect>&);
};
