#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/ui/image.h"

// Fades the screen to black, holds it, and fades back.
class CUI_Common_ScreenFader : public CUIWindow<sScreenFaderData> {
    void OnShowEnd() override
    {
        if (m_pCurData->fTime_FadeIn == 0)
            return FadeOut();
        GetNode<engine::Image>("BG")->SetAlpha(0);
        engine::TweenTo(*GetNode("BG"), engine::TweenKind::Alpha, 1, m_pCurData->fTime_FadeIn).Then(*this, [this] {
            FadeOut();
        });
    }
    void OnHideEnd(const sScreenFaderData&) override { engine::KillTweens(*GetNode("BG")); }

    void FadeOut()
    {
        GetNode<engine::Image>("BG")->SetAlpha(1);
        engine::TweenTo(*GetNode("BG"), engine::TweenKind::Alpha, 0, m_pCurData->fTime_FadeOut)
            .After(m_pCurData->fTime_Keep)
            .Then(*this, [this] { Hide(); });
    }
};
static const CWndMaker<CUI_Common_ScreenFader> s_maker("UI_Common_ScreenFader");
