#include "plots/finders.h"

#include "data/materiel_config.h"
#include "data/table.h"
#include "parts/pack_part.h"

ePackType PackOf(int32_t nMaterielID, ePackType ePack)
{
    const sMaterielConfig* pMateriel = Table<CMaterielConfigLoader>().GetConfig(nMaterielID);
    if (pMateriel && pMateriel->eSubType == eConfigClassSubType::RenWu)
        return ePackType::Warehouse;
    const auto* pPack = DirectorPart<CPackPart_Director>();
    return ePack == ePackType::Auto && pPack ? pPack->GetCurrentPackType() : ePack;
}
