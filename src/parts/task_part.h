#pragma once

#include "data/task_config.h"
#include "entity/director.h"
#include "parts/task_trigger.h"

#include <map>

class CTaskPart;

// A task of the player's. It can be accepted when those before it are finished and its conditions hold, counts its goals,
// and is finished when they are reached. Around both a talk or a plot may be played, and actions follow.
class CTask : public engine::Tracked {
public:
    CTask(CTaskPart& owner, const sTaskConfig& config);

    CTaskPart& GetPart() const { return m_owner; }
    const sTaskConfig& GetConfig() const { return m_config; }
    const std::vector<std::unique_ptr<CTaskTrigger>>& GetTriggerList() const { return m_listTrigger; }

    sTaskConfig::eTaskState GetTaskState() const;
    bool IsAccept() const;
    bool IsFinish() const;
    // What is to be done, in one line, as far as the player knows by now.
    const std::string& GetShortDesc() const
    {
        return KnowsBetter() ? m_config.szStringDesc_Later : m_config.szStringDesc_Short;
    }
    bool KnowsBetter() const;
    bool CanAcceptTask() const { return IsConditionShow() && IsConditionAccept(); }
    bool CanFinishTask() const { return IsConditionTrigger() && IsConditionFinish(); }

    // The first of each asks the conditions, the second doesn't. Both do nothing while the same is under way.
    void ReqAcceptTask();
    void AcceptTask();
    void ReqFinishTask();
    void FinishTask();

    void Active(); // its goals are counted
    void OnLogin();
    void OnTrigger(); // a goal has come nearer

private:
    bool IsConditionShow() const;
    bool IsConditionAccept() const;
    bool IsConditionFinish() const;
    bool IsConditionTrigger() const;
    void ExAccept();
    void ExFinishTask();

    CTaskPart& m_owner;
    const sTaskConfig& m_config;
    std::vector<std::unique_ptr<CTaskTrigger>> m_listTrigger;
    bool m_bAccepting = false;
    bool m_bFinishing = false;
};

// All tasks of the game, and how far the player has come with them.
class CTaskPart : public CPart<CDirector, DirectorPart_TaskPart> {
public:
    // None for an id that no task has.
    CTask* GetTask(int32_t nTaskID) const;

    // With force, whatever its conditions say. What is said at the start and the end is heard out before it counts.
    void AcceptTask(int32_t nTaskID, bool bForce = false);
    void FinishTask(int32_t nTaskID, bool bForce = false);
    bool CanAcceptTask(int32_t nTaskID) const;
    bool CanFinishTask(int32_t nTaskID) const;
    bool IsAcceptTask(int32_t nTaskID) const;
    bool IsFinishTask(int32_t nTaskID) const;
    const std::vector<int32_t>& GetAcceptTaskList() const { return m_listAccept; } // main tasks first
    const std::vector<int32_t>& GetFinishTaskList() const { return m_listFinish; }
    void ClearFinishTaskList() { m_listFinish.clear(); }

    // One group of tasks is followed at a time; main tasks always are.
    std::vector<int32_t> GetTrackTaskList() const;
    bool IsTaskTracking(int32_t nTaskID) const;
    void AddTrackTask(int32_t nTaskID);
    void RemoveTrackTask(int32_t nTaskID);

    bool Active() override;
    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

protected:
    bool OnCreate() override;
    void OnRelease() override { m_dicTask.clear(); }

private:
    friend class CTask;
    friend class CTaskTrigger;

    void GoOn();
    void RecordAccept(int32_t nTaskID);
    void RecordFinish(const CTask& task);
    bool HaveTaskTracking() const;
    int32_t GetSaveData(int32_t nSaveID) const;
    void SetSaveData(int32_t nSaveID, int32_t nNum) { m_dicTriggerData[nSaveID] = nNum; }

    std::map<int32_t, std::unique_ptr<CTask>> m_dicTask;
    std::vector<int32_t> m_listAccept;
    std::vector<int32_t> m_listFinish;
    std::map<int32_t, int32_t> m_dicTriggerData; // what the goals have counted, by their rows
    std::vector<int32_t> m_listTracing;          // groups, not tasks
    engine::Token m_goOn;
};
