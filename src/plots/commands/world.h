#pragma once

#include "entity/alive_state.h"
#include "plots/actors.h"

// What a plot changes in the world. See CPlotCommand for what the functions are.

// --- Monsters and people

// All of them, where the player is, stand still; what a plot makes them do they do all the same.
struct CPlotCommand_AI_Stop {
    void OnTrigger() const;
};
struct CPlotCommand_AI_Resume {
    void OnTrigger() const;
};
// An NPC, or else a monster.
struct CPlotCommand_AI_SetAliveState {
    int32_t nConfigID;
    eMonsterAliveState eState;
    void OnTrigger() const;
    void OnMissed() const { OnTrigger(); }
};
// The squad of the first morning goes on.
struct CPlotCommand_NewGuide_SOTMove {
    void OnTrigger() const;
    void OnMissed() const { OnTrigger(); }
};

// --- Things, tasks and places

struct CPlotCommand_SceneObjTrigger {
    SceneObj what;
    void OnTrigger() const;
    void OnMissed() const { OnTrigger(); }
};
struct CPlotCommand_SceneObjForceEnd {
    SceneObj what;
    void OnTrigger() const;
    void OnMissed() const { OnTrigger(); }
};
struct CPlotCommand_SceneObjActive {
    SceneObj what;
    bool bActive;
    void OnTrigger() const;
};
struct CPlotCommand_Action {
    int32_t nActionID;
    void OnTrigger() const;
    void OnMissed() const { OnTrigger(); }
};
struct CPlotCommand_TaskAccept {
    int32_t nTaskID;
    void OnTrigger() const;
    void OnMissed() const { OnTrigger(); }
};
struct CPlotCommand_LoadingScene {
    int32_t nSceneID;
    int32_t nSpawnPoint;
    bool bShowLoading = false;
    bool bOnlyFadeOut = false;
    void OnTrigger() const;
    void OnMissed() const;
};
struct CPlotCommand_ShutdownGameWorld {
    void OnTrigger() const;
};
// For whoever tries something else: at home, as if the first morning and the first words to Pell were over. Nothing from the
// bridge is left, and no task was taken on.
void SkipFirstMorning();

// --- The player

struct CPlotCommand_Director_HidePlayer {
    void OnTrigger() const;
};
struct CPlotCommand_Director_ShowPlayer {
    void OnTrigger() const;
};
struct CPlotCommand_NewGuide_NeilAddPropToMax {
    void OnTrigger() const;
};
// She sleeps so long, and wakes up well: nobody gets better faster than by a night.
struct CPlotCommand_Sleep {
    int32_t nHours;
    void OnTrigger() const;
    void OnMissed() const { OnTrigger(); }
};
// What one carries on the first morning, and has lost after it.
struct CPlotCommand_NewGuide_NeilEquip {
    void OnTrigger() const;
};
struct CPlotCommand_NewGuide_NeilUnEquip {
    void OnTrigger() const;
};
