#include "core/event/listen.h"
#include "data/achieve_config.h"
#include "data/condition_config.h"
#include "data/save_records.h"
#include "entity/game_world.h"
#include "entity/monster.h"
#include "parts/achieve_part.h"
#include "parts/promise_part.h"
#include "parts/task_part.h"
#include "parts/task_query_part.h"
#include "support/tables.h"
#include "support/world_test.h"

#include <gmock/gmock.h>

namespace {

// Tasks of the test's own, and a director to do them.
class TaskTest : public WorldTest {
protected:
    void Begin(std::string_view tasks, std::string_view triggers = "")
    {
        SetTable<CTaskTriggerConfigLoader>("ID,Type,TargetNum,Param_1,Param_2", triggers);
        SetTable<CTaskConfigLoader>("Id,GroupID,Type,PreTask,TriggerList,TriggerNext,NextTask", tasks);
        m_director = CDirector::create(sEntityDirectorBuild(0));
        m_tasks = m_director->GetPart<CTaskPart>();
        On<eMSG::Game_Director_AcceptTask>(m_ear, &Ear::OnAccept);
        On<eMSG::Game_Director_FinishTask>(m_ear, &Ear::OnFinish);
        On<eMSG::Game_Director_TrackTask>(m_ear, &Ear::OnTrack);
    }
    std::string Heard() { return std::exchange(m_ear.heard, {}); }

    struct Ear : engine::Tracked {
        void OnAccept(const eMSG::sDirector_AcceptTask& task) { heard += fmt::format("+{} ", task.nTaskID); }
        void OnFinish(const eMSG::sDirector_FinishTask& task) { heard += fmt::format("-{} ", task.nTaskID); }
        void OnTrack(const eMSG::sDirector_TrackTask& task) { heard += fmt::format("g{} ", task.nGroupID); }
        std::string heard;
    } m_ear;
    CDirector* m_director = nullptr;
    CTaskPart* m_tasks = nullptr;
};

TEST_F(TaskTest, OneLeadsToTheNext)
{
    Begin("1,7,2,,,1,2+3\n2,7,2,1,11,1,\n3,8,2,1+2,,,\n", "11,2,2,500,\n");
    using State = sTaskConfig::eTaskState;
    m_tasks->AcceptTask(2);
    EXPECT_EQ(Heard(), "") << "the one before it isn't done";
    EXPECT_EQ(m_tasks->GetTask(2)->GetTaskState(), State::NoShow);
    m_tasks->AcceptTask(1);
    EXPECT_EQ(Heard(), "+1 g7 -1 +2 ") << "without a goal it is done at once; its group goes on being followed";
    m_tasks->FinishTask(2);
    EXPECT_EQ(Heard(), "");
    Fire<eMSG::Game_Task_EnterFinishArea>({400});
    Fire<eMSG::Game_Task_EnterFinishArea>({500});
    EXPECT_EQ(m_tasks->GetTask(2)->GetTaskState(), State::Accept);
    Fire<eMSG::Game_Task_EnterFinishArea>({500});
    EXPECT_EQ(Heard(), "-2 ");
    Fire<eMSG::Game_Task_EnterFinishArea>({500});
    m_tasks->AcceptTask(2, true);
    m_tasks->FinishTask(2, true);
    EXPECT_EQ(Heard(), "") << "once and for all";
    EXPECT_EQ(m_tasks->GetTask(3)->GetTaskState(), State::CanAccept);
}

TEST_F(TaskTest, WhatIsDoneAgainAndAgainBeginsAnew)
{
    Begin("1,1,3,,11,1,\n", "11,6,5,101+x+103,\n");
    EXPECT_TRUE(m_log.Has("任务触发器配置错误，id = 11"));
    for (int i = 0; i < 2; ++i) {
        m_tasks->AcceptTask(1);
        Fire<eMSG::Game_Character_CreateMateriel>({103, 9});
        Fire<eMSG::Game_Character_CreateMateriel>({101, 4});
        EXPECT_EQ(m_tasks->GetTask(1)->GetTaskState(), sTaskConfig::eTaskState::Accept);
        Fire<eMSG::Game_Character_CreateMateriel>({101, 9});
        EXPECT_EQ(m_tasks->GetTask(1)->GetTaskState(), sTaskConfig::eTaskState::CanAccept);
    }
    EXPECT_EQ(Heard(), "+1 g1 -1 +1 -1 ");
}

TEST_F(TaskTest, IsSavedAsItStands)
{
    const char* const triggers = "11,2,3,500,\n12,1,1,x,\n";
    Begin("1,1,3,,11,,\n2,2,1,,,,\n3,3,2,,12,,\n4,4,1,,,1,\n", triggers);
    EXPECT_TRUE(m_tasks->GetTask(3)->GetTriggerList().empty()) << "a goal that can't be read is left out";
    for (const int32_t task : {1, 2, 3, 4})
        m_tasks->AcceptTask(task);
    EXPECT_THAT(m_tasks->GetAcceptTaskList(), testing::ElementsAre(2, 3, 1)) << "main tasks first";
    EXPECT_THAT(m_tasks->GetTrackTaskList(), testing::ElementsAre(2, 1));
    m_tasks->AddTrackTask(3);
    EXPECT_THAT(m_tasks->GetTrackTaskList(), testing::ElementsAre(2, 3));
    Fire<eMSG::Game_Task_EnterFinishArea>({500});
    sDBDirector saved;
    m_director->OnExportDataToDB(&saved);
    EXPECT_EQ(saved.dicTaskTriggerData.at(11), 1);
    m_director->Release();

    CDirector& again = *CDirector::create(sEntityDirectorBuild(0));
    again.OnSetDataFromDB(&saved);
    const CTaskPart& tasks = *again.GetPart<CTaskPart>();
    EXPECT_THAT(tasks.GetAcceptTaskList(), testing::ElementsAre(2, 3, 1));
    EXPECT_THAT(tasks.GetFinishTaskList(), testing::ElementsAre(4));
    EXPECT_TRUE(tasks.IsTaskTracking(3));
    EXPECT_FALSE(tasks.IsTaskTracking(1));
}

// The save was made in the middle of a talk: about the end of task 1 and about the beginning of task 3.
TEST_F(TaskTest, WhatASaveHasCutShortGoesOn)
{
    Begin("1,7,1,,11,1,\n2,7,1,,,,3+4\n3,7,1,2,,,\n4,7,3,2,,,\n", "11,2,1,500,\n");
    sDBDirector saved;
    saved.listTaskAccept = {1};
    saved.listTaskFinish = {2};
    saved.dicTaskTriggerData = {{11, 1}};
    m_tasks->OnSetDataFromDB(saved);
    m_tasks->Active();
    EXPECT_EQ(Heard(), "");
    Fire<eMSG::Game_Character_Enter_Scene>({1, 1, false});
    EXPECT_EQ(Heard(), "-1 +3 ") << "what can be done again and again is asked for by the player";
    Fire<eMSG::Game_Character_Enter_Scene>({1, 1, false});
    EXPECT_EQ(Heard(), "");
}

TEST_F(TaskTest, NobodyIsAskedToHandInWhatIsntThere)
{
    SetTable<CConditionConfigLoader>("GroupID,Type,Param_1", "5,2,9\n");
    SetTable<CTaskConfigLoader>("Id,TriggerNext,FinishCondition,ShowFinishCondition", "1,1,5,1\n9,,,\n");
    m_tasks = CDirector::create(sEntityDirectorBuild(0))->GetPart<CTaskPart>();
    m_tasks->AcceptTask(1);
    EXPECT_TRUE(m_tasks->IsAcceptTask(1));
    EXPECT_FALSE(m_log.Has("there is no window")) << "the one to hand in";
}

TEST_F(TaskTest, DeedsReachLevels)
{
    SetTable<CAchieveConfigLoader>("ID,Type,TargetCount,TargetLevel,Param_1", "1,1,10+50,1+2,3\n2,1,1,2,\n");
    Begin("");
    auto& achieve = *m_director->GetPart<CAchievePart>();
    struct Ear : engine::Tracked {
        void OnReach(const eMSG::sAchieveReach& reach)
        {
            heard += fmt::format("{}:{} ", reach.nAchieveID, reach.nLevel);
        }
        std::string heard;
    } ear;
    On<eMSG::Game_Player_AchieveReach>(ear, &Ear::OnReach);
    const auto kill = [&](int32_t count, int32_t type) {
        achieve.RecordAchieve(sAchieveConfig::eAchieveType::KillMonster_Type, count, type, 0);
        return achieve.GetAchieve(1)->GetTargetCount();
    };
    EXPECT_EQ(kill(9, 3), 10);
    EXPECT_EQ(kill(9, 4), 10) << "another kind";
    EXPECT_EQ(kill(1, 3), 50);
    EXPECT_EQ(kill(100, 3), 50);
    EXPECT_EQ(kill(std::numeric_limits<int32_t>::max(), 3), 50);
    EXPECT_EQ(achieve.GetAchieve(1)->GetCount(), 110) << "it doesn't turn over";
    EXPECT_EQ(ear.heard, "2:2 1:1 1:2 ");
}

} // namespace
