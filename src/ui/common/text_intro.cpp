#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/object/rect.h"
#include "engine/tween/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

// A few words on an empty screen: they fade in, drift up into their place, and fade out again. In its template the tweens
// "0" fade in and "1" fade out.
class CUI_Common_TextIntro : public CUIWindow<sTextIntroData> {
protected:
    bool OnLoadWidget() override;
    void OnFreeWidget() override { m_keep.End(); }
    void OnShowEnd() override;
    void OnHideEnd(const sTextIntroData&) override;

private:
    static constexpr float FLY = 20;
    static constexpr float FLY_SECONDS = 1.5f;

    void FadeOut() { Fade("1", m_pCurData->fFadeOutTime); }
    void SetAlpha(float fAlpha);
    void Fade(std::string_view szID, float fSeconds);
    void FlyText();

    float m_fTextY = 0; // its place in the template
    engine::Token m_keep;
};
static const CWndMaker<CUI_Common_TextIntro> s_maker("UI_Common_TextIntro");

bool CUI_Common_TextIntro::OnLoadWidget()
{
    engine::Object* pBack = GetNode("BG");
    for (engine::Tween* pTween : engine::FindTweens(*pBack, "0"))
        pTween->done.Add(*this, &CUI_Common_TextIntro::FlyText);
    for (engine::Tween* pTween : engine::FindTweens(*pBack, "1"))
        pTween->done.Add(*this, &CUI_Common_TextIntro::Hide);
    m_fTextY = GetNode("Lb_Text")->GetRect()->AnchoredPosition().y;
    return true;
}

void CUI_Common_TextIntro::OnShowEnd()
{
    auto* pText = GetNode<engine::Text>("Lb_Text");
    pText->SetText(m_pCurData->szText);
    engine::Rect& rect = *pText->GetObject().GetRect();
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, m_fTextY - FLY});
    SetAlpha(m_pCurData->bFadeIn ? 0 : 1);
    if (m_pCurData->bFadeIn)
        Fade("0", m_pCurData->fFadeInTime);
    else
        FlyText();
    m_keep = After(m_pCurData->fKeepTime - m_pCurData->fFadeInTime, *this, &CUI_Common_TextIntro::FadeOut);
}

void CUI_Common_TextIntro::SetAlpha(float fAlpha)
{
    GetNode<engine::Image>("BG")->SetAlpha(fAlpha);
    GetNode<engine::Text>("Lb_Text")->SetAlpha(fAlpha);
}

void CUI_Common_TextIntro::Fade(std::string_view szID, float fSeconds)
{
    for (engine::Tween* pTween : engine::FindTweens(*m_pRootNode, szID)) {
        pTween->seconds = fSeconds;
        pTween->Play();
    }
}

void CUI_Common_TextIntro::FlyText()
{
    engine::TweenTo(*GetNode("Lb_Text"), engine::TweenKind::AnchoredY, m_fTextY, FLY_SECONDS);
}

void CUI_Common_TextIntro::OnHideEnd(const sTextIntroData&)
{
    m_keep.End();
    engine::KillTweens(*GetNode("BG"));
    engine::KillTweens(*GetNode("Lb_Text"));
}
