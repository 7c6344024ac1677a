#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "core/files/asset_mgr.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/ui_mgr.h"
#include "data/fields/unit.h"
#include "engine/audio/mixer.h"
#include "entity/director.h"
#include "entity/entity_system.h"
#include "entity/game_world.h"
#include "entity/travel.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "parts/window_data.h"
#include "sceneobj/scene_windows.h"
#include "script/plot.h"
#include "support/played_test.h"
#include "ui/common/net_block.h"
#include "ui/item/buff_window.h"
#include "ui/item/condition_list.h"
#include "ui/item/container_node.h"
#include "ui/item/repair.h"
#include "ui/item/upgrade.h"

namespace {

constexpr int WORK_TABLE = 101, STOVE = 102, BOX = 104, STEEPWOOD = 4;
constexpr int BANDAGE = 6201, JACKET = 3103, REVOLVER = 2411, ROUNDS = 5203, TIMBER = 7101, IRON = 7102, CLOTH = 7103,
              BOOTS = 3106, VICE = 7401, KNIFE = 1101, CROWBAR = 1102, DRAWING = 9101, HIDE = 7201, BLEEDING = 13;

// The real world, with the player in the Steepwood and a bag of ten places.
class ItemWindowsTest : public PlayedTest {
protected:
    ItemWindowsTest()
    {
        CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
        Frames(3);
        Pack().GetBag().DeleteAllMateriel();
    }

    void Put(int model, int num, int percent = 100) { Pack().AddMateriel(ePackType::Bag, model, num, percent); }
};

TEST_F(ItemWindowsTest, TapsMoveThingsAndOneButtonTakesThemAll)
{
    auto& box = *Furniture(BOX).GetPart<CPackPart>();
    CContainer& inside = *box.GetContainer(eContainerType::Working);
    box.AddMaterielToContainer(eContainerType::Working, TIMBER, 3);
    box.AddMaterielToContainer(eContainerType::Working, DRAWING, 1);
    int closed = 0;
    const auto show = [&](CUIDefine::eUIWnd wnd) {
        return ShowWnd(sLootData{Furniture(BOX).GetUID(), eContainerType::Working, {box, [&] { ++closed; }}}, wnd);
    };
    ASSERT_TRUE(show(CUIDefine::UI_Game_Collect_Drop));
    Frames(2);
    Tap("UI_Game_Collect_Drop/Panel_DropPack/ui_slot");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TIMBER), 3);
    Tap("UI_Game_Collect_Drop/Container_Pack/ui_slot");
    EXPECT_EQ(inside.GetMaterielNum(TIMBER), 3);
    engine::Mixer::Get().ForgetPlayed();
    Tap("UI_Game_Collect_Drop/Container_Pack/ui_slot");
    EXPECT_EQ(engine::Mixer::Get().Played().size(), 0u) << "it is empty";

    Put(BANDAGE, 1000);
    Tap("Bt_CollectAll");
    EXPECT_EQ(inside.GetMaterielNum(DRAWING), 0) << "what one learns needs no room";
    EXPECT_EQ(inside.GetMaterielNum(TIMBER), 3);
    Frames(60);
    Tap("ui_commontips_learnblueprint/Bt_Close");
    Press(engine::input::Key::Escape);
    EXPECT_EQ(closed, 1);

    Pack().GetBag().DeleteAllMateriel();
    ASSERT_TRUE(show(CUIDefine::UI_Game_Collect_Undrop));
    Frames(2);
    Tap("Bt_CollectAll");
    EXPECT_FALSE(IsSeen("UI_Game_Collect_Undrop")) << "nothing is left";
    EXPECT_EQ(closed, 2);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TIMBER), 3);

    ASSERT_TRUE(show(CUIDefine::UI_Game_Collect_Drop));
    Frames(2);
    Tap("Container_Pack/ui_slot");
    Tap("Bt_CollectAll");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TIMBER), 3);
    EXPECT_TRUE(IsSeen("UI_Game_Collect_Drop")) << "one may want to put something in";
}

TEST_F(ItemWindowsTest, APictureMayComeWhenItsPlaceIsGone)
{
    Put(TIMBER, 1);
    ASSERT_TRUE(ShowWnd(sLootData{Furniture(BOX).GetUID(), eContainerType::Working}, CUIDefine::UI_Game_Collect_Drop));
    Frames(2);
    engine::Object& place = *engine::FindShown("Container_Pack/ui_slot");
    CAssetMgr::Instance()->GetAssetRefLoader("item_timber.png", eResType::Sprite)->Unload();
    place.GetBelow<CUIContainerNode>()->RequestIcon();
    place.Destroy();
    Frames(2);
}

TEST_F(ItemWindowsTest, ADoubleClickTakesOneThing)
{
    Put(TIMBER, 1);
    Put(IRON, 1);
    ASSERT_TRUE(ShowWnd(sLootData{Furniture(BOX).GetUID(), eContainerType::Working}, CUIDefine::UI_Game_Collect_Drop));
    Frames(2);
    const glm::vec2 first = engine::Canvas::MiddleOf(*engine::FindShown("Container_Pack/ui_slot"));
    TapAt(first);
    TapAgainAt(first);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TIMBER), 0);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(IRON), 1);
    Seconds(0.4f);
    TapAgainAt(first);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(IRON), 0) << "the next thing lies there now";
}

// What one carries stays where it is, and what is found waits.
TEST_F(ItemWindowsTest, AFullBagTakesNothingAndGivesNothing)
{
    CContainer& inside = *Furniture(BOX).GetPart<CPackPart>()->GetContainer(eContainerType::Working);
    Furniture(BOX).GetPart<CPackPart>()->AddMaterielToContainer(eContainerType::Working, BANDAGE, 2);
    Equip(BANDAGE);
    Put(CROWBAR, 10);
    ASSERT_TRUE(
        ShowWnd(sLootData{Furniture(BOX).GetUID(), eContainerType::Working}, CUIDefine::UI_Game_Collect_Undrop));
    Frames(2);
    for (const char* what : {"Panel_DropPack/ui_slot", "Bt_CollectAll", "Container_Pack/ui_slot"})
        Tap(what);
    EXPECT_EQ(inside.GetMaterielNum(BANDAGE), 2);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(CROWBAR), 10);
    EXPECT_EQ(Worn().GetShortcutNode(0)->GetMateriel()->GetNum(), 1);
}

TEST_F(ItemWindowsTest, ReadingWhatAThingIsDoesNotMoveIt)
{
    Put(TIMBER, 1);
    ASSERT_TRUE(ShowWnd(sLootData{Furniture(BOX).GetUID(), eContainerType::Working}, CUIDefine::UI_Game_Collect_Drop));
    Frames(2);
    const engine::Object& slot = *engine::FindShown("Container_Pack/ui_slot");
    const glm::vec2 pixel = engine::Canvas::RootOf(slot)->ToScreen(slot.Position());
    engine::input::Push(engine::input::PointerInput{engine::input::PointerInput::Down, 0, pixel});
    Seconds(0.4f);
    EXPECT_TRUE(IsSeen("UI_Common_FlowInformation"));
    engine::input::Push(engine::input::PointerInput{engine::input::PointerInput::Up, 0, pixel});
    Frames(2);
    EXPECT_FALSE(IsSeen("UI_Common_FlowInformation"));
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TIMBER), 1);
}

TEST_F(ItemWindowsTest, ThingsArePutOnAndTakenOffAndLoaded)
{
    Put(JACKET, 1, 50);
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character));
    Frames(2);
    Tap("Panel_Pack/ui_slot");
    Tap("UI_Game_ItemDetail/Bt_Equip");
    const CMateriel* jacket = Worn().GetWorn(sMaterielConfig::eEquipPart::Coat);
    ASSERT_TRUE(jacket);
    EXPECT_EQ(jacket->GetEndurancePercent(), 50);
    EXPECT_FALSE(IsSeen("UI_Game_ItemDetail"));

    Put(REVOLVER, 1);
    Put(ROUNDS, 6);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Character);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
    Frames(2);
    Tap("Panel_Pack/ui_slot");
    Tap("UI_Game_ItemDetail/Bt_Equip");
    ASSERT_FALSE(Worn().GetShortcutNode(0)->IsEmpty());
    Tap("Pack_Ammo/Cells/Place_1");
    Tap("SV_ChangeAmmo/Bt_Equip");
    EXPECT_EQ(Worn().GetAmmoNode(0)->GetMateriel()->GetNum(), 6);
    EXPECT_TRUE(Pack().GetBag().GetAllMateriel().empty());
    Tap("Pack_Ammo/Cells/Place_1");
    Tap("UI_Game_ItemDetail/Bt_UnEquip");
    EXPECT_TRUE(Worn().GetAmmoNode(0)->IsEmpty());
    Tap("Pack_Ammo/Cells/Place_1");
    Tap("SV_ChangeAmmo/Bt_Equip");

    Tap("Pack_Shortcut/Cells/Place_1");
    Tap("UI_Game_ItemDetail/Bt_UnEquip");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(REVOLVER) + Pack().GetBag().GetMaterielNum(ROUNDS), 7);
}

TEST_F(ItemWindowsTest, WhatLayBesideADrawingCountsOnItsPage)
{
    for (const int model : {TIMBER, DRAWING})
        Furniture(BOX).GetPart<CPackPart>()->AddMaterielToContainer(eContainerType::Working, model, 1);
    ASSERT_TRUE(
        ShowWnd(sLootData{Furniture(BOX).GetUID(), eContainerType::Working}, CUIDefine::UI_Game_Collect_Undrop));
    Frames(2);
    Tap("Bt_CollectAll");
    Frames(2);
    EXPECT_NE(TextOf("ui_commontips_learnblueprint/ui_create_condition:2/Lb_Desc").find("(1/1)"), std::string::npos);
}

TEST_F(ItemWindowsTest, WhatIsSwitchedClicksOnce)
{
    struct {
        CUIDefine::eUIWnd wnd;
        const char *there, *back;
    } const cases[] = {
        {CUIDefine::UI_Game_Character, "Bt_Bag_Task", "Bt_Bag_Pack"},
        {CUIDefine::UI_Game_SmallMap, "Toggle_NPC", "Toggle_NPC"},
        {CUIDefine::UI_Game_Save, "Toggle_AutoSave", "Toggle_AutoSave"},
    };
    const auto& played = engine::Mixer::Get().Played();
    for (const auto& [wnd, there, back] : cases) {
        SCOPED_TRACE(there);
        engine::Mixer::Get().ForgetPlayed();
        CUIMgr::GetInstance().ShowWnd(wnd);
        Frames(2);
        for (const int clicks : {0, 1, 2}) {
            if (clicks > 0)
                Tap(clicks == 1 ? there : back);
            EXPECT_EQ(std::ranges::count(played, "sound_ui_clickitem.mp3", &engine::PlayedSound::sound), clicks);
        }
        CUIMgr::GetInstance().HideWnd(wnd);
    }
}

TEST_F(ItemWindowsTest, AFourthThingIsNotTakenToHand)
{
    for (const int model : {REVOLVER, CROWBAR, BANDAGE})
        Equip(model);
    Put(BANDAGE, 4);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
    Frames(2);
    Tap("Panel_Pack/ui_slot");
    Tap("UI_Game_ItemDetail/Bt_Equip");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(BANDAGE), 4);
    EXPECT_EQ(Worn().GetShortcutNode(2)->GetMateriel()->GetNum(), 1);
}

TEST_F(ItemWindowsTest, AWornJacketIsMendedForItsPrice)
{
    Put(JACKET, 1, 20);
    Put(CLOTH, PriceOf(100000 + JACKET, CLOTH) + 1);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
    Frames(2);
    Tap("Panel_Pack/ui_slot");
    Tap("UI_Game_ItemDetail/Bt_Repair");
    Seconds(0.5f);
    Tap("UI_Game_Repair/Bt_Confirm");
    Seconds(3.1f);
    EXPECT_FALSE(IsSeen("UI_Game_Repair"));
    const uint64_t jacket = Pack().GetBag().FindMateriel(JACKET);
    EXPECT_EQ(EntitySystem().GetEntity<CMateriel>(jacket)->GetEndurancePercent(), 100);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(CLOTH), 1);

    Tap("Panel_Pack/ui_slot");
    Seconds(1);
    ASSERT_TRUE(IsSeen("ui_tips_item")) << "how it went";
    EXPECT_FALSE(Meet(BoxOnScreen(*engine::FindSeen("ui_tips_item")),
                      BoxOnScreen(*engine::FindSeen("UI_Game_ItemDetail/SV_Content/Content"))))
        << "it lies on what the next sheet says";
}

TEST_F(ItemWindowsTest, AWorkTableMakesWhatIsPaidFor)
{
    const int price = PriceOf(CROWBAR, IRON);
    Put(IRON, price + 1);
    ASSERT_TRUE(ShowWnd(sWorkTableData{WORK_TABLE}));
    Frames(2);
    Tap("Create_Container/ui_slot");
    Tap("Bt_Make");
    Seconds(1);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_WorkTable);
    Seconds(3);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(IRON), price + 1) << "broken off";

    ShowWnd(sWorkTableData{WORK_TABLE});
    Frames(2);
    Tap("Bt_Make");
    Seconds(3.1f);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(IRON), 1);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(CROWBAR), 1);
    Tap("Bt_Make");
    Seconds(3.1f);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(CROWBAR), 1) << "there is too little iron";
}

TEST_F(ItemWindowsTest, APartIsFittedWithTheClick)
{
    Put(VICE, 1);
    ASSERT_TRUE(ShowWnd(sWorkTableData{WORK_TABLE}));
    Frames(2);
    Tap("UI_Game_WorkTable_new/Bt_Upgrade");
    Tap("Bt_ExUpgrade");
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_WorkTable);
    EXPECT_EQ(Furniture(WORK_TABLE).GetPart<CEquipmentPart_Furniture>()->GetEquipNum(VICE), 1);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(VICE), 0);
}

TEST_F(ItemWindowsTest, WhereSomethingIsMissingItSaysSoInPlaceOfTheButton)
{
    Put(JACKET, 1, 20);
    const uint64_t jacket = Pack().GetBag().FindMateriel(JACKET);
    ShowWnd(sWorkTableData{WORK_TABLE});
    Frames(2);
    Tap("UI_Game_WorkTable_new/Bt_Upgrade");
    ShowWnd(sRepairData{jacket});
    ShowWnd(sUpgradeData{jacket});
    Frames(2);
    for (const std::string window : {"UI_Game_Repair", "UI_Game_Upgrade"}) {
        EXPECT_FALSE(IsSeen(window + "/Bt_Confirm"));
        EXPECT_NE(TextOf(window + "/Panel_Tips"), "");
    }
    EXPECT_FALSE(IsSeen("Bt_ExUpgrade"));
    EXPECT_EQ(TextOf("Panel_UpgradeTips"), TextOf(1784));
}

TEST_F(ItemWindowsTest, WhoAsksForAnUpgradeHearsWhatGoesAndWhatComes)
{
    constexpr int LINED_JACKET = 3107;
    for (const int model : {JACKET, LINED_JACKET})
        Put(model, 1, 50);
    for (const int model : {CLOTH, HIDE})
        Put(model, 24);
    const CContainer& bag = Pack().GetBag();
    const uint64_t jacket = bag.FindMateriel(JACKET), other = bag.FindMateriel(LINED_JACKET);
    std::vector<uint64_t> heard;
    const engine::Callback<void(uint64_t)> hear(Pack(), [&](uint64_t uid) {
        EXPECT_TRUE(bag.Has(uid));
        heard.push_back(uid);
    });
    ShowWnd(sUpgradeData{jacket, hear, hear});
    Seconds(0.5f);
    Tap("UI_Game_Upgrade/Bt_Confirm");
    Seconds(3.1f);
    ASSERT_EQ(heard.size(), 2u);
    EXPECT_EQ(heard[0], jacket);
    EXPECT_NE(heard[1], other);
    EXPECT_EQ(EntitySystem().GetEntity<CMateriel>(heard[1])->GetConfigID(), LINED_JACKET);
}

TEST_F(ItemWindowsTest, FurnitureIsBuiltForItsPriceAndOnlyOnce)
{
    int built = 0;
    const auto show = [&] {
        ShowWnd(sBuildData{STOVE, {Furniture(BOX), [&] { ++built; }}});
        Seconds(0.5f);
    };
    const int price = PriceOf(400000 + STOVE, IRON);
    Put(TIMBER, PriceOf(400000 + STOVE, TIMBER));
    show();
    EXPECT_FALSE(IsSeen("Bt_Build")) << "iron is missing";
    Press(engine::input::Key::Escape);

    Put(IRON, price + 1);
    show();
    Tap("Bt_Build");
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Build);
    Seconds(3.1f);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(IRON), price + 1) << "broken off";
    EXPECT_EQ(built, 0);

    show();
    Tap("Bt_Build");
    Seconds(3.1f);
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(IRON), 1);
    EXPECT_EQ(built, 1);
    EXPECT_FALSE(IsSeen("UI_Game_Build_new"));
}

TEST_F(ItemWindowsTest, TheRightThingOpensAndIsTakenOnlyThen)
{
    Put(TIMBER, 5);
    Put(IRON, 1);
    std::string heard;
    const auto hear = [&](std::string word) {
        return engine::Callback<void()>(Furniture(BOX), [&heard, word] { heard += word; });
    };
    const sConditionDropData data{IRON, "Put it there", "Something is missing.", hear("open "), hear("left ")};
    ASSERT_TRUE(ShowWnd(data));
    Frames(2);
    Tap("Container_Pack/ui_slot");
    Tap("Bt_Do");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(TIMBER), 5);
    Press(engine::input::Key::Escape);
    EXPECT_EQ(std::exchange(heard, {}), "left ");

    Pack().GetBag().TakeMateriel(TIMBER, 5);
    ShowWnd(data);
    Frames(2);
    Tap("Container_Pack/ui_slot");
    Tap("Bt_Do");
    Seconds(3.1f);
    EXPECT_EQ(heard, "open ");
    EXPECT_EQ(Pack().GetBag().GetMaterielNum(IRON), 0);
}

TEST_F(ItemWindowsTest, ATapOnItsHeadingFoldsASection)
{
    Put(TIMBER, 3);
    ASSERT_TRUE(
        ShowWnd(sLootData{Furniture(BOX).GetUID(), eContainerType::Working}, CUIDefine::UI_Game_Collect_Drop_home));
    Frames(2);
    Tap("UI_Game_Collect_Drop_home/Bt_Title");
    EXPECT_FALSE(IsSeen("UI_Game_Collect_Drop_home/ui_section/ui_slot"));
    Tap("UI_Game_Collect_Drop_home/Bt_Title");
    EXPECT_TRUE(IsSeen("UI_Game_Collect_Drop_home/ui_section/ui_slot"));
}

// Work that takes its time, and all that can end it: nothing is paid, nothing is made, and nothing stays locked.
TEST_F(ItemWindowsTest, WorkThatIsBrokenOffCostsNothing)
{
    const auto item = [](int model) { return Pack().GetBag().FindMateriel(model); };
    const auto isLocked = [] {
        return CUIMgr::GetInstance().GetWnd<CUI_Game_Block>(CUIDefine::UI_Game_Block)->IsLocked();
    };
    const struct {
        std::string_view button;
        std::function<bool()> show;
    } works[] = {
        {"Bt_Make", [] { return ShowWnd(sWorkTableData{WORK_TABLE}); }},
        {"UI_Game_Repair/Bt_Confirm", [&] { return ShowWnd(sRepairData{item(JACKET)}); }},
        {"UI_Game_Upgrade/Bt_Confirm", [&] { return ShowWnd(sUpgradeData{item(JACKET)}); }},
        {"Bt_Build", [] { return ShowWnd(sBuildData{STOVE}); }},
        {"UI_Game_Condition_Com/Bt_Do", [] { return ShowWnd(sConditionComData{CROWBAR}); }},
        {"Bt_Solve",
         [] {
             Ines().GetPart<CBuffPart>()->AddBuff(BLEEDING);
             return ShowWnd(sBuffData{BLEEDING});
         }},
    };
    const std::pair<std::string_view, std::function<void()>> ends[] = {
        {"a scene hides it", [] { CPlotCommandMgr::Play(2501); }},
        {"one is led elsewhere", [] { CGameWorld::Active()->GoToScene(1, 999); }},
        {"one dies", [] { Ines().GetPart<CFightPart>()->ReduceHP(9999); }},
        {"the game is left", [&] { SaveAndLoad(); }},
    };
    const std::pair<int, int> things[] = {{IRON, std::max(PriceOf(CROWBAR, IRON), PriceOf(400000 + STOVE, IRON))},
                                          {CLOTH, 24},
                                          {BANDAGE, 2},
                                          {HIDE, 24},
                                          {TIMBER, PriceOf(400000 + STOVE, TIMBER)}};
    for (const auto& [end, happens] : ends) {
        for (const auto& work : works) {
            SCOPED_TRACE(fmt::format("{}: {}", work.button, end));
            CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
            CPlotCommandMgr::BreakOffCurPlot();
            Pack().GetBag().DeleteAllMateriel();
            Put(JACKET, 1, 20);
            for (const auto& [model, num] : things)
                Put(model, num);
            ASSERT_TRUE(work.show());
            Seconds(0.5f);
            Tap(work.button);
            Seconds(0.2f);
            EXPECT_TRUE(isLocked());
            happens();
            Seconds(4);
            EXPECT_FALSE(isLocked());
            SaveAndLoad();
            EXPECT_FALSE(isLocked());
            for (const auto& [model, num] : things)
                EXPECT_EQ(Pack().GetMaterielNum(ePackType::BagAndWarehouse, model), num) << model;
            Leave();
            LaunchNew();
        }
    }
}

TEST_F(ItemWindowsTest, WhatWasOpenIsThereAgainAfterAScene)
{
    constexpr int LIST_AT_THE_DOORS = 2501;
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
    CPlotCommandMgr::Play(LIST_AT_THE_DOORS);
    Seconds(1);
    EXPECT_FALSE(IsSeen("UI_Game_Character_new"));
    CPlotCommandMgr::BreakOffCurPlot();
    EXPECT_TRUE(IsSeen("UI_Game_Character_new"));
}

// What she carries goes into the store on her way, and to all that is there already.
TEST_F(ItemWindowsTest, WhatWasAskedOnTheWayHomeDropsNothingThere)
{
    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
    Pack().AddMateriel(ePackType::Warehouse, TIMBER, 10);
    Put(TIMBER, 5);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
    Frames(2);
    Tap("Panel_Pack/ui_slot");
    Tap("UI_Game_ItemDetail/Bt_Drop");
    ASSERT_TRUE(IsSeen("UI_Common_TipsWnd"));
    TravelTo(1);
    Seconds(10);
    ASSERT_TRUE(CGameWorld::ActiveScene()->IsHome());
    for (const char* window : {"UI_Common_TipsWnd", "UI_Game_ItemDetail", "UI_Game_Character_new"})
        EXPECT_FALSE(IsSeen(window)) << window;
    EXPECT_EQ(Pack().GetMaterielNum(ePackType::BagAndWarehouse, TIMBER), 15);
}

// Saved and loaded, nothing is lost, doubled or new again.
TEST_F(ItemWindowsTest, AWorldRemembersWhatIsWornLoadedAndFitted)
{
    const auto take = [&](int model, int num, int percent = 100) {
        Put(model, num, percent);
        return Pack().GetBag().TakeOut(Pack().GetBag().FindMateriel(model), num)->GetUID();
    };
    Worn().Equip(take(JACKET, 1, 50));
    Worn().Equip(take(BOOTS, 1));
    Worn().Equip(take(REVOLVER, 1));
    Put(ROUNDS, 6);
    Worn().EquipAmmo(Pack().GetBag().FindMateriel(ROUNDS), 0, Pack().GetBag());
    Furniture(WORK_TABLE).GetPart<CEquipmentPart>()->Equip(take(VICE, 1));
    const auto all = [] {
        std::map<int, int> count;
        for (const auto& [uid, item] : EntitySystem().GetAllEntityMgr(CEntitySystem::Materiel))
            count[item->GetConfigID()] += static_cast<CMateriel*>(item)->GetNum();
        return count;
    };
    const auto speed = [] { return Ines().GetPropNum(CPropValue::AfterCul, UnitField_MoveSpeed_Fast); };
    const auto before = std::pair(all(), speed());

    SaveAndLoad();
    EXPECT_EQ(std::pair(all(), speed()), before);
    EXPECT_EQ(Worn().GetWorn(sMaterielConfig::eEquipPart::Coat)->GetEndurancePercent(), 50);
    EXPECT_EQ(Worn().GetAmmoNode(0)->GetMateriel()->GetNum(), 6);
    EXPECT_EQ(Furniture(WORK_TABLE).GetPart<CEquipmentPart_Furniture>()->GetEquipNum(VICE), 1);
}

TEST_F(ItemWindowsTest, AHeadingOverCostsShowsOnlyWhereThereAreSome)
{
    engine::Object& list = Make("<template name='l'><o size='9 9'><CUIConditionGroup grid='Lines'/>"
                                "<o name='Img_ConditionTitle' size='9 9'/><o name='Lines' size='9 9'/></o></template>");
    const auto& crowbar = *Table<CMaterielConfigLoader>().GetConfig(CROWBAR);
    for (const int group : {0, crowbar.nCreateCondition}) {
        list.Get<CUIConditionGroup>()->Refresh(crowbar, group);
        EXPECT_EQ(list.Find("Img_ConditionTitle")->IsActive(), group != 0);
    }
}

} // namespace
