#pragma once

#include "data/task_config.h"
#include "engine/object/component.h"

#include <vector>

class CTask;
class CTaskPart;
struct sMonsterConfig;

// What the task panel, the journal and the board have in common.

// None while no world is played.
CTaskPart* GetTasks();

// The sign of a task's kind.
void SetTaskIcon(engine::Object& root, std::string_view szImage, std::string_view szPrefix, const sTaskConfig& config);

// Whom the player can go to now to end a task; none while there is more to do, and when nobody waits for it.
const sMonsterConfig* WhoTakesBack(const CTask& task);

// What is to be done for a task, a line for each goal that has words, and at last who waits for it; or all of it in one line. Those
// that are reached stand in green on the dark panel of the game screen, and have a tick on paper.
void ShowGoals(engine::Object& parent, std::string_view szTemplate, const CTask& task, bool bOnScreen = false);

// Tasks to choose from, one of them chosen.
class CUITaskDetailGroup : public engine::Component {
public:
    void Refresh(const std::vector<int32_t>& listTask, int32_t nChosen, bool bShowTrace);
    void SetCallback(engine::Callback<void(int32_t nTaskID)> onChoose) { m_onChoose = std::move(onChoose); }
    void Choose(int32_t nTaskID) const { m_onChoose(nTaskID); }

private:
    std::string m_szTemplate = "ui_taskpanel_item";
    engine::Ref<engine::Object> m_pGrid;
    engine::Callback<void(int32_t)> m_onChoose;

    friend void Register(engine::ClassOf<CUITaskDetailGroup>&);
};

// The whole story of a task, and its goals.
class CUITaskDetailPanel : public engine::Component {
public:
    void Refresh(const CTask& task);

private:
    std::string m_szTemplate = "ui_taskpanel_triggeritem";
    engine::Ref<engine::Object> m_pGrid;

    friend void Register(engine::ClassOf<CUITaskDetailPanel>&);
};
