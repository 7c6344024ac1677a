#pragma once

#include "data/scene_obj_config.h"
#include "entity/character.h"
#include "entity/part_needs.h"
#include "sceneobj/scene_obj_state.h"

class CSceneObjRoot;

// Something in a place that can be used: a cupboard, a door, a notice board, somebody who is ill. It goes through a chain of
// states: the start, those of its row, the end. Whoever uses it lets the present one do its work.
class CSceneObj : public CSavedLevel<CEntityWorld, eEntitySceneObjField>, public IVisibleOwner {
public:
    // None when the table has no such thing.
    static CSceneObj* create(const sEntitySceneObjBuild& build);
    // By its row's number; none when it isn't there.
    static CSceneObj* Find(int32_t nConfigID);

    CSceneObj() : CSavedLevel(eEntityType::SceneObj, SceneObjPart_End) {}

    const sSceneObjConfig& GetConfig() const { return *m_pConfig; }

    // By somebody, or by itself.
    void Trigger(CCharacter* pInitiator = nullptr);
    void ForceGoToEndState();
    // From a state to the one that follows it. The same number can stand in a chain more than once; the first one counts.
    void GotoNextState(CCharacter* pInitiator, int32_t nStateID);
    // That one only begins; its work waits for the next use.
    void GotoNextStateWithoutTrigger(CCharacter* pInitiator, int32_t nStateID);
    void GotoStartState(CCharacter* pInitiator = nullptr);

    // None when the save knows a state that isn't in the chain any more.
    CSceneObjState_Base* GetCurState() const { return FindState(GetCurStateID()); }
    int32_t GetCurStateID() const;
    bool IsAtEnd() const { return GetCurStateID() == CSceneObjState_End::ID; }
    CSceneObjState_Base* GetStateAfter(int32_t nStateID) const;
    bool NextStateIsEndState(int32_t nStateID) const;

    // What shows it, while its place is shown.
    void BindGameObjRoot(CSceneObjRoot* pRoot);
    CSceneObjRoot* GetGameObjRoot() const { return m_pGameObjRoot.Get(); }
    void UpdateView() const;
    // Some are only there during a task, or during an activity.
    bool GetVisible() const;
    void CheckVisible() override;

    engine::Object* GetTransform() const override;
    glm::vec2 GetPositionByConfig() const override { return m_pConfig->v2SpawnPos; }
    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override;
    void DisActive() override;
    void RefreshByScene() override;
    void RefreshByActivity(int32_t nActivityID) override;

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;
    void OnRelease() override;

private:
    CSceneObjState_Base* FindState(int32_t nStateID) const;
    void ReleaseRoot();

    const sSceneObjConfig* m_pConfig = nullptr;
    std::vector<std::unique_ptr<CSceneObjState_Base>> m_listState;
    engine::Ref<CSceneObjRoot> m_pGameObjRoot;
};
