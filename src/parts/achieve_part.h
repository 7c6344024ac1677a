#pragma once

#include "core/protected_value.h"
#include "data/achieve_config.h"
#include "entity/director.h"
#include "entity/part_needs.h"

#include <map>

// A deed of the player's, counted against the levels that it has.
class CAchieveNode {
public:
    explicit CAchieveNode(const sAchieveConfig& config) : m_config(config) {}

    const sAchieveConfig& GetConfig() const { return m_config; }
    int32_t GetCount() const { return m_nCount; }
    void SetCount(int32_t nCount) { m_nCount = nCount; }
    // Null until the first one is reached.
    sAchieveConfig::eAchieveLevel GetAchieveLevel() const;
    // What the next level takes; at the last one what that took.
    int32_t GetTargetCount() const;
    std::string GetAchieveLevelIcon() const;

    // When its filters let such a deed pass. Whoever reaches a level is told.
    void Record(int32_t nCount, int32_t nParam_1, int32_t nParam_2);

private:
    const sAchieveConfig& m_config;
    inte m_nCount;
};

class CAchievePart : public CPart<CDirector, DirectorPart_AchievePart>, public IAchievePart {
public:
    using IAchievePart::SLOT;

    // None for an id that isn't there.
    const CAchieveNode* GetAchieve(int32_t nID) const;
    // The one that is about exactly this.
    const CAchieveNode* GetAchieve(sAchieveConfig::eAchieveType eType, int32_t nParam_1, int32_t nParam_2) const;
    const std::map<int32_t, CAchieveNode>& GetAllAchieve() const { return m_dicAchieveNode; }

    void RecordAchieve(sAchieveConfig::eAchieveType eType, int32_t nCount, int32_t nParam_1, int32_t nParam_2);
    // Where it counts for something, the count rises over the fallen.
    void RecordKill(int32_t nMonsterType, const engine::Object* pWhere) override;

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

protected:
    bool OnCreate() override;

private:
    std::map<int32_t, CAchieveNode> m_dicAchieveNode;
};
