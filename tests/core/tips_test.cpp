#include "core/text/ui_text_prop.h"
#include "core/ui/ui_tips.h"
#include "engine/ui/text.h"
#include "support/window_test.h"

namespace {

constexpr float HEIGHT = 100;
constexpr float SPEED = 60;

class TipsTest : public WindowTest {
protected:
    TipsTest()
    {
        engine::Object& screen = Make(fmt::format("<template name='screen'><o at='fill'><Canvas/><o size='560 10'>"
                                                  "<CUITipsGroup speed='{}' destroyDistance='{}'/></o></o></template>",
                                                  SPEED, HEIGHT));
        group = screen.GetBelow<CUITipsGroup>();
    }
    // From the oldest to the newest.
    std::vector<CUITipsItem*> Tips() { return group->GetObject().GetAllBelow<CUITipsItem>(); }

    engine::Ref<CUITipsGroup> group;
};

TEST_F(TipsTest, TheNewestPushesTheOlderOnesUp)
{
    group->AddTips(eTipsUrgentType::Error, "one line");
    group->AddTips(eTipsUrgentType::Normal, "so much to say that a line of this width can't hold it, and more");
    const auto tips = Tips();
    ASSERT_EQ(tips.size(), 2u);
    EXPECT_EQ(tips[1]->GetY(), 0);
    EXPECT_GT(tips[1]->GetHeight(), tips[0]->GetHeight());
    EXPECT_EQ(tips[0]->GetY(), tips[1]->GetHeight());
    EXPECT_EQ(tips[0]->GetObject().GetBelow<engine::Text>()->GetColor(), CUIDefine::sTextProp::tipsErrorColor);
}

TEST_F(TipsTest, ATipRisesFadesAndGoes)
{
    group->AddTips(eTipsUrgentType::Warning, "going up");
    Frames(int(HEIGHT / SPEED * 60) - 1);
    ASSERT_EQ(Tips().size(), 1u);
    EXPECT_NEAR(Tips()[0]->GetY(), HEIGHT - 1, 0.01f);
    Frames(2);
    EXPECT_TRUE(Tips().empty());

    group->AddTips(eTipsUrgentType::Normal, "again");
    group->Release();
    EXPECT_TRUE(Tips().empty());
    group->AddTips(eTipsUrgentType::Normal, "and again");
    EXPECT_EQ(Tips().size(), 1u);
}

TEST_F(TipsTest, ThoseOfTheCharacterGoToWhoeverStandsForIt)
{
    struct CHead : ICharacterTips {
        void ShowFloatTips(eTipsUrgentType, std::string_view text) override { heard += fmt::format("float {} ", text); }
        void ShowPermanentTips(eTipsUrgentType, std::string_view text) override
        {
            heard += fmt::format("stay {} ", text);
        }
        void HidePermanentTips() override { heard += "hide "; }
        void ShowSideTips(eTipsUrgentType, std::string_view text) override { heard += fmt::format("side {} ", text); }
        std::string heard;
    };
    CTipsSystem& tips = CClientGlobal::CreateClientGlobal()->GetTipsSystem();
    const auto showAll = [&] {
        tips.ShowFlowTips(eTipsFlowLocate::Character, eTipsUrgentType::Normal, "a");
        tips.ShowCharacterPermanentTips(eTipsUrgentType::Normal, "b");
        tips.HideCharacterPermanentTips();
        tips.ShowCharacterSideTips(eTipsUrgentType::Normal, "c");
    };
    showAll(); // in the main menu there is no character
    {
        CHead head;
        tips.SetCharacterTips(&head);
        showAll();
        EXPECT_EQ(head.heard, "float a stay b hide side c ");
    }
    showAll();
}

} // namespace
