#include "ai/monster_root.h"
#include "engine/app/time.h"
#include "engine/ui/input_field.h"
#include "parts/clock_part.h"
#include "parts/pack_part.h"
#include "support/played_test.h"

namespace {

constexpr int CROWBAR = 1102;

class ConsoleTest : public PlayedTest {
protected:
    ConsoleTest()
    {
        CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_GM);
        Frames();
    }
    ~ConsoleTest() override { engine::time::SetScale(1); }

    // Types into the inputs beside a button, and presses it. Answers whether the order has acted.
    bool Order(std::string_view button, const std::vector<std::string>& values)
    {
        const auto inputs = engine::FindShown(button)->Parent()->GetAllBelow<engine::InputField>();
        for (size_t i = 0; i < values.size(); ++i)
            inputs.at(i)->SetContent(values[i]);
        Tap(button);
        return std::ranges::all_of(inputs, [](const auto* input) { return input->Content().empty(); });
    }
};

TEST_F(ConsoleTest, ActsOnlyOnWhatItUnderstands)
{
    const auto& pack = *Director().GetPart<CPackPart_Director>();
    for (const auto& [id, number] : {std::pair("1102", "many"), {"4711", "1"}, {"1102", "-1"}})
        EXPECT_FALSE(Order("Bt_AddGoods", {id, number})) << id << ' ' << number;
    EXPECT_EQ(pack.GetMaterielNum(ePackType::BagAndWarehouse, CROWBAR), 0);
    EXPECT_TRUE(Order("Bt_AddGoods", {"1102", "2"}));
    EXPECT_EQ(pack.GetMaterielNum(ePackType::Warehouse, CROWBAR), 2);
    EXPECT_EQ(pack.GetMaterielNum(ePackType::Bag, CROWBAR), 2);

    EXPECT_TRUE(Order("Bt_AddGameTime", {"90"}));
    EXPECT_EQ(Director().GetPart<CClockPart>()->GetTime().GetSecond(), 5400);
    EXPECT_FALSE(Order("Bt_TimeScale", {"-1"}));
    EXPECT_TRUE(Order("Bt_TimeScale", {"0.5"}));
    EXPECT_EQ(engine::time::Scale(), 0.5f);
}

TEST_F(ConsoleTest, TellsHowTasksAre)
{
    Order("Bt_CheckTask", {});
    engine::FindShown("InputField_TaskID")->Get<engine::InputField>()->SetContent("1101");
    Tap("Toggle_TaskForce");
    Tap("Bt_FinishTask");
    engine::FindShown("InputField_TaskID")->Get<engine::InputField>()->SetContent("1101");
    Tap("Bt_PrintFinishTask");
    EXPECT_TRUE(TextOf("Lb_TaskLog").ends_with("无")) << "not by force, and it hasn't begun";
    Tap("Toggle_TaskForce");
    Tap("Bt_FinishTask");
    Tap("Bt_PrintFinishTask");
    EXPECT_TRUE(TextOf("Lb_TaskLog").find("1101") != std::string::npos);
    engine::FindShown("InputField_TaskID")->Get<engine::InputField>()->SetContent("1101");
    Tap("Bt_CheckTask");
    EXPECT_TRUE(TextOf("Lb_TaskLog").ends_with("完成状态"));
    Tap("Bt_ClearFinishTask");
    Tap("Bt_PrintFinishTask");
    EXPECT_TRUE(TextOf("Lb_TaskLog").ends_with("无"));
}

TEST_F(ConsoleTest, BringsBackAlsoWhoIsHidden)
{
    auto& tortoise = dynamic_cast<CMonsterRoot&>(*CMonster::Find(10205)->GetMonsterRoot());
    tortoise.Hide();
    EXPECT_TRUE(Order("Bt_MonsterAlive", {"10205"}));
    EXPECT_FALSE(tortoise.IsHide());
}

TEST_F(ConsoleTest, LeadsIntoAnotherPlace)
{
    EXPECT_TRUE(Order("Bt_Scene", {"4", "4"}));
    Seconds(8);
    EXPECT_EQ(CGameWorld::Active()->GetCurScene()->GetConfigID(), 4);
    EXPECT_FALSE(IsSeen("UI_Game_Game"));
}

} // namespace
