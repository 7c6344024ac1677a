#include "sceneobj/world_obj_creater.h"

#include "engine/app/log.h"
#include "engine/object/register.h"
#include "entity/game_world.h"
#include "sceneobj/scene_obj_root.h"

void Register(engine::ClassOf<CWorldObjCreater>& c)
{
    c.Field("m_nRootID", &CWorldObjCreater::m_nRootID);
    c.Field("m_szPrefabName", &CWorldObjCreater::m_pPrefab);
}
static const engine::Registered<CWorldObjCreater> s_creater;

engine::Object& CWorldObjCreater::CreateGameObj()
{
    if (!m_pPrefab)
        return GetObject();
    engine::Object& made = m_pPrefab->Instantiate(&GetObject());
    made.SetLocalPlace({0, 0}, 0, {1, 1});
    return made;
}

void Register(engine::ClassOf<CWorldObjCreater_SceneObj>& c)
{
    c.Inherits<CWorldObjCreater>();
    c.Field("m_nShadowID", &CWorldObjCreater_SceneObj::m_nShadowID);
    c.Field("m_pViewPointPos", &CWorldObjCreater_SceneObj::m_pViewPointPos);
}
static const engine::Registered<CWorldObjCreater_SceneObj> s_sceneObj;

// Without a world, for those who look at a place, everything stands there as it was drawn.
void CWorldObjCreater_SceneObj::OnCreated()
{
    if (!CGameWorld::Active())
        return;
    auto* pEntity = CSceneObj::Find(m_nRootID);
    if (!pEntity)
        return engine::log::Error("场景物件创建失败：配置表id = {}", m_nRootID);
    const engine::Object& made = CreateGameObj();
    auto* pRoot = made.GetBelow<CSceneObjRoot>(engine::Search::ActiveOnly);
    if (!pRoot)
        return;
    if (auto* pDoor = dynamic_cast<CSceneObjRoot_Door*>(pRoot))
        pDoor->BindShadow(m_nShadowID);
    pEntity->BindGameObjRoot(pRoot);
    pRoot->Create(*pEntity);
    if (COperatePointView* pPointView = m_pViewPointPos ? pRoot->GetPointView() : nullptr)
        pPointView->SetEffectPosition(m_pViewPointPos->Position());
}
