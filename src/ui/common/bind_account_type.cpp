#include "core/platform/platform_util.h"
#include "core/ui/ui_mgr.h"

// A guest chooses the account to link the game to.
class CUI_Common_BindAccountType : public CUIBase_SecondWnd {
    bool OnLoadWidget() override
    {
        OnClick("Bt_Pavrin", &CUI_Common_BindAccountType::OnClickPavrin);
        OnClick("Bt_Facebook", &CUI_Common_BindAccountType::OnClickFacebook);
        return true;
    }

    void OnClickPavrin() { Bind(0); }
    void OnClickFacebook() { Bind(1); }
    void Bind(int32_t nAccount)
    {
        Hide();
        CPlatformUtil::RequestBindAccount_Pavrin(nAccount);
    }
};
static const CWndMaker<CUI_Common_BindAccountType> s_maker(CUIDefine::UI_Common_BindAccountType,
                                                           "UI_Common_BindAccountType");
