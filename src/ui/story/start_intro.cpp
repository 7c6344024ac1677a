#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/app/time.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text.h"
#include "script/plot.h"

// How the game begins: the valley passes by, and three lines tell what happened to it. It ends by itself, with the first
// tween of its template's "BG". Who skips it goes on in the scene that shows it, at the same moment of that, and sees it fade.
class CUI_Game_StartStroyIntro : public CUIBase {
protected:
    bool OnLoadWidget() override;
    bool OnShowPre() override;
    void OnHideEnd() override { CUIMgr::GetInstance().HideWnd(sSkipData::WND); }
    void OnFreeWidget() override { CUIMgr::GetInstance().HideWnd(sSkipData::WND); }

private:
    void Skip()
    {
        constexpr float FADE_SECONDS = 1;
        const float fLength = GetNode("BG")->Get<engine::Tween>()->seconds;
        GetNode("Music")->SetActive(false); // the scene brings back whatever music is on
        engine::TweenTo(*m_pRootNode, engine::TweenKind::Alpha, 0, FADE_SECONDS).Then(*this, &CUIBase::Hide);
        CPlotCommandMgr::PlayOn(fLength - float(engine::time::Now() - m_fBegan));
    }

    double m_fBegan = 0;
};
static const CWndMaker<CUI_Game_StartStroyIntro> s_maker(CUIDefine::UI_Game_StartStroyIntro, "UI_Game_StartStroyIntro");

bool CUI_Game_StartStroyIntro::OnLoadWidget()
{
    GetNode("BG")->Get<engine::Tween>()->done.Add(*this, &CUI_Game_StartStroyIntro::Hide);
    return true;
}

bool CUI_Game_StartStroyIntro::OnShowPre()
{
    struct sLine {
        const char* szNode;
        int32_t nTextID;
    };
    for (const sLine& line : {sLine{"Lb_Text_1", 80001}, sLine{"Lb_Text_2", 80002}, sLine{"Lb_Text_3", 80003}}) {
        auto* pText = GetNode<engine::Text>(line.szNode);
        pText->SetText("");
        pText->GetObject().Get<engine::Tween>()->text = TextOf(line.nTextID);
    }
    GetNode("Music")->SetActive(true);
    engine::KillTweens(*m_pRootNode);
    m_pRootNode->Get<engine::CanvasGroup>()->SetAlpha(1);
    for (engine::Tween* pTween : m_pRootNode->GetAllBelow<engine::Tween>())
        pTween->Play();
    m_fBegan = engine::time::Now();
    ShowWnd(sSkipData{{*this, &CUI_Game_StartStroyIntro::Skip}});
    return true;
}
