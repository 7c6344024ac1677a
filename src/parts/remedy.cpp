/*
 * Counts and uses items of one config id from the player's pack, on behalf of the character being
 * played.
 */
#include "parts/remedy.h"

#include "entity/played.h"
#include "parts/pack_part.h"

int32_t CountRemedies(int32_t nMaterielID)
{
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    return pPack ? pPack->GetMaterielNum(ePackType::Auto, nMaterielID) : 0;
}

bool UseRemedy(int32_t nMaterielID)
{
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    const CCharacter* pMain = Played::MainCharacter();
    if (!pPack || !pMain)
        return false;
    auto* pMateriel = EntitySystem().GetEntity<CMateriel>(pPack->GetCurrentPack().FindMateriel(nMaterielID));
    if (pMateriel)
        pMateriel->OnUse(pMain->GetUID());
    // True says that an item was found and OnUse called, not that it had an effect.
    return pMateriel;
}
