#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "engine/tween/tween.h"
#include "engine/ui/text.h"

// How the game begins: the valley passes by, and three lines tell what happened to it. It ends by itself, with the first
// tween of its template's "BG".
class CUI_Game_StartStroyIntro : public CUIBase {
protected:
    bool OnLoadWidget() override;
    bool OnShowPre() override;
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
    for (engine::Tween* pTween : m_pRootNode->GetAllBelow<engine::Tween>())
        pTween->Play();
    return true;
}
