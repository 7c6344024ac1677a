#include "plots/story/scene.h"

namespace {

// Steepwood. A man counts his traps on nine fingers, and she remembers how Holt taught them to begin.
struct CPlotGroup_XiaoSenLin_701 : CStoryScene {
    CPlotGroup_XiaoSenLin_701() : CStoryScene(18)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Cinema_MoveMonster>(1, 3, Monster{71600});
        Add<CPlotCommand_UI_ShowTextIntro>(5, Text{65314}, 1, 6, 1, true);
        PlayFilm(9, SceneObj{79911});
        Add<CPlotCommand_Dialog>(11, Reply{1150});
        Add<CPlotCommand_UI_ShowTextIntro>(12, Text{0}, 1, 4, 1, true);
        Add<CPlotCommand_Cinema_SetCameraActive>(13, true);
        Add<CPlotCommand_Cinema_BindPlayer>(13);
        Add<CPlotCommand_SceneObjTrigger>(13, SceneObj{79911});
        Add<CPlotCommand_AI_Resume>(16);
        Add<CPlotCommand_UI_Show>(16, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_HeadTalk_Player>(16, Text{65315}, 0, 3);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(16, "sound_story_kteach.mp3", false, 0);
    }
};
const CPlotMaker<CPlotGroup_XiaoSenLin_701> s_701(701);

// Steepwood. Otto has come out of the signal box, and is promised something.
struct CPlotGroup_XiaoSenLin_702 : CPromisePlot {
    CPlotGroup_XiaoSenLin_702() : CPromisePlot(Npc{40010}, Reply{100510}, 1018) {}
};
const CPlotMaker<CPlotGroup_XiaoSenLin_702> s_702(702);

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

} // namespace
