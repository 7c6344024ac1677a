#include "plots/story/scene.h"

namespace {

// Steepwood. By Crake's ledger she finds the first buyer, and Sams in the middle of the second division.
struct CPlotGroup_JiuNiKe_20201 : CPlotCommandGroup {
    CPlotGroup_JiuNiKe_20201() : CPlotCommandGroup(17)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_Rotate_Player2NPC>(0, 0, Npc{20200});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(0, 0, Npc{20200});
        Add<CPlotCommand_HeadTalk_Player>(1, Text{85800}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{20200}, Text{85805}, 0, 3);
        Add<CPlotCommand_HeadTalk_Player>(7, Text{85810}, 0, 3);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(11, 5, Npc{20200}, SceneObj{2029801}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_Player2NPC>(11, 2, Npc{20200});
        Add<CPlotCommand_CinematicMode_Shutdown>(14, false);
        Add<CPlotCommand_AI_SetAliveState>(15, 20200, eMonsterAliveState::Dead);
        Add<CPlotCommand_GameLayout_Show>(15);
        Add<CPlotCommand_AI_Resume>(16);
    }
};
const CPlotMaker<CPlotGroup_JiuNiKe_20201> s_20201(20201);

// Mart. The auctioneer puts up the one person in the valley who can't interrupt him.
struct CPlotGroup_Jiulin_20301 : CStoryScene {
    CPlotGroup_Jiulin_20301() : CStoryScene(7)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{2039805});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(2, SceneObj{2039901});
        Add<CPlotCommand_Director_HidePlayer>(2);
        Add<CPlotCommand_Cinema_SetCameraActive>(2, false);
        Add<CPlotCommand_SceneObjTrigger>(2, SceneObj{2039800});
        Add<CPlotCommand_WaitForEvent>(2, eMSG::Game_TimeLine_Finish);
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 0, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{2039800});
        Add<CPlotCommand_AI_SetAliveState>(4, 20300, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037000, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037001, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037002, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037003, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2034000, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_Stop>(4.5);
        Add<CPlotCommand_Cinema_SetCameraActive>(4, true);
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_CinematicMode_Shutdown>(4, false);
        Add<CPlotCommand_GameLayout_Show>(5);
        Add<CPlotCommand_UI_Show>(5, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_AI_Resume>(6);
        Add<CPlotCommand_AI_Resume>(6);
    }
};
const CPlotMaker<CPlotGroup_Jiulin_20301> s_20301(20301);

// Mart. She asks Bea what she would like for supper, and waits; across the river the Barkers' chain falls.
struct CPlotGroup_Jiulin_20305 : CStoryScene {
    CPlotGroup_Jiulin_20305() : CStoryScene(7)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_AI_SetAliveState>(2, 20300, eMonsterAliveState::Dead);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{2039805});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(2, SceneObj{2039900});
        Add<CPlotCommand_Director_HidePlayer>(2);
        Add<CPlotCommand_Cinema_SetCameraActive>(2, false);
        Add<CPlotCommand_SceneObjTrigger>(2, SceneObj{2039801});
        Add<CPlotCommand_WaitForEvent>(2, eMSG::Game_TimeLine_Finish);
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 0, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{2039801});
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{609855});
        Add<CPlotCommand_Cinema_SetCameraActive>(4, true);
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_CinematicMode_Shutdown>(4, false);
        Add<CPlotCommand_GameLayout_Show>(5);
        Add<CPlotCommand_UI_Show>(5, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_AI_Resume>(6);
    }
};
const CPlotMaker<CPlotGroup_Jiulin_20305> s_20305(20305);

// Number Nine. The second buyer took a pair, and they both reply at once.
struct CPlotGroup_JiuBen_20401 : CPlotCommandGroup {
    CPlotGroup_JiuBen_20401() : CPlotCommandGroup(22)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1, 1.5, eMoveType::Run, SceneObj{2049800});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(2.5, SceneObj{2049803});
        Add<CPlotCommand_HeadTalk_Player>(3, Text{85900}, 0, 2);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(4, 1.5, Npc{20400}, SceneObj{2049801}, eMoveType::Run, 0);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(4, 1.5, Npc{20405}, SceneObj{2049802}, eMoveType::Run, 0);
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{20400}, Text{85905}, 0, 1.5);
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{20405}, Text{85910}, 0, 1.5);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(5.5, 0, Npc{20400});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(5.5, 0, Npc{20405});
        Add<CPlotCommand_Rotate_Player2NPC>(6, 0, Npc{20400});
        Add<CPlotCommand_HeadTalk_Player>(6, Text{85915}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(9, Npc{20400}, Text{85920}, 0, 2);
        Add<CPlotCommand_Rotate_Player2NPC>(11, 4, Npc{20400});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(11, 6, Npc{20400}, SceneObj{2049804}, eMoveType::Run, 0);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(11.5, 6, Npc{20405}, SceneObj{2049804}, eMoveType::Run, 0);
        Add<CPlotCommand_CinematicMode_Shutdown>(16, false);
        Add<CPlotCommand_AI_SetAliveState>(16, 20400, eMonsterAliveState::Dead);
        Add<CPlotCommand_AI_SetAliveState>(16, 20405, eMonsterAliveState::Dead);
        Add<CPlotCommand_GameLayout_Show>(16);
        Add<CPlotCommand_AI_Resume>(16);
    }
};
const CPlotMaker<CPlotGroup_JiuBen_20401> s_20401(20401);

// Kettle Halt. Once all four are free they stand on the platform, and nobody has to be asked.
struct CPlotGroup_Quenby_22201 : CPlotCommandGroup {
    CPlotGroup_Quenby_22201() : CPlotCommandGroup(22)
    {
        Add<CPlotCommand_AI_Stop>(1);
        Add<CPlotCommand_CinematicMode_Active>(1, false);
        Add<CPlotCommand_Character_ResetInput>(1);
        Add<CPlotCommand_Character_SetState>(1, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(1);
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(2, Npc{22203}, SceneObj{2229800});
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(2, Npc{22204}, SceneObj{2229801});
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(2, Npc{22201}, SceneObj{2229802});
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(2, Npc{22202}, SceneObj{2229803});
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{2229804});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(2, SceneObj{2229805});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(2, 0, Npc{22201});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(2, 0, Npc{22202});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(2, 0, Npc{22203});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(2, 0, Npc{22204});
        Add<CPlotCommand_HeadTalk_Player>(4, Text{86000}, 0, 2);
        Add<CPlotCommand_HeadTalk_NPC>(5, Npc{22203}, Text{86000}, 0, 1);
        Add<CPlotCommand_HeadTalk_NPC>(5, Npc{22204}, Text{86000}, 0, 1);
        Add<CPlotCommand_HeadTalk_NPC>(5, Npc{22201}, Text{86000}, 0, 1);
        Add<CPlotCommand_HeadTalk_NPC>(5, Npc{22202}, Text{86000}, 0, 1);
        Add<CPlotCommand_HeadTalk_NPC>(7, Npc{22203}, Text{86005}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(10, Npc{22204}, Text{86010}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(13, Npc{22201}, Text{86015}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(16, Npc{22202}, Text{86020}, 0, 3);
        Add<CPlotCommand_CinematicMode_Shutdown>(19, false);
        Add<CPlotCommand_GameLayout_Show>(20);
        Add<CPlotCommand_AI_Resume>(21);
    }
};
const CPlotMaker<CPlotGroup_Quenby_22201> s_22201(22201);

} // namespace
