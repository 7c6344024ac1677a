#include "parts/remedy.h"

#include "entity/played.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"

int32_t CountRemedies(int32_t nMaterielID)
{
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    return pPack ? pPack->GetOwnedNum(ePackType::Auto, nMaterielID, Played::MainCharacter()) : 0;
}

bool UseRemedy(int32_t nMaterielID)
{
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    const CCharacter* pMain = Played::MainCharacter();
    if (!pPack || !pMain)
        return false;
    const uint64_t uUID = pPack->GetCurrentPack().FindMateriel(nMaterielID);
    auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel)
        return pMain->GetPart<CEquipmentPart_Character>()->UseAtHand(nMaterielID);
    pMateriel->OnUse(pMain->GetUID());
    return true;
}
