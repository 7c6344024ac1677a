#include "core/platform/attribution.h"
#include "engine/app/time.h"
#include "plots/story/scene.h"

namespace {

// Kettle Halt. The same noon at the Halt: the cups rattle, the screen goes dark for a year, and Ines comes in to a
// room that is too quiet.
struct CPlotGroup_Bihusuo_1100 : CPlotCommandGroup {
    CPlotGroup_Bihusuo_1100() : CPlotCommandGroup(15)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Director_HidePlayer>(0);
        Add<CPlotCommand_Cinema_SetPosition>(0, Point(15.63, 16.42));
        Add<CPlotCommand_Cinema_FadeIn>(0, 2, 6, 4.25);
        Add<CPlotCommand_HeadTalk_Point>(1, 2.5, Text{80100}, 0, 2.5, Point(14.574, 18.3));
        Add<CPlotCommand_Dialog>(4, Reply{1001});
        Add<CPlotCommand_UI_ShowTextIntro>(5.5, Text{80125}, 1, 6, 1, true);
        Add<CPlotCommand_Director_ShowPlayer>(8.5);
        Add<CPlotCommand_Cinema_BindPlayer>(8.5);
        Add<CPlotCommand_SceneObjTrigger>(8.5, SceneObj{110});
        Add<CPlotCommand_SceneObjTrigger>(8.5, SceneObj{114});
        Add<CPlotCommand_SceneObjTrigger>(8.5, SceneObj{115});
        Add<CPlotCommand_SceneObjTrigger>(8.5, SceneObj{117});
        Add<CPlotCommand_NewGuide_NeilAddPropToMax>(10.5);
        Add<CPlotCommand_AI_Resume>(13.5);
        Add<CPlotCommand_UI_Show>(13.5, CUIDefine::UI_Game_Input);
        CAttribution::SendOnce("af_tutorial_completion");
    }
};
const CPlotMaker<CPlotGroup_Bihusuo_1100> s_1100(1100);

// Kettle Halt. She asks Pell three questions, gets three taps, and takes on task 10.
struct CPlotGroup_Bihusuo_1101 : CPlotCommandGroup {
    CPlotGroup_Bihusuo_1101() : CPlotCommandGroup(13)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Cinema_Move>(1, 3, Point(10.65, 9.75));
        Add<CPlotCommand_HeadTalk_Point>(3, 3, Text{80300}, 0, 3, Point(10.4, 10.3));
        Add<CPlotCommand_WayfenAgent_Player>(2, 4, eMoveType::Run, Point(11.5, 10));
        Add<CPlotCommand_CinematicMode_Shutdown>(6, true);
        Add<CPlotCommand_Dialog>(6, Reply{1100});
        Add<CPlotCommand_CinematicMode_Active>(6 + 2 * engine::time::Delta(), true);
        Add<CPlotCommand_Cinema_MovePlayer>(7, 1.5);
        Add<CPlotCommand_Cinema_BindPlayer>(9);
        Add<CPlotCommand_CinematicMode_Shutdown>(9, false);
        Add<CPlotCommand_AI_Resume>(10);
        Add<CPlotCommand_UI_Show>(10, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_TaskAccept>(10, 10);
    }
};
const CPlotMaker<CPlotGroup_Bihusuo_1101> s_1101(1101);

// Kettle Halt. The ampoule works; when she next looks he stands on the platform and tells the rails about his mother.
struct CPlotGroup_Bihusuo_1105 : CPlotCommandGroup {
    CPlotGroup_Bihusuo_1105() : CPlotCommandGroup(15)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{115});
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{116});
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{19900});
        Add<CPlotCommand_Cinema_Move>(0, 3, Point(10.65, 9.75));
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_WayfenAgent_Player>(1, 5, eMoveType::Run, Point(12.2, 10.22));
        Add<CPlotCommand_HeadTalk_Player>(5, Text{80400}, 0, 3);
        Add<CPlotCommand_UI_ShowTextIntro>(8, Text{80415}, 1, 6, 1, true);
        Add<CPlotCommand_SceneObjTrigger>(9, SceneObj{116});
        Add<CPlotCommand_SceneObjTrigger>(9, SceneObj{112});
        Add<CPlotCommand_Cinema_BindPlayer>(9);
        Add<CPlotCommand_WayfenAgent_Player>(9, 2, eMoveType::Run, Point(13.62, 4.26));
        Add<CPlotCommand_Rotate_Player2Point>(13, Point(12.41, 5.03));
        Add<CPlotCommand_CinematicMode_Shutdown>(13, true);
        Add<CPlotCommand_CinematicMode_Active>(13 + 2 * engine::time::Delta(), true);
        Add<CPlotCommand_CinematicMode_Shutdown>(14, false);
        Add<CPlotCommand_AI_Resume>(15);
        Add<CPlotCommand_UI_Show>(15, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Bihusuo_1105> s_1105(1105);

// Kettle Halt. She lies down for five minutes, and counts them.
struct CPlotGroup_Bihusuo_1110 : CStoryScene {
    CPlotGroup_Bihusuo_1110() : CStoryScene(12)
    {
        TakeStage();
        Add<CPlotCommand_HeadTalk_Player>(0.5, Text{80430}, 0, 3);
        Add<CPlotCommand_HeadTalk_Player>(3.5, Text{80431}, 0, 3);
        Add<CPlotCommand_ScreenFader_Show>(5.5, 1, 1.5, 1);
        Add<CPlotCommand_Sleep>(7, 4);
        Add<CPlotCommand_HeadTalk_Player>(9, Text{80432}, 0, 3);
        Add<CPlotCommand_CinematicMode_Shutdown>(11, false);
        GiveStageBack(11.5);
    }
};
const CPlotMaker<CPlotGroup_Bihusuo_1110> s_1110(1110);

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
