#include "core/files/asset_mgr.h"
#include "core/platform/attribution.h"
#include "core/platform/platform_util.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "sceneobj/scene_windows.h"
#include "shell/send_message_helper.h"
#include "shell/video_crl.h"

namespace {

// Asks whether the player wants to watch an advert for a gift. The gift comes as a message, whoever shows the advert.
class CUI_Game_AD : public CUIWindow<sADData, CUIBase_SecondWnd> {
public:
    CUI_Game_AD() { ClickOnEscape({*this, &CUI_Game_AD::OnClickNo}); }

private:
    bool OnLoadWidget() override
    {
        OnClick("Bt_Yes", &CUI_Game_AD::OnClickYes);
        OnClick("Bt_No", &CUI_Game_AD::OnClickNo);
        return true;
    }
    bool OnShowPre(const sADData& data) override
    {
        GetNode<engine::Text>("Lb_Content")->SetText(data.szText);
        GetNode<engine::Image>("Img_Icon")->SetSprite(CAssetMgr::Load<engine::Sprite>(data.szIcon));
        return true;
    }
    void OnClickYes()
    {
        const std::string szFlag = m_pCurData->szAD_Flag;
        if (CPlatformUtil::AD_IsLoaded(szFlag))
            CPlatformUtil::AD_PlayReward(szFlag);
        else
            VideoCrl::Play({*CSendMessageHelper::Instance(), [szFlag] { RewardOwnFilm(szFlag); }});
        CAttribution::Send("af_ad_click", {{"ad_flag", szFlag}});
        Hide();
    }
    void OnClickNo() { Hide(); }

    static void RewardOwnFilm(const std::string& szFlag)
    {
        for (const auto& [szKnown, nNum] : {std::pair("ad_hp", 1000000), {"ad_zb", 500}}) {
            if (szFlag == szKnown)
                CSendMessageHelper::Instance()->OnADReward(fmt::format("{}+{}", szFlag, nNum));
        }
    }
};
const CWndMaker<CUI_Game_AD> s_maker("UI_Game_AD");

} // namespace
