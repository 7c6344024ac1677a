#pragma once

#include "core/event/event_engine.h"
#include "data/task_config.h"

class CTask;

// One countable goal of a task. While it is active it hears the event that its kind counts, and tells its task after every
// step. What it has counted lies in the task part under its row's id, is saved there, and is shared by all tasks with it.
class CTaskTrigger : public engine::Tracked {
public:
    // None, with a line in the log, for a row that isn't there or can't be read.
    static std::unique_ptr<CTaskTrigger> GetTrigger(CTask& owner, int32_t nTriggerID);

    explicit CTaskTrigger(CTask& owner, const sTaskTriggerConfig& config) : m_owner(owner), m_config(config) {}

    void Active();
    void ShutDown() { m_event.End(); }
    bool IsReach() const;
    // The goal in words; with numbers where there are many to kill.
    std::string GetDesc() const;
    void Recycle();

    // Whether it is about this one.
    bool IsTarget(int32_t nID) const;
    int32_t GetTargetState() const { return m_nTargetState; }

private:
    bool ReadParams();
    int32_t GetCount() const;
    void OnEvent(const BaseCore::CEventData& event);

    CTask& m_owner;
    const sTaskTriggerConfig& m_config;
    std::vector<int32_t> m_listTarget; // whom or what it is about, by the kind
    int32_t m_nTargetState = 0;
    engine::Token m_event;
};
