#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "parts/map_part.h"
#include "parts/pack_part.h"
#include "parts/team_part.h"
#include "ui/item/item_view.h"
#include "ui/map/map_windows.h"
#include "ui/map/way_there.h"

// The map of the valley: its places, the ways between them, and where the player is.
namespace {

// The sign of a place. Where one can't go yet it is grey. Places that this world doesn't have aren't shown.
class CUIMapPoint : public engine::Component {
public:
    void Refresh()
    {
        const CScene* pScene = CGameWorld::Active()->GetScene(m_nID);
        engine::Object& sign = GetObject();
        sign.SetActive(pScene);
        if (!pScene)
            return engine::log::Warning("地图路点绑定场景失败，id = {}", m_nID);
        const bool bOpen = pScene->CanShowInMap();
        sign.Find("Lb_Name")->Get<engine::Text>()->SetText(pScene->GetConfig().szStringName);
        for (engine::Object& mark : sign.Find("Panel_Level")->Children())
            mark.SetActive(mark.SiblingIndex() < pScene->GetConfig().nLevel);
        SetIcon(sign, "Img_InfoBG", bOpen ? "ui_ludian_di.png" : "ui_ludian_di_hui.png");
        sign.Find("Root")->Get<engine::Button>()->SetEnabled(bOpen);
        const std::string szTask = GetTaskMark(m_nID, true);
        sign.Find("Img_Task")->SetActive(!szTask.empty());
        if (!szTask.empty())
            SetIcon(sign, "Img_Task", szTask);
    }
    int32_t GetConfigID() const { return m_nID; }
    bool HasTask() const { return GetObject().Find("Img_Task")->IsActive(); }

private:
    int32_t m_nID = 0;

    friend void Register(engine::ClassOf<CUIMapPoint>& c) { c.Field("m_nID", &CUIMapPoint::m_nID); }
};
const engine::Registered<CUIMapPoint> s_point;

// Lies over a place until one can go there.
class CUIMapCloudGroup : public engine::Component {
public:
    void Refresh()
    {
        const CScene* pScene = CGameWorld::Active()->GetScene(m_nID);
        GetObject().SetActive(pScene && !pScene->CanShowInMap());
        if (!pScene)
            engine::log::Warning("地图云雾绑定场景失败，id = {}", m_nID);
    }

private:
    int32_t m_nID = 0;

    friend void Register(engine::ClassOf<CUIMapCloudGroup>& c) { c.Field("m_nID", &CUIMapCloudGroup::m_nID); }
};
const engine::Registered<CUIMapCloudGroup> s_cloud;

// A way between two areas of the valley. It has a cross while it is shut.
class CUIMapPath : public engine::Component {
public:
    void Refresh()
    {
        const auto* pMap = Played::DirectorPart<CMapPart>();
        GetObject().SetActive(pMap->IsAreaConnect(m_nID_1, m_nID_2));
        GetObject().Find("Img_Cross")->SetActive(!pMap->GetCanThrough(m_nID_1, m_nID_2));
    }

private:
    int32_t m_nID_1 = 0;
    int32_t m_nID_2 = 0;

    friend void Register(engine::ClassOf<CUIMapPath>& c)
    {
        c.Field("m_nID_1", &CUIMapPath::m_nID_1);
        c.Field("m_nID_2", &CUIMapPath::m_nID_2);
    }
};
const engine::Registered<CUIMapPath> s_path;

// Who leaves home looks at it first. Nobody fights meanwhile. Whoever closes it at home stays there, and unpacks.
class CUI_Game_GoOutMap : public CUIBase_FullScreenWnd {
    enum eText : int32_t { OnFoot = 5272, OnFootFrom = 5304 };

    bool OnLoadWidget() override
    {
        for (const CUIMapPoint* pPoint : m_pRootNode->GetAllBelow<CUIMapPoint>()) {
            const auto onClick = [nID = pPoint->GetConfigID()] { ShowWnd(sSmallMapData{nID, true}); };
            OnButtonClick(pPoint->GetObject().Find("Root")->Get<engine::Button>(), {*this, onClick});
            const auto onCloud = [nID = pPoint->GetConfigID()] { ShowErrorTips(TellWay(nID)); };
            OnButtonClick(pPoint->GetObject().Get<engine::Button>(), {*this, onCloud});
        }
        return true;
    }
    bool OnShowPre() override
    {
        const CScene* pScene = CGameWorld::ActiveScene();
        if (!pScene)
            return false;
        RefreshAll<CUIMapPoint>();
        RefreshAll<CUIMapCloudGroup>();
        RefreshAll<CUIMapPath>();
        FillFrame();
        // A cellar has no sign of its own: that of the house counts.
        ShowPlayer(Table<CSceneConfigLoader>().GetRootScene(pScene->GetConfigID())->nID);
        Fire<eMSG::Game_Fight_Pause>();
        Fire<eMSG::Game_Joystick_Move_Reset>();
        Fire<eMSG::Game_Joystick_Attack_Reset>();
        return true;
    }
    void OnHideEnd() override { Fire<eMSG::Game_Fight_Resume>(); }
    template <class Part>
    void RefreshAll()
    {
        for (Part* pPart : m_pRootNode->GetAllBelow<Part>())
            pPart->Refresh();
    }

    // From which place that one knows a way leads there.
    static std::string TellWay(int32_t nGoal)
    {
        for (const auto& pScene : CGameWorld::Active()->GetSceneList()) {
            const auto* pWay = pScene->CanShowInMap() ? FindWayThere(*pScene, {nGoal}) : nullptr;
            if (pWay && pWay->nSceneID == nGoal)
                return TextOf(OnFootFrom, pScene->GetConfig().szStringName);
        }
        return TextOf(OnFoot);
    }

    // On a very wide screen the map is larger.
    void FillFrame()
    {
        const auto* pView = GetNode<engine::ScrollView>("SV_Map");
        const glm::vec2 v2Parts = pView->GetObject().GetRect()->Size() / pView->Content()->GetRect()->Size();
        pView->Content()->SetLocalScale(glm::vec2(std::max({1.0f, v2Parts.x, v2Parts.y})));
    }

    void ShowPlayer(int32_t nPlace)
    {
        engine::Object& player = *GetNode("MapPlayer");
        player.SetActive(false);
        for (const CUIMapPoint* pPoint : m_pRootNode->GetAllBelow<CUIMapPoint>()) {
            if (pPoint->GetConfigID() != nPlace)
                continue;
            player.SetActive(true);
            player.SetPosition(pPoint->GetObject().Position());
            SetIcon(player, "Img_Head", Played::Character()->GetConfig().szIcon_Head);
            engine::RebuildLayout(*m_pRootNode);
            GetNode<engine::ScrollView>("SV_Map")->ScrollTo(player);
            ShowWayToTask(player);
        }
    }
    // From one end to the other, if there is room for both.
    void ShowWayToTask(const engine::Object& player)
    {
        const std::vector<CUIMapPoint*> listPoint = m_pRootNode->GetAllBelow<CUIMapPoint>();
        const auto found = std::ranges::find_if(listPoint, &CUIMapPoint::HasTask);
        if (found == listPoint.end())
            return;
        const engine::Object& view = *GetNode("SV_Map");
        const glm::vec2 v2HalfWay = (player.Position() + (*found)->GetObject().Position()) / 2.0f;
        const glm::vec2 v2Middle = (view.GetRect()->Min() + view.GetRect()->Max()) / 2.0f;
        view.Get<engine::ScrollView>()->Scroll(v2Middle - view.WorldMatrix().Inverse().Point(v2HalfWay));
    }

    void OnClickClose() override
    {
        Hide();
        const CScene* pScene = CGameWorld::Active()->GetCurScene();
        if (!pScene || !pScene->IsHome())
            return;
        GetDirectorPack()->StoreBag();
        for (int32_t nPlace = 1; nPlace < CTeamPart::TEAM_SIZE; ++nPlace)
            Played::DirectorPart<CTeamPart>()->SetTeamCharacter(nPlace, 0);
    }
};
const CWndMaker<CUI_Game_GoOutMap> s_maker(CUIDefine::UI_Game_GoOutMap, "UI_Game_GoOutMap");

} // namespace
