#include "core/event/listen.h"
#include "data/save_records.h"
#include "engine/asset/assets.h"
#include "engine/audio/mixer.h"
#include "parts/pack_part.h"
#include "sceneobj/scene_obj.h"
#include "sceneobj/scene_obj_root.h"
#include "support/beep.h"
#include "support/tables.h"
#include "support/world_test.h"

namespace {

constexpr int THING = 1, END = CSceneObjState_End::ID;

// Things with chains of their own: 11 to 13 wait for a press each, 21 and 22 pass on at once, 31 asks for something.
class SceneObjTest : public WorldTest {
protected:
    SceneObjTest()
    {
        SetTable<CSceneObjStateConfigLoader>("ID,Class,View,StateParam,NeedFront",
                                             "11,12,operate,,\n12,12,null,,\n21,8,default,,\n22,8,later,,\n"
                                             "13,12,operate,,\n31,4,default,7,1\n");
    }
    CSceneObj& MakeThing(const std::string& states)
    {
        SetTable<CSceneObjConfigLoader>("ID,StateList", fmt::format("{},{}", THING, states));
        return *CSceneObj::create(sEntitySceneObjBuild(THING));
    }
};

TEST_F(SceneObjTest, EveryUseLeadsAsFarAsTheNextStateThatWaits)
{
    struct {
        const char* states;
        std::vector<int> after; // each use
    } const cases[] = {
        {"", {END, END}},
        {"11+21", {11, END}},
        {"21+22+11", {11, END}},
        {"11+12+11", {11, 12, 11, 12}}, // the first one of a number counts: a clock that ticks for ever
        {"11+99+21", {11, END}},        // what the table doesn't have is left out
        {"31", {31, 31}},               // nobody has brought it
    };
    for (const auto& [states, after] : cases) {
        SCOPED_TRACE(states);
        CSceneObj& thing = MakeThing(states);
        for (const int state : after) {
            thing.Trigger();
            EXPECT_EQ(thing.GetCurStateID(), state);
        }
        thing.Release();
    }
}

TEST_F(SceneObjTest, AChainThatLeadsBackIntoItselfStops)
{
    CSceneObj& thing = MakeThing("21+21");
    thing.Trigger();
    EXPECT_TRUE(m_log.Has("goes in circles"));
    thing.ForceGoToEndState();
    EXPECT_TRUE(thing.IsAtEnd());
}

TEST_F(SceneObjTest, TellsOfEachStateAndOfItsEndOnce)
{
    struct Hearer : engine::Tracked {
        void OnState(const eMSG::sSceneobj_EnterTargetState& enter) { heard += fmt::format("{} ", enter.nStateID); }
        void OnEnd() { heard += "end "; }
        std::string heard;
    } hearer;
    On<eMSG::Game_Sceneobj_EnterTargetState>(hearer, &Hearer::OnState);
    On<eMSG::Game_Sceneobj_EnterEndState>(hearer, &Hearer::OnEnd);
    CSceneObj& thing = MakeThing("21+11");
    thing.Trigger();
    thing.ForceGoToEndState();
    thing.ForceGoToEndState();
    thing.Trigger();
    EXPECT_EQ(hearer.heard, "21 11 end ");
    thing.GotoStartState();
    thing.GotoNextStateWithoutTrigger(nullptr, 0);
    EXPECT_EQ(thing.GetCurStateID(), 21) << "it has begun, and its work waits";
}

TEST_F(SceneObjTest, ASavedOneGoesOnWhereItWas)
{
    CSceneObj& thing = MakeThing("11+12");
    thing.Trigger();
    sDBSceneObj saved;
    thing.OnExportDataToDB(&saved);
    thing.Release();
    CSceneObj& later = MakeThing("11+12");
    later.OnSetDataFromDB(&saved);
    EXPECT_EQ(later.GetCurStateID(), 11);
    later.Trigger();
    EXPECT_EQ(later.GetCurStateID(), 12);
}

TEST_F(SceneObjTest, ASavedOneHoldsNoMoreThanBefore)
{
    SetTable<CSceneObjStateConfigLoader>("ID,Class", fmt::format("1,{}", int(eSceneObjState::Collect)));
    SetTable<CSceneObjConfigLoader>("ID,StateList,GridSize", "1,1,2");
    CSceneObj& thing = *CSceneObj::create(sEntitySceneObjBuild(THING));
    thing.Trigger();
    sDBSceneObj saved;
    thing.OnExportDataToDB(&saved);
    thing.Release();
    CSceneObj& later = *CSceneObj::create(sEntitySceneObjBuild(THING));
    later.OnSetDataFromDB(&saved);
    EXPECT_EQ(later.GetPart<CPackPart>()->GetContainer(eContainerType::SceneObj)->GetGridSize(), 2);
}

TEST_F(SceneObjTest, OpensForWhoIsThereAndStandsOpenForWhoComesLater)
{
    const auto make = [this] {
        return Make("<template name='t'><o><CSceneObjRoot/><o name='View'><o name='default'/><o name='end' active='no'>"
                    "<Tween kind='rotation' to='80' seconds='1' play='yes'/></o></o>"
                    "<o name='Point'><COperatePointView/></o></o></template>")
            .Get<CSceneObjRoot>();
    };
    CSceneObj& thing = MakeThing("11");
    for (const bool bIsThere : {true, false}) {
        CSceneObjRoot& root = *make();
        thing.BindGameObjRoot(&root);
        root.Create(thing);
        thing.ForceGoToEndState();
        engine::RunFrame(0.1f);
        EXPECT_EQ(root.GetObject().Find("end")->LocalRotation() < 80, bIsThere);
    }
}

TEST_F(SceneObjTest, MusicOfALookGoesOnThroughItsStatesAndABellRingsAgain)
{
    const engine::Bundle bundle{{{"Sound/music", Beep(9)}, {"Sound/bell", Beep(1)}}};
    const auto heard = [](std::string_view sound) {
        return std::ranges::count(engine::Mixer::Get().Played(), sound, &engine::PlayedSound::sound);
    };
    for (const std::string_view sound : {"music", "bell"}) {
        engine::Mixer::Get().ForgetPlayed();
        auto& root = *Make(fmt::format("<template name='t'><o><CSceneObjRoot/><o name='View'><o name='operate'>"
                                       "<AudioSource clip='{}' loop='{}' play='yes'/></o></o>"
                                       "<o name='Point'><COperatePointView/></o></o></template>",
                                       sound, sound == "music" ? "yes" : "no"))
                          .Get<CSceneObjRoot>();
        CSceneObj& thing = MakeThing("11+13");
        thing.BindGameObjRoot(&root);
        root.Create(thing);
        for (int i = 0; i < 2; ++i) {
            thing.Trigger();
            Frames(1);
        }
        EXPECT_EQ(heard(sound), sound == "music" ? 1 : 2);
        thing.Release();
    }
}

TEST_F(SceneObjTest, ShowsTheLookOfItsState)
{
    engine::Object& figure = Make("<template name='t'><o><CSceneObjRoot/><o name='View'><o name='default'/>"
                                  "<o name='operate' active='no'/><o name='later' active='no'/></o>"
                                  "<o name='Point'><COperatePointView/></o></o></template>");
    auto& root = *figure.Get<CSceneObjRoot>();
    const auto shown = [&] {
        std::string all;
        for (const engine::Object& look : figure.Find("View")->Children())
            all += look.IsActive() ? look.Name() + " " : "";
        return all + (root.GetPointView()->IsRunning() ? "sign" : "-");
    };
    EXPECT_FALSE(root.CanShowOperate()) << "nobody has said yet what it is";
    CSceneObj& thing = MakeThing("11+12+21");
    thing.BindGameObjRoot(&root);
    root.Create(thing);
    EXPECT_EQ(shown(), "default sign");
    thing.Trigger();
    EXPECT_EQ(shown(), "operate sign");
    thing.Trigger(); // a state that changes nothing
    EXPECT_EQ(shown(), "operate sign");
    EXPECT_TRUE(root.CanShowOperate());
    thing.Trigger();
    EXPECT_EQ(shown(), "-");
    EXPECT_FALSE(root.CanShowOperate());
    root.OnClickOperate(); // nobody is there who could
    figure.DestroyNow();
    thing.GotoStartState();
    EXPECT_EQ(thing.GetTransform(), nullptr);
}

} // namespace
