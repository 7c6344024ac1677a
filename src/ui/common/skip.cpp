#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"

// Stands above a film: the Escape key ends it, and a tap brings up the button that does. As long as the last picture of a film
// stays, the key is for the film: who presses it twice doesn't want to leave the game.
class CUI_Common_Skip : public CUIWindow<sSkipData> {
public:
    CUI_Common_Skip() { m_onEscapeCallback = {*this, &CUI_Common_Skip::Skip}; }

protected:
    bool OnLoadWidget() override
    {
        OnClick("Bt_Skip", &CUI_Common_Skip::Skip);
        GetNode<engine::Button>("Taps")->clicked.Add(*this, &CUI_Common_Skip::ShowButton);
        return true;
    }
    bool OnShowPre(const sSkipData&) override
    {
        HideButton();
        return true;
    }
    // The next one begins on the last picture of another.
    void OnShowAgain(const sSkipData& data) override
    {
        Hide();
        Show(data);
    }

private:
    void ShowButton()
    {
        constexpr float STAYS = 4;
        GetNode("Bt_Skip")->SetActive(true);
        m_hiding.End();
        m_hiding = After(STAYS, *this, &CUI_Common_Skip::HideButton);
    }
    void HideButton() { GetNode("Bt_Skip")->SetActive(false); }
    void Skip()
    {
        m_pRootNode->SetActive(false);
        std::exchange(m_pCurData->onSkip, {})();
    }

    engine::Token m_hiding;
};
static const CWndMaker<CUI_Common_Skip> s_maker("UI_Common_Skip");
