#include "parts/drawing_part.h"

#include "data/materiel_config.h"
#include "data/table.h"
#include "entity/entity_system.h"
#include "entity/player.h"
#include "parts/blueprint_part.h"
#include "parts/pack_part.h"

bool CDrawingPart::HasDrawing(int32_t nMaterielID) const
{
    const sMaterielConfig* pConfig = Table<CMaterielConfigLoader>().GetConfig(nMaterielID, 0);
    if (!pConfig)
        return false;
    if (pConfig->bIsDefaultDrawing)
        return true;
    if (pConfig->eClass != sMaterielConfig::eMaterielClass::eBlueprint)
        return Owner().GetPart<CPackPart>()->GetContainer(eContainerType::Drawing)->GetMaterielNum(nMaterielID) > 0;
    const CPlayer* pPlayer = EntitySystem().GetPlayer();
    const auto* pBlueprint = pPlayer ? pPlayer->GetPart<CBlueprintPart>() : nullptr;
    return pBlueprint && pBlueprint->IsBlueprintActive(nMaterielID);
}

static const CPartMaker<CDrawingPart> s_maker{eEntityType::Director};
