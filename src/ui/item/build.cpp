#include "core/audio/audio_util.h"
#include "data/furniture_config.h"
#include "data/table.h"
#include "sceneobj/scene_windows.h"
#include "script/condition_group.h"
#include "ui/item/condition_list.h"
#include "ui/item/item_view.h"
#include "ui/item/progress.h"

namespace {

constexpr float SECONDS = 3;

// A piece of furniture where it is to stand: what it takes, and the button that builds it.
class CUI_Game_Build : public CUIWindow<sBuildData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override
    {
        OnClick("Bt_Build", &CUI_Game_Build::OnClickBuild);
        return true;
    }
    bool OnShowPre(const sBuildData& data) override
    {
        const sFurnitureConfig* pConfig = Table<CFurnitureConfigLoader>().GetConfig(data.nFurnitureID);
        if (!pConfig)
            return false;
        GetNode<CUIConditionGroup>("Panel_Build")->Refresh(*pConfig, pConfig->nBuildCondition);
        SetIcon(*GetNode("Panel_Build"), "Img_Icon", pConfig->szPreView);
        ShowPayOr(*this, "Bt_Build", "Panel_MakeTips", pConfig->nBuildCondition);
        return true;
    }

    int32_t GetPrice() const
    {
        return Table<CFurnitureConfigLoader>().GetConfig(m_pCurData->nFurnitureID)->nBuildCondition;
    }
    void OnClickBuild()
    {
        if (!CanPay(GetPrice()))
            return;
        GetNode<CUIProgress>("Slider_Create")->Begin(SECONDS, {*this, &CUI_Game_Build::Build});
        CAudioUtil::Instance().PlayUISound("sound_ui_build_build.mp3");
    }
    // Paid only now: work that is broken off costs nothing.
    void Build()
    {
        if (!CanPay(GetPrice()))
            return;
        CConditionGroup::Execute(GetPrice());
        const auto onBuilt = m_pCurData->onBuildSuccCallback;
        Hide();
        onBuilt();
        CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
    }
};
const CWndMaker<CUI_Game_Build> s_maker("UI_Game_Build_new");

} // namespace
