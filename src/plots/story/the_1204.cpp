#include "plots/story/scene.h"

namespace {

// The 12:04. Lamps come on in the tunnel, coach by coach, and at every window somebody looks at a watch.
struct CPlotGroup_Xiaotoushequ_6801 : CStoryScene {
    CPlotGroup_Xiaotoushequ_6801() : CStoryScene(8)
    {
        TakeStage();
        Add<CPlotCommand_Cinema_MoveSceneObj>(0, 3, SceneObj{689816});
        Add<CPlotCommand_SceneObjTrigger>(1, SceneObj{689815});
        Add<CPlotCommand_WaitForEvent>(4, eMSG::Game_TimeLine_Finish);
        Add<CPlotCommand_ScreenFader_Show>(5, 1, 0.5, 1);
        Add<CPlotCommand_SceneObjTrigger>(6, SceneObj{689815});
        Add<CPlotCommand_Cinema_BindPlayer>(6);
        Add<CPlotCommand_CinematicMode_Shutdown>(7, false);
        GiveStageBack(8);
    }
};
const CPlotMaker<CPlotGroup_Xiaotoushequ_6801> s_6801(6801);

// The 12:04. Fenn introduces her and has to account for the ampoules.
struct CPlotGroup_Xiaotoushequ_6805 : CStoryScene {
    CPlotGroup_Xiaotoushequ_6805() : CStoryScene(24)
    {
        TakeStage();
        Add<CPlotCommand_SetPosition_NPC2SceneObj>(0, Npc{6815}, SceneObj{689801});
        Add<CPlotCommand_Cinema_MoveSceneObj>(1, 2, SceneObj{689803});
        Add<CPlotCommand_WayfenAgent_NPC2SceneObj>(2, 3, Npc{6815}, SceneObj{689802}, eMoveType::Run, 0);
        Add<CPlotCommand_Rotate_Player2NPC>(3, 2, Npc{6815});
        Add<CPlotCommand_Rotate_Npc2Npc>(5, Npc{6815}, Npc{6805});
        Add<CPlotCommand_HeadTalk_NPC>(5, Npc{6815}, Text{83800}, 0, 3);
        Add<CPlotCommand_HeadTalk_Player>(8, Text{83805}, 0, 2);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(8, 0, Npc{6815});
        Add<CPlotCommand_HeadTalk_NPC>(8.5, Npc{6815}, Text{83810}, 0, 2.5);
        Add<CPlotCommand_HeadTalk_Player>(11, Text{83815}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(14, Npc{6815}, Text{83820}, 0, 3);
        Add<CPlotCommand_HeadTalk_Player>(17, Text{83825}, 0, 3);
        Add<CPlotCommand_HeadTalk_NPC>(20, Npc{6815}, Text{83830}, 0, 3);
        Add<CPlotCommand_Cinema_MovePlayer>(22, 2);
        Add<CPlotCommand_CinematicMode_Shutdown>(23, false);
        Add<CPlotCommand_Cinema_BindPlayer>(24);
        GiveStageBack(24);
    }
};
const CPlotMaker<CPlotGroup_Xiaotoushequ_6805> s_6805(6805);

// The 12:04. The conductor inspects tickets, and Ines is holding Fenn's.
struct CPlotGroup_Xiaotoushequ_6810 : CStoryScene {
    CPlotGroup_Xiaotoushequ_6810() : CStoryScene(12)
    {
        Add<CPlotCommand_ScreenFader_Show>(0, 1, 1.5, 1);
        Add<CPlotCommand_Character_SetState>(1, eCharacterState::Idle);
        Add<CPlotCommand_Character_ResetInput>(1);
        Add<CPlotCommand_GameLayout_Hide>(1);
        Add<CPlotCommand_UI_Hide>(1, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_CinematicMode_Active>(1, false);
        Add<CPlotCommand_AI_Stop>(1);
        Add<CPlotCommand_SetPosition_Npc2NpcGap>(1.5, Npc{6805}, Npc{6815}, 1.5);
        Add<CPlotCommand_SetPosition_Player2NpcGap>(1.5, Npc{6815}, 1.5);
        Add<CPlotCommand_Rotate_Player2NPC>(1.5, 0, Npc{6805});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(1.5, 0, Npc{6805});
        Add<CPlotCommand_Cinema_BindNPC>(1.5, Npc{6815});
        Add<CPlotCommand_HeadTalk_NPC>(4, Npc{6805}, Text{83840}, 0, 3);
        Add<CPlotCommand_Rotate_Npc2Npc>(8, Npc{6805}, Npc{6815});
        Add<CPlotCommand_HeadTalk_NPC>(8, Npc{6805}, Text{83845}, 0, 3);
        Add<CPlotCommand_ScreenFader_Show>(11, 1, 2, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(12, SceneObj{689805});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(12, SceneObj{689806});
        Add<CPlotCommand_Cinema_BindPlayer>(12);
        Add<CPlotCommand_CinematicMode_Shutdown>(12, false);
        GiveStageBack(12);
    }
};
const CPlotMaker<CPlotGroup_Xiaotoushequ_6810> s_6810(6810);

// The 12:04. Every hour he asks by bell whether the line is clear, and books the answer as a disturbance. The Handle,
// he adds, was always supplied by ferry.
struct CPlotGroup_Xiaotoushequ_6815 : CStoryScene {
    CPlotGroup_Xiaotoushequ_6815() : CStoryScene(10)
    {
        TakeStage();
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{689800});
        Add<CPlotCommand_Cinema_MoveSceneObj>(1, 2, SceneObj{689811});
        Add<CPlotCommand_WayfenAgent_Player2SceneObj>(1, 3.5, eMoveType::Run, SceneObj{689810});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4.5, SceneObj{689800});
        Add<CPlotCommand_Dialog>(7, Reply{2750});
        Add<CPlotCommand_Cinema_MovePlayer>(8, 2);
        Add<CPlotCommand_CinematicMode_Shutdown>(9, false);
        Add<CPlotCommand_Cinema_BindPlayer>(10);
        GiveStageBack(10);
    }
};
const CPlotMaker<CPlotGroup_Xiaotoushequ_6815> s_6815(6815);

} // namespace
