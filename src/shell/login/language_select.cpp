#include "shell/login/language_select.h"

#include "engine/object/register.h"
#include "shell/nodes.h"

namespace {

void SetInteractable(const engine::Ref<engine::Object>& pNode, bool bInteractable)
{
    if (auto* pButton = pNode ? pNode->Get<engine::Button>() : nullptr)
        pButton->SetInteractable(bInteractable);
}

} // namespace

void CLoginScene_Panel_LanguageSelect::OnEnabled()
{
    Nodes::Show(Bt_CN, !CLanguageMgr::isOnlyEnglish);
    Nodes::Show(Bt_CN_T, !CLanguageMgr::isOnlyEnglish);
    Nodes::Show(Bt_EN, true);
    Nodes::Show(Panel_WaitTips, false);
    Refresh();
}

void CLoginScene_Panel_LanguageSelect::Refresh()
{
    const eSystemLanguage eCurrent = CLanguageMgr::Instance().GetCurrentLanguage();
    SetInteractable(Bt_CN, eCurrent != eSystemLanguage::Chinese && eCurrent != eSystemLanguage::ChineseSimplified);
    SetInteractable(Bt_CN_T, eCurrent != eSystemLanguage::ChineseTraditional);
    SetInteractable(Bt_EN, eCurrent != eSystemLanguage::English);
}

void CLoginScene_Panel_LanguageSelect::ChangeSoon(eSystemLanguage eLanguage)
{
    Nodes::Show(Panel_WaitTips, true);
    m_eTargetLanguage = eLanguage;
    CancelCalls("Change");
    CallLater("Change", 0.2f);
}

void CLoginScene_Panel_LanguageSelect::Change()
{
    CLanguageMgr::Instance().ChangeLanguage(m_eTargetLanguage);
    Refresh();
    Nodes::Show(Panel_WaitTips, false);
}

void Register(engine::ClassOf<CLoginScene_Panel_LanguageSelect>& c)
{
    using Panel = CLoginScene_Panel_LanguageSelect;
    c.Field("Bt_CN", &Panel::Bt_CN);
    c.Field("Bt_CN_T", &Panel::Bt_CN_T);
    c.Field("Bt_EN", &Panel::Bt_EN);
    c.Field("Panel_WaitTips", &Panel::Panel_WaitTips);
    c.Operation("OnClickCN", &Panel::OnClickCN);
    c.Operation("OnClickCN_T", &Panel::OnClickCN_T);
    c.Operation("OnClickEN", &Panel::OnClickEN);
    c.Operation("Change", &Panel::Change);
}
static const engine::Registered<CLoginScene_Panel_LanguageSelect> s_registered;
