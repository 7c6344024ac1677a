#pragma once

#include "data/monster_config.h"
#include "engine/object/object.h"
#include "entity/alive_state.h"
#include "entity/entity_unit.h"

#include <map>

struct sFightData;

// The component that shows a monster in a place and thinks for it; src/ai has it.
struct IMonsterRoot {
    virtual engine::Object& GetRootObject() = 0;
    virtual void ShutDown() = 0;
    virtual void Release() = 0;
    virtual void RespawnMonsterRoot() = 0;

    // What the fight part asks and tells. Without a record, it was no blow that hurt: poison, hunger.
    virtual bool CanReceiveDamageWithCurState() const = 0;
    virtual void OnHit(const sFightData& data) = 0;
    virtual void OnDead(const sFightData* pData) = 0;
    virtual void OnAddHP(int32_t nValue) = 0;
    virtual void OnReduceHP(int32_t nValue, const sFightData* pData) = 0;

protected:
    ~IMonsterRoot() = default;
};

// Whoever isn't of the team: the Hushed, beasts, soldiers, and as CNPC the people one can talk to. It exists whether it is
// seen or not, and keeps what outlasts its figure: its health, whether it lives, and what brings it back.
class CMonster : public CSavedLevel<CEntityUnit, eEntityMonsterField> {
public:
    // None when the table has no such monster.
    static CMonster* create(const sEntityMonsterBuild& build);
    // Whom content means by a number: the NPC of that row, or else the monster. None when there is neither.
    static CMonster* Find(int32_t nConfigID);

    CMonster() : CSavedLevel(eEntityType::Monster, MonsterPart_End) {}

    const sMonsterConfig& GetConfig() const { return *m_pConfig; }
    int32_t GetBelongScene() const;

    void DisActive() override;

    // --- Whether it lives; see CMonsterAliveState_Base

    eMonsterAliveState GetCurAliveStateEnum() const;
    CMonsterAliveState_Base* GetCurAliveState() const { return GetAliveState(GetCurAliveStateEnum()); }
    // Something happened to it, or somebody does something with it.
    void TriggerCurAliveState(CCharacter* pInitiator);
    void RecordAliveStateID(eMonsterAliveState eState);
    void GotoNextAliveState(eMonsterAliveState eState);
    bool CanSpawn() const { return !IsDead(); }
    bool IsDead() const { return GetCurAliveStateEnum() != eMonsterAliveState::Live; }
    // As good as new; where one sees it, it stands up.
    void Respawn();
    // How far what brings it back has come, by the trigger's row.
    void RecordAliveTriggerData(int32_t nID, int32_t nValue) { m_dicAliveTriggerData[nID] = nValue; }
    int32_t GetAliveTriggerData(int32_t nID) const;

    // --- Its figure, while its place is shown

    void BindMonsterRoot(IMonsterRoot* pRoot);
    IMonsterRoot* GetMonsterRoot() const { return m_pRootObject ? m_pRoot : nullptr; }
    engine::Object* GetTransform() const override { return m_pRootObject.Get(); }
    glm::vec2 GetPositionByConfig() const override { return m_pConfig->v2SpawnPos; }
    int32_t GetCamp() const override { return m_pConfig->nCamp; }
    // 0 while nothing can hurt it.
    float GetColliderRadius() const override;

    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override;
    bool OnExportDataToDB(sDBEntityBase* pRecord) override;

protected:
    CMonster(eEntityType eType, int32_t nPartMaxSize) : CSavedLevel(eType, nPartMaxSize) {}
    bool OnCreate(const sEntityBaseBuild& build) override;
    void OnRelease() override;
    // Takes up where its save left it, while the world is built.
    virtual void RequestCreateDB();
    void FillNewRecord(struct sDBMonster& record) const;

private:
    CMonsterAliveState_Base* GetAliveState(eMonsterAliveState eState) const;
    void InitPropValue();
    void DropFigure();

    const sMonsterConfig* m_pConfig = nullptr;
    engine::Ref<engine::Object> m_pRootObject;
    IMonsterRoot* m_pRoot = nullptr; // as long as its object lives
    std::vector<std::unique_ptr<CMonsterAliveState_Base>> m_arrayAliveState;
    std::map<int32_t, int32_t> m_dicAliveTriggerData;
};
