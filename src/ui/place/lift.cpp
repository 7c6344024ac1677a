#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "sceneobj/scene_windows.h"

namespace {

// Where to? Nobody fights while one makes up one's mind; whoever goes somewhere leaves them behind.
class CUI_Game_Lift : public CUIWindow<sLiftWndData, CUIBase_SecondWnd> {
    bool OnShowPre(const sLiftWndData& data) override
    {
        constexpr int32_t TEXT_MAP = 2032;
        std::vector<std::pair<int32_t, std::string>> listGoal;
        for (const int32_t nSceneID : data.listScene) {
            if (const sSceneConfig* pScene = Table<CSceneConfigLoader>().GetConfig(nSceneID))
                listGoal.emplace_back(nSceneID, pScene->szStringName);
        }
        if (data.bShowMap)
            listGoal.emplace_back(0, TextOf(TEXT_MAP));
        const auto listRow = FillRows(*GetNode("Panel_Content")->Find("Content"), "ui_lift_item", listGoal.size());
        for (size_t i = 0; i < listRow.size(); ++i) {
            listRow[i]->GetBelow<engine::Text>()->SetText(listGoal[i].second);
            auto* pButton = listRow[i]->GetBelow<engine::Button>();
            pButton->clicked.Clear();
            OnButtonClick(pButton, {*this, [this, nSceneID = listGoal[i].first] { Choose(nSceneID); }});
        }
        Fire<eMSG::Game_Fight_Pause>();
        Fire<eMSG::Game_Joystick_Move_Reset>();
        Fire<eMSG::Game_Joystick_Attack_Reset>();
        return true;
    }
    // Also for whoever has chosen: at home one packs first, and may stay after all. The way itself holds them anew.
    void OnHideEnd(const sLiftWndData&) override { Fire<eMSG::Game_Fight_Resume>(); }
    void Choose(int32_t nSceneID)
    {
        const auto onClick = m_pCurData->onClickCallback;
        Hide();
        onClick(nSceneID);
    }
};
const CWndMaker<CUI_Game_Lift> s_maker("UI_Game_Lift");

} // namespace
