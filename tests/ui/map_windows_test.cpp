#include "character/character_animation.h"
#include "character/player_root.h"
#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "core/ui/head_talk.h"
#include "core/ui/ui_mgr.h"
#include "data/fields/scene.h"
#include "data/save_records.h"
#include "engine/ui/scroll_view.h"
#include "entity/operate_point.h"
#include "entity/travel.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "persistence/db_server.h"
#include "sceneobj/scene_obj.h"
#include "sceneobj/scene_windows.h"
#include "support/played_test.h"
#include "ui/map/map_windows.h"
#include "ui/map/small_map_points.h"

#include <fstream>

namespace {

constexpr int HALT = 1, STEEPWOOD = 4, PLANK = 7102;

struct MapWindowsTest : PlayedTest {
    static int Here() { return CGameWorld::Active()->GetCurScene()->GetConfigID(); }
    void OpenValley()
    {
        ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_GoOutMap));
        Frames(3);
    }
};

// One chooses a place on the map of the valley, packs, and goes.
TEST_F(MapWindowsTest, OnePacksAndGoesToAPlaceThatOneKnows)
{
    Pack().AddMateriel(ePackType::Warehouse, PLANK, 3);
    OpenValley();
    Tap("Place_25/Root"); // it lies in cloud
    EXPECT_FALSE(IsSeen("UI_Game_SmallMap"));
    EXPECT_EQ(TextOf("UI_Common_Tips"), "The Steepwood leads there, and only on foot.");
    Tap("Place_4/Root");
    Frames(4);
    Tap("UI_Game_SmallMap/Bt_Go");
    Frames(4);
    ASSERT_TRUE(IsSeen("UI_Game_GoOutPack"));
    Tap("Panel_Warehouse/ui_slot");
    EXPECT_EQ(Pack().GetMaterielNum(ePackType::Bag, PLANK), 3) << "a tap takes a stack";
    Tap("UI_Game_GoOutPack/Bt_GoOut");
    Seconds(10);
    EXPECT_EQ(Here(), STEEPWOOD);
    EXPECT_GT(Pack().GetMaterielNum(ePackType::Bag, PLANK), 0);
    for (const char* szWnd : {"UI_Game_GoOutMap", "UI_Game_SmallMap", "UI_Game_GoOutPack"})
        EXPECT_FALSE(IsSeen(szWnd)) << szWnd;
}

// She may ask where the ferry goes while she is on her way home already.
TEST_F(MapWindowsTest, WhereAWayLedIsNoLongerAskedElsewhere)
{
    constexpr int LANDING = 60;
    CGameWorld::Active()->GoToScene(LANDING, LANDING);
    TravelTo(HALT);
    ASSERT_TRUE(ShowWnd(sLiftWndData{{HALT, STEEPWOOD}}));
    Seconds(10);
    EXPECT_EQ(Here(), HALT);
    EXPECT_FALSE(IsSeen("UI_Game_Lift"));
}

// At the map of the valley, and at the end of the platform.
TEST_F(MapWindowsTest, WhoStaysAtHomeUnpacks)
{
    const auto closeAndLook = [this](const char* szWnd) {
        Frames(3);
        ASSERT_TRUE(IsSeen(szWnd));
        Press(engine::input::Key::Escape);
        EXPECT_FALSE(IsSeen(szWnd));
        EXPECT_EQ(Pack().GetMaterielNum(ePackType::Bag, PLANK), 0);
    };
    Pack().AddMateriel(ePackType::Bag, PLANK, 3);
    OpenValley();
    closeAndLook("UI_Game_GoOutMap");
    Pack().AddMateriel(ePackType::Bag, PLANK, 2);
    engine::FindShown("Out_4")->Get<COperateRoot>()->OnClickOperate();
    closeAndLook("UI_Game_GoOutPack");
    EXPECT_EQ(Pack().GetMaterielNum(ePackType::Warehouse, PLANK), 5);
}

// Also after one has thought better of packing.
TEST_F(MapWindowsTest, WhoShowsAPlaceHearsWhenItsMapHides)
{
    int nHidden = 0;
    ASSERT_TRUE(ShowWnd(sSmallMapData{STEEPWOOD, true, {Ines(), [&] { ++nHidden; }}}));
    Frames(4);
    Tap("UI_Game_SmallMap/Bt_Go");
    Frames(4);
    EXPECT_EQ(nHidden, 1);
    Press(engine::input::Key::Escape);
    Frames(4);
    ASSERT_TRUE(IsSeen("UI_Game_SmallMap"));
    Press(engine::input::Key::Escape);
    EXPECT_EQ(nHidden, 2);
}

TEST_F(MapWindowsTest, ASignWithoutItsPlaceIsTold)
{
    constexpr int STUMP = 27;
    const engine::log::Recorder log;
    CGameWorld::Active()->GetScene(STUMP)->Release();
    OpenValley();
    EXPECT_FALSE(IsSeen("Place_27"));
    EXPECT_EQ(log.Count(engine::log::Level::Warning), 2) << "its sign, and its cloud";
}

TEST_F(MapWindowsTest, AnArrowLeadsToWhatLiesInAPlace)
{
    constexpr int NUMBER_NINE = 23;
    ASSERT_TRUE(ShowWnd(sSmallMapData{NUMBER_NINE}));
    Frames(4);
    EXPECT_TRUE(IsSeen("ui_smallmap_sceneitem:1/Img_Root"));
    EXPECT_FALSE(IsSeen("ui_smallmap_sceneitem:2/Img_Root")) << "nothing lies in the lower gallery";
}

// What lies under the pointer, or between two fingers, stays there, and the map never leaves its frame.
TEST_F(MapWindowsTest, OneZoomsRoundWhatIsUnderTheFingers)
{
    using engine::input::PointerInput;
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SmallMap));
    Frames(4);
    const engine::Object& view = *engine::FindShown("UI_Game_SmallMap/SV_Map");
    const engine::Object& content = *view.Get<engine::ScrollView>()->Content();
    const engine::Canvas& canvas = *engine::Canvas::RootOf(view);
    constexpr glm::vec2 NEAR_A_MARK{0.6f, 0.4f};
    const glm::vec2 point = view.WorldMatrix().Point(view.GetRect()->Min() + view.GetRect()->Size() * NEAR_A_MARK);
    const glm::vec2 pixel = canvas.ToScreen(point);
    const auto under = [&] { return content.WorldMatrix().Inverse().Point(point); };
    const glm::vec2 place = under();
    const float scale = content.LocalScale().x;
    const auto expectZoom = [&](float times) {
        Seconds(2);
        EXPECT_NEAR(content.LocalScale().x / scale, times, 0.01f);
        EXPECT_NEAR(under().x, place.x, 2);
        EXPECT_NEAR(under().y, place.y, 2);
    };
    engine::input::Push(engine::input::WheelInput{pixel, 2});
    expectZoom(1.3f);

    const auto fingers = [&](PointerInput::Kind kind, float apart) {
        engine::input::Push(PointerInput{kind, 0, pixel - glm::vec2(apart, 0)});
        engine::input::Push(PointerInput{kind, 1, pixel + glm::vec2(apart, 0)});
        Frames();
    };
    fingers(PointerInput::Down, 40);
    for (float apart = 42; apart <= 60; apart += 2)
        fingers(PointerInput::Move, apart);
    expectZoom(1.3f * 1.5f);
    const auto drag = [&] {
        engine::input::Push(PointerInput{PointerInput::Move, 0, pixel - glm::vec2(30, 0)});
        Frames();
        engine::input::Push(PointerInput{PointerInput::Up, 0, pixel - glm::vec2(30, 0)});
        Frames();
    };
    engine::input::Push(PointerInput{PointerInput::Up, 1, pixel});
    drag();
    expectZoom(1.3f * 1.5f); // the finger that was left moved nothing
    engine::input::Push(PointerInput{PointerInput::Down, 0, pixel});
    drag();
    EXPECT_GT(glm::distance(under(), place), 5);

    engine::input::Push(engine::input::WheelInput{pixel, -20});
    Seconds(2);
    EXPECT_NEAR(content.LocalScale().x, scale, 0.001f);
    EXPECT_LE(content.GetRect()->Corners()[0].x, view.GetRect()->Corners()[0].x + 0.5f);
    EXPECT_GE(content.GetRect()->Corners()[2].y, view.GetRect()->Corners()[2].y - 0.5f);
}

// The map of home is larger than its frame.
TEST_F(MapWindowsTest, EveryWayOutCanBeRead)
{
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SmallMap));
    Frames(4);
    auto& view = *engine::FindShown("UI_Game_SmallMap/SV_Map");
    const auto expectRead = [&] {
        const auto frame = view.GetRect()->Corners();
        for (engine::Text* pName : engine::FindShown("Panel_Point_Goout")->GetAllBelow<engine::Text>()) {
            const auto name = pName->GetObject().GetRect()->Corners();
            EXPECT_GE(name[0].x, frame[0].x) << pName->GetText();
            EXPECT_LE(name[2].x, frame[2].x) << pName->GetText();
            const glm::vec2 mark = pName->GetObject().Parent()->Position();
            EXPECT_LT(glm::distance(mark, glm::clamp(mark, name[0], name[2])), 60)
                << pName->GetText() << " is beside something else";
        }
    };
    expectRead();
    view.Get<engine::ScrollView>()->SetPosition({0, 0});
    Frames(2);
    expectRead();

    // Two ways out beside each other, and at one of them the player, and a task that leads there.
    constexpr int LIDD = 25, WICKS_SCISSORS = 1102;
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_SmallMap);
    ASSERT_TRUE(CGameWorld::Active()->GoToScene(LIDD, STEEPWOOD));
    Director().GetPart<CTaskPart>()->AcceptTask(WICKS_SCISSORS, true);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SmallMap));
    Frames(4);
    expectRead();
}

// Several tasks lead the same way. Their marks lie beside each other from the first moment, and stay there.
TEST_F(MapWindowsTest, MarksLieStill)
{
    constexpr int NUMBER_NINE = 23;
    sDBDirector record;
    record.listTaskAccept = {1014, 1018, 1108};
    Director().GetPart<CTaskPart>()->OnSetDataFromDB(record);
    for (const auto& pScene : CGameWorld::Active()->GetSceneList())
        pScene->SetPropNum(CPropValue::Original, SceneField_IsReached, 1);
    ASSERT_TRUE(ShowWnd(sSmallMapData{NUMBER_NINE}));
    Seconds(1);
    const auto marks = [] {
        std::vector<glm::vec2> listPos;
        for (const CUISmallmapSign* pSign :
             engine::FindShown("UI_Game_SmallMap/SV_Map")->GetAllBelow<CUISmallmapSign>())
            listPos.push_back(pSign->GetObject().Position());
        return listPos;
    };
    for (const char* szPlace : {"ui_smallmap_sceneitem:2", "ui_smallmap_sceneitem:1"}) {
        Tap(fmt::format("UI_Game_SmallMap/{}/Bt_Click", szPlace));
        const std::vector<glm::vec2> listPos = marks();
        for (int i = 0; i < 8; ++i) {
            Seconds(0.2f);
            for (size_t n = 0; n < listPos.size(); ++n)
                EXPECT_LT(glm::distance(marks()[n], listPos[n]), 2) << szPlace << ' ' << n;
        }
    }
}

TEST_F(MapWindowsTest, AMarkIsAsWideAsAThumb)
{
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SmallMap));
    Frames(4);
    const engine::Object& mark = *engine::FindShown("Panel_Point_Goout/Img_Icon");
    PlayWith(engine::input::MOUSE + 1);
    TapAt(engine::Canvas::MiddleOf(mark) + glm::vec2(0, mark.GetRect()->Height() / 2 + 8));
    Frames(2);
    EXPECT_TRUE(CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Smallmap_Event)->IsVisable());
}

// The ground of a task lies under all marks, and beside it lies the map.
TEST_F(MapWindowsTest, GroundCoversNoMark)
{
    sDBDirector record;
    for (const auto* pTask : Table<CTaskConfigLoader>().GetAllConfig())
        record.listTaskAccept.push_back(pTask->nID);
    Director().GetPart<CTaskPart>()->OnSetDataFromDB(record);
    int nOnGround = 0;
    for (const auto& pScene : CGameWorld::Active()->GetSceneList()) {
        ASSERT_TRUE(ShowWnd(sSmallMapData{pScene->GetConfigID()}));
        Frames(4);
        const engine::Object& map = *engine::FindShown("UI_Game_SmallMap/SV_Map");
        for (const auto* pArea : engine::FindShown("Panel_Point_Task")->GetAllBelow<CUISmallmapAreaImage>()) {
            if (!pArea->GetObject().IsActiveInTree())
                continue;
            EXPECT_FALSE(pArea->IsAt(pArea->GetObject().GetRect()->Corners()[0]));
            for (const auto* pSign : map.GetAllBelow<CUISmallmapSign>()) {
                const engine::Object& icon = *pSign->GetObject().Find("Img_Icon");
                const glm::vec2 v2Pixel = engine::Canvas::MiddleOf(icon);
                const auto listHit = engine::HitTest(v2Pixel);
                if (!icon.IsActive() || !std::ranges::count(listHit, &pArea->GetObject()))
                    continue;
                ++nOnGround;
                EXPECT_EQ(listHit.front()->Name(), "Img_Icon") << pScene->GetConfigID();
            }
        }
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_SmallMap);
    }
    EXPECT_GT(nOnGround, 10);
}

TEST_F(MapWindowsTest, TheMarkOfATaskGoesOnWithItsGoals)
{
    constexpr int COSY = 26, NOISE_IN_THE_KITCHEN = 1010, SCENES = 260022;
    const auto mark = [] {
        const auto layer = std::ranges::find(SMALLMAP_LAYERS, "Panel_Point_Task", &sSmallmapLayer::szPanel);
        return layer->collect(*CGameWorld::Active()->GetCurScene()).front().v2Pos;
    };
    ASSERT_TRUE(CGameWorld::Active()->GoToScene(COSY, COSY));
    Director().GetPart<CTaskPart>()->AcceptTask(NOISE_IN_THE_KITCHEN, true);
    const glm::vec2 kitchen = mark();
    auto& scenes = *EntitySystem().FindFirst<CSceneObj>(CEntitySystem::SceneObj, SCENES);
    scenes.Trigger();                   // Sister Gudrun
    EXPECT_GT(mark().y, kitchen.y + 5); // Mother Agnes sits beyond the cloister
}

TEST_F(MapWindowsTest, WhatWasFoundIsToBeBroughtBack)
{
    constexpr int STEEPWOOD = 4, TRIVET = 5, LIDD = 25, WICKS_SCISSORS = 1102, SCISSORS = 8101;
    const auto markY = [](int32_t place) {
        const auto layer = std::ranges::find(SMALLMAP_LAYERS, "Panel_Point_Task", &sSmallmapLayer::szPanel);
        return layer->collect(*CGameWorld::Active()->GetScene(place)).front().v2Pos.y;
    };
    ASSERT_TRUE(CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD));
    Director().GetPart<CTaskPart>()->AcceptTask(WICKS_SCISSORS, true);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog); // Wick has asked for them
    EXPECT_FLOAT_EQ(markY(STEEPWOOD), 44.5f) << "the stump in which they stick";
    EXPECT_TRUE(GetTaskMark(LIDD).empty() && !GetTaskMark(STEEPWOOD).empty());
    Director().GetPart<CPackPart_Director>()->AddMateriel(ePackType::Bag, SCISSORS, 1);
    EXPECT_GT(markY(STEEPWOOD), 50) << "the way to Lidd";
    EXPECT_GT(markY(TRIVET), 50) << "there as well, and not back into the wood";
    EXPECT_TRUE(GetTaskMark(STEEPWOOD).empty() && !GetTaskMark(LIDD).empty());
}

// The rule book has no table to lie on before its clerk is home.
TEST_F(MapWindowsTest, ATaskLeadsFirstToWhatItNeeds)
{
    constexpr int STEEPWOOD = 4, FOUR_IN_INK = 1107, SIGNAL_BOX = 40002;
    Director().GetPart<CTaskPart>()->AcceptTask(FOUR_IN_INK, true);
    EXPECT_TRUE(GetTaskMark(HALT).empty() && !GetTaskMark(STEEPWOOD).empty());
    CSceneObj::Find(SIGNAL_BOX)->ForceGoToEndState();
    EXPECT_TRUE(GetTaskMark(STEEPWOOD).empty() && !GetTaskMark(HALT).empty());
}

// The lower gallery has no sign of its own in the valley.
TEST_F(MapWindowsTest, WhatIsLeftToDoBelowIsMarkedAbove)
{
    constexpr int NUMBER_NINE = 23, GOING_DOWN = 1005, WINCH = 230004, TO_MEND = 230013;
    Director().GetPart<CTaskPart>()->AcceptTask(GOING_DOWN, true);
    CSceneObj::Find(WINCH)->GotoNextState(nullptr, TO_MEND);
    EXPECT_TRUE(GetTaskMark(NUMBER_NINE).empty());
    OpenValley();
    EXPECT_TRUE(IsSeen("Place_23/Img_Task"));
}

// Whoever is done in one place is sent to the next.
TEST_F(MapWindowsTest, ATaskInSeveralPlacesLeadsThroughThem)
{
    constexpr int MART = 203, LOTS_SIX_TO_EIGHT = 1109, LEDGER = 2030001, LOT_SIX = 40018;
    const auto markX = [](int32_t place) {
        const auto layer = std::ranges::find(SMALLMAP_LAYERS, "Panel_Point_Task", &sSmallmapLayer::szPanel);
        return layer->collect(*CGameWorld::Active()->GetScene(place)).front().v2Pos.x;
    };
    Director().GetPart<CTaskPart>()->AcceptTask(LOTS_SIX_TO_EIGHT, true);
    EXPECT_NEAR(markX(MART), 18.6f, 3) << "the ledger";
    EXPECT_TRUE(GetTaskMark(STEEPWOOD).empty()) << "she doesn't know yet who was sold there";
    CSceneObj::Find(LEDGER)->ForceGoToEndState();
    EXPECT_LT(markX(MART), 3) << "the jetty";
    EXPECT_NEAR(markX(STEEPWOOD), 60.4f, 3);
    CSceneObj::Find(LOT_SIX)->ForceGoToEndState();
    EXPECT_NEAR(markX(STEEPWOOD), 40, 1) << "the road to Number Nine";
}

TEST_F(MapWindowsTest, WhoDiesIsCarriedHome)
{
    constexpr int BLEEDING = 13;
    ASSERT_TRUE(CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD));
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SmallMap));
    auto& fight = *Ines().GetPart<CFightPart>();
    Ines().GetPart<CBuffPart>()->AddBuff(BLEEDING);
    fight.ReduceHP(10000);
    Seconds(3);
    Press(engine::input::Key::Escape);
    ASSERT_TRUE(IsSeen("UI_Game_Dead"));
    const auto* pFigure =
        CPlayerRoot::Get()->GetView()->GetBelow<CCharacterAnimation>()->GetObject().Get<engine::Animator>();
    EXPECT_EQ(pFigure->State(), "Dead");
    Tap("UI_Game_Dead/Bt_Main");
    Seconds(1);
    Tap("UI_Common_TipsWnd/Bt_Yes");
    Seconds(10);
    EXPECT_EQ(pFigure->State(), "Idle");
    EXPECT_EQ(Here(), HALT);
    EXPECT_FALSE(IsSeen("UI_Game_Dead"));
    EXPECT_FALSE(IsSeen("UI_Game_SmallMap"));
    EXPECT_EQ(fight.GetCurHP(), 20);
}

TEST_F(MapWindowsTest, WhoDiesSaysNoMore)
{
    Ines().GetHeadTalk()->PlayImediately({"It's nothing."});
    Frames(2);
    ASSERT_TRUE(Ines().GetHeadTalk()->GetObject().IsActive());
    Ines().GetPart<CFightPart>()->ReduceHP(10000);
    Seconds(1);
    EXPECT_FALSE(Ines().GetHeadTalk()->GetObject().IsActive()) << "it would stand behind the window";
}

TEST_F(MapWindowsTest, WhoDiesLosesNothingToASaveThatCantBeRead)
{
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("dead_test_{}", getpid());
    std::filesystem::create_directories(folder);
    CDBServer::Instance().SetSettings({.szDataPath = folder, .szDBPath = folder});
    Ines().GetPart<CFightPart>()->ReduceHP(10000);
    Seconds(3);
    EXPECT_TRUE(IsSeen("UI_Game_Dead/Bt_Main"));
    EXPECT_FALSE(IsSeen("UI_Game_Dead/Bt_Load")) << "without a save it would begin a new world";
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Dead);

    std::ofstream(folder / CDBServer::szDBName_GameWorld) << "damaged";
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Dead);
    Seconds(3);
    Tap("UI_Game_Dead/Bt_Load");
    Seconds(1);
    Tap("UI_Common_TipsWnd/Bt_Yes");
    Seconds(10);
    EXPECT_TRUE(IsSeen("UI_Game_Dead")) << "one can still go home";
    CDBServer::Instance().SetSettings({});
    std::filesystem::remove_all(folder);
}

} // namespace
