#pragma once

#include "core/event/emsg.h"
#include "persistence/net/masked_request.h"
#include "shell/menu/setting_page.h"

// Who is logged in. A guest can link the account to one that is theirs for good.
class CUIOperate_Setting_Account : public CSettingPage {
public:
    CUIOperate_Setting_Account() : CSettingPage("Panel_Account") {}

private:
    bool OnLoadWidget() override;
    void OnShow() override;
    void OnBindWithChangeToken(const eMSG::sAccount_BindWithChangeToken& bind);

    void UpdateView();
    void OnClickCopy();
    void OnClickBindAccount();
    void OnClickFacebook();
    void OnClickApple();
    void BindWithChangeToken(const std::string& szToken, bool bOverride);
    void OnBindFail(const std::string& szToken, std::optional<uint32_t> nErrorCode, const std::string& szMsg);

    void OnClickLogout();
    void OnClickConfirmLogout();

    CMaskedRequest m_request;
};
