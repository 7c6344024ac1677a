#include "data/fields/director.h"
#include "engine/app/app.h"
#include "entity/director.h"
#include "entity/game_world.h"
#include "entity/travel.h"
#include "plots/commands/world.h"
#include "script/action_group.h"
#include "script/plot.h"
#include "shell/leaving.h"
#include "shell/send_message_helper.h"
#include "support/menu_test.h"

namespace {

constexpr int OVER = -100;
struct CPlotGroup_Over : CPlotCommandGroup {
    CPlotGroup_Over() : CPlotCommandGroup(9) {}
};
const CPlotMaker<CPlotGroup_Over> s_over(OVER);

// A player at home, where everything is saved by itself, who has done something since.
class Leaving : public MenuTest {
protected:
    static constexpr int QUESTION = 26, SAVED_FIRST = 111, LOST = 112, SAVE_FAILED = 1947;
    static constexpr int HOME = 1, STEEPWOOD = 4;
    static constexpr int DONE = 90061; // seconds on the world's clock, by which a save is known

    Leaving()
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal::Instance()->GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Easy);
        SkipFirstMorning();
        Until([] { return HasSave() && !CActionFactory::IsBusy() && !CGameWorld::Active()->IsSaving(); });
        Director().SetPropNum(CPropValue::Original, DirectorField_GameTime, DONE);
    }

    static CDirector& Director() { return *EntitySystem().GetDirector(); }
    static bool IsSaved() { return CDBServer::Instance().GetGameTimeFromDB() >= DONE; }
    void Ask()
    {
        AskToLeave(QUESTION, QUESTION, {m_listener, [this] { m_bLeft = true; }});
    }
    static std::string Question() { return TextOf("UI_Common_TipsWnd/Lb_Content"); }
    static std::string Question(const std::string& what) { return ::TextOf(QUESTION, what); }

    engine::Tracked m_listener;
    bool m_bLeft = false;
};

TEST_F(Leaving, AtHomeLosesNothing)
{
    CPlotCommandMgr::Play(OVER); // its last row is
    Ask();
    EXPECT_EQ(Question(), Question(TextOf(SAVED_FIRST)));
    EXPECT_FALSE(IsSaved());
    Tap("UI_Common_TipsWnd/Bt_Yes");
    EXPECT_TRUE(m_bLeft);
    EXPECT_TRUE(IsSaved());
}

TEST_F(Leaving, ByAnotherAccountLosesNothingAtHome)
{
    CSendMessageHelper::Instance()->OnSDKSwitchAccountCallback();
    EXPECT_TRUE(IsSaved());
}

TEST_F(Leaving, ByAnotherAccountLosesNoTripThatEndsThere)
{
    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
    TravelTo(HOME);
    CSendMessageHelper::Instance()->OnSDKSwitchAccountCallback();
    EXPECT_FALSE(IsSaved());
    EXPECT_TRUE(Until([] { return !CGameWorld::Active(); }));
    EXPECT_TRUE(IsSaved());
}

TEST_F(Leaving, TheWindowsCrossAsksWhereSomethingIsLost)
{
    CDBServer::Instance().SetSaveDBEnable(false);
    Seconds(61);
    engine::App::Crossed()();
    EXPECT_EQ(Question(), Question(::TextOf(LOST, 2)));
    Press(engine::input::Key::Escape);

    TravelTo(STEEPWOOD);
    engine::App::Crossed()();
    EXPECT_FALSE(IsSeen("UI_Common_TipsWnd")) << "it would go with the place";
    EXPECT_TRUE(Until([] { return IsSeen("UI_Common_TipsWnd"); }));
    EXPECT_EQ(CGameWorld::ActiveScene()->GetConfigID(), STEEPWOOD);
}

TEST_F(Leaving, SaysWhatIsLostWhereItIsnt)
{
    const auto expectLoss = [this](const char* szWhere, int nMinutes) {
        SCOPED_TRACE(szWhere);
        m_bLeft = false;
        Ask();
        EXPECT_EQ(Question(), Question(::TextOf(LOST, nMinutes)));
        Tap("UI_Common_TipsWnd/Bt_Yes");
        EXPECT_TRUE(m_bLeft);
        engine::App::Closing()();
        EXPECT_FALSE(IsSaved());
    };
    CDBServer::Instance().SetSaveDBEnable(false);
    expectLoss("who saves by hand", 1);
    Seconds(61);
    expectLoss("a minute later", 2);
    CDBServer::Instance().SetSaveDBEnable(true);

    CCharacter& ines = *Director().GetMainCharacter();
    const int32_t nHP = ines.GetPropNum(CPropValue::Original, UnitField_Hp_Cur);
    ines.SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 0);
    expectLoss("who is dead", 2);
    ines.SetPropNum(CPropValue::Original, UnitField_Hp_Cur, nHP);

    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
    expectLoss("on the road", 2);
}

// After some tasks that goes on for half a minute, when many stop for the day.
TEST_F(Leaving, WaitsForNothingThatIsStillToBeSaid)
{
    constexpr int VALVE_IS_IN = 1066, JUNE_COMES_OUT = 1015;
    CActionFactory::ExAction(VALVE_IS_IN, 0);
    engine::App::Closing()();
    EXPECT_TRUE(IsSaved());

    Director().SetPropNum(CPropValue::Original, DirectorField_GameTime, 2 * DONE);
    CActionFactory::ExAction(JUNE_COMES_OUT, 0);
    Ask();
    EXPECT_EQ(Question(), Question(TextOf(SAVED_FIRST)));
    Tap("UI_Common_TipsWnd/Bt_Yes");
    EXPECT_FALSE(m_bLeft);
    EXPECT_EQ(Question(), Question(::TextOf(LOST, 1))) << "her scene would be lost";
    EXPECT_LT(CDBServer::Instance().GetGameTimeFromDB(), 2 * DONE);
}

// It can begin while the question shows. Nothing was tried then, and nothing has failed.
TEST_F(Leaving, AsksAgainWhenSomethingHasBegun)
{
    CCharacter& ines = *Director().GetMainCharacter();
    const int32_t nHP = ines.GetPropNum(CPropValue::Original, UnitField_Hp_Cur);
    Ask();
    ines.SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 0);
    Tap("UI_Common_TipsWnd/Bt_Yes");
    EXPECT_FALSE(m_bLeft);
    EXPECT_EQ(Question(), Question(::TextOf(LOST, 1)));
    ines.SetPropNum(CPropValue::Original, UnitField_Hp_Cur, nHP); // it ends before the answer
    Tap("UI_Common_TipsWnd/Bt_Yes");
    EXPECT_TRUE(m_bLeft);
    EXPECT_TRUE(IsSaved());
}

// Else one could never leave, or would learn of it the next evening.
TEST_F(Leaving, AsksAgainWhenNothingCanBeSaved)
{
    CDBServer::Instance().SetSettings({m_data, "/proc/nowhere", USER});
    Ask();
    Tap("UI_Common_TipsWnd/Bt_Yes");
    EXPECT_FALSE(m_bLeft);
    EXPECT_TRUE(Question().find(TextOf(SAVE_FAILED)) != std::string::npos) << Question();
    Tap("UI_Common_TipsWnd/Bt_Yes");
    EXPECT_TRUE(m_bLeft);
}

} // namespace
