#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "data/fields/materiel.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text.h"
#include "entity/operate_point.h"
#include "entity/part_needs.h"
#include "entity/played.h"
#include "ui/common/links.h"
#include "ui/common/setting_data.h"
#include "ui/game/controls_joystick.h"
#include "ui/game/shortcut_bar.h"
#include "ui/item/item_view.h"

namespace {

// What the player's thumbs need: both sticks, what is at hand, and what is in reach.
class CUI_Game_Input : public CUIBase {
protected:
    bool OnLoadWidget() override;
    void OnFreeWidget() override { m_listening.End(); }
    bool OnShowPre() override
    {
        RefreshEquipment();
        return true;
    }

private:
    void RefreshEquipment();
    void RefreshAmmo(const CMateriel& inHand, const CMateriel* pAmmo);

    void OnEnterScene(const eMSG::sCharacter_Enter_Scene& enter);
    void OnExitScene()
    {
        m_pCurWorldUIPoint = nullptr;
        GetNode("Bt_Operation")->SetActive(false);
    }

    void OnFrameCallback();
    void CheckOpertionPoint();
    void OnClickOperation()
    {
        if (m_pCurWorldUIPoint)
            m_pCurWorldUIPoint->OnClick();
    }

    void OnClickFollowOur() { ShowWnd(sSettingData{sSettingData::AboutUs}, CUIDefine::UI_Game_Setting); }
    void ShowTips_Smallmap();
    void HideTips_Smallmap() { GetNode("Tips_Smallmap")->SetActive(false); }

    engine::Ref<COperatePointView> m_pCurWorldUIPoint; // what the operate button means
    int m_nFrampGapCount = 0;
    CTokens m_listening;
};

bool CUI_Game_Input::OnLoadWidget()
{
    static constexpr std::pair<const char*, CUIDefine::eUIWnd> OPENS[] = {
        {"Bt_Bag", CUIDefine::UI_Game_Character},   {"Bt_Warehouse", CUIDefine::UI_Game_Character},
        {"Bt_Task", CUIDefine::UI_Game_TaskDetail}, {"Bt_SmallMap", CUIDefine::UI_Game_SmallMap},
        {"Bt_Option", CUIDefine::UI_Game_Setting},  {"Bt_Ammo", CUIDefine::UI_Game_Input_ChangeAmmo},
    };
    for (const auto& [szButton, eWnd] : OPENS)
        OnButtonClick(GetNode<engine::Button>(szButton),
                      {*this, [eWnd = eWnd] { CUIMgr::GetInstance().ShowWnd(eWnd); }});
    OnClick("Bt_Operation", &CUI_Game_Input::OnClickOperation);
    OnClick("Bt_FollowOur", &CUI_Game_Input::OnClickFollowOur);
    GetNode("Bt_FollowOur")->SetActive(COutsideLinks::HasAny());
    for (const char* szStick : {"Panel_JoystickMove", "Panel_JoystickAttack"})
        GetNode<CUIJoystick>(szStick)->Init();

    m_listening += On<eMSG::Game_Character_EquipmentChange>(*this, &CUI_Game_Input::RefreshEquipment);
    m_listening += On<eMSG::Game_Character_Enter_Scene>(*this, &CUI_Game_Input::OnEnterScene);
    m_listening += On<eMSG::Game_Character_Exit_Scene>(*this, &CUI_Game_Input::OnExitScene);
    m_listening += On<eMSG::Game_Input_ShowSmallmapTips>(*this, &CUI_Game_Input::ShowTips_Smallmap);
    m_listening += On<eMSG::Game_Smallmap_OpenWnd>(*this, &CUI_Game_Input::HideTips_Smallmap);
    m_listening += EachFrame(*this, &CUI_Game_Input::OnFrameCallback);
    return true;
}

// --- What is in the hand

void CUI_Game_Input::RefreshEquipment()
{
    const auto* pEquipment = Played::CharacterPart<IEquipmentPart>();
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    if (!pInHand)
        return;
    GetNode<CUIShortcutGroup>("Panel_Shortcut")->Refresh();
    for (const char* szPlace : {"JoystickBtn", "Panel_InHand"})
        SetIcon(*GetNode(szPlace), "Img_Icon", pInHand->GetConfig().szIconShortcut);
    RefreshAmmo(*pInHand, pEquipment->GetAmmoInHand());
}

void CUI_Game_Input::RefreshAmmo(const CMateriel& inHand, const CMateriel* pAmmo)
{
    const bool bTakesAmmo = !inHand.GetConfig().listEquipAmmo.empty();
    engine::Object& button = *GetNode("Bt_Ammo");
    button.SetActive(bTakesAmmo);
    GetNode("Panel_NoAmmo")->SetActive(bTakesAmmo && !pAmmo);
    button.Find("Img_Slot")->SetActive(!pAmmo);
    button.Find("Img_Icon")->SetActive(pAmmo);
    button.Find("Lb_Num")->SetActive(pAmmo);
    if (!pAmmo)
        return;
    SetIcon(button, "Img_Icon", pAmmo->GetConfig().szIcon);
    button.Find("Lb_Num")->Get<engine::Text>()->SetText(
        std::to_string(pAmmo->GetPropNum(CPropValue::AfterCul, MaterielField_Num)));
}

// --- Where the player is

void CUI_Game_Input::OnEnterScene(const eMSG::sCharacter_Enter_Scene& enter)
{
    const sSceneConfig* pScene = Table<CSceneConfigLoader>().GetConfig(enter.nSceneID);
    if (!pScene)
        return;
    GetNode("Panel_Bag")->SetActive(!pScene->bIsHome);
    GetNode("Panel_Warehouse")->SetActive(pScene->bIsHome);
    engine::Object& title = *GetNode("Panel_Scene");
    title.SetActive(!pScene->bIsHome);
    GetNode<engine::Text>("Lb_SceneName")->SetText(pScene->szStringName);
    title.Get<engine::CanvasGroup>()->SetAlpha(0);
    for (engine::Tween* pTween : title.GetAllBelow<engine::Tween>())
        pTween->Play();
}

void CUI_Game_Input::ShowTips_Smallmap()
{
    engine::Object& tips = *GetNode("Tips_Smallmap");
    tips.SetActive(true);
    tips.SetLocalScale({0.5f, 0.5f});
    engine::TweenTo(tips, engine::TweenKind::Scale, 1, 0.5f);
}

// --- What is in reach

void CUI_Game_Input::OnFrameCallback()
{
    constexpr int nCheckOperateFrameGap = 10;
    CPointViewMgr::Instance().GetObject().SetActive(IsVisable()); // in a scene there is nothing to use
    if (++m_nFrampGapCount % nCheckOperateFrameGap == 0)
        CheckOpertionPoint();
}

// The nearest of those that can be used now. Of two at the same distance it is the one that was there first.
void CUI_Game_Input::CheckOpertionPoint()
{
    const CCharacter* pCharacter = Played::Character();
    const auto listPoint = CPointViewMgr::Instance().GetList();
    COperatePointView* pNearest = nullptr;
    if (pCharacter) {
        const glm::vec2 v2Pos = pCharacter->GetPlayerPos();
        for (COperatePointView* pPoint : listPoint) {
            const float fDist = pPoint->GetDistToPlayer(v2Pos);
            pPoint->UpdateShowState(fDist);
            if (pPoint->IsInActiveDistance(v2Pos) && pPoint->IsCanShow() &&
                (!pNearest || fDist < pNearest->GetDistToPlayer(v2Pos)))
                pNearest = pPoint;
        }
    }
    auto& button = *GetNode<engine::Button>("Bt_Operation");
    button.GetObject().SetActive(pNearest);
    if (pNearest)
        button.GetObject().Get<engine::Image>()->SetSprite(pNearest->GetUISprite());
    if (m_pCurWorldUIPoint == pNearest)
        return;
    m_pCurWorldUIPoint = pNearest;
    for (COperatePointView* pPoint : listPoint)
        pPoint == pNearest ? pPoint->ChangeToActiveState() : pPoint->ChangeToDisActiveState();
    button.GetObject().SetLocalScale({1, 1});
    button.GetObject().Get<engine::Tween>()->Play();
}

const CWndMaker<CUI_Game_Input> s_maker(CUIDefine::UI_Game_Input, "UI_Game_Input");

} // namespace
