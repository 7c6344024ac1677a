#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "core/text/language_mgr.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/ui_img_prop.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/draw/camera.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "parts/remedy.h"
#include "parts/task_part.h"
#include "support/played_test.h"

namespace {

class HudTest : public PlayedTest {
protected:
    HudTest()
        : PlayedTest(
              {R"(<template name="hud"><use t="hud"/></template>)",
               R"(<template name="roll"><o size="100 40"><CUITextEffect_Roll mask="." text="Text" roll="1" gap="0.5"/>
                          <o name="Text" at="fill"><Text size="20" wrap="no"/></o></o></template>)"})
    {
        Leave();
        engine::FindAsset<engine::Template>("hud")->Instantiate(engine::Object::FindRoot("LayoutMgr"));
        Launch();
    }
    static CBuffPart& Buffs() { return *Ines().GetPart<CBuffPart>(); }
    static engine::Color ColorOf(std::string_view path)
    {
        return engine::FindShown(path)->Get<engine::Image>()->GetColor();
    }
};

TEST_F(HudTest, WhatIsLowShowsInAnotherColourAndBeats)
{
    using Prop = CUIDefine::sImgProp;
    auto& fight = *Ines().GetPart<CFightPart>();
    const auto isBeating = [] { return engine::FindShown("Panel_Prop_HP/Img_Add")->Get<engine::Tween>()->IsPlaying(); };
    const int most = fight.GetMaxHP();
    EXPECT_EQ(TextOf("Panel_Prop_HP/Lb_PropText"), fmt::format("{}/{}", most, most));
    for (const int hp : {81, 80, 1}) {
        fight.ReduceHP(fight.GetCurHP() - hp);
        EXPECT_EQ(TextOf("Panel_Prop_HP/Lb_PropText"), fmt::format("{}/{}", hp, most));
        EXPECT_EQ(ColorOf("Slider_HP/Fill"), hp > 80 ? Prop::hpBarNormalColor : Prop::hpBarLowColor);
        EXPECT_EQ(isBeating(), hp <= 80);
    }
    Seconds(0.3f);
    EXPECT_NEAR(engine::FindShown("Slider_HP")->Get<engine::Slider>()->Value(), 1.0f / float(most), 0.001f);
    EXPECT_EQ(ColorOf("Slider_Hungry/Fill"), Prop::hpBarNormalColor);
    fight.FillHP();
    EXPECT_FALSE(isBeating());
}

TEST_F(HudTest, ATapOnTheHeadOpensTheBag)
{
    Tap("PlayerInfo/Img_Head");
    EXPECT_TRUE(CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Character)->IsVisable());
}

// What is new is shown larger, one after the other, unless it has gone by then.
TEST_F(HudTest, StatesComeInTheirOrderAndGo)
{
    constexpr int TEA = 1002, FEVER = 1004, BLEEDING = 1001;
    const auto shown = [] {
        std::string all;
        for (engine::Object& node : engine::FindShown("Buffs/Row")->Children())
            all += (node.Find("Lb_Title")->IsActive() ? engine::ShownText(node) : "-") + ' ';
        return all;
    };
    for (const int buff : {TEA, FEVER, BLEEDING})
        Buffs().AddBuff(buff);
    EXPECT_EQ(shown(), "- - - ");
    Seconds(0.5f);
    EXPECT_EQ(TextOf("Panel_NewBuffTips/Lb_BuffName"), "Tea");
    Buffs().RemoveBuff(FEVER);
    EXPECT_EQ(shown(), "Tea Bleeding ");
    Seconds(1.8f);
    EXPECT_EQ(TextOf("Panel_NewBuffTips/Lb_BuffName"), "Bleeding");
    Seconds(2);
    EXPECT_FALSE(IsSeen("Panel_NewBuffTips"));
}

TEST_F(HudTest, ALongPressTellsMoreOfAState)
{
    constexpr int FEVER = 1004;
    Buffs().AddBuff(FEVER);
    Frames();
    const engine::Object& node = *engine::FindShown("Buffs/Row")->Child(0);
    const glm::vec2 place = engine::Canvas::RootOf(node)->ToScreen(node.Position());
    engine::input::Push(engine::input::PointerInput{engine::input::PointerInput::Down, 0, place});
    Seconds(0.5f);
    EXPECT_EQ(TextOf("UI_Game_FlowBuff/Lb_Name"), "Fever");
    engine::input::Push(engine::input::PointerInput{engine::input::PointerInput::Up, 0, place});
    Frames();
    EXPECT_FALSE(IsSeen("UI_Game_FlowBuff"));
}

TEST_F(HudTest, BloodSplashesWhereThereIsNone)
{
    auto& effect = *CUIMgr::GetInstance().GetWnd<IScreenEffect>(CUIDefine::UI_Game_ScreenEffect);
    const auto* fog = engine::FindShown("Panel_Blood")->Get<engine::CanvasGroup>();
    const auto splashes = engine::FindShown("Panel_SideBlood")->GetAllBelow<engine::Image>();
    const auto seen = [&] { return std::ranges::count_if(splashes, [](auto* one) { return one->Alpha() > 0; }); };
    EXPECT_EQ(seen(), 0);
    for (int i = 1; i <= int(splashes.size()); ++i) {
        effect.ShowBloodEffect(IScreenEffect::Heavy);
        EXPECT_EQ(seen(), i);
    }
    EXPECT_EQ(fog->Alpha(), 1);
    effect.ShowBloodEffect(IScreenEffect::Slight);
    EXPECT_FLOAT_EQ(fog->Alpha(), 1 / 3.0f);
    Seconds(0.7f);
    EXPECT_EQ(fog->Alpha(), 0);
    Seconds(4);
    EXPECT_EQ(seen(), 0);
}

TEST_F(HudTest, ArrowsPointToWhatLiesBeyondTheScreen)
{
    engine::Camera& camera = engine::Object::Make("camera").Add<engine::Camera>();
    camera.SetSize(5);
    auto& track = *CUIMgr::GetInstance().GetWnd<ITrackPosition>(CUIDefine::UI_Game_TrackPosition);
    const int right = track.InsertNode({50, 0}, "new_ui_caozuo_bodeng.png");
    const int above = track.InsertNode({0, 50}, "new_ui_caozuo_bodeng.png");
    const int here = track.InsertNode({1, 1}, "new_ui_caozuo_bodeng.png");
    EXPECT_EQ((std::array{right, above, here}), (std::array{1, 2, 3}));
    Frames();
    const engine::Object& window = *CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_TrackPosition)->GetRootNode();
    const glm::vec2 half = window.GetRect()->Size() / 2.0f;
    const engine::Rect& arrow = *window.Child(0)->GetRect();
    EXPECT_NEAR(arrow.AnchoredPosition().x, half.x - arrow.Width() / 2, 1);
    EXPECT_NEAR(window.Child(1)->GetRect()->AnchoredPosition().y, half.y - arrow.Width() / 2, 1);
    EXPECT_NEAR(window.Child(1)->Find("Img_Arrow")->LocalRotation(), 90, 0.1f);
    EXPECT_FALSE(window.Child(2)->IsActive());

    track.RemoveNode(right);
    EXPECT_EQ(track.InsertNode({0, 0}, ""), right);
}

TEST_F(HudTest, ALongTextRunsThroughItsMask)
{
    engine::Object& made =
        engine::FindAsset<engine::Template>("roll")->Instantiate(engine::Object::FindRoot("LayoutMgr"));
    engine::Object& text = *made.Find("Text");
    const auto left = [&] { return text.LocalPosition().x + text.GetRect()->Min().x; };
    text.Get<engine::Text>()->SetText("Short");
    Seconds(1.2f);
    EXPECT_EQ(left(), -50);
    text.Get<engine::Text>()->SetText("Much too long for so small a place");
    Seconds(0.5f);
    EXPECT_EQ(left(), 50);
    Seconds(1);
    EXPECT_LT(left(), -50);
}

// One after the other; what was learned waits for the player. A task that is done by then isn't called new any more, unless the
// next one goes on under its title.
TEST_F(HudTest, WhatWasFoundAndLearnedIsToldInTurn)
{
    constexpr int GOES_ON = 1006, SOON_DONE = 1107, VALVE = 8102, FIRE_BOTTLE = 9102, SCRAP_IRON = 7102;
    auto& pack = *Director().GetPart<CPackPart_Director>();
    auto& tasks = *Director().GetPart<CTaskPart>();
    const auto shown = [] { return TextOf("UI_Game_CommonTips/Lb_Text"); };
    const auto learned = [] { return TextOf("UI_Game_CommonTips/Lb_Name"); };
    CClientGlobal::Instance()->GetTipsSystem().PlayCommonTips(eCommonTipType::TaskAccept, 9999999);
    EXPECT_EQ(shown(), "");
    for (const int task : {GOES_ON, SOON_DONE})
        tasks.AcceptTask(task, true);
    pack.AddMateriel(ePackType::Bag, VALVE, 1);
    pack.AddMateriel(ePackType::Bag, SCRAP_IRON, 1); // nobody talks about that
    pack.AddMateriel(ePackType::Warehouse, FIRE_BOTTLE, 1);
    pack.AddMateriel(ePackType::Warehouse, FIRE_BOTTLE, 1); // known by now
    pack.StoreBag();                                        // told already
    for (const int task : {GOES_ON, SOON_DONE})
        tasks.FinishTask(task, true);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_UseMaterielHP);
    Seconds(4.4f);
    EXPECT_EQ(shown(), "Four Past Twelve");
    Seconds(0.2f);
    EXPECT_EQ(shown(), "Transmitter Valve x1");
    auto& screen = *CLayoutMgr::GetInstance().GetLayout(CUIDefine::eUILayout::GameLayout);
    screen.Hide(); // for a scene
    Seconds(4.6f);
    CUIMgr::GetInstance().ExEscapeAction();
    screen.Show();
    Frames();
    EXPECT_EQ(learned(), "Drawing: Fire Bottle");
    CUIMgr::GetInstance().HideOpened();
    Seconds(20);
    EXPECT_EQ(learned(), "Drawing: Fire Bottle");
    Press(engine::input::Key::Escape);
    Frames();
    EXPECT_EQ(shown(), "Four, in Ink");
    Seconds(4.6f);
    EXPECT_EQ(shown(), "");
}

TEST_F(HudTest, ATaskThatGoesOnIsToldAlsoAfterAChangeOfLanguage)
{
    for (const int task : {1006, 1107})
        Director().GetPart<CTaskPart>()->AcceptTask(task, true);
    CLanguageMgr::Instance().ChangeLanguage(eSystemLanguage::ChineseSimplified);
    Seconds(4.6f);
    EXPECT_EQ(TextOf("UI_Game_CommonTips/Lb_Text"), "Four, in Ink"); // as it was when it began
    CLanguageMgr::Instance().ChangeLanguage(eSystemLanguage::English);
}

TEST_F(HudTest, NotesLeaveInSightWhatIsPressedBehindThem)
{
    constexpr int STEEPWOOD = 4;
    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD); // from where a button leads home
    CClientGlobal::Instance()->GetTipsSystem().PlayCommonTips(eCommonTipType::TaskFinish, 10);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_UseMaterielHP);
    Seconds(2);
    const auto expectInSight = [](std::initializer_list<const char*> listPath) {
        const auto box = [](std::string_view path) { return BoxOnScreen(*engine::FindSeen(path)); };
        for (const char* szPath : listPath) {
            ASSERT_TRUE(IsSeen(szPath)) << szPath;
            EXPECT_FALSE(Meet(box("UI_Game_CommonTips/Img_BG"), box(szPath))) << szPath;
        }
    };
    expectInSight({"UI_Game_UseMaterielHP/Widget_OpenEffect", "Bt_SmallMap", "Bt_GoHome", "Panel_Prop_HP"});
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SmallMap);
    Seconds(1);
    expectInSight({"UI_Game_SmallMap/Lb_Title", "UI_Game_SmallMap/Toggle_Map"});
}

TEST_F(HudTest, WhatHealsAndFeedsIsToldWithinItsRow)
{
    using enum eSystemLanguage;
    for (const auto language : {ChineseSimplified, ChineseTraditional, English}) {
        CLanguageMgr::Instance().ChangeLanguage(language);
        for (const auto window : {CUIDefine::UI_Game_UseMaterielHP, CUIDefine::UI_Game_UseMaterielHungry}) {
            CUIMgr::GetInstance().ShowWnd(window);
            Frames();
            for (engine::Object& row : CUIMgr::GetInstance().GetWnd(window)->GetNode("Content")->Children()) {
                const auto& text = *row.Find("Lb_Desc")->Get<engine::Text>();
                EXPECT_LE(text.Laid().Size().y, text.GetObject().GetRect()->Height()) << text.GetText();
            }
            CUIMgr::GetInstance().HideWnd(window);
        }
    }
}

TEST_F(HudTest, WhoIsToldHowToRunIsToldUntilSheRuns)
{
    constexpr int BOOTS = 3106;
    Equip(BOOTS);
    EXPECT_FALSE(IsSeen("Panel_FastRunTips"));
    Fire<eMSG::Game_Input_ShowFastrunTips>();
    Seconds(20);
    EXPECT_TRUE(IsSeen("Panel_FastRunTips"));
    engine::input::Push(engine::input::SteerInput{{1, 0}, true});
    Seconds(0.1f);
    engine::input::Push(engine::input::SteerInput{{0, 0}});
    EXPECT_FALSE(IsSeen("Panel_FastRunTips"));
}

TEST_F(HudTest, WornClothesShow)
{
    using Prop = CUIDefine::sImgProp;
    constexpr int BOOTS = 3106, JACKET = 3103;
    Equip(JACKET, 1, 30);
    EXPECT_FALSE(IsSeen("Worn"));
    Equip(BOOTS, 1, 25);
    EXPECT_TRUE(IsSeen("Worn"));
    EXPECT_EQ(ColorOf("Worn/Xiezi"), Prop::enduranceColor_Low);
    EXPECT_EQ(ColorOf("Worn/Waitao"), Prop::enduranceColor_Normal);
    Equip(BOOTS, 1, 0);
    EXPECT_EQ(ColorOf("Worn/Xiezi"), Prop::enduranceColor_Broke);
    Equip(BOOTS);
    EXPECT_FALSE(IsSeen("Worn"));
}

// It says so on its lid.
TEST_F(HudTest, TheFirstAidTinEndsWhateverABandageEnds)
{
    constexpr int BANDAGE = 6201, FIRST_AID_TIN = 6204;
    for (const sBuffConfig* wound : Table<CBuffConfigLoader>().GetAllConfig()) {
        if (wound->nSolveGoodID == BANDAGE) {
            EXPECT_TRUE(Buffs().AddBuff(wound->nID));
        }
    }
    Director().GetPart<CPackPart_Director>()->AddMateriel(ePackType::Auto, FIRST_AID_TIN, 1);
    EXPECT_TRUE(UseRemedy(FIRST_AID_TIN));
    EXPECT_FALSE(UseRemedy(FIRST_AID_TIN)) << "the last one is used up";
    for (const CBuff* left : Buffs().GetAllBuff(false))
        EXPECT_NE(left->GetConfig().nSolveGoodID, BANDAGE) << left->GetConfig().nID;
}

TEST_F(HudTest, OneKeyHealsWhoIsBadlyHurt)
{
    constexpr int FEVER_PILLS = 6202;
    Director().GetPart<CPackPart_Director>()->AddMateriel(ePackType::Auto, 6201, 5);
    Director().GetPart<CPackPart_Director>()->AddMateriel(ePackType::Auto, FEVER_PILLS, 1);
    auto& fight = *Ines().GetPart<CFightPart>();
    const auto press = [&] {
        engine::input::Push(engine::input::KeyInput{engine::input::Key::Q});
        Seconds(4);
    };
    fight.ReduceHP(fight.GetCurHP() - 81);
    press();
    EXPECT_EQ(CountRemedies(6201), 5);
    fight.ReduceHP(1);
    press();
    EXPECT_GT(fight.GetCurHP(), 80);
    EXPECT_EQ(CountRemedies(6201), 4);
}

TEST_F(HudTest, WhatWasBroughtHomeIsListed)
{
    for (const int nMaterielID : {6201, 7101, 7102})
        Director().GetPart<CPackPart_Director>()->AddMateriel(ePackType::Bag, nMaterielID, 3);
    Fire<eMSG::Game_Character_Enter_Scene>({1, 1, false});
    Frames();
    EXPECT_EQ(TextOf("UI_Game_CommonTips/Lb_Text"), "Bandage x3, Timber x3\nScrap Iron x3");
}

} // namespace
