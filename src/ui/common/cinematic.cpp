#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/object/rect.h"

// Black bars above and below the game while a plot plays.
class CUI_Common_Cinematic : public CUIBase, public ICinematicBars {
public:
    CUI_Common_Cinematic() { m_bIgnoreEscape = true; }

    void FadeIn(bool bImmediately) override
    {
        for (const sBar& bar : m_listBar) {
            engine::KillTweens(*bar.pNode);
            bar.pNode->SetActive(true);
            bar.pNode->GetRect()->SetHeight(GetHeight());
            bar.pNode->GetRect()->SetAnchoredPosition({0, bImmediately ? 0 : bar.fOutside});
            if (!bImmediately)
                engine::TweenTo(*bar.pNode, engine::TweenKind::AnchoredY, 0, m_fAnimTime);
        }
    }

    void FadeOut(bool bImmediately) override
    {
        for (const sBar& bar : m_listBar) {
            engine::KillTweens(*bar.pNode);
            if (bImmediately)
                bar.pNode->SetActive(false);
            else
                engine::TweenTo(*bar.pNode, engine::TweenKind::AnchoredY, bar.fOutside, m_fAnimTime)
                    .Then(*bar.pNode, [pNode = bar.pNode] { pNode->SetActive(false); });
        }
    }

    bool AreSeen() const override { return !m_listBar.empty() && m_listBar.front().pNode->IsActive(); }

protected:
    bool OnLoadWidget() override
    {
        m_listBar = {{GetNode("Img_Up"), 50}, {GetNode("Img_Down"), -50}};
        FadeOut(true);
        return true;
    }
    void OnFreeWidget() override { m_listBar.clear(); }

private:
    static constexpr float m_fAnimTime = 1;

    // A phone's picture is wide already: there they would hide who acts.
    float GetHeight() const
    {
        constexpr float WIDE = 2.06f, LEAST = 12, MOST = 50;
        const glm::vec2 v2Screen = GetRootNode()->GetRect()->Size();
        return std::clamp((v2Screen.y - v2Screen.x / WIDE) / 2, LEAST, MOST);
    }

    struct sBar {
        engine::Ref<engine::Object> pNode;
        float fOutside = 0; // the way out of the screen
    };
    std::vector<sBar> m_listBar;
};
static const CWndMaker<CUI_Common_Cinematic> s_maker(CUIDefine::UI_Common_Cinematic, "UI_Common_Cinematic");
