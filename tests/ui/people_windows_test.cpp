#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "parts/promise_part.h"
#include "parts/task_part.h"
#include "parts/window_data.h"
#include "support/played_test.h"

namespace {

constexpr int SAY_SOMETHING = 1001, PROPER_MEAL = 1101, BOAR = 1103;

class PeopleWindowsTest : public PlayedTest {
protected:
    static CTaskPart& Tasks() { return *Director().GetPart<CTaskPart>(); }
    void Accept(int task)
    {
        Tasks().AcceptTask(task, true);
        Frames(2);
    }
    static int RowsOf(std::string_view path)
    {
        int rows = 0;
        for ([[maybe_unused]] const engine::Object& row : engine::FindShown(path)->Children())
            ++rows;
        return rows;
    }
};

TEST_F(PeopleWindowsTest, ThePanelShowsWhatIsFollowedUntilItIsFolded)
{
    EXPECT_FALSE(IsSeen("TaskPanel")) << "nothing is to be done";
    Accept(BOAR);
    EXPECT_EQ(TextOf("TaskPanel/ui_task_item/Lb_Title"), "Boar for the Pot");
    Accept(PROPER_MEAL);
    EXPECT_EQ(RowsOf("TaskPanel/Content"), 1) << "one group is followed";

    Tap("TaskPanel/Bt_Fold");
    Accept(SAY_SOMETHING);
    EXPECT_EQ(TextOf("TaskPanel/ui_task_item/Lb_Title"), "Boar for the Pot") << "folded, it rests";
    Tap("TaskPanel/Bt_Fold");
    EXPECT_EQ(TextOf("TaskPanel/ui_task_item/Lb_Title"), "Say Something") << "main tasks come first";

    for (const int task : {BOAR, SAY_SOMETHING})
        Tasks().FinishTask(task, true);
    Frames(2);
    EXPECT_FALSE(IsSeen("TaskPanel"));
}

TEST_F(PeopleWindowsTest, TheJournalFollowsAnotherTask)
{
    Accept(SAY_SOMETHING);
    Accept(PROPER_MEAL);
    Accept(BOAR);
    Tap("UI_Game_Input/Bt_Task");
    Frames(2);
    EXPECT_EQ(TextOf("Panel_TaskDetail/Lb_Title"), "Say Something");
    EXPECT_FALSE(IsSeen("Bt_Trace")) << "a main task is always followed";

    engine::FindShown("Panel_TaskList/View")->GetAllBelow<engine::Button>()[2]->clicked();
    EXPECT_EQ(TextOf("Panel_TaskDetail/Lb_Title"), "Boar for the Pot");
    Tap("Bt_Trace");
    EXPECT_TRUE(Tasks().IsTaskTracking(BOAR));
    EXPECT_FALSE(Tasks().IsTaskTracking(PROPER_MEAL));
    Tap("Bt_Trace");
    EXPECT_FALSE(Tasks().IsTaskTracking(BOAR));
}

TEST_F(PeopleWindowsTest, APromiseStaysWithWhoMadeIt)
{
    auto& promises = *Director().GetPart<CPromisePart>();
    promises.AcceptPromise(2);
    promises.AcceptPromise(3);
    ShowWnd(sTaskDetailData{sTaskDetailData::ePanelType::Promise, 3});
    Frames(2);
    EXPECT_TRUE(IsSeen("Panel_PromiseDetail/Promise_3/Panel_Finger"));
    Tap("Panel_PromiseList/Promise_2");
    EXPECT_TRUE(IsSeen("Panel_PromiseDetail/Promise_2"));
    EXPECT_FALSE(IsSeen("Panel_PromiseList/Promise_1")) << "that one wasn't made";
}

} // namespace
