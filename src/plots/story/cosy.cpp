#include "plots/story/scene.h"

namespace {

// Cosy. The porter comes running with a key and a slate, and behind the door thirty women eat without a word.
struct CPlotGroup_Ban_2601 : CPlotCommandGroup {
    CPlotGroup_Ban_2601() : CPlotCommandGroup(16)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(0.5, 1, eMoveType::Run, SceneObj{269850});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(1.6, SceneObj{269900});
        Add<CPlotCommand_HeadTalk_Player>(2, Text{80600}, 0, 4);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(2, 3, Npc{2610}, SceneObj{269851}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_NPC2SceneObj>(5.1, Npc{2610}, SceneObj{269900});
        Add<CPlotCommand_SceneObjForceEnd>(5.5, SceneObj{269900});
        Add<CPlotCommand_CinematicMode_Shutdown>(6, false);
        Add<CPlotCommand_Dialog>(6.5, Reply{2100});
        Add<CPlotCommand_CinematicMode_Active>(7, false);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(8, 4, Npc{2610}, SceneObj{269853}, eMoveType::Run, 0);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(8.5, 4, eMoveType::Run, SceneObj{269852});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(13.1, SceneObj{269820});
        Add<CPlotCommand_Rotate_NPC2SceneObj>(13.1, Npc{2610}, SceneObj{269820});
        Add<CPlotCommand_CinematicMode_Shutdown>(13.5, false);
        Add<CPlotCommand_Dialog>(13.5, Reply{2120});
        Add<CPlotCommand_AI_Resume>(15);
        Add<CPlotCommand_UI_Show>(15, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Ban_2601> s_2601(2601);

// Cosy. The only noise in the house is the sister who keeps it quiet; Ines floors her and says sorry, and regrets
// both.
struct CPlotGroup_Ban_2605 : CPlotCommandGroup {
    CPlotGroup_Ban_2605() : CPlotCommandGroup(18)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Character_ChangeDefaultWeapon>(0);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(0, 0.1, Npc{2601});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(0.5, 2, eMoveType::Run, SceneObj{269858});
        Add<CPlotCommand_Rotate_Player2NPC>(2.5, 0.1, Npc{2601});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(2.5, 0.1, Npc{2601});
        Add<CPlotCommand_Cinema_MoveNPC>(3, 1, Npc{2601});
        Add<CPlotCommand_Cinema_BindNPC>(4, Npc{2601});
        Add<CPlotCommand_PlayAnim_NPC>(4, 2, Npc{2601}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{2601}, Text{80630}, 0, 2);
        Add<CPlotCommand_WayfenAgent_NPC2Player>(6, 1.3, Npc{2601}, eMoveType::Run, 0.3);
        Add<CPlotCommand_HeadTalk_NPC>(6, Npc{2601}, Text{80635}, 0, 2);
        Add<CPlotCommand_HeadTalk_Player>(6.1, Text{80640}, 0, 1);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(6.3, 0.7, eMoveType::Run, SceneObj{269859});
        Add<CPlotCommand_PlayAnim_NPC>(7.3, 0.2, Npc{2601}, 5, eMonsterAnimationState::Attack_Prepare_0);
        Add<CPlotCommand_PlayAnim_NPC>(7.5, 1, Npc{2601}, 1, eMonsterAnimationState::Attack_0);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(8.5, 0.1, Npc{2601});
        Add<CPlotCommand_PlayAnim_NPC>(8.5, 1, Npc{2601}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_PlayAnim_NPC>(8.5, 0.2, Npc{2601}, 5, eMonsterAnimationState::Attack_Prepare_0);
        Add<CPlotCommand_PlayAnim_NPC>(8.7, 1, Npc{2601}, 1, eMonsterAnimationState::Attack_0);
        Add<CPlotCommand_Rotate_Player2NPC>(7, 2, Npc{2601});
        Add<CPlotCommand_PlayAnim_Player>(8.5, 1, 2, eCharaterAnimationState::Attack_Prepare, false);
        Add<CPlotCommand_HeadTalk_Player>(8.5, Text{80641}, 0, 1);
        Add<CPlotCommand_PlayAnim_Player>(9.3, 1, 1, eCharaterAnimationState::Attack, true);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(9.3, "sound_weapon_bishou_normal.wav", false, 0);
        Add<CPlotCommand_PlayAnim_NPC>(9.7, 1, Npc{2601}, 1, eMonsterAnimationState::Dead);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(9.7, 0.1, Npc{2601});
        Add<CPlotCommand_CinematicMode_Shutdown>(11, false);
        Add<CPlotCommand_Dialog>(11, Reply{2180});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(12, 5, Npc{2601}, SceneObj{269860}, eMoveType::Run, 0);
        Add<CPlotCommand_HeadTalk_NPC>(12, Npc{2601}, Text{80645}, 0, 3);
        Add<CPlotCommand_Cinema_MovePlayer>(13, 2.5);
        Add<CPlotCommand_Cinema_BindPlayer>(15.5);
        Add<CPlotCommand_AI_Resume>(17);
        Add<CPlotCommand_UI_Show>(17, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Ban_2605> s_2605(2605);

// Cosy. Here every question is given the length of a psalm before anybody turns away.
struct CPlotGroup_Ban_2610 : CPlotCommandGroup {
    CPlotGroup_Ban_2610() : CPlotCommandGroup(6)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(0, 2, eMoveType::Run, SceneObj{269856});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(1, 1.5, Npc{2600}, SceneObj{269857}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_Player2NPC>(2.5, 0.1, Npc{2600});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(2.5, 0.1, Npc{2600});
        Add<CPlotCommand_CinematicMode_Shutdown>(3.5, false);
        Add<CPlotCommand_Dialog>(3.5, Reply{2270});
        Add<CPlotCommand_AI_Resume>(4.5);
        Add<CPlotCommand_UI_Show>(5, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Ban_2610> s_2610(2610);

// Cosy. For the first time in a year she lets an evening pass in silence, goes to bed, and wakes up as herself.
struct CPlotGroup_Ban_2615 : CStoryScene {
    CPlotGroup_Ban_2615() : CStoryScene(30)
    {
        TakeStage();
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{269812});
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{269820});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(0, 3, eMoveType::Run, SceneObj{269861});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(3, SceneObj{269862});
        Add<CPlotCommand_PlayAnim_Player>(3, 1, 1, eCharaterAnimationState::Operate, true);
        Add<CPlotCommand_HeadTalk_Player>(4, Text{80605}, 0, 3);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(7, 3.5, eMoveType::Run, SceneObj{269863});
        Add<CPlotCommand_HeadTalk_Player>(7, Text{80606}, 0, 3);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(11, SceneObj{269864});
        Add<CPlotCommand_HeadTalk_Player>(11, Text{80610}, 0, 2);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(13, 3, eMoveType::Run, SceneObj{269865});
        Add<CPlotCommand_HeadTalk_Player>(13, Text{80611}, 0, 2);
        Add<CPlotCommand_Cinema_MoveSceneObj>(16, 1, SceneObj{269812});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(16, 2, eMoveType::Run, SceneObj{269812}, 1.2);
        Add<CPlotCommand_HeadTalk_Player>(18.5, Text{80615}, 0, 3);
        Add<CPlotCommand_UI_ShowTextIntro>(22, Text{80620}, 1, 5, 1, true);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(24, SceneObj{269854});
        Add<CPlotCommand_SceneObjTrigger>(24, SceneObj{269810});
        Add<CPlotCommand_SceneObjTrigger>(24, SceneObj{269811});
        Add<CPlotCommand_SceneObjTrigger>(24, SceneObj{269812});
        Add<CPlotCommand_SceneObjTrigger>(24, SceneObj{269802});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(24, SceneObj{269802});
        Add<CPlotCommand_Cinema_BindPlayer>(24);
        Add<CPlotCommand_HeadTalk_Player>(27, Text{80616}, 0, 4);
        Add<CPlotCommand_CinematicMode_Shutdown>(29, false);
        Add<CPlotCommand_AI_Resume>(29);
        Add<CPlotCommand_UI_Show>(30, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_GameLayout_Show>(30);
    }
};
const CPlotMaker<CPlotGroup_Ban_2615> s_2615(2615);

} // namespace
