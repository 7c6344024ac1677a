#include "plots/actors.h"

#include "character/player_root.h"
#include "data/monster_config.h"
#include "data/scene_obj_config.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "entity/entity_system.h"
#include "entity/entity_unit.h"

#include <set>

namespace {

using Mgr = CEntitySystem;

// Who has no row never comes, whatever the scene waits for. The log hears it once.
void CheckRow(const CConfigLoaderBase& table, int32_t nID)
{
    static std::set<std::pair<eGameConfigType, int32_t>> told;
    if (!table.HasKey(nID) && told.emplace(table.GetConfigType(), nID).second)
        engine::log::Error("a scene names {}, and {} has no such row", nID, table.GetName());
}

engine::Object* FindFigure(Mgr::eEntityMgrType eKind, const CConfigLoaderBase& table, int32_t nID, eFirst eWhich)
{
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(eKind)) {
        if (pEntity->GetConfigID() != nID)
            continue;
        engine::Object* pFigure = static_cast<CEntityWorld*>(pEntity)->GetTransform();
        if (pFigure || eWhich == eFirst::OfAll)
            return pFigure;
    }
    CheckRow(table, nID);
    return nullptr;
}

} // namespace

engine::Object* FigureOf(Npc who, eFirst eWhich)
{
    return FindFigure(Mgr::NPC, Table<CNpcConfigLoader>(), who.nID, eWhich);
}

engine::Object* FigureOf(Monster who, eFirst eWhich)
{
    return FindFigure(Mgr::Monster, Table<CMonsterConfigLoader>(), who.nID, eWhich);
}

engine::Object* FigureOf(SceneObj what, eFirst eWhich)
{
    return FindFigure(Mgr::SceneObj, Table<CSceneObjConfigLoader>(), what.nID, eWhich);
}

engine::Object* FigureOf(Player, eFirst)
{
    const CPlayerRoot* pRoot = CPlayerRoot::Get();
    return pRoot ? &pRoot->GetObject() : nullptr;
}

void Turn(engine::Object* pFigure, std::optional<glm::vec2> v2Place)
{
    if (!pFigure || !v2Place || *v2Place == pFigure->Position())
        return;
    const glm::vec2 v2Way = *v2Place - pFigure->Position();
    const float fAngle = glm::degrees(std::atan2(v2Way.y, v2Way.x));
    if (auto* pPlayer = pFigure->Get<IPlayerRoot>())
        pPlayer->SetDirection(fAngle);
    else
        pFigure->SetRotation(fAngle);
}
