#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/game_config.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/drop_config.h"
#include "data/monster_information_config.h"
#include "data/table.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "entity/travel.h"
#include "parts/clock_part.h"
#include "parts/fog_part.h"
#include "sceneobj/scene_windows.h"
#include "ui/item/container.h"
#include "ui/item/item_view.h"
#include "ui/map/map_windows.h"
#include "ui/map/small_map_camera.h"
#include "ui/map/small_map_points.h"

namespace {

// A place from above, with all that lies in it and what one knows of it; and who lives there. Whoever came here from the map of
// the valley can go there.
class CUI_Game_SmallMap : public CUIWindow<sSmallMapData, CUIBase_FullScreenWndNextFrame> {
    enum ePanelType { Map, Information };

    bool OnLoadWidget() override;
    bool Show() override;
    bool OnShowPre(const sSmallMapData& data) override;
    void OnHideEnd(const sSmallMapData& data) override;

    const sSceneConfig& GetConfig() const { return *Table<CSceneConfigLoader>().GetConfig(m_nSelectSceneID); }
    static bool IsCurrent(int32_t nSceneID);

    void Select(int32_t nSceneID);
    void OpenPanel(ePanelType ePanel);
    void RefreshSceneList();
    void OnClockGap(int32_t) { RefreshRefreshTime(); }
    void RefreshRefreshTime();
    void RefreshMap();
    void RefreshPoints();
    void UpdateScale();
    void RefreshInformation();
    void OnClickGo();

    int32_t m_nSelectSceneID = 0;
    ePanelType m_eCurPanel = Map;
    engine::Token m_clock;
};
const CWndMaker<CUI_Game_SmallMap> s_maker("UI_Game_SmallMap");

bool CUI_Game_SmallMap::OnLoadWidget()
{
    OnClick("Bt_Go", &CUI_Game_SmallMap::OnClickGo);
    OnButtonClick(GetNode<engine::Button>("Toggle_Map"), {*this, [this] { OpenPanel(Map); }});
    OnButtonClick(GetNode<engine::Button>("Toggle_Info"), {*this, [this] { OpenPanel(Information); }});
    auto* pCamera = GetNode<CUISmallmapCamera>("SV_Map");
    pCamera->scaled.Add(*this, [this] { UpdateScale(); });
    pCamera->scrolled.Add(*this, [this] { UpdateScale(); });
    for (const sSmallmapLayer& layer : SMALLMAP_LAYERS) {
        if (!layer.szToggle.empty())
            GetNode<engine::Toggle>(layer.szToggle)->changed.Add(*this, [this, &layer](bool bIsOn) {
                CAudioUtil::Instance().PlayClickSound();
                GetNode(layer.szPanel)->SetActive(bIsOn);
            });
    }
    return true;
}

bool CUI_Game_SmallMap::Show()
{
    const CScene* pScene = CGameWorld::ActiveScene();
    return pScene && CUIWindow::Show(sSmallMapData{pScene->GetConfigID()});
}

bool CUI_Game_SmallMap::OnShowPre(const sSmallMapData& data)
{
    if (!CGameWorld::Active() || !CGameWorld::Active()->GetScene(data.nDefaultSceneID))
        return false;
    m_nSelectSceneID = data.nDefaultSceneID;
    OpenPanel(Map);
    Fire<eMSG::Game_Smallmap_OpenWnd>();
    m_clock = Played::DirectorPart<CClockPart>()->EachHalfHour(*this, &CUI_Game_SmallMap::OnClockGap);
    return true;
}

void CUI_Game_SmallMap::OnHideEnd(const sSmallMapData& data)
{
    m_clock.End();
    data.onHideCallback();
}

bool CUI_Game_SmallMap::IsCurrent(int32_t nSceneID)
{
    const CScene* pScene = CGameWorld::Active()->GetCurScene();
    return pScene && pScene->GetConfigID() == nSceneID;
}

void CUI_Game_SmallMap::Select(int32_t nSceneID)
{
    m_nSelectSceneID = nSceneID;
    OpenPanel(m_eCurPanel);
}

void CUI_Game_SmallMap::OpenPanel(ePanelType ePanel)
{
    m_eCurPanel = ePanel;
    GetNode("Panel_Map")->SetActive(ePanel == Map);
    GetNode("Panel_Toggle")->SetActive(ePanel == Map);
    GetNode("Panel_Information")->SetActive(ePanel == Information);
    GetNode("Panel_Information")->GetRect()->Fill(0, m_pCurData->bShowGoOut ? 110 : 0.0f, -214, 0);
    SelectTab(*GetNode("Toggle_Map"), ePanel == Map);
    SelectTab(*GetNode("Toggle_Info"), ePanel == Information);

    const bool bCanEnter = GetConfig().bCanEnterBySmallmap;
    GetNode("Bt_Go")->SetActive(m_pCurData->bShowGoOut && bCanEnter && !IsCurrent(m_nSelectSceneID));
    GetNode("Panel_GoTips")->SetActive(m_pCurData->bShowGoOut && !bCanEnter);
    GetNode<engine::Text>("Lb_Title")->SetText(GetConfig().szStringName);
    RefreshSceneList();
    RefreshRefreshTime();
    ePanel == Map ? RefreshMap() : RefreshInformation();
}

// --- Beside the map

// The place and all that lies in it: a mine and its lower gallery.
void CUI_Game_SmallMap::RefreshSceneList()
{
    const CSceneConfigLoader& table = Table<CSceneConfigLoader>();
    const sSceneConfig* pRoot = table.GetRootScene(m_pCurData->nDefaultSceneID);
    std::vector<const sSceneConfig*> listScene = table.GetAllChildScene(pRoot->nID);
    listScene.insert(listScene.begin(), pRoot);
    std::erase_if(listScene, [](const auto* pScene) { return !CGameWorld::Active()->GetScene(pScene->nID); });
    const auto listRow =
        FillRows(*GetNode("Panel_SceneList")->Find("Content"), "ui_smallmap_sceneitem", listScene.size());
    for (size_t i = 0; i < listRow.size(); ++i) {
        constexpr std::string_view UNKNOWN = "???";
        const int32_t nID = listScene[i]->nID;
        const bool bKnown = CGameWorld::Active()->GetScene(nID)->CanShowInMap();
        const bool bCurrent = IsCurrent(nID);
        const std::string szTask = GetTaskMark(nID);
        engine::Object& row = *listRow[i];
        engine::Object& button = *row.Find("Bt_Click");
        const auto* pAround = listScene[i]->pTree.Parent();
        button.GetRect()->Fill(!pAround ? 0 : pAround->Parent() ? 36.0f : 24.0f);
        row.Find("Lb_Text")->Get<engine::Text>()->SetText(bKnown ? listScene[i]->szStringName : UNKNOWN);
        row.Find("Img_Icon")->SetActive(bCurrent);
        if (bCurrent)
            SetIcon(row, "Img_Icon", Played::Character()->GetConfig().szIcon_Head);
        row.Find("Img_Root")->SetActive(!listScene[i]->pTree.Nodes().empty());
        row.Find("Img_Task")->SetActive(!szTask.empty());
        if (!szTask.empty())
            SetIcon(row, "Img_Task", szTask);
        SelectTab(button, nID == m_nSelectSceneID);
        auto* pButton = button.Get<engine::Button>();
        pButton->SetEnabled(bKnown && nID != m_nSelectSceneID);
        pButton->clicked.Clear();
        OnButtonClick(pButton, {*this, [this, nID] { Select(nID); }});
    }
}

// Game time, by half an hour.
void CUI_Game_SmallMap::RefreshRefreshTime()
{
    const int32_t nGap = GetConfig().nRefreshSceneGap;
    GetNode("Panel_RefreshTime")->SetActive(nGap != 0);
    if (nGap == 0)
        return;
    const int32_t nLeft = nGap - Played::DirectorPart<CClockPart>()->GetTimeWithGap().GetMin() % nGap;
    GetNode<engine::Text>("Lb_Time")->SetText(fmt::format("{:02}:{:02}", nLeft / 60, nLeft % 60));
}

// --- The map

void CUI_Game_SmallMap::RefreshMap()
{
    const sSceneConfig& config = GetConfig();
    GetNode("Img_BG")->SetActive(!config.szSmallMapImage.empty());
    if (!config.szSmallMapImage.empty())
        SetIcon(*m_pRootNode, "Img_BG", config.szSmallMapImage);
    GetNode<engine::RawImage>("Img_Fog")->SetTexture(
        CGameWorld::Active()->GetScene(config.nID)->GetPart<CFogPart>()->GetMaskFogTexture());
    GetNode<CUISmallmapCamera>("SV_Map")->Begin(glm::vec2(config.fSceneWidth, config.fSceneHeight) *
                                                float(DGameConfig::nSmallmapMaskUnit));
    RefreshPoints();
    if (IsCurrent(config.nID))
        GetNode<CUISmallmapCamera>("SV_Map")->ScrollTo(*GetNode("Panel_Point_Player")->Child(0));
}

void CUI_Game_SmallMap::RefreshPoints()
{
    const CScene& scene = *CGameWorld::Active()->GetScene(m_nSelectSceneID);
    for (const sSmallmapLayer& layer : SMALLMAP_LAYERS) {
        const auto listPoint = scene.GetConfig().pSceneData ? layer.collect(scene) : std::vector<sSmallmapPoint>();
        const auto listMark = FillRows(*GetNode(layer.szPanel), "ui_smallmap_point", listPoint.size());
        for (size_t i = 0; i < listMark.size(); ++i)
            listMark[i]->Get<CUISmallmapPoint>()->Refresh(listPoint[i], layer.nTurn);
    }
    UpdateScale();
}

void CUI_Game_SmallMap::UpdateScale()
{
    const auto* pCamera = GetNode<CUISmallmapCamera>("SV_Map");
    const engine::Box map{{0, 0}, pCamera->Content()->GetRect()->Size()};
    const engine::Box view = pCamera->GetView();
    for (CUISmallmapPoint* pPoint : pCamera->Content()->GetAllBelow<CUISmallmapPoint>())
        pPoint->SetMapScale(pCamera->GetScale(), map, view);
}

// --- Who lives there

std::vector<sUIContainerNode> NodesOf(const std::vector<int32_t>& listMaterielID)
{
    std::vector<sUIContainerNode> listNode;
    for (const int32_t nID : listMaterielID) {
        if (const auto* pConfig = Table<CMaterielConfigLoader>().GetConfig(nID))
            listNode.emplace_back(uint64_t(nID), pConfig);
    }
    return listNode;
}

std::vector<int32_t> GetDrops(const sMonsterInformationConfig& monster)
{
    std::vector<int32_t> listID;
    for (const int32_t nDropID : monster.listRandomDropID) {
        const std::vector<int32_t> listPossible = Table<CDropRandomConfigLoader>().GetPossible(nDropID);
        listID.insert(listID.end(), listPossible.begin(), listPossible.end());
    }
    return listID;
}

void CUI_Game_SmallMap::RefreshInformation()
{
    GetNode<engine::Text>("Lb_SceneDesc")->SetText(GetConfig().szStringDesc);
    std::vector<const sMonsterInformationConfig*> listMonster;
    for (const int32_t nID : GetConfig().listMonsterInfo) {
        if (const auto* pMonster = Table<CMonsterInformationConfigLoader>().GetConfig(nID))
            listMonster.push_back(pMonster);
    }
    const auto listRow =
        FillRows(*GetNode("SV_Information")->Find("Content"), "ui_smallmap_infoitem", listMonster.size());
    for (size_t i = 0; i < listRow.size(); ++i) {
        engine::Object& row = *listRow[i];
        const sMonsterInformationConfig& monster = *listMonster[i];
        const auto setText = [&](std::string_view szNode, const std::string& szText) {
            row.Find(szNode)->Get<engine::Text>()->SetText(szText);
        };
        SetIcon(row, "Img_Icon", monster.szIcon);
        setText("Lb_Name", monster.szStringName);
        setText("Lb_Attack", std::to_string(monster.nAttackValue));
        setText("Lb_HP", std::to_string(monster.nHP));
        row.Find("Pack_Drop")->Get<CUIContainer>()->Refresh(NodesOf(GetDrops(monster)));
        row.Find("Pack_Suggest")->Get<CUIContainer>()->Refresh(NodesOf(monster.listSuggestMaterielID));
    }
    GetNode<engine::ScrollView>("SV_Information")->ScrollToTop();
}

// --- Going there

// From home one takes something along; who thinks better of it is back here.
void CUI_Game_SmallMap::OnClickGo()
{
    if (!CGameWorld::Active()->GetCurScene()->IsHome())
        return TravelTo(m_nSelectSceneID);
    const auto onClose = [data = sSmallMapData{m_nSelectSceneID, true, m_pCurData->onHideCallback}] { ShowWnd(data); };
    ShowWnd(sGoOutPackData{m_nSelectSceneID, 0, {*this, onClose}});
    Hide();
}

} // namespace
