#include "core/event/listen.h"
#include "core/ui/head_talk.h"
#include "core/ui/ui_mgr.h"
#include "entity/npc.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "parts/window_data.h"
#include "plots/endings.h"
#include "script/action_group.h"
#include "support/played_test.h"

namespace {

constexpr int DORRIT = 250010, BANDAGE = 6201;

class MeetingTest : public PlayedTest {
protected:
    static CNPC& Dorrit() { return *EntitySystem().FindFirst<CNPC>(CEntitySystem::NPC, DORRIT); }
    bool Meet()
    {
        const bool bShown = ShowWnd(sNPCOptionData{Dorrit().GetUID()});
        Frames(2);
        return bShown;
    }
};

TEST_F(MeetingTest, WhatSomebodyHasIsNumberedAndOpensItsWindow)
{
    EXPECT_FALSE(ShowWnd(sNPCOptionData{4711}));
    ASSERT_TRUE(Meet());
    EXPECT_EQ(TextOf("UI_Game_NPCOption/Bt_Option_1/Lb_Text"), "Show me what you have.");
    const engine::Object* pLast = nullptr;
    for (int i = 1; const auto* pOption = engine::FindSeen(fmt::format("UI_Game_NPCOption/Bt_Option_{}", i)); ++i)
        pLast = pOption;
    TapAt(engine::Canvas::MiddleOf(*pLast) - glm::vec2(0, 65));
    EXPECT_TRUE(IsSeen("UI_Game_NPCOption")) << "who taps just below it doesn't leave";
    Tap("UI_Game_NPCOption/Bt_Option_1");
    EXPECT_TRUE(IsSeen("UI_Game_Exchange_new"));
    EXPECT_FALSE(IsSeen("UI_Game_NPCOption"));
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Exchange);

    Dorrit().GetPart<CPackPart>()->AddMaterielToContainer(eContainerType::Reward, BANDAGE, 1);
    ASSERT_TRUE(Meet());
    Tap("UI_Game_NPCOption/Bt_Option_2");
    EXPECT_TRUE(IsSeen("UI_Game_TaskReward"));
}

TEST_F(MeetingTest, NobodySaysTheSameAgain)
{
    constexpr int LIDD = 25, BRANDT = 250011;
    CGameWorld::Active()->GoToScene(LIDD, LIDD);
    Frames(2);
    const CNPC& brandt = *EntitySystem().FindFirst<CNPC>(CEntitySystem::NPC, BRANDT);
    for (const int nText : {150064, 150065}) {
        brandt.GetHeadTalk()->PlayImediately({TextOf(nText)});
        for (int i = 0; i < 5; ++i) {
            ASSERT_TRUE(ShowWnd(sNPCOptionData{brandt.GetUID()}));
            EXPECT_NE(TextOf("UI_Game_NPCOption/Lb_Empty"), TextOf(nText));
            Frames(2);
            TapAt({engine::Screen::Size().x / 2, 10});
            EXPECT_FALSE(IsSeen("UI_Game_NPCOption")) << "with nothing to choose a tap anywhere leaves";
        }
    }
}

TEST_F(MeetingTest, EachTopicIsTalkedAboutOnce)
{
    constexpr int VALVE = 1, BRIDGE = 2;
    Director().RecordTalkBoDeng(VALVE);
    Director().RecordTalkBoDeng(BRIDGE);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_TalkBoDeng);
    Frames(2);
    Tap("UI_Game_TalkBoDeng/Bt_Option_2");
    EXPECT_TRUE(IsSeen("UI_Game_Dialog"));
    EXPECT_EQ(Director().GetTalkBoDengList(), std::vector{VALVE});
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);

    EXPECT_FALSE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_TalkBoDeng)) << "he begins by himself";
    EXPECT_TRUE(IsSeen("UI_Game_Dialog"));
    EXPECT_TRUE(Director().GetTalkBoDengList().empty());
}

TEST_F(MeetingTest, WhoChangesTheSubjectKeepsTheTopic)
{
    constexpr int BRIDGE = 2;
    Director().RecordTalkBoDeng(BRIDGE);
    for (int i = 0; i < 3; ++i) {
        CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_TalkBoDeng);
        EXPECT_TRUE(Director().GetTalkBoDengList().empty());
        for (int taps = 0; taps < 20 && IsSeen("UI_Game_Dialog"); ++taps) {
            TapAt({20, 20});
            Seconds(1);
            Press(engine::input::Key::Three); // "Is there any tea?"
        }
        EXPECT_EQ(Director().GetTalkBoDengList(), std::vector{BRIDGE});
    }
}

// Only Pell sends her to the wire, at the end of what he has to say.
TEST_F(MeetingTest, NoSaveIsMadeBeforeATopicIsTalkedThrough)
{
    constexpr int THE_VALVE_IS_IN = 1066, THE_WIRE = 1007;
    m_save.autoSave = true;
    CActionFactory::ExAction(THE_VALVE_IS_IN, Ines().GetUID());
    Fire<eMSG::Game_Director_FinishTask>();
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_TalkBoDeng);
    Seconds(10);
    EXPECT_TRUE(IsSeen("UI_Game_Dialog"));
    EXPECT_FALSE(m_save.record);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
    Seconds(1);
    ASSERT_TRUE(m_save.record);
    EXPECT_EQ(m_save.record->pDBDirector->listTaskAccept, std::vector{THE_WIRE});
}

// What she told Pell long ago isn't asked of her again, and nobody misses the tasks and topics that there were.
TEST_F(MeetingTest, AnOlderSaveGoesOnWhereItWas)
{
    constexpr int TRANSMITTER = 1006, THE_WIRE = 1007, GONE = 1024, TOPIC = 5, TOPIC_GONE = 7;
    CGameWorld::Active()->Save({});
    sDBDirector& saved = *m_save.record->pDBDirector;
    saved.listTaskFinish = {GONE, TRANSMITTER};
    saved.listTaskAccept = {THE_WIRE};
    saved.listTalkBoDeng = {TOPIC_GONE, TOPIC};
    const int errors = m_log.Count(engine::log::Level::Error);
    Load();
    GetEnding(); // looks at all that she has done
    EXPECT_EQ(Director().GetPart<CTaskPart>()->GetAcceptTaskList(), std::vector{THE_WIRE});
    EXPECT_EQ(Director().GetTalkBoDengList(), std::vector{TOPIC});
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), errors);
}

// Else whoever leaves over the thanks comes back without the book, and owes it still.
TEST_F(MeetingTest, WhatWasHandedInIsSavedWithItsTask)
{
    constexpr int NAMES_FOR_THE_WALL = 1104, BOOK_OF_NAMES = 8103;
    auto& tasks = *Director().GetPart<CTaskPart>();
    m_save.autoSave = true;
    tasks.AcceptTask(NAMES_FOR_THE_WALL, true);
    Director().GetPart<CPackPart_Director>()->AddMateriel(ePackType::Warehouse, BOOK_OF_NAMES, 1);
    tasks.FinishTask(NAMES_FOR_THE_WALL);
    Frames(2);
    Tap("Bt_Do");
    Seconds(2);
    m_save.record.reset();
    Fire<eMSG::Game_Director_FinishTask>();
    Seconds(1.5f);
    ASSERT_TRUE(IsSeen("UI_Game_Dialog"));
    EXPECT_FALSE(m_save.record);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
    Seconds(6);
    ASSERT_TRUE(m_save.record);
    EXPECT_EQ(m_save.record->pDBDirector->listTaskFinish, std::vector{NAMES_FOR_THE_WALL});
}

} // namespace
