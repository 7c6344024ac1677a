#pragma once

#include <glm/vec2.hpp>

#include <cstdint>
#include <string>

// The events of the game and what each carries. Other parts, saves of plots among them, know events by their number.
struct eMSG {
    enum EVENT : int32_t {
        Null = 0,
        SystemInitComplete = 1,
        PlayerInitComplete = 2,
        GameWorldInitComplete = 3,
        Game_Player_AchieveReach = 4, // sAchieveReach
        Game_Director_Active = 5,
        Game_Director_ShutDown = 6,
        Game_Director_TeamCharaterChange = 7,
        Game_Director_AcceptTask = 8,       // sDirector_AcceptTask
        Game_Director_FinishTask = 9,       // sDirector_FinishTask
        Game_Director_TrackTask = 10,       // sDirector_TrackTask
        Game_Director_CancelTrackTask = 11, // sDirector_CancelTrackTask
        Game_Director_RefreshTask = 12,
        Game_Fight_Pause = 13,
        Game_Fight_Resume = 14,
        Game_Character_Enter_Scene = 15, // sCharacter_Enter_Scene
        Game_Character_Exit_Scene = 16,  // sSceneExit
        Game_Character_EquipmentChange = 17,
        Game_Character_OnEnterAttackCancel = 18,
        Game_Character_OnExitAttackCancel = 19,
        Game_Character_OnAttackCancel = 20,
        Game_Character_MovePos = 21,            // glm::vec2
        Game_Character_UseMateriel = 22,        // sUseMateriel; its source is the character's UID
        Game_Character_CreateMateriel = 23,     // sCharacter_CreateMateriel
        Game_Character_ChangeCurCharacter = 24, // sCharacter_ChangeCurrentCharacter
        Game_Character_HP_Change = 25,
        Game_Character_Hungry_Change = 26,
        Game_Character_EnterTalkState = 27, // sCharacter_EnterTalkState
        Game_Character_ExitTalkState = 28,  // sCharacter_ExitTalkState
        Game_Character_PackSize_Change = 29,
        Game_Character_Exchange = 30,        // sCharacter_Exchange
        Game_Character_RepairMateriel = 31,  // sCharacter_RepairMateriel
        Game_Chatacter_DropMateriel = 32,    // sChatacter_DropMateriel
        Game_Character_EquipmentBroken = 33, // sCharacter_EquipmentBroken
        Game_Character_Respawn = 34,         // sCharacter_Respawn
        Game_GameTime_Change = 35,
        Game_GameTime_PassDay = 36, // sGameTime_PassDay
        Game_Camera_Shake = 37,     // sCameraShakeData
        Game_SaveBodeng = 38,
        Game_Sceneobj_EnterTargetState = 39, // sSceneobj_EnterTargetState
        Game_Sceneobj_EnterEndState = 40,    // sSceneobj_EnterEndState
        Game_Scene_Refresh = 41,             // sScene_Refresh
        Game_Save_Complete = 42,
        Game_Unit_HP_Change = 43,       // sUnitHP_Change
        Game_Unit_OnHit = 44,           // sUnitOnHit
        Game_Unit_Dead = 45,            // sUnitDead
        Game_Unit_AddBuff = 46,         // sUnit_AddBuff
        Game_Unit_RemoveBuff = 47,      // sUnit_RemoveBuff
        Game_Unit_GroupAttack = 48,     // sUnit_GroupAttack
        Game_Unit_DestroyDeadBody = 49, // sUnit_DestroyDeadBody
        Game_NewGuide_SOT_MoveForward = 50,
        Game_EventArea_EnterUnknow = 51, // sEventArea_EnterUnknow
        Game_EventArea_EnterShow = 52,   // sEventArea_EnterShow
        Game_EventArea_ExitShow = 53,    // sEventArea_ExitShow
        Game_Task_EnterFinishArea = 54,  // sTask_EnterFinishArea
        Game_Joystick_Move_Reset = 55,
        Game_Joystick_Attack_Reset = 56,
        Game_Input_UpdateEventAreaUI = 57, // sEventArea_UpdateUI
        Game_Input_ShowEventAreaUI = 58,   // sEventArea_ShowUI
        Game_Input_HideEventAreaUI = 59,   // sEventArea_HideUI
        Game_Input_FinishEventArea = 60,   // sEventArea_Finish
        Game_Input_AttackJoystickDown = 61,
        Game_Input_AttackJoystickUp = 62,
        Game_Input_ShowSmallmapTips = 63,
        Game_Input_ShowFastrunTips = 64,
        Game_Input_ShowHomeTips = 65,
        Game_Smallmap_OpenWnd = 66,
        Game_TimeLine_Pause = 67,
        Game_TimeLine_Resume = 68,
        Game_TimeLine_Finish = 69,
        Game_BoDeng_RecordTalk = 70,
        Game_BoDeng_RemoveTalk = 71,
        Game_AD_Reward = 72, // sGame_AD_Reward
        Account_Bind_Succ = 76,
        Account_BindWithChangeToken = 77, // sAccount_BindWithChangeToken
        Player_Enter_UIMain = 78,
        Player_StartNewGame = 79,
        Player_ContinueGame = 80,
        Player_FinishComment = 83,
        RefreshRedDot = 84,
    };
    enum PRIORITY : int32_t { START = 0 };

    // clang-format off
    struct sAchieveReach { int32_t nAchieveID; int32_t nLevel; };
    struct sUseMateriel { uint64_t uCharacterUID; int32_t nMaterielID; };
    struct sCharacter_Enter_Scene { int32_t nSceneID; int32_t nPlayerSpawnID; bool bFirstTime; };
    struct sSceneExit { int32_t nSceneID; };
    struct sCameraShakeData {
        enum eCameraShakeType { Slight = 0, Normal = 1, Heavy = 2, Explode_Shoulei = 3, Custom = 4 } eType;
        glm::vec2 v2Strength;
        int32_t nVibrato;
        float fDuration;
        float fSmoothness;
        float fRandomness;
    };
    struct sUnitHP_Change { uint64_t uUnitUID; };
    struct sUnitOnHit { uint64_t uUnitUID; uint64_t uAttackerUID; };
    struct sUnitDead { uint64_t uUnitUID; int32_t nUnitConfigID; uint64_t uAttackerUID; };
    struct sCharacter_EnterTalkState { uint64_t uTarget; };
    struct sCharacter_ExitTalkState { uint64_t uTarget; };
    struct sUnit_AddBuff { uint64_t uUnitUID; int32_t nBuffConfigID; };
    struct sUnit_RemoveBuff { uint64_t uUnitUID; int32_t nBuffConfigID; };
    struct sCharacter_ChangeCurrentCharacter { uint64_t uOldCharacterUID; uint64_t uCurCharacterUID; };
    struct sUnit_GroupAttack { uint64_t uFireUID; uint64_t uTargetUID; int32_t nBelongGroup; };
    struct sUnit_DestroyDeadBody { uint64_t uUnitUID; };
    struct sEventArea_EnterUnknow { int32_t nEventAreaID; };
    struct sEventArea_EnterShow { int32_t nEventAreaID; };
    struct sEventArea_ExitShow { int32_t nEventAreaID; };
    struct sSceneobj_EnterTargetState { int32_t nConfigID; int32_t nStateID; };
    struct sSceneobj_EnterEndState { int32_t nConfigID; };
    struct sEventArea_ShowUI { int32_t nEventAreaID; };
    struct sEventArea_HideUI { int32_t nEventAreaID; };
    struct sEventArea_Finish { int32_t nEventAreaID; };
    struct sEventArea_UpdateUI { int32_t nEventAreaID; };
    struct sDirector_AcceptTask { int32_t nTaskID; };
    struct sDirector_FinishTask { int32_t nTaskID; };
    struct sDirector_TrackTask { int32_t nTaskID; int32_t nGroupID; };
    struct sDirector_CancelTrackTask { int32_t nTaskID; int32_t nGroupID; };
    struct sTask_EnterFinishArea { int32_t nAreaID; };
    struct sGameTime_PassDay { int32_t nOldDay; int32_t nNewDay; };
    struct sScene_Refresh { int32_t nSceneID; };
    struct sCharacter_CreateMateriel { int32_t nConfigID; int32_t nNum; };
    struct sCharacter_Exchange { int32_t nExchangeID; bool bUseDiamond; };
    struct sCharacter_RepairMateriel { int32_t nMaterielID; };
    struct sChatacter_DropMateriel { int32_t nConfigID; int32_t nNum; };
    struct sCharacter_EquipmentBroken { int32_t nConfigID; };
    struct sCharacter_Respawn { enum eRespawnType { LoadDB = 0, Home = 1 } eType; };
    struct sGame_AD_Reward { std::string szADFlag; std::string param; };
    struct sAccount_BindWithChangeToken { std::string szToken; };
    // clang-format on
};
