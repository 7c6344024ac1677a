/*
 * Lets the player pick a difficulty and starts a new game after a confirmation. A click stores the
 * choice in m_eCurSelectDiffculty and opens one of two windows: the start confirmation when a
 * saved game world exists, otherwise the difficulty confirmation with the button's own picture and
 * texts. Both get the same callback to ExStartGame, which begins anew with the stored choice and
 * the settings kept.
 */
#include "core/ui/ui_mgr.h"
#include "persistence/db_server.h"
#include "shell/menu/enter_world.h"
#include "shell/menu/start_confirm.h"
#include "shell/nodes.h"

struct sDiffcultyConfirmData {
    static constexpr auto WND = CUIDefine::UI_Main_DiffcultyConfirm;

    engine::Ref<engine::Sprite> pImage;
    std::string szTitle;
    std::string szDesc;
    // The window knows nothing of difficulties; it shows the values above and runs this callback,
    // so the choice itself stays with the select window.
    engine::Callback<void()> onConfirmCallback;
};

// Repeats what was chosen, and begins the game.
class CUI_Main_DiffcultyConfirm : public CUIWindow<sDiffcultyConfirmData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override
    {
        OnClick("Bt_Confirm", &CUI_Main_DiffcultyConfirm::OnClickConfirm);
        return true;
    }
    bool OnShowPre(const sDiffcultyConfirmData& data) override
    {
        if (auto* pIcon = Nodes::Find<engine::Image>(GetRootNode(), "Img_Icon"))
            pIcon->SetSprite(data.pImage);
        Nodes::SetText(GetRootNode(), "Lb_Title", data.szTitle);
        Nodes::SetText(GetRootNode(), "Lb_Desc", data.szDesc);
        return true;
    }

    void OnClickConfirm()
    {
        if (m_pCurData)
            m_pCurData->onConfirmCallback();
        Hide();
    }
};

// Begins a new game that is as hard as the player wants.
class CUI_Main_DiffcultySelect : public CUIBase {
    bool OnLoadWidget() override
    {
        OnClick("Bt_Easy", &CUI_Main_DiffcultySelect::OnClickEasy);
        OnClick("Bt_Survival", &CUI_Main_DiffcultySelect::OnClickSurvival);
        return true;
    }
    void OnClickEasy() { OnClickSelectButton(eGameDiffculty::Easy, GetNode("Bt_Easy")); }
    void OnClickSurvival() { OnClickSelectButton(eGameDiffculty::Survival, GetNode("Bt_Survival")); }

    void OnClickSelectButton(eGameDiffculty eDiffculty, engine::Object* pButton)
    {
        // When this returns true the click ends here, before a choice is stored or a confirmation
        // shown.
        if (EnterWorld::OfferToCloseSecondGame())
            return;
        // Stored because the callback takes no arguments; ExStartGame reads it when the player
        // confirms.
        m_eCurSelectDiffculty = eDiffculty;
        const engine::Callback<void()> onConfirm(*this, &CUI_Main_DiffcultySelect::ExStartGame);
        if (CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld)) {
            ShowWnd(sStartConfirmData{onConfirm});
            return;
        }
        // A missing node gives no picture or an empty text, and the confirmation still opens.
        const auto* pIcon = Nodes::Find<engine::Image>(pButton, "Img_Icon");
        const auto* pTitle = Nodes::Find<engine::Text>(pButton, "Lb_Title");
        const auto* pDesc = Nodes::Find<engine::Text>(pButton, "Lb_Desc");
        ShowWnd(sDiffcultyConfirmData{pIcon ? pIcon->GetSprite() : nullptr, pTitle ? pTitle->GetText() : "",
                                      pDesc ? pDesc->GetText() : "", onConfirm});
    }

    void ExStartGame() { EnterWorld::BeginAnew(m_eCurSelectDiffculty, EnterWorld::eSettings::Keep); }

    eGameDiffculty m_eCurSelectDiffculty = eGameDiffculty::Null;
};

static const CWndMaker<CUI_Main_DiffcultySelect> s_select(CUIDefine::UI_Main_DiffcultySelect,
                                                          "UI_Main_DiffcultySelect");
static const CWndMaker<CUI_Main_DiffcultyConfirm> s_confirm("UI_Main_DifficultyConfirm");
