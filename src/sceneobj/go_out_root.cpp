/*
 * Handles the ways out of a scene and the name shown at each. A click gathers the destinations
 * that may be offered, then either opens a selection window or leaves at once. Both routes meet in
 * Leave, which puts a packing window before the trip when the player goes from home to somewhere
 * else. CanShowOperate decides by a path search whether the way can be used from where the player
 * stands. The name label offers two positions and is told which to take.
 */
#include "sceneobj/go_out_root.h"

#include "core/audio/audio_util.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/words.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "engine/nav/ground.h"
#include "engine/object/register.h"
#include "engine/ui/text.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "entity/travel.h"
#include "parts/pack_part.h"
#include "sceneobj/scene_windows.h"

#include <glm/geometric.hpp>

void Register(engine::FieldsOf<CGoOutRoot_Scene::sLiftData>& c)
{
    c.Field("nSceneID", &CGoOutRoot_Scene::sLiftData::nSceneID);
    c.Field("nSpawnPointID", &CGoOutRoot_Scene::sLiftData::nSpawnPointID);
}

void Register(engine::ClassOf<CGoOutRoot_Scene>& c)
{
    c.Inherits<COperateRoot>();
    c.Field("m_nSpawnPointID", &CGoOutRoot_Scene::m_nSpawnPointID);
    c.Field("m_bCanShowMap", &CGoOutRoot_Scene::m_bCanShowMap);
    c.Field("m_szSound", &CGoOutRoot_Scene::m_szSound);
    c.Field("m_listScene", &CGoOutRoot_Scene::m_listScene);
}
static const engine::Registered<CGoOutRoot_Scene> s_registered;

// Under the sign of a way, or over it where there is more room: where it leads.
struct CWayOutName : CUIWords {
    void OnStart() override
    {
        if (const sSceneConfig* pGoal = Table<CSceneConfigLoader>().GetConfig(nSceneID))
            GetObject().Get<engine::Text>()->SetTextId(pGoal->nStringName);
    }
    float GetTurn() const override { return WAY_OUT; }
    std::vector<sPlace> GetPlaces() const override
    {
        constexpr glm::vec2 ASIDE{90, 0}; // pixels
        const glm::vec2 v2Half = glm::vec2(GetObject().Get<engine::Text>()->PreferredWidth(), HEIGHT) / 2.0f;
        const auto place = [&](int32_t nID, float fY) {
            // Takes a height in the parent's units into the label's own. With scale 0.01 and the
            // label at -0.35, ABOVE gives (0.85 + 0.35) / 0.01 = 120. Subtracting the current
            // position also cancels an earlier shift by StandAt, so the offered places don't
            // drift.
            const glm::vec2 v2Middle = (glm::vec2(0, fY) - GetObject().LocalPosition()) / GetObject().LocalScale();
            return sPlace{nID, BoxOnScreen(GetObject(), {v2Middle - v2Half, v2Middle + v2Half}), {-ASIDE, ASIDE}};
        };
        // StandAt gets one of these numbers back: 1 is above, anything else below.
        return {place(0, BELOW), place(1, ABOVE)};
    }
    void StandAt(int32_t nPlace, glm::vec2 v2Aside) override
    {
        // Pixels for one unit of the parent. If PixelsOfUnit gives 1 at scale 0.01, that is 100,
        // and a shift of 90 pixels becomes 0.9 units. The lower bound of 1 below prevents a
        // division by zero.
        const float fPixels = PixelsOfUnit(GetObject()) / GetObject().LocalScale().x;
        GetObject().SetLocalPosition({v2Aside.x / std::max(fPixels, 1.0f), nPlace == 1 ? ABOVE : BELOW});
    }

    int32_t nSceneID = 0;

private:
    static constexpr float ABOVE = 0.85f, BELOW = -0.35f, HEIGHT = 44;
};
static const engine::Registered<CWayOutName> s_name("nSceneID", &CWayOutName::nSceneID);

bool CGoOutRoot_Scene::CanShowOperate() const
{
    constexpr float NEAR = 4;  // units: nobody uses it from farther away
    constexpr float ROUND = 3; // longer than straight on, since something small may stand between
    const CCharacter* pCharacter = Played::Character();
    const engine::NavMesh* pMesh = engine::Paths::Here();
    // With no character or no mesh there is nothing to measure, so the way stays usable.
    if (!pCharacter || !pMesh)
        return true;
    const glm::vec2 v2From = pCharacter->GetPlayerPos(), v2To = GetObject().Position();
    const float fDist = glm::distance(v2From, v2To);
    const engine::Path way = fDist < NEAR ? pMesh->Find(v2From, v2To) : engine::Path{};
    // An Invalid result doesn't block the way. Otherwise the path must be Complete and less than 3
    // units longer than the straight line: at a distance of 3.5, a path of 6 is accepted and one
    // of 6.5 is not.
    return way.status == engine::Path::Invalid ||
           (way.status == engine::Path::Complete && way.Length() < fDist + ROUND);
}

void CGoOutRoot_Scene::OnStart()
{
    // A way without a list gets its own destination as the sole entry, so the code for clicks can
    // rely on the list.
    if (m_listScene.empty())
        m_listScene.push_back({m_nRootID, m_nSpawnPointID});
}

void CGoOutRoot_Scene::OnClickOperate()
{
    const CGameWorld* pWorld = CGameWorld::Active();
    if (!pWorld || m_nRootID == 0 || m_nSpawnPointID == 0)
        return;
    std::vector<int32_t> listScene;
    for (const sLiftData& goal : m_listScene) {
        const CScene* pScene = pWorld->GetScene(goal.nSceneID);
        // The way's own scene is offered even when the map doesn't show it; other scenes must be
        // showable there. Scenes that the world doesn't have are skipped.
        if (pScene && (pScene->CanShowInMap() || goal.nSceneID == m_nRootID))
            listScene.push_back(goal.nSceneID);
    }
    // Counts what may be offered, not what is listed: with three entries of which one passes and
    // no map, no window opens, and the trip goes to the way's own scene.
    if (listScene.size() > 1 || m_bCanShowMap)
        ShowWnd(sLiftWndData{listScene, {*this, &CGoOutRoot_Scene::OnClickSelectCallback}, m_bCanShowMap});
    else
        Leave({m_nRootID, m_nSpawnPointID});
}

// 0 is the map.
void CGoOutRoot_Scene::OnClickSelectCallback(int32_t nSceneID)
{
    if (nSceneID == 0) {
        CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_GoOutMap);
        return;
    }
    // The result is used without a check, so the ID must be one from m_listScene. The window is
    // given no others.
    Leave(*std::ranges::find(m_listScene, nSceneID, &sLiftData::nSceneID));
}

// From home one takes something along. Who stays after all has it back in the store.
void CGoOutRoot_Scene::Leave(const sLiftData& goal) const
{
    const CScene* pGoal = CGameWorld::Active()->GetScene(goal.nSceneID);
    auto& pack = *Played::DirectorPart<CPackPart_Director>();
    if (CGameWorld::Active()->GetCurScene()->IsHome() && pGoal && !pGoal->IsHome()) {
        // Returns without travelling, since the goal is handed to the window. The callback belongs
        // to the pack and not to this way.
        ShowWnd(sGoOutPackData{goal.nSceneID, goal.nSpawnPointID, {pack, [&pack] { pack.StoreBag(); }}});
        return;
    }
    TravelTo(goal.nSceneID, goal.nSpawnPointID);
    if (!m_szSound.empty())
        CAudioUtil::Instance().PlayEffect(m_szSound, nullptr, false);
}
