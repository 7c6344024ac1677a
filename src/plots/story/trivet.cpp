#include "plots/story/scene.h"

namespace {

// Trivet. She rings at the pumps, and the keeper is so glad of a customer that he forgets to sell anything.
struct CPlotGroup_Jiayouzhan_0501 : CPlotCommandGroup {
    CPlotGroup_Jiayouzhan_0501() : CPlotCommandGroup(27)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_AI_Stop>(1);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1, 5, eMoveType::Run, SceneObj{59810});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(6, SceneObj{59906});
        Add<CPlotCommand_PlayAnim_Player>(6, 1, 1, eCharaterAnimationState::Operate, true);
        Add<CPlotCommand_HeadTalk_Player>(6.5, Text{80305}, 0, 3);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(1.5, 9, Npc{5001}, SceneObj{59810}, eMoveType::Walk, 1.5);
        Add<CPlotCommand_Rotate_Player2NPC>(8.5, 0, Npc{5001});
        Add<CPlotCommand_Dialog>(11, Reply{1600});
        Add<CPlotCommand_HeadTalk_NPC>(12, Npc{5001}, Text{80306}, 0, 3);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(12, 9.5, Npc{5001}, SceneObj{59800}, eMoveType::Walk, 0);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(12.5, 10, eMoveType::Run, SceneObj{59805});
        Add<CPlotCommand_Rotate_Player2NPC>(23.5, 0, Npc{5001});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(23.5, 0, Npc{5001});
        Add<CPlotCommand_Dialog>(24, Reply{1700});
        Add<CPlotCommand_CinematicMode_Shutdown>(24.5, false);
        Add<CPlotCommand_AI_Resume>(25);
        Add<CPlotCommand_UI_Show>(25, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Jiayouzhan_0501> s_501(501);

// Trivet. He calls to his wife how the shutter works, waits politely, and kicks it open himself.
struct CPlotGroup_Jiayouzhan_0505 : CPlotCommandGroup {
    CPlotGroup_Jiayouzhan_0505() : CPlotCommandGroup(25)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_AI_Stop>(1);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(1, Npc{5002}, SceneObj{59806});
        Add<CPlotCommand_WayfenAgent_NPC2Player>(1, 5, Npc{5002}, eMoveType::Walk, 1.5);
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{5002}, Text{80320}, 0, 3);
        Add<CPlotCommand_Rotate_Player2NPC>(4, 2, Npc{5002});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(6, 0, Npc{5002});
        Add<CPlotCommand_HeadTalk_NPC>(7, Npc{5002}, Text{80321}, 0, 3);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(7, 1, eMoveType::Run, SceneObj{59807});
        Add<CPlotCommand_Rotate_Player2NPC>(8, 2, Npc{5002});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(9, 4, Npc{5002}, SceneObj{59815}, eMoveType::Walk, 0);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(10, 4, eMoveType::Run, SceneObj{59820});
        Add<CPlotCommand_Rotate_NPC2SceneObj>(14, Npc{5002}, SceneObj{59905});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(14, SceneObj{59905});
        Add<CPlotCommand_PlayAnim_NPC>(14, 6, Npc{5002}, 1, eMonsterAnimationState::Call);
        Add<CPlotCommand_HeadTalk_NPC>(15, Npc{5002}, Text{80322}, 0, 5);
        Add<CPlotCommand_PlayAnim_NPC>(20, 0, Npc{5002}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_SceneObjForceEnd>(20, SceneObj{59905});
        Add<CPlotCommand_GameLayout_Show>(20);
        Add<CPlotCommand_UI_Hide>(20, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(20, 0, Npc{5002});
        Add<CPlotCommand_Dialog>(21, Reply{1750});
        Add<CPlotCommand_CinematicMode_Shutdown>(22, false);
        Add<CPlotCommand_AI_Resume>(22);
        Add<CPlotCommand_UI_Show>(22, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(22, 1, Npc{5002}, SceneObj{59825}, eMoveType::Walk, 0);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(23, 0, Npc{5002});
    }
};
const CPlotMaker<CPlotGroup_Jiayouzhan_0505> s_505(505);

// Trivet. She finds forty ampoules addressed to a weather station; somebody says excuse me, and when she wakes the
// crate is gone.
struct CPlotGroup_Jiayouzhan_0510 : CStoryScene {
    CPlotGroup_Jiayouzhan_0510() : CStoryScene(35)
    {
        TakeStage();
        Add<CPlotCommand_Cinema_MoveSceneObj>(1, 2, SceneObj{39800});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1.5, 2, eMoveType::Run, SceneObj{39805});
        Add<CPlotCommand_HeadTalk_Player>(1.5, Text{80313}, 0, 3);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4, SceneObj{39800});
        Add<CPlotCommand_Cinema_FadeIn>(5, 1, 4.25, 3);
        Add<CPlotCommand_UI_Hide>(7, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Dialog>(7, Reply{1800});
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(8, Npc{3001}, SceneObj{39815});
        Add<CPlotCommand_HeadTalk_Player>(9, Text{80315}, 0, 3);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(9, 3, Npc{3001}, SceneObj{39805}, eMoveType::Run, 1);
        Add<CPlotCommand_PlayAnim_NPC>(11.5, 1, Npc{3001}, 2, eMonsterAnimationState::Attack_Prepare_0);
        Add<CPlotCommand_PlayAnim_NPC>(12.5, 0.5, Npc{3001}, 2, eMonsterAnimationState::Attack_0);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(12.5, "sound_keji_daodi.mp3", false, 0);
        Add<CPlotCommand_ScreenFader_Show>(12.5, 0.1, 2, 1);
        Add<CPlotCommand_UI_ShowTextIntro>(13, Text{80316}, 1, 4, 1, true);
        Add<CPlotCommand_SceneObjForceEnd>(13.5, SceneObj{33700});
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(13.5, Npc{3001}, SceneObj{39820});
        Add<CPlotCommand_Cinema_FadeIn>(13.5, 0, 4.25, 4.25);
        Add<CPlotCommand_PlayAnim_Player>(16.5, 2, 1, eCharaterAnimationState::ShakeHead, true);
        Add<CPlotCommand_PlayAnim_Player>(18.5, 1, 1, eCharaterAnimationState::Operate, true);
        Add<CPlotCommand_HeadTalk_Player>(19.5, Text{80317}, 0, 3);
        Add<CPlotCommand_Cinema_MoveSceneObj>(22.5, 3, SceneObj{39810});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(23.5, 3, eMoveType::Run, SceneObj{39810});
        Add<CPlotCommand_HeadTalk_Player>(25.5, Text{80318}, 0, 3);
        Add<CPlotCommand_Cinema_MovePlayer>(26.5, 1);
        Add<CPlotCommand_Cinema_BindPlayer>(27.5);
        Add<CPlotCommand_HeadTalk_Player>(29.5, Text{80319}, 0, 3);
        Add<CPlotCommand_CinematicMode_Shutdown>(32.5, false);
        GiveStageBack(33.5);
    }
};
const CPlotMaker<CPlotGroup_Jiayouzhan_0510> s_510(510);

// Trivet. The cold store explains the shutter, which has been open for a while; she asks it three questions and hears
// nothing.
struct CPlotGroup_Jiayouzhan_0515 : CStoryScene {
    CPlotGroup_Jiayouzhan_0515() : CStoryScene(24)
    {
        TakeStage();
        Add<CPlotCommand_Cinema_MoveSceneObj>(1, 3, SceneObj{59846});
        Add<CPlotCommand_HeadTalk_SceneObj>(5, 3, Text{80330}, 0, 3, SceneObj{59847});
        Add<CPlotCommand_Dialog>(9, Reply{1850});
        Add<CPlotCommand_Cinema_MoveSceneObj>(10, 4, SceneObj{59840});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(10, 8, eMoveType::Run, SceneObj{59840});
        Add<CPlotCommand_HeadTalk_Player>(19, Text{80331}, 0, 4);
        Add<CPlotCommand_Cinema_MovePlayer>(20, 1);
        Add<CPlotCommand_Cinema_BindPlayer>(21);
        Add<CPlotCommand_CinematicMode_Shutdown>(22, false);
        GiveStageBack(23);
    }
};
const CPlotMaker<CPlotGroup_Jiayouzhan_0515> s_515(515);

// Trivet. She opens, and Minnie comes out answering the three questions from before, in order.
struct CPlotGroup_Jiayouzhan_0520 : CStoryScene {
    CPlotGroup_Jiayouzhan_0520() : CStoryScene(18)
    {
        TakeStage();
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1, 2, eMoveType::Run, SceneObj{59845});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(3, SceneObj{59846});
        Add<CPlotCommand_Dialog>(4, Reply{1900});
        Add<CPlotCommand_PlayAnim_Player>(5, 1, 1, eCharaterAnimationState::Operate, true);
        Add<CPlotCommand_SceneObjTrigger>(6, SceneObj{59846});
        Add<CPlotCommand_Action>(6, 87);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(6, 0, Npc{5003});
        Add<CPlotCommand_HeadTalk_NPC>(7, Npc{5003}, Text{80334}, 0, 10);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(9, 10, Npc{5003}, SceneObj{59840}, eMoveType::Walk, 0);
        Add<CPlotCommand_Rotate_Player2NPC>(9, 2, Npc{5003});
        Add<CPlotCommand_HeadTalk_Player>(12, Text{80335}, 0, 3);
        Add<CPlotCommand_CinematicMode_Shutdown>(16, false);
        Add<CPlotCommand_AI_Resume>(16);
        Add<CPlotCommand_GameLayout_Show>(17);
        Add<CPlotCommand_UI_Show>(17, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Jiayouzhan_0520> s_520(520);

} // namespace
