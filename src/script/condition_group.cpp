#include "script/condition_group.h"

#include "data/table.h"

#include <map>

namespace {

std::map<sConditionConfig::eConditionType, const CCondition*>& Kinds()
{
    static std::map<sConditionConfig::eConditionType, const CCondition*> dicKind;
    return dicKind;
}

// None for the kinds that always hold.
const CCondition* KindOf(const sConditionConfig& config)
{
    const auto found = Kinds().find(config.eType);
    return found == Kinds().end() ? nullptr : found->second;
}

CConditionConfigLoader::Group Rows(int32_t nGroupID)
{
    return nGroupID == 0 ? CConditionConfigLoader::Group() : Table<CConditionConfigLoader>().GetConditionList(nGroupID);
}

} // namespace

void CCondition::Add(sConditionConfig::eConditionType eType, const CCondition& condition)
{
    Kinds()[eType] = &condition;
}

bool CConditionGroup::Judge(int32_t nGroupID, std::string& szReason, float fCount)
{
    for (const sConditionConfig* pConfig : Rows(nGroupID)) {
        szReason.clear();
        const CCondition* pKind = KindOf(*pConfig);
        if (pKind && !pKind->Judge(*pConfig, szReason, fCount))
            return false;
    }
    szReason.clear();
    return true;
}

void CConditionGroup::Execute(int32_t nGroupID, float fCount)
{
    for (const sConditionConfig* pConfig : Rows(nGroupID)) {
        if (const CCondition* pKind = KindOf(*pConfig))
            pKind->Execute(*pConfig, fCount);
    }
}
