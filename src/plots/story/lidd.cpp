#include "plots/story/scene.h"

namespace {

// Lidd. The lane to the Handle is closed with wardrobes and mortar.
struct CPlotGroup_Cunzhuang_2500 : CPlotCommandGroup {
    CPlotGroup_Cunzhuang_2500() : CPlotCommandGroup(21)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_WayfenAgent_Player>(1, 2.5, eMoveType::Walk, Point(48.72, 6));
        Add<CPlotCommand_HeadTalk_Player>(1, Text{60350}, 0, 3);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4, SceneObj{259500});
        Add<CPlotCommand_HeadTalk_Player>(5, Text{60351}, 0, 3);
        Add<CPlotCommand_Cinema_MoveSceneObj>(8, 1, SceneObj{259500});
        Add<CPlotCommand_WayfenAgent_Player>(9, 2, eMoveType::Walk, Point(50.27, 7.9));
        Add<CPlotCommand_Rotate_Player2Sceneobj>(12, SceneObj{259500});
        Add<CPlotCommand_HeadTalk_Player>(13, Text{60352}, 0, 4);
        Add<CPlotCommand_CinematicMode_Shutdown>(17, false);
        Add<CPlotCommand_GameLayout_Show>(18);
        Add<CPlotCommand_SceneObjTrigger>(18, SceneObj{259500});
        Add<CPlotCommand_Cinema_BindPlayer>(18.5);
        Add<CPlotCommand_AI_Resume>(19);
    }
};
const CPlotMaker<CPlotGroup_Cunzhuang_2500> s_2500(2500);

// Lidd. After the bean field she finds the four on Brandt's list, and greets their doors.
struct CPlotGroup_Cunzhuang_2501 : CPlotCommandGroup {
    CPlotGroup_Cunzhuang_2501() : CPlotCommandGroup(20)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(0.5, 1, eMoveType::Run, SceneObj{259800});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(1.6, SceneObj{259801});
        Add<CPlotCommand_HeadTalk_Player>(2, Text{80700}, 0, 4);
        Add<CPlotCommand_HeadTalk_Player>(7, Text{80705}, 0, 4);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(12, SceneObj{259802});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(13, SceneObj{259803});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(14, SceneObj{259804});
        Add<CPlotCommand_HeadTalk_Player>(15, Text{80710}, 0, 4);
        Add<CPlotCommand_CinematicMode_Shutdown>(19, false);
        Add<CPlotCommand_AI_Resume>(19.5);
        Add<CPlotCommand_GameLayout_Show>(19.5);
    }
};
const CPlotMaker<CPlotGroup_Cunzhuang_2501> s_2501(2501);

// Lidd. On her way to the mine she looks back at the girl who never speaks.
struct CPlotGroup_Cunzhuang_2505 : CPlotCommandGroup {
    CPlotGroup_Cunzhuang_2505() : CPlotCommandGroup(14)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_Cinema_MoveSceneObj>(1, 1.5, SceneObj{259810});
        Add<CPlotCommand_Cinema_MovePlayer>(4.5, 1.5);
        Add<CPlotCommand_Cinema_BindPlayer>(6);
        Add<CPlotCommand_HeadTalk_Player>(7, Text{80730}, 0, 4);
        Add<CPlotCommand_CinematicMode_Shutdown>(12, false);
        Add<CPlotCommand_AI_Resume>(13);
        Add<CPlotCommand_GameLayout_Show>(13);
    }
};
const CPlotMaker<CPlotGroup_Cunzhuang_2505> s_2505(2505);

// Lidd. June has come out for a tin of peaches, and is promised more.
struct CPlotGroup_Cunzhuang_2506 : CPromisePlot {
    CPlotGroup_Cunzhuang_2506() : CPromisePlot(Npc{250016}, Reply{100500}, 1019) {}
};
const CPlotMaker<CPlotGroup_Cunzhuang_2506> s_2506(2506);

// Lidd. Two old ladies hold a thief on the floor and correct his confession.
struct CPlotGroup_Cunzhuang_2510 : CPlotCommandGroup {
    CPlotGroup_Cunzhuang_2510() : CPlotCommandGroup(22)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_PlayAnim_NPC>(0, 1, Npc{2520}, 1, eMonsterAnimationState::Dead);
        Add<CPlotCommand_PlayAnim_NPC>(0, 1, Npc{2525}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_PlayAnim_NPC>(0, 1, Npc{2526}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_Rotate_Npc2Npc>(1, Npc{2520}, Npc{2525});
        Add<CPlotCommand_Rotate_Npc2Npc>(1, Npc{2525}, Npc{2520});
        Add<CPlotCommand_Rotate_Npc2Npc>(1, Npc{2526}, Npc{2520});
        Add<CPlotCommand_Cinema_MoveSceneObj>(1, 2, SceneObj{259820});
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{2525}, Text{80735}, 0, 4);
        Add<CPlotCommand_HeadTalk_NPC>(9, Npc{2520}, Text{80740}, 0, 4);
        Add<CPlotCommand_Cinema_MovePlayer>(14, 2);
        Add<CPlotCommand_Cinema_BindPlayer>(16);
        Add<CPlotCommand_HeadTalk_Player>(17, Text{80745}, 0, 4);
        Add<CPlotCommand_CinematicMode_Shutdown>(22, false);
        Add<CPlotCommand_AI_Resume>(20);
        Add<CPlotCommand_UI_Show>(21, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_GameLayout_Show>(21);
    }
};
const CPlotMaker<CPlotGroup_Cunzhuang_2510> s_2510(2510);

// Lidd. He says excuse me to the door, and goes to where he will wait for her.
struct CPlotGroup_Cunzhuang_2511 : CPlotCommandGroup {
    CPlotGroup_Cunzhuang_2511() : CPlotCommandGroup(2)
    {
        Add<CPlotCommand_WayfenAgent_NPC>(0, 2, Npc{2520}, eMoveType::Run, Point(17.6, 32.7), 0);
    }
};
const CPlotMaker<CPlotGroup_Cunzhuang_2511> s_2511(2511);

// Lidd. Paroled to her, he talks at the edge of the village until the fog lifts, and there lies the old ore line.
struct CPlotGroup_Cunzhuang_2515 : CPlotCommandGroup {
    CPlotGroup_Cunzhuang_2515() : CPlotCommandGroup(10)
    {
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Dialog>(0, Reply{2420});
        Add<CPlotCommand_UI_ShowTextIntro>(1, Text{80750}, 1, 7, 1, true);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(4, SceneObj{259830});
        Add<CPlotCommand_Rotate_NPC2SceneObj>(4.5, Npc{2521}, SceneObj{259831});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4.5, SceneObj{259831});
        Add<CPlotCommand_Dialog>(8, Reply{2440});
        Add<CPlotCommand_UI_Show>(9, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Cunzhuang_2515> s_2515(2515);

} // namespace
