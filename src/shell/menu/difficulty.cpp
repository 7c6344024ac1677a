#include "core/ui/ui_mgr.h"
#include "persistence/db_server.h"
#include "shell/menu/enter_world.h"
#include "shell/menu/start_confirm.h"
#include "shell/nodes.h"

// Repeats what was chosen, and begins the game.
class CUI_Main_DiffcultyConfirm : public CUIBase_SecondWnd {
public:
    struct sShowData {
        engine::Ref<engine::Sprite> pImage;
        std::string szTitle;
        std::string szDesc;
        engine::Callback<void()> onConfirmCallback;
    };
    CUI_Main_DiffcultyConfirm() { m_onEscapeCallback = {*this, &CUI_Main_DiffcultyConfirm::Hide}; }

private:
    bool OnLoadWidget() override
    {
        OnClick("Bt_Close", &CUI_Main_DiffcultyConfirm::Hide);
        OnClick("BG_Mask", &CUI_Main_DiffcultyConfirm::Hide);
        OnClick("Bt_Confirm", &CUI_Main_DiffcultyConfirm::OnClickConfirm);
        return true;
    }
    void OnShowPre(const std::any& pData) override
    {
        const auto* pShowData = std::any_cast<sShowData>(&pData);
        if (!pShowData)
            return;
        m_pCurData = *pShowData;
        if (auto* pIcon = Nodes::Find<engine::Image>(GetRootNode(), "Img_Icon"))
            pIcon->SetSprite(m_pCurData->pImage);
        Nodes::SetText(GetRootNode(), "Lb_Title", m_pCurData->szTitle);
        Nodes::SetText(GetRootNode(), "Lb_Desc", m_pCurData->szDesc);
    }
    void OnHideEnd() override { m_pCurData.reset(); }

    void OnClickConfirm()
    {
        if (m_pCurData)
            m_pCurData->onConfirmCallback();
        Hide();
    }

    std::optional<sShowData> m_pCurData;
};

// Begins a new game that is as hard as the player wants.
class CUI_Main_DiffcultySelect : public CUIBase {
public:
    CUI_Main_DiffcultySelect() { m_onEscapeCallback = {*this, &CUI_Main_DiffcultySelect::Hide}; }

private:
    bool OnLoadWidget() override
    {
        OnClick("Bt_Close", &CUI_Main_DiffcultySelect::Hide);
        OnClick("BG_Mask", &CUI_Main_DiffcultySelect::Hide);
        OnClick("Bt_Easy", &CUI_Main_DiffcultySelect::OnClickEasy);
        OnClick("Bt_Survival", &CUI_Main_DiffcultySelect::OnClickSurvival);
        return true;
    }
    void OnClickEasy() { OnClickSelectButton(eGameDiffculty::Easy, GetNode("Bt_Easy")); }
    void OnClickSurvival() { OnClickSelectButton(eGameDiffculty::Survival, GetNode("Bt_Survival")); }

    void OnClickSelectButton(eGameDiffculty eDiffculty, engine::Object* pButton)
    {
        m_eCurSelectDiffculty = eDiffculty;
        const engine::Callback<void()> onConfirm(*this, &CUI_Main_DiffcultySelect::ExStartGame);
        if (CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld)) {
            CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Main_StartConfirm, CUI_Main_StartConfirm::sShowData{onConfirm});
            return;
        }
        const auto* pIcon = Nodes::Find<engine::Image>(pButton, "Img_Icon");
        const auto* pTitle = Nodes::Find<engine::Text>(pButton, "Lb_Title");
        const auto* pDesc = Nodes::Find<engine::Text>(pButton, "Lb_Desc");
        CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Main_DiffcultyConfirm,
                                      CUI_Main_DiffcultyConfirm::sShowData{pIcon ? pIcon->GetSprite() : nullptr,
                                                                           pTitle ? pTitle->GetText() : "",
                                                                           pDesc ? pDesc->GetText() : "", onConfirm});
    }

    void ExStartGame() { EnterWorld::BeginAnew(m_eCurSelectDiffculty, EnterWorld::eSettings::Keep); }

    eGameDiffculty m_eCurSelectDiffculty = eGameDiffculty::Null;
};

static const CWndMaker<CUI_Main_DiffcultySelect> s_select(CUIDefine::UI_Main_DiffcultySelect,
                                                          "UI_Main_DiffcultySelect");
static const CWndMaker<CUI_Main_DiffcultyConfirm> s_confirm(CUIDefine::UI_Main_DiffcultyConfirm,
                                                            "UI_Main_DifficultyConfirm");
