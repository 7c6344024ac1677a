#pragma once

#include "data/pack_type.h"
#include "entity/entity_system.h"

// The first of a kind whose row has this id, in the order in which they came into the world. None when there is nobody.
template <class Entity>
Entity* FindFirst(CEntitySystem::eEntityMgrType eKind, int32_t nConfigID)
{
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(eKind)) {
        if (pEntity->GetConfigID() == nConfigID) {
            if (auto* pFound = dynamic_cast<Entity*>(pEntity))
                return pFound;
        }
    }
    return nullptr;
}

// A part of the director's. None between worlds.
template <class Part>
Part* DirectorPart()
{
    const auto* pDirector = EntitySystem().GetDirector<CEntityBase>();
    return pDirector ? pDirector->GetPart<Part>() : nullptr;
}

// Where the director has things of a kind, whatever a table says: those for tasks are always in the warehouse.
ePackType PackOf(int32_t nMaterielID, ePackType ePack);
