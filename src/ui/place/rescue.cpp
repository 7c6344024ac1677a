#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/text/ui_text_prop.h"
#include "core/ui/ui_mgr.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/ui/text.h"
#include "sceneobj/scene_windows.h"
#include "ui/item/item_view.h"
#include "ui/item/progress.h"

namespace {

// The friend at home is ill, and the player has the cure, or sees which one it is.
class CUI_Game_SaveBodeng : public CUIWindow<sSaveBodengData, CUIBase_SecondWnd> {
    static constexpr int32_t TEXT_HAVE_AND_NEED = 5002, TEXT_MISSING = 40001;
    static constexpr float SECONDS = 4;

    bool OnLoadWidget() override
    {
        OnClick("Bt_Solve", &CUI_Game_SaveBodeng::OnClickSolve);
        return true;
    }
    bool OnShowPre(const sSaveBodengData& data) override
    {
        const sMaterielConfig* pCure = Table<CMaterielConfigLoader>().GetConfig(data.nSolveMaterielID);
        if (!pCure)
            return false;
        const int32_t nHave = CountCure();
        GetNode<engine::Text>("Lb_CurState")->SetText(data.szStateText);
        SetIcon(*GetRootNode(), "Img_SolveIcon", pCure->szIcon);
        auto* pText = GetNode<engine::Text>("Lb_SolveItem");
        pText->SetText(TextOf(TEXT_HAVE_AND_NEED, fmt::format("({}/1)", nHave), pCure->szStringName));
        pText->SetColor(nHave > 0 ? CUIDefine::sTextProp::defaultColor : CUIDefine::sTextProp::redColor);
        return true;
    }
    int32_t CountCure() const
    {
        return GetDirectorPack()->GetMaterielNum(ePackType::Auto, m_pCurData->nSolveMaterielID);
    }
    void OnClickSolve()
    {
        if (CountCure() == 0)
            return TellMissing();
        GetNode<CUIProgress>("Slider_Progress")->Begin(SECONDS, {*this, &CUI_Game_SaveBodeng::ExSolve});
        CAudioUtil::Instance().PlayUISound("sound_ui_zhushe.mp3");
    }
    void ExSolve()
    {
        const sSaveBodengData data = *m_pCurData;
        if (GetDirectorPack()->RemoveMateriel(ePackType::Auto, data.nSolveMaterielID, 1) == 0)
            return TellMissing();
        Hide();
        CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
        data.onSolveCallback();
        Fire<eMSG::Game_SaveBodeng>();
    }
    void TellMissing() const
    {
        const sMaterielConfig* pCure = Table<CMaterielConfigLoader>().GetConfig(m_pCurData->nSolveMaterielID);
        ShowErrorTips(TextOf(TEXT_MISSING, pCure->szStringName));
    }
};
const CWndMaker<CUI_Game_SaveBodeng> s_maker("UI_Game_SaveBodeng");

} // namespace
