#pragma once

#include "core/event/emsg.h"
#include "data/event_config.h"
#include "data/save_records.h"
#include "entity/entity_base.h"

// A goal of an area: somebody dead, or a thing at its end. It is looked up in the world each time.
class CEventAreaCondition {
public:
    explicit CEventAreaCondition(const sEventAreaConfig::sConditionConfig& config);

    bool IsReach() const;
    bool Is(sEventAreaConfig::eTargetType eType, int32_t nTargetID) const;
    std::string GetIcon() const;
    std::string GetDesc() const; // with how much of it is done
    // A thing that one can ask about; 0 is none.
    int32_t GetBindMateriel() const { return m_pConfig->nBindMaterielID; }

private:
    const sEventAreaConfig::sConditionConfig* m_pConfig;
    int32_t m_nTargetID = 0;
};

// A part of a place with goals of its own. One hears that there is something, comes nearer and learns what, and it is done
// when all goals are reached. While the player is in it, the screen lists them.
class CEventArea : public CSavedLevel<CEntityBase, eEntityEventAreaField> {
public:
    using eAreaState = sEventAreaConfig::eAreaState;

    // None when the table has no such area.
    static CEventArea* create(const sEntityAreaEventBuild& build);

    CEventArea() : CSavedLevel(eEntityType::EventArea, EventAreaPart_End) {}

    const sEventAreaConfig& GetConfig() const { return *m_pConfig; }
    eAreaState GetState() const;
    const std::vector<CEventAreaCondition>& GetConditionList() const { return m_listCondition; }

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;

private:
    void SetState(eAreaState eState);
    void OnEnterUnknow(const eMSG::sEventArea_EnterUnknow& enter);
    void OnEnterShow(const eMSG::sEventArea_EnterShow& enter);
    void OnExitShow(const eMSG::sEventArea_ExitShow& exit);
    void HideGoals();
    void OnUnitDead(const eMSG::sUnitDead& dead);
    void OnSceneObjEnd(const eMSG::sSceneobj_EnterEndState& end);
    void OnReached(sEventAreaConfig::eTargetType eType, int32_t nTargetID);
    void FinishWhenReached();

    const sEventAreaConfig* m_pConfig = nullptr;
    std::vector<CEventAreaCondition> m_listCondition;
    bool m_bIsWorking = false; // the player is in it, and sees its goals
};
