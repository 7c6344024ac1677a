#pragma once

#include "ai/keep_distance.h"
#include "engine/object/register.h"

// Somebody who calls others. Its template says who comes, and from where:
//
//   <CMonsterBehaviorData_Jianjiaozhe>
//    <CallDataList nConfigID="250401" szPrefabName="monster_Sangshi2_Zhaohuan" v2Offset="-0.5 0"/>
//   </CMonsterBehaviorData_Jianjiaozhe>
class CMonsterBehaviorData_Caller : public CMonsterBehaviorData {
public:
    struct sCallData {
        int32_t nConfigID = 0;
        std::string szPrefabName;
        // The thing of this place where he appears, or 0: the caller's flee point, or where it stands. So far beside that.
        int32_t nSpawnID = 0;
        glm::vec2 v2Offset{0, 0};
    };
    std::vector<sCallData> CallDataList;
};
void Register(engine::ClassOf<CMonsterBehaviorData_Caller>& c);

template <const sBehaviorTuning& TUNING>
class CCallerDataOf : public CMonsterBehaviorData_Caller {
public:
    const sBehaviorTuning& Tuning() const override { return TUNING; }
};

// Shouts, and they come and fight whom it fights.
class CMonsterState_Call : public CMonsterState_Movement {
protected:
    void OnActive() override;
    void OnBreakOff() override;
    void GoToExitState() override;
    void CreateMonster();

private:
    using sCallData = CMonsterBehaviorData_Caller::sCallData;

    std::optional<glm::vec2> FindPlace(const sCallData& call) const;

    bool m_bIsHeard = false; // they came; who was held in the middle of it begins his shout anew
};

// The same, and it says something each time that it begins to keep its distance.
class CMonsterState_Follow_Caller : public CMonsterState_TimedFollow {
protected:
    void OnActive() override;
};
