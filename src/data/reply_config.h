/*
 * Holds the steps of dialogs as rows that point to each other by id. A step's eAction decides how
 * its szParam is to be understood, and szNext names where the dialog goes from there.
 */
#pragma once

#include "data/config_loader.h"

// One step of a dialog.
struct sReplyConfig {
    enum class eSlotType : int32_t { Null = 0, Left = 1, Right = 2 };
    // The numbers are written out and have gaps, so a kind can be added without shifting the
    // others.
    enum class eActionType : int32_t {
        AddContent_Text = 0,
        AddContent_Image = 1,
        AddContent_ItemList = 2,
        AddContent_Choose = 3,
        Empty = 10,
        LinkAction_Parallel = 11,
        LinkAction_Serial = 12,
        DialogBG_Show = 13,
        DialogBG_Hide = 14,
        Camera_Move2SceneObj = 20,
        Camera_Move2Point = 21,
        Camera_Move2Player = 22,
        Cemera_Move2Monster = 23,
        Delay = 24,
        UI_ShowInput = 25,
        UI_HideInput = 26,
        TaskAccept = 27,
        TaskFinish = 28,
        SceneObj_Trigger = 29,
        SceneObj_EndState = 30,
        AI_Pause = 31,
        AI_Resume = 32,
        PlayEffectSound_2D = 33,
        UI_ShowAdvice = 34,
        ReqeustComment = 35,
        TimeLine_WaitPause = 40,
        TimeLine_Resume = 41,
        NewGuideMap_Show = 101,
        NewGuideMap_Hide = 102,
        NewGuideMap_PlayAnim = 103,
    };

    int32_t nID = 0;
    eSlotType eSlot = eSlotType::Null; // where the speaker stands
    std::string szIcon_Head;
    eActionType eAction = eActionType::AddContent_Text;
    // A text because its form varies: one id for some actions, several joined by + for a choice.
    std::string szParam; // each action reads its own meaning
    // Also a text, since a choice needs one id for each answer: "21+22" goes with two answers.
    std::string szNext;  // the next step; none ends the dialog
    bool bImportent = false;
};

class CReplyConfigLoader : public CConfigTable<sReplyConfig, eGameConfigType::Reply> {
public:
    CReplyConfigLoader();
};
