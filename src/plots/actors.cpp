#include "plots/actors.h"

#include "character/player_root.h"
#include "entity/entity_system.h"
#include "entity/entity_unit.h"

namespace {

using Mgr = CEntitySystem;

engine::Object* FindFigure(Mgr::eEntityMgrType eKind, int32_t nID, eFirst eWhich)
{
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(eKind)) {
        if (pEntity->GetConfigID() != nID)
            continue;
        engine::Object* pFigure = static_cast<CEntityWorld*>(pEntity)->GetTransform();
        if (pFigure || eWhich == eFirst::OfAll)
            return pFigure;
    }
    return nullptr;
}

} // namespace

engine::Object* FigureOf(Npc who, eFirst eWhich)
{
    return FindFigure(Mgr::NPC, who.nID, eWhich);
}

engine::Object* FigureOf(Monster who, eFirst eWhich)
{
    return FindFigure(Mgr::Monster, who.nID, eWhich);
}

engine::Object* FigureOf(SceneObj what, eFirst eWhich)
{
    return FindFigure(Mgr::SceneObj, what.nID, eWhich);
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
