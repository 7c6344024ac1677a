#pragma once

#include "data/condition_config.h"

#include <string>

// Content asks whether something may happen by the number of a group in Condition.csv. A group holds when all its rows do;
// 0, and one without rows, always holds.
class CConditionGroup {
public:
    // When it doesn't hold, szReason may say why. fCount multiplies what is asked for.
    static bool Judge(int32_t nGroupID, std::string& szReason, float fCount = 1);
    static bool Judge(int32_t nGroupID)
    {
        std::string szReason;
        return Judge(nGroupID, szReason);
    }
    // Takes what the rows say is taken. It doesn't judge.
    static void Execute(int32_t nGroupID, float fCount = 1);
};

// How the rows of one kind are judged. The kinds stand above everybody who asks, and make themselves known:
//
//   const CConditionKind<CCondition_Task> s_task(sConditionConfig::eConditionType::Task);
class CCondition {
public:
    virtual ~CCondition() = default;
    virtual bool Judge(const sConditionConfig& config, std::string& szReason, float fCount) const = 0;
    virtual void Execute(const sConditionConfig& /*config*/, float /*fCount*/) const {}

protected:
    static void Add(sConditionConfig::eConditionType eType, const CCondition& condition);
};

template <class Condition>
struct CConditionKind : Condition {
    explicit CConditionKind(sConditionConfig::eConditionType eType) { CCondition::Add(eType, *this); }
};
