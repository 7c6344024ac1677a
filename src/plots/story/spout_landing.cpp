#include "plots/story/scene.h"

namespace {

// Spout Landing. A miner who should be dead opens the grating of the Sough and goes in first.
struct CPlotGroup_Kuangdong_3000 : CPlotCommandGroup {
    CPlotGroup_Kuangdong_3000() : CPlotCommandGroup(21)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(1, Npc{6002}, SceneObj{309800});
        Add<CPlotCommand_AI_Stop>(1);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1, 3.5, eMoveType::Run, SceneObj{309801});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(3.5, 3, Npc{6002}, SceneObj{309802}, eMoveType::Run, 0);
        Add<CPlotCommand_HeadTalk_NPC>(5.5, Npc{6002}, Text{83000}, 0, 3);
        Add<CPlotCommand_Rotate_Player2NPC>(5, 2, Npc{6002});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(6.5, 0, Npc{6002});
        Add<CPlotCommand_HeadTalk_NPC>(9, Npc{6002}, Text{83005}, 0, 3);
        Add<CPlotCommand_Rotate_Player2NPC>(9, 3, Npc{6002});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(9, 1.5, Npc{6002}, SceneObj{309803}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_NPC2SceneObj>(10.5, Npc{6002}, SceneObj{309900});
        Add<CPlotCommand_SceneObjForceEnd>(11, SceneObj{309900});
        Add<CPlotCommand_HeadTalk_Player>(12, Text{83010}, 0, 3);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(14, 5, eMoveType::Run, SceneObj{309805});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(14, 5, Npc{6002}, SceneObj{309804}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_Player2NPC>(19, 0, Npc{6002});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(19, 0, Npc{6002});
        Add<CPlotCommand_CinematicMode_Shutdown>(20, false);
        Add<CPlotCommand_AI_Resume>(20);
        Add<CPlotCommand_GameLayout_Show>(21);
        Add<CPlotCommand_UI_Show>(21, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Kuangdong_3000> s_3000(3000);

// Spout Landing. Back at the landing there is shooting.
struct CPlotGroup_Matou_5001 : CStoryScene {
    CPlotGroup_Matou_5001() : CStoryScene(7)
    {
        TakeStage();
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(0.5, 1.5, eMoveType::Run, SceneObj{509801});
        Add<CPlotCommand_Sound_PlayOneShoot2D>(2, "sound_mp4.mp3", false, 0);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(3, SceneObj{509802});
        Add<CPlotCommand_HeadTalk_Player>(3, Text{85100}, 0, 3);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(3, "sound_weapon_jujibuqiang.mp3", false, 0);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(3.5, "sound_weapon_mp5.mp3", false, 0);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(4, "sound_mp4.mp3", false, 0);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(5, "sound_mp4.mp3", false, 0);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(5, "sound_weapon_jujibuqiang.mp3", false, 0);
        Add<CPlotCommand_Sound_PlayOneShoot2D>(6, "sound_mp4.mp3", false, 0);
        Add<CPlotCommand_CinematicMode_Shutdown>(6, false);
        GiveStageBack(7);
    }
};
const CPlotMaker<CPlotGroup_Matou_5001> s_5001(5001);

// Spout Landing. Behind the fish crates a man levels his rifle and asks what he asked a year ago.
struct CPlotGroup_Matou_5005 : CStoryScene {
    CPlotGroup_Matou_5005() : CStoryScene(11)
    {
        TakeStage();
        Add<CPlotCommand_Cinema_MoveSceneObj>(1, 2, SceneObj{509806});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1, 3, eMoveType::Run, SceneObj{509805});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(3, 2, Npc{5010});
        Add<CPlotCommand_Rotate_Player2NPC>(4, 0, Npc{5010});
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{5010}, Text{85105}, 0, 3);
        Add<CPlotCommand_PlayAnim_NPC>(4, 4, Npc{5010}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(4, 1, Npc{5010}, SceneObj{509807}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(5, 0, Npc{5010});
        Add<CPlotCommand_Dialog>(7, Reply{5000});
        Add<CPlotCommand_PlayAnim_NPC>(8, 1, Npc{5010}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_Cinema_MovePlayer>(8, 2);
        Add<CPlotCommand_Cinema_BindPlayer>(10);
        Add<CPlotCommand_CinematicMode_Shutdown>(10, false);
        GiveStageBack(11);
    }
};
const CPlotMaker<CPlotGroup_Matou_5005> s_5005(5005);

// Spout Landing, then Handle Station. Before the ferry leaves for the foot of the Handle he tells her about the
// plunger.
struct CPlotGroup_Matou_5010 : CStoryScene {
    CPlotGroup_Matou_5010() : CStoryScene(10)
    {
        TakeStage();
        Add<CPlotCommand_HeadTalk_NPC>(1, Npc{5010}, Text{85110}, 0, 2);
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(0, Npc{5010}, SceneObj{509810});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(1, 1.5, Npc{5010}, SceneObj{509811}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(3, 0, Npc{5010});
        Add<CPlotCommand_Rotate_Player2NPC>(3, 0, Npc{5010});
        Add<CPlotCommand_Dialog>(4, Reply{5060});
        Add<CPlotCommand_ScreenFader_Show>(5, 1, 1000, 1);
        Add<CPlotCommand_LoadingScene>(6, 90, 90);
        Add<CPlotCommand_AI_Stop>(7);
        Add<CPlotCommand_ScreenFader_Show>(7, 0, 0, 1);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(7, 0, Npc{9001});
        Add<CPlotCommand_Rotate_Player2NPC>(7, 0, Npc{9001});
        Add<CPlotCommand_Dialog>(8, Reply{5100});
        Add<CPlotCommand_CinematicMode_Shutdown>(9, false);
        GiveStageBack(10);
    }
};
const CPlotMaker<CPlotGroup_Matou_5010> s_5010(5010);

// Spout Landing. The ferry lies on mud, because somebody upstream is keeping the river.
struct CPlotGroup_Jiaoqu_6000 : CStoryScene {
    CPlotGroup_Jiaoqu_6000() : CStoryScene(7.5)
    {
        TakeStage();
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{609900});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(1, 3, Npc{6001}, SceneObj{609800}, eMoveType::Run, 0);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1.5, 3, eMoveType::Run, SceneObj{609801});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4.5, SceneObj{609800});
        Add<CPlotCommand_Rotate_NPC2SceneObj>(4.5, Npc{6001}, SceneObj{609801});
        Add<CPlotCommand_Dialog>(5, Reply{3550});
        Add<CPlotCommand_CinematicMode_Shutdown>(6, false);
        Add<CPlotCommand_AI_Resume>(6);
        Add<CPlotCommand_GameLayout_Show>(7);
        Add<CPlotCommand_UI_Show>(7, CUIDefine::UI_Game_Input);
    }
};
const CPlotMaker<CPlotGroup_Jiaoqu_6000> s_6000(6000);

// Spout Landing. She rings the ferry bell as she did before, and this time stays.
struct CPlotGroup_Jiaoqu_6005 : CStoryScene {
    CPlotGroup_Jiaoqu_6005() : CStoryScene(8)
    {
        TakeStage();
        Add<CPlotCommand_HeadTalk_Player>(1, Text{83120}, 0, 3);
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(3, 3, eMoveType::Run, SceneObj{609805});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(6, SceneObj{609810});
        Add<CPlotCommand_CinematicMode_Shutdown>(7, false);
        Add<CPlotCommand_AI_Resume>(7);
        Add<CPlotCommand_GameLayout_Show>(8);
        Add<CPlotCommand_UI_Show>(8, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_SceneObjTrigger>(8, SceneObj{609810});
    }
};
const CPlotMaker<CPlotGroup_Jiaoqu_6005> s_6005(6005);

// Spout Landing. Four minutes of river, and then oars.
struct CPlotGroup_Jiaoqu_6010 : CStoryScene {
    CPlotGroup_Jiaoqu_6010() : CStoryScene(9)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_Director_HidePlayer>(2);
        PlayFilm(2, SceneObj{609850});
        Add<CPlotCommand_ScreenFader_Show>(4, 1, 1, 1);
        Add<CPlotCommand_SceneObjTrigger>(6, SceneObj{609850});
        Add<CPlotCommand_AI_SetAliveState>(6, 6003, eMonsterAliveState::Live);
        Add<CPlotCommand_Cinema_SetCameraActive>(6, true);
        Add<CPlotCommand_Director_ShowPlayer>(6);
        Add<CPlotCommand_CinematicMode_Shutdown>(6, false);
        Add<CPlotCommand_GameLayout_Show>(7);
        Add<CPlotCommand_UI_Show>(7, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_AI_Resume>(8);
    }
};
const CPlotMaker<CPlotGroup_Jiaoqu_6010> s_6010(6010);

} // namespace
