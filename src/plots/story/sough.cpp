#include "plots/story/scene.h"

namespace {

// Sough. Ahead a sentry talks to nobody, without drawing breath.
struct CPlotGroup_Kuangdong_3505 : CStoryScene {
    CPlotGroup_Kuangdong_3505() : CStoryScene(18)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_AI_Stop>(1);
        Add<CPlotCommand_HeadTalk_Player>(1, Text{83015}, 0, 3);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(2, 2, eMoveType::Run, SceneObj{359801});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(2.5, 2, Npc{3501}, SceneObj{359800}, eMoveType::Run, 0);
        Add<CPlotCommand_Cinema_MoveNPC>(5, 2, Npc{355300});
        Add<CPlotCommand_AI_Stop>(6);
        Add<CPlotCommand_Rotate_Player2NPC>(7, 0, Npc{3501});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(7, 0, Npc{3501});
        Add<CPlotCommand_Cinema_MovePlayer>(9, 2);
        Add<CPlotCommand_Cinema_BindPlayer>(11);
        Add<CPlotCommand_HeadTalk_Player>(11, Text{83020}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(14, Npc{3501}, Text{83025}, 0, 3);
        Add<CPlotCommand_CinematicMode_Shutdown>(17, false);
        Add<CPlotCommand_AI_Resume>(18);
        GiveStageBack(18);
    }
};
const CPlotMaker<CPlotGroup_Kuangdong_3505> s_3505(3505);

// Sough. Hobbs whistles her back to her feet, for the first time since eight that morning; then they overhear what the
// Mart is selling.
struct CPlotGroup_Kuangdong_3510 : CStoryScene {
    CPlotGroup_Kuangdong_3510() : CStoryScene(56)
    {
        Add<CPlotCommand_ScreenFader_Show>(0, 1, 0.5, 1);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(1, SceneObj{359805});
        Add<CPlotCommand_AI_Stop>(1);
        Add<CPlotCommand_SceneObjForceEnd>(1, SceneObj{359900});
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(1, Npc{3502}, SceneObj{359806});
        Add<CPlotCommand_Rotate_Player2NPC>(1, 0, Npc{3502});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(1, 0, Npc{3502});
        Add<CPlotCommand_HeadTalk_NPC>(3, Npc{3502}, Text{83030}, 0, 3);
        Add<CPlotCommand_HeadTalk_Player>(6, Text{83035}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(9, Npc{3502}, Text{83040}, 0, 4);
        Add<CPlotCommand_PlayAnim_NPC>(9, 5, Npc{3502}, 1, eMonsterAnimationState::Call);
        Add<CPlotCommand_HeadTalk_NPC>(14, Npc{3502}, Text{83045}, 0, 3);
        Add<CPlotCommand_PlayAnim_NPC>(14, 5, Npc{3502}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_Character_AddHPToMax>(14);
        Add<CPlotCommand_HeadTalk_Player>(17, Text{83046}, 0, 4);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(20, 6, eMoveType::Run, SceneObj{359811});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(20.5, 6, Npc{3502}, SceneObj{359810}, eMoveType::Run, 0);
        Add<CPlotCommand_AI_Stop>(23);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(23, Npc{355302}, SceneObj{359820});
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(23, Npc{355303}, SceneObj{359821});
        Add<CPlotCommand_Rotate_Npc2Npc>(23, Npc{355302}, Npc{355303});
        Add<CPlotCommand_Rotate_Npc2Npc>(23, Npc{355303}, Npc{355302});
        Add<CPlotCommand_PlayAnim_NPC>(23, 5, Npc{355302}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_PlayAnim_NPC>(23, 5, Npc{355303}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_HeadTalk_Player>(26, Text{83047}, 0, 3);
        Add<CPlotCommand_Cinema_MoveNPC>(29, 2, Npc{355302});
        Add<CPlotCommand_Rotate_Player2NPC>(31, 0, Npc{3502});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(31, 0, Npc{3502});
        Add<CPlotCommand_HeadTalk_NPC>(32, Npc{355302}, Text{83050}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(35, Npc{355303}, Text{83055}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(38, Npc{355302}, Text{83060}, 0, 3);
        Add<CPlotCommand_Cinema_MoveNPC>(42, 2, Npc{3502});
        Add<CPlotCommand_HeadTalk_NPC>(44, Npc{3502}, Text{83065}, 0, 3);
        Add<CPlotCommand_Cinema_MoveNPC>(47, 1, Npc{355302});
        Add<CPlotCommand_Cinema_BindNPC>(48, Npc{355302});
        Add<CPlotCommand_HeadTalk_NPC>(48, Npc{355302}, Text{83070}, 0, 3);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(48, 0, Npc{355302});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(48, 0, Npc{355303});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(49, 4, Npc{355302}, SceneObj{359815}, eMoveType::Run, 0);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(49, 4, Npc{355303}, SceneObj{359816}, eMoveType::Run, 0);
        Add<CPlotCommand_Cinema_MovePlayer>(51, 1);
        Add<CPlotCommand_Cinema_BindPlayer>(52);
        Add<CPlotCommand_HeadTalk_Player>(52, Text{83075}, 0, 3);
        Add<CPlotCommand_CinematicMode_Shutdown>(55, false);
        Add<CPlotCommand_AI_Resume>(56);
        GiveStageBack(56);
    }
};
const CPlotMaker<CPlotGroup_Kuangdong_3510> s_3510(3510);

// Sough. A dam of pianos and barn doors, behind it a whole river.
struct CPlotGroup_Kuangdong_3515 : CPlotCommandGroup {
    CPlotGroup_Kuangdong_3515() : CPlotCommandGroup(18)
    {
        Add<CPlotCommand_ScreenFader_Show>(0, 1, 1, 1);
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(1, SceneObj{359825});
        Add<CPlotCommand_AI_Stop>(1.5);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(2, Npc{3503}, SceneObj{359826});
        Add<CPlotCommand_PlayAnim_NPC>(2, 5, Npc{3503}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_Rotate_Player2NPC>(2, 0, Npc{3503});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(2, 0, Npc{3503});
        Add<CPlotCommand_HeadTalk_NPC>(3, Npc{3503}, Text{83080}, 0, 3);
        Add<CPlotCommand_HeadTalk_Player>(6, Text{83085}, 0, 3);
        Add<CPlotCommand_HeadTalk_Player>(9, Text{83090}, 0, 2);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(9, SceneObj{359905});
        Add<CPlotCommand_Cinema_MoveSceneObj>(10, 1.5, SceneObj{359905});
        Add<CPlotCommand_SceneObjTrigger>(13, SceneObj{359905});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(11, 2, eMoveType::Run, SceneObj{359827});
        Add<CPlotCommand_HeadTalk_Player>(11, Text{83095}, 0, 3);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(11.5, 2, Npc{3503}, SceneObj{359828}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(14, SceneObj{359905});
        Add<CPlotCommand_Rotate_NPC2SceneObj>(14, Npc{3503}, SceneObj{359905});
        Add<CPlotCommand_Dialog>(15, Reply{3590});
        Add<CPlotCommand_Cinema_MovePlayer>(16, 1);
        Add<CPlotCommand_Cinema_BindPlayer>(17);
        Add<CPlotCommand_CinematicMode_Shutdown>(17, false);
        Add<CPlotCommand_GameLayout_Show>(18);
        Add<CPlotCommand_UI_Show>(18, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_AI_Resume>(18);
    }
};
const CPlotMaker<CPlotGroup_Kuangdong_3515> s_3515(3515);

// Sough. The wheel must be held from this side until the water is through, and Hobbs has taken his tally off the
// board.
struct CPlotGroup_Kuangdong_3700 : CStoryScene {
    CPlotGroup_Kuangdong_3700() : CStoryScene(12)
    {
        TakeStage();
        Add<CPlotCommand_HeadTalk_NPC>(1, Npc{3701}, Text{83096}, 0, 3);
        Add<CPlotCommand_Dialog>(4, Reply{3700});
        Add<CPlotCommand_HeadTalk_Player>(5, Text{83097}, 0, 3);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(5, 3, eMoveType::Run, SceneObj{379800});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(6, 3, Npc{3701}, SceneObj{379801}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_NPC2SceneObj>(9, Npc{3701}, SceneObj{379802});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(9, SceneObj{379802});
        Add<CPlotCommand_Dialog>(10, Reply{3730});
        Add<CPlotCommand_CinematicMode_Shutdown>(11, false);
        GiveStageBack(12);
    }
};
const CPlotMaker<CPlotGroup_Kuangdong_3700> s_3700(3700);

// Sough, then Spout Landing. He whistles while the water carries her out; on the bank, Nell and she listen until it
// stops.
struct CPlotGroup_Kuangdong_3705 : CStoryScene {
    CPlotGroup_Kuangdong_3705() : CStoryScene(14)
    {
        TakeStage();
        Add<CPlotCommand_HeadTalk_NPC>(1, Npc{3701}, Text{83100}, 0, 3);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(1, 3, Npc{3701}, SceneObj{379805}, eMoveType::Run, 0);
        Add<CPlotCommand_Cinema_MoveSceneObj>(2, 5, SceneObj{379805});
        Add<CPlotCommand_ScreenFader_Show>(3, 0.5, 1, 0);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(4, Npc{3701}, SceneObj{379801});
        PlayFilm(4, SceneObj{379820});
        Add<CPlotCommand_SceneObjTrigger>(5, SceneObj{379820});
        Add<CPlotCommand_ScreenFader_Show>(5, 0, 1000, 1);
        Add<CPlotCommand_LoadingScene>(6, 60, 60);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(7, SceneObj{609800});
        Add<CPlotCommand_AI_Stop>(7);
        Add<CPlotCommand_Cinema_SetCameraActive>(7, false);
        Add<CPlotCommand_ScreenFader_Show>(7, 0, 0, 1);
        Add<CPlotCommand_SceneObjTrigger>(7, SceneObj{609820});
        Add<CPlotCommand_SceneObjTrigger>(7, SceneObj{609825});
        Add<CPlotCommand_WaitForEvent>(7, eMSG::Game_TimeLine_Finish);
        Add<CPlotCommand_Dialog>(7.5, Reply{3800});
        Add<CPlotCommand_SceneObjTrigger>(9, SceneObj{609825});
        Add<CPlotCommand_ScreenFader_Show>(9, 1, 1, 1);
        Add<CPlotCommand_Cinema_SetCameraActive>(10, true);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(11, SceneObj{609806});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(11, SceneObj{609820});
        Add<CPlotCommand_CinematicMode_Shutdown>(12, false);
        GiveStageBack(13);
    }
};
const CPlotMaker<CPlotGroup_Kuangdong_3705> s_3705(3705);

} // namespace
