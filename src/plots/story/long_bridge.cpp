#include "plots/story/scene.h"

namespace {

constexpr Point BRIDGE{7.6, 39.6}; // where the Long Bridge begins in its place

// Long Bridge. Holt has everybody answer to their names and puts Ines on the radio.
struct CPlotGroup_NewGuide_1001 : CPlotCommandGroup {
    CPlotGroup_NewGuide_1001() : CPlotCommandGroup(46.6)
    {
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_NewGuide_NeilAddPropToMax>(0);
        Add<CPlotCommand_HeadTalk_Player>(1, Text{0}, 0, 0.1);
        Add<CPlotCommand_PlayAnim_NPC>(0, 14.6, Npc{1005}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_PlayAnim_NPC>(0, 14.6, Npc{1006}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_PlayAnim_NPC>(0, 14.6, Npc{1007}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_PlayAnim_NPC>(0, 14.6, Npc{1008}, 1, eMonsterAnimationState::Idle);
        Add<CPlotCommand_PlayAnim_Player>(0, 14.6, 1, eCharaterAnimationState::Idle, true);
        Add<CPlotCommand_Rotate_NPC2Point>(0, Npc{1005}, BRIDGE + Point(2.191, -30.459));
        Add<CPlotCommand_Rotate_NPC2Point>(0, Npc{1006}, BRIDGE + Point(2.716, -30.877));
        Add<CPlotCommand_Rotate_NPC2Point>(0, Npc{1007}, BRIDGE + Point(3.374, -31.533));
        Add<CPlotCommand_Rotate_NPC2Point>(0, Npc{1008}, BRIDGE + Point(2.102, -29.444));
        Add<CPlotCommand_Rotate_Player2Point>(0, BRIDGE + Point(3.774, -32.445));
        Add<CPlotCommand_Cinema_Move>(0.1, 1, BRIDGE + Point(3.34, -30.06));
        Add<CPlotCommand_Cinema_SetOrtheSize>(0.1, 7);
        Add<CPlotCommand_NewGuide_NeilEquip>(0.1);
        Add<CPlotCommand_Audio_FadeOutEffect>(0, 0, false);
        Add<CPlotCommand_Audio_FadeOutMusic>(0, 0, false);
        Add<CPlotCommand_UI_Show>(0, CUIDefine::UI_Game_StartStroyIntro);
        Add<CPlotCommand_CinematicMode_Active>(14.6, false);
        Add<CPlotCommand_Audio_FadeInEffect>(14.6, 1);
        Add<CPlotCommand_Audio_FadeInMusic>(14.6, 1);
        Add<CPlotCommand_Cinema_FadeIn>(14.6, 5, 7, 4.25);
        Add<CPlotCommand_WayfenAgent_NPC>(14.6, 2, Npc{1005}, eMoveType::Run, BRIDGE + Point(4.17, -28.11), 0);
        Add<CPlotCommand_WayfenAgent_NPC>(14.6, 2, Npc{1006}, eMoveType::Run, BRIDGE + Point(5.06, -28.96), 0);
        Add<CPlotCommand_WayfenAgent_NPC>(14.6, 2, Npc{1007}, eMoveType::Run, BRIDGE + Point(5.8, -29.96), 0);
        Add<CPlotCommand_WayfenAgent_Player>(14.6, 2, eMoveType::Run, BRIDGE + Point(6.41, -31.19));
        Add<CPlotCommand_PlayAnim_NPC>(14.6, 2, Npc{1008}, 2, eMonsterAnimationState::Call);
        Add<CPlotCommand_Rotate_NPC2Point>(16.6, Npc{1005}, BRIDGE + Point(3.88, -28.53));
        Add<CPlotCommand_Rotate_NPC2Point>(16.6, Npc{1006}, BRIDGE + Point(4.61, -29.38));
        Add<CPlotCommand_Rotate_NPC2Point>(16.6, Npc{1007}, BRIDGE + Point(5.22, -30.23));
        Add<CPlotCommand_Rotate_Player2Point>(16.6, BRIDGE + Point(5.67, -31.21));
        Add<CPlotCommand_WayfenAgent_NPC>(17.6, 1, Npc{1008}, eMoveType::Run, BRIDGE + Point(3.34, -30.06), 0);
        Add<CPlotCommand_Cinema_MoveNPC>(19.6, 5, Npc{1008});
        Add<CPlotCommand_Cinema_BindNPC>(25.6, Npc{1008});
        Add<CPlotCommand_Rotate_NPC2Point>(18.6, Npc{1008}, BRIDGE + Point(3.9, -29.72));
        Add<CPlotCommand_Rotate_NPC2Point>(18.6, Npc{1005}, BRIDGE + Point(3.34, -30.06));
        Add<CPlotCommand_Rotate_NPC2Point>(18.6, Npc{1006}, BRIDGE + Point(3.34, -30.06));
        Add<CPlotCommand_Rotate_NPC2Point>(18.6, Npc{1007}, BRIDGE + Point(3.34, -30.06));
        Add<CPlotCommand_Rotate_Player2Point>(19.6, BRIDGE + Point(3.34, -30.06));
        Add<CPlotCommand_HeadTalk_NPC>(19.6, Npc{1008}, Text{80010}, 0, 5);
        Add<CPlotCommand_HeadTalk_NPC>(25.6, Npc{1005}, Text{80015}, 0, 2);
        Add<CPlotCommand_HeadTalk_NPC>(25.6, Npc{1006}, Text{80015}, 0, 2);
        Add<CPlotCommand_HeadTalk_NPC>(25.6, Npc{1007}, Text{80015}, 0, 2);
        Add<CPlotCommand_HeadTalk_Player>(25.6, Text{80015}, 0, 2);
        Add<CPlotCommand_HeadTalk_NPC>(28.6, Npc{1008}, Text{80020}, 0, 3);
        Add<CPlotCommand_WayfenAgent_NPC>(32.6, 4.5, Npc{1005}, eMoveType::Run, BRIDGE + Point(9.85, -20.34), 0);
        Add<CPlotCommand_WayfenAgent_NPC>(32.6, 4.5, Npc{1006}, eMoveType::Run, BRIDGE + Point(11.57, -22.64), 0);
        Add<CPlotCommand_WayfenAgent_NPC>(32.6, 4.5, Npc{1007}, eMoveType::Run, BRIDGE + Point(14.3, -24), 0);
        Add<CPlotCommand_WayfenAgent_NPC>(33.6, 6, Npc{1008}, eMoveType::Run, BRIDGE + Point(12.35, -20.03), 0);
        Add<CPlotCommand_HeadTalk_NPC>(33.6, Npc{1008}, Text{80025}, 0, 2);
        Add<CPlotCommand_Cinema_FadeIn>(35.6, 2, 4.25, 4.75);
        Add<CPlotCommand_Cinema_MovePlayer>(35.6, 2);
        Add<CPlotCommand_Cinema_BindPlayer>(37.6);
        Add<CPlotCommand_CinematicMode_Shutdown>(37.6, false);
        Add<CPlotCommand_UI_Show>(38.6, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_UI_Show>(38.6, CUIDefine::UI_Game_NewGuide_Move);
        Add<CPlotCommand_NewGuide_ShowRunfastTips>(38.6);
        Add<CPlotCommand_Rotate_NPC2Point>(39.6, Npc{1005}, BRIDGE + Point(10.39, -20.08));
        Add<CPlotCommand_Rotate_NPC2Point>(39.6, Npc{1006}, BRIDGE + Point(12.1, -22.3));
        Add<CPlotCommand_Rotate_NPC2Point>(39.6, Npc{1007}, BRIDGE + Point(14.57, -23.56));
        Add<CPlotCommand_Rotate_NPC2Point>(39.6, Npc{1008}, BRIDGE + Point(12.66, -20.38));
        Add<CPlotCommand_PlayAnim_NPC>(39.6, 1, Npc{1005}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_PlayAnim_NPC>(39.6, 1, Npc{1006}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_PlayAnim_NPC>(39.6, 1, Npc{1007}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_SceneObjTrigger>(41.6, SceneObj{100121});
    }
};
const CPlotMaker<CPlotGroup_NewGuide_1001> s_1001(1001);

// Long Bridge. Holt asks a man what day it is, gives him three seconds, and has Ines put him down.
struct CPlotGroup_NewGuide_1002 : CPlotCommandGroup {
    CPlotGroup_NewGuide_1002() : CPlotCommandGroup(20)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Rotate_Monster2Point>(0, Monster{3400}, BRIDGE + Point(13.55, -20.13));
        Add<CPlotCommand_Cinema_MoveNPC>(1, 1, Npc{1008});
        Add<CPlotCommand_HeadTalk_NPC>(2, Npc{1008}, Text{80030}, 0, 4);
        Add<CPlotCommand_Cinema_Move>(6, 1, BRIDGE + Point(16.05, -16.01));
        Add<CPlotCommand_PlayAnim_Monster>(7, 1, Monster{3400}, 1, eMonsterAnimationState::Call);
        Add<CPlotCommand_Sound_PlayOneShoot3D>(7, "sound_monster_jiangshi.mp3", BRIDGE + Point(16.87, -16.78), 0);
        Add<CPlotCommand_Cinema_MoveNPC>(12, 1, Npc{1008});
        Add<CPlotCommand_HeadTalk_NPC>(13, Npc{1008}, Text{80035}, 0, 2);
        Add<CPlotCommand_Cinema_MovePlayer>(15, 1);
        Add<CPlotCommand_Cinema_BindPlayer>(16);
        Add<CPlotCommand_CinematicMode_Shutdown>(17, false);
        Add<CPlotCommand_GameLayout_Show>(18);
        Add<CPlotCommand_UI_Show>(18, CUIDefine::UI_Game_NewGuide_Attack);
        Add<CPlotCommand_AI_Resume>(19);
    }
};
const CPlotMaker<CPlotGroup_NewGuide_1002> s_1002(1002);

// Long Bridge. The way is clear and the squad moves up, chatting for its life.
struct CPlotGroup_NewGuide_1003 : CPlotCommandGroup {
    CPlotGroup_NewGuide_1003() : CPlotCommandGroup(3)
    {
        Add<CPlotCommand_HeadTalk_NPC>(0, Npc{1008}, Text{80040}, 0, 2);
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{100122});
        Add<CPlotCommand_NewGuide_SOTMove>(2);
        Add<CPlotCommand_SceneObjTrigger>(0, SceneObj{100124});
    }
};
const CPlotMaker<CPlotGroup_NewGuide_1003> s_1003(1003);

// Long Bridge. The far bank rings and asks to be let across, and the order is not to answer.
struct CPlotGroup_NewGuide_1004 : CPlotCommandGroup {
    CPlotGroup_NewGuide_1004() : CPlotCommandGroup(10)
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_PlayAnim_Player>(0, 1, 1, eCharaterAnimationState::Idle, true);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Cinema_MoveNPC>(1, 1, Npc{1008});
        Add<CPlotCommand_HeadTalk_NPC>(2, Npc{1008}, Text{80045}, 0, 2);
        Add<CPlotCommand_PlayAnim_NPC>(3, 1, Npc{1005}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_PlayAnim_NPC>(3, 1, Npc{1006}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_PlayAnim_NPC>(3, 1, Npc{1007}, 1, eMonsterAnimationState::Warning);
        Add<CPlotCommand_Rotate_NPC2SceneObj>(3, Npc{1005}, SceneObj{100199});
        Add<CPlotCommand_Rotate_NPC2SceneObj>(3, Npc{1006}, SceneObj{100199});
        Add<CPlotCommand_Rotate_NPC2SceneObj>(3, Npc{1007}, SceneObj{100199});
        Add<CPlotCommand_Cinema_Move>(4, 1, BRIDGE + Point(69.74, 18.63));
        Add<CPlotCommand_SceneObjTrigger>(5, SceneObj{100199});
        Add<CPlotCommand_Cinema_MovePlayer>(6, 1);
        Add<CPlotCommand_Cinema_BindPlayer>(7);
        Add<CPlotCommand_CinematicMode_Shutdown>(7, false);
        Add<CPlotCommand_GameLayout_Show>(8);
        Add<CPlotCommand_HeadTalk_NPC>(9, Npc{1008}, Text{80050}, 0, 2);
    }
};
const CPlotMaker<CPlotGroup_NewGuide_1004> s_1004(1004);

// Long Bridge. She answers, and the bridge goes up behind her voice; the clock at the barrier says four past twelve.
struct CPlotGroup_NewGuide_1005 : CPlotCommandGroup {
    CPlotGroup_NewGuide_1005() : CPlotCommandGroup(3)
    {
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_ScreenFader_Show>(0, 1, 0, 1);
        Add<CPlotCommand_Audio_FadeOutMusic>(0, 1, false);
        Add<CPlotCommand_Audio_FadeOutEffect>(0, 1, false);
        Add<CPlotCommand_Cinema_SetCameraActive>(1, false);
        Add<CPlotCommand_SceneObjTrigger>(1, SceneObj{100125});
        Add<CPlotCommand_NewGuide_NeilUnEquip>(1);
        Add<CPlotCommand_WaitForEvent>(2, eMSG::Game_TimeLine_Finish);
        Add<CPlotCommand_SceneObjTrigger>(3, SceneObj{100125});
        Add<CPlotCommand_GameLayout_Show>(3);
        Add<CPlotCommand_LoadingScene>(3, 1, 999, true, true);
    }
};
const CPlotMaker<CPlotGroup_NewGuide_1005> s_1005(1005);

} // namespace
