#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

struct CUIDefine {
    struct sTextProp; // the colours of texts, in core/text/ui_text_prop.h
    struct sImgProp;  // those of bars and maps, in core/ui/ui_img_prop.h

    enum eUILayout : int32_t { MainLayout = 0, GameLayout = 1, CommonLayout = 2 };

    // A window's id is also its place in the order of drawing: a larger one stands above. A new window has its id in its
    // own record: that of a window of the same layout, just above which it stands, and a further hundred.
    //
    //   static constexpr CUIDefine::eUIWnd WND{CUIDefine::UI_Game_Exchange + 100};
    enum eUIWnd : int32_t {
        Null = 0,
        UI_Main = 1,
        UI_Main_Setting = 2,
        UI_Main_DiffcultySelect = 3,
        UI_Main_StartConfirm = 4,
        UI_Main_DiffcultyConfirm = 5,

        UI_Game_TrackPosition = 6,
        UI_Game_Input = 7,
        UI_Game_Input_ChangeAmmo = 8,
        UI_Game_UseMaterielHP = 9,
        UI_Game_UseMaterielHungry = 10,
        UI_Game_WorkTable = 11,
        UI_Game_ActivityTable = 12,
        UI_Game_Kitchen = 13,
        UI_Game_Build = 14,
        UI_Game_Collect_Undrop = 15,
        UI_Game_Collect_Undrop_home = 16,
        UI_Game_Collect_Drop = 17,
        UI_Game_Collect_Drop_home = 18,
        UI_Game_Condition_Com = 19,
        UI_Game_Condition_Com_home = 20,
        UI_Game_Condition_Drop = 21,
        UI_Game_Condition_Drop_home = 22,
        UI_Game_Character = 23,
        UI_Game_TaskBoard = 24,
        UI_Game_GoOutMap = 25,
        UI_Game_GoOutPack = 26,
        UI_Game_GoOutInformation = 27,
        UI_Game_TaskReward = 28,
        UI_Game_Exchange = 29,
        UI_Game_SaveBodeng = 30,
        UI_Game_NPCOption = 31,
        UI_Game_TalkBoDeng = 32,
        UI_Game_Save = 33,
        UI_Game_SaveServer = 34,
        UI_Game_Finish = 35,
        UI_Game_Lift = 36,
        UI_Game_NewGuide_Map = 37,
        UI_Game_Photo = 38,
        UI_Game_Paper = 39,
        UI_Game_StartStroyIntro = 40,
        UI_Game_SmallMap = 41,
        UI_Game_NewGuide_Move = 42,
        UI_Game_NewGuide_Zhuangbei = 43,
        UI_Game_NewGuide_Smallmap = 44,
        UI_Game_NewGuide_Attack = 45,
        UI_Game_ChangeAmmo = 46,
        UI_Game_Repair = 47,
        UI_Game_Upgrade = 48,
        UI_Game_Setting = 49,
        UI_Game_TaskDetail = 50,
        UI_Game_WantedNeil = 51,
        UI_Game_ItemDetail = 52,
        UI_Game_Buff = 53,
        UI_Game_PickNumber = 54,
        UI_Game_CommonTips = 55,
        UI_Game_FlowBuff = 56,
        UI_Game_Smallmap_Event = 57,
        UI_Game_Smallmap_DropItem = 58,
        UI_Game_Smallmap_EventArea = 59,
        UI_Game_Smallmap_Npc = 60,
        UI_Game_End = 61,
        UI_Game_ScreenEffect = 62,
        UI_Game_Block = 63,
        UI_Game_Dead = 64,
        UI_Game_GM = 65,
        UI_Game_AD = 66,
        UI_Game_AutoSave = 67,

        UI_COMMON_PLOT_HIDE_START = 68,
        UI_Common_Vote = 70,
        UI_COMMON_PLOT_HIDE_END = 73,
        UI_Common_Cinematic = 74,
        UI_Common_Final = 75,
        UI_Common_Dialog = 76,
        UI_Common_FlowInformation = 77,
        UI_Common_TextIntro = 78,
        UI_Common_NetBlock = 79,
        UI_Common_Tips = 80,
        UI_Common_Advice = 81,
        UI_Common_TipsWnd = 82,
        UI_Common_BindAccountType = 85,
        UI_Common_Plot = 86,
        UI_Common_Board = 87,
        UI_Common_Loading = 89,
        UI_Common_Sound = 90,
        UI_Common_ScreenFader = 91,
        UI_Main_Intro = 92,
    };

    static constexpr int32_t PlaceOf(eUIWnd eWnd) { return eWnd % 100; }
    // The layout that makes and loads a window.
    static constexpr eUILayout LayoutOf(eUIWnd eWnd)
    {
        if (PlaceOf(eWnd) <= UI_Main_DiffcultyConfirm)
            return MainLayout;
        return PlaceOf(eWnd) <= UI_Game_AutoSave ? GameLayout : CommonLayout;
    }
    // By the id's name, as tables have it, by its number, or by the window's template.
    static std::optional<eUIWnd> FindWnd(std::string_view szName);
};
