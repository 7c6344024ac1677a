#pragma once

#include <glm/vec2.hpp>

#include <cstdint>
#include <string>
#include <type_traits>

// The events that tables and other subsystems know by their number, and the record that each carries. A new one needs no
// number, and so no place here: core/event/own_event.h shows how it is only its record.
struct eMSG {
    enum EVENT : int32_t {
        Null = 0,
        SystemInitComplete = 1,
        PlayerInitComplete = 2,
        GameWorldInitComplete = 3,
        Game_Player_AchieveReach = 4,
        Game_Director_Active = 5,
        Game_Director_ShutDown = 6,
        Game_Director_TeamCharaterChange = 7,
        Game_Director_AcceptTask = 8,
        Game_Director_FinishTask = 9,
        Game_Director_TrackTask = 10,
        Game_Director_CancelTrackTask = 11,
        Game_Director_RefreshTask = 12,
        Game_Fight_Pause = 13,
        Game_Fight_Resume = 14,
        Game_Character_Enter_Scene = 15,
        Game_Character_Exit_Scene = 16,
        Game_Character_EquipmentChange = 17,
        Game_Character_OnEnterAttackCancel = 18,
        Game_Character_OnExitAttackCancel = 19,
        Game_Character_OnAttackCancel = 20,
        Game_Character_MovePos = 21,
        Game_Character_UseMateriel = 22,
        Game_Character_CreateMateriel = 23,
        Game_Character_ChangeCurCharacter = 24,
        Game_Character_HP_Change = 25,
        Game_Character_Hungry_Change = 26,
        Game_Character_EnterTalkState = 27,
        Game_Character_ExitTalkState = 28,
        Game_Character_PackSize_Change = 29,
        Game_Character_Exchange = 30,
        Game_Character_RepairMateriel = 31,
        Game_Chatacter_DropMateriel = 32,
        Game_Character_EquipmentBroken = 33,
        Game_Character_Respawn = 34,
        Game_GameTime_Change = 35,
        Game_GameTime_PassDay = 36,
        Game_Camera_Shake = 37,
        Game_SaveBodeng = 38,
        Game_Sceneobj_EnterTargetState = 39,
        Game_Sceneobj_EnterEndState = 40,
        Game_Scene_Refresh = 41,
        Game_Save_Complete = 42,
        Game_Unit_HP_Change = 43,
        Game_Unit_OnHit = 44,
        Game_Unit_Dead = 45,
        Game_Unit_AddBuff = 46,
        Game_Unit_RemoveBuff = 47,
        Game_Unit_GroupAttack = 48,
        Game_Unit_DestroyDeadBody = 49,
        Game_NewGuide_SOT_MoveForward = 50,
        Game_EventArea_EnterUnknow = 51,
        Game_EventArea_EnterShow = 52,
        Game_EventArea_ExitShow = 53,
        Game_Task_EnterFinishArea = 54,
        Game_Joystick_Move_Reset = 55,
        Game_Joystick_Attack_Reset = 56,
        Game_Input_UpdateEventAreaUI = 57,
        Game_Input_ShowEventAreaUI = 58,
        Game_Input_HideEventAreaUI = 59,
        Game_Input_FinishEventArea = 60,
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
        Game_AD_Reward = 72,
        Account_Bind_Succ = 76,
        Account_BindWithChangeToken = 77,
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
    struct sGameTime_PassDay { int32_t nOldDay; int32_t nNewDay; }; // mostly while she sleeps: in a scene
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

    // What an event carries: eMSG::Record<eMSG::Game_Unit_Dead> is sUnitDead. Those that aren't listed carry nothing.
    struct sNothing {};
    template <EVENT eEvent>
    using ID = std::integral_constant<EVENT, eEvent>;

    static sNothing Of(...);
    static sAchieveReach Of(ID<Game_Player_AchieveReach>);
    static sDirector_AcceptTask Of(ID<Game_Director_AcceptTask>);
    static sDirector_FinishTask Of(ID<Game_Director_FinishTask>);
    static sDirector_TrackTask Of(ID<Game_Director_TrackTask>);
    static sDirector_CancelTrackTask Of(ID<Game_Director_CancelTrackTask>);
    static sCharacter_Enter_Scene Of(ID<Game_Character_Enter_Scene>);
    static sSceneExit Of(ID<Game_Character_Exit_Scene>);
    static glm::vec2 Of(ID<Game_Character_MovePos>);        // where the player stands now
    static sUseMateriel Of(ID<Game_Character_UseMateriel>); // its source is the character's UID
    static sCharacter_CreateMateriel Of(ID<Game_Character_CreateMateriel>);
    static sCharacter_ChangeCurrentCharacter Of(ID<Game_Character_ChangeCurCharacter>);
    static sCharacter_EnterTalkState Of(ID<Game_Character_EnterTalkState>);
    static sCharacter_ExitTalkState Of(ID<Game_Character_ExitTalkState>);
    static sCharacter_Exchange Of(ID<Game_Character_Exchange>);
    static sCharacter_RepairMateriel Of(ID<Game_Character_RepairMateriel>);
    static sChatacter_DropMateriel Of(ID<Game_Chatacter_DropMateriel>);
    static sCharacter_EquipmentBroken Of(ID<Game_Character_EquipmentBroken>);
    static sCharacter_Respawn Of(ID<Game_Character_Respawn>);
    static sGameTime_PassDay Of(ID<Game_GameTime_PassDay>);
    static sCameraShakeData Of(ID<Game_Camera_Shake>);
    static sSceneobj_EnterTargetState Of(ID<Game_Sceneobj_EnterTargetState>);
    static sSceneobj_EnterEndState Of(ID<Game_Sceneobj_EnterEndState>);
    static sScene_Refresh Of(ID<Game_Scene_Refresh>);
    static sUnitHP_Change Of(ID<Game_Unit_HP_Change>);
    static sUnitOnHit Of(ID<Game_Unit_OnHit>);
    static sUnitDead Of(ID<Game_Unit_Dead>);
    static sUnit_AddBuff Of(ID<Game_Unit_AddBuff>);
    static sUnit_RemoveBuff Of(ID<Game_Unit_RemoveBuff>);
    static sUnit_GroupAttack Of(ID<Game_Unit_GroupAttack>);
    static sUnit_DestroyDeadBody Of(ID<Game_Unit_DestroyDeadBody>);
    static sEventArea_EnterUnknow Of(ID<Game_EventArea_EnterUnknow>);
    static sEventArea_EnterShow Of(ID<Game_EventArea_EnterShow>);
    static sEventArea_ExitShow Of(ID<Game_EventArea_ExitShow>);
    static sTask_EnterFinishArea Of(ID<Game_Task_EnterFinishArea>);
    static sEventArea_UpdateUI Of(ID<Game_Input_UpdateEventAreaUI>);
    static sEventArea_ShowUI Of(ID<Game_Input_ShowEventAreaUI>);
    static sEventArea_HideUI Of(ID<Game_Input_HideEventAreaUI>);
    static sEventArea_Finish Of(ID<Game_Input_FinishEventArea>);
    static sGame_AD_Reward Of(ID<Game_AD_Reward>);
    static sAccount_BindWithChangeToken Of(ID<Account_BindWithChangeToken>);

    template <EVENT eEvent>
    using Record = decltype(Of(ID<eEvent>()));
};
