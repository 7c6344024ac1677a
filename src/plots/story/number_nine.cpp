#include "plots/story/scene.h"

namespace {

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

} // namespace
