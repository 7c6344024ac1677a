#include "parts/remedy.h"

#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/text/language_mgr.h"
#include "data/cell.h"
#include "data/table.h"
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
    return pMateriel;
}

bool NeedsRemedy(const CEntityBase& character, const sMaterielConfig& remedy)
{
    constexpr int32_t NOT_NEEDED = 5236;
    const auto& fight = *character.GetPart<CFightPart>();
    const auto& life = *character.GetPart<CLifePart>();
    const auto& buffs = *character.GetPart<CBuffPart>();
    const auto helps = [&](const auto& effect) {
        int32_t nBuffID = 0;
        if (effect.first == "AddCurHP")
            return fight.GetCurHP() < fight.GetMaxHP();
        if (effect.first == "AddBuff" && ParseNumber(effect.second.front(), nBuffID)) {
            // What is over at once ends wounds, and whoever has those lacks health.
            const sBuffConfig* pBuff = Table<CBuffConfigLoader>().GetConfig(nBuffID);
            return pBuff && pBuff->TimeType != sBuffConfig::eTimeType::Once;
        }
        return effect.first != "AddCurHungry" || life.GetCurHungry() < life.GetMaxHungry();
    };
    const auto isCured = [&](const CBuff* pBuff) { return pBuff->GetConfig().nSolveGoodID == remedy.nID; };
    const bool bNeeds =
        std::ranges::any_of(remedy.dicUseFunc, helps) || std::ranges::any_of(buffs.GetAllBuff(false), isCured);
    if (!bNeeds)
        CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType::Error,
                                                                TextOf(NOT_NEEDED));
    return bNeeds;
}
