#include "character/world_canvas.h"

#include "core/files/asset_mgr.h"
#include "engine/object/register.h"
#include "entity/game_world.h"

CWorldCanvas* CWorldCanvas::Instance()
{
    static engine::Ref<CWorldCanvas> s_instance;
    if (s_instance)
        return s_instance.Get();
    auto* pObject = CAssetMgr::Load<engine::Object>("WorldCanvas");
    if (!pObject)
        return nullptr;
    if (const CScene* pScene = CGameWorld::ActiveScene())
        pObject->SetParentKeepWorldPlace(pScene->GetSceneGameObjRoot());
    s_instance = pObject->Get<CWorldCanvas>();
    return s_instance.Get();
}

engine::Object* CWorldCanvas::Put(std::string_view szTemplate, engine::Object* (CWorldCanvas::*layer)() const)
{
    const CWorldCanvas* pCanvas = Instance();
    auto* pObject = pCanvas ? CAssetMgr::Load<engine::Object>(szTemplate) : nullptr;
    if (pObject)
        pObject->SetParent((pCanvas->*layer)());
    return pObject;
}

void Register(engine::ClassOf<CWorldCanvas>& c)
{
    c.Field("plates", &CWorldCanvas::m_pMonsterInfo);
    c.Field("indicators", &CWorldCanvas::m_pComIndicator);
    c.Field("numbers", &CWorldCanvas::m_pFlyHP);
}
static const engine::Registered<CWorldCanvas> s_registered;
