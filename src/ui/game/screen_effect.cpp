#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/app/random.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"

// Blood at the edges of the screen when the one in the player's hands is hit. The middle stays clear.
// The fight goes on behind an open window, so that reddens, too.
class CUI_Game_ScreenEffect : public CUIBase, public IScreenEffect {
public:
    void ShowBloodEffect(eBloodStrength eStrength) override;

protected:
    bool OnLoadWidget() override
    {
        GetNode<engine::CanvasGroup>("Panel_Blood")->SetAlpha(0);
        for (engine::Image* pSplash : GetNode("Panel_SideBlood")->GetAllBelow<engine::Image>())
            pSplash->SetAlpha(0);
        return true;
    }

private:
    static void FadeOut(engine::Object& object, float fSeconds)
    {
        engine::KillTweens(object);
        engine::TweenTo(object, engine::TweenKind::Alpha, 0, fSeconds);
    }
};
static const CWndMaker<CUI_Game_ScreenEffect> s_maker(CUIDefine::UI_Game_ScreenEffect, "UI_Game_ScreenEffect");

void CUI_Game_ScreenEffect::ShowBloodEffect(eBloodStrength eStrength)
{
    constexpr float FOG_SECONDS = 2, SPLASH_SECONDS = 4; // of the heaviest blow
    if (!m_pRootNode)
        return;
    const float fAlpha = eStrength == Slight ? 1 / 3.0f : eStrength == Normal ? 2 / 3.0f : 1;
    auto* pFog = GetNode<engine::CanvasGroup>("Panel_Blood");
    pFog->SetAlpha(fAlpha);
    FadeOut(pFog->GetObject(), fAlpha * FOG_SECONDS);

    // One that can't be seen any more, if there is one.
    std::vector<engine::Image*> listSplash = GetNode("Panel_SideBlood")->GetAllBelow<engine::Image>();
    const auto seen = std::ranges::partition(listSplash, [](const auto* pSplash) { return pSplash->Alpha() == 0; });
    const auto nFree = listSplash.size() - seen.size();
    engine::Image* pSplash = listSplash[size_t(engine::RandomLook(0, int32_t(nFree ? nFree : listSplash.size())))];
    pSplash->SetAlpha(fAlpha);
    FadeOut(pSplash->GetObject(), fAlpha * SPLASH_SECONDS);
}
