#include "core/text/string_format.h"
#include "core/text/text_adjust_width.h"
#include "engine/app/preferences.h"
#include "engine/draw/font.h"
#include "engine/ui/text.h"
#include "support/game_test.h"

namespace {

TEST(StringFormat, WorksOutMarksAndFillsPlaces)
{
    EXPECT_EQ(CStringFormat::GetStringAfterReplace("<CGY>a<CEND><R><P>, <P> of <P>"),
              "<color=#9795a2>a</color>\n{0}, {1} of {2}");
    EXPECT_EQ(
        CStringFormat::GetStringChangeColorOnBlackPanel(CStringFormat::GetStringAfterReplace("<CG>a<CEND><CGY>b")),
        "<color=#00e54e>a</color><color=#9795a2>b");

    EXPECT_EQ(CStringFormat::Fill("{1} of {0}", 3, "two"), "two of 3");
    EXPECT_EQ(CStringFormat::Fill("{0}{1}{99999999999999999999}{", "only"), "only{99999999999999999999}{");
    EXPECT_EQ(CStringFormat::Fill("{x} {}", 1, 2), "{x} {}");
    EXPECT_EQ(CStringFormat::Fill("{0}", "{0}"), "{0}");
}

// The three languages as they are shipped.
using LanguageTest = GameTest;

TEST_F(LanguageTest, TextsFollowTheLanguage)
{
    CLanguageMgr& languages = CLanguageMgr::Instance();
    engine::Object& label = Make("<template name='l'><o size='9 9'><Text id='1052'/></o></template>");
    EXPECT_EQ(languages.GetString(0), "");
    EXPECT_EQ(languages.GetString(-5), "");
    const std::string english = languages.GetString(1052);
    EXPECT_EQ(label.Get<engine::Text>()->GetText(), english);

    std::vector<eSystemLanguage> heard;
    languages.OnLanguageChange.Add(label, [&](eSystemLanguage language) { heard.push_back(language); });
    EXPECT_FALSE(languages.ChangeLanguage(eSystemLanguage::English, [] { FAIL(); }));
    EXPECT_TRUE(languages.ChangeLanguage(eSystemLanguage::ChineseSimplified));
    EXPECT_EQ(label.Get<engine::Text>()->GetText(), "丢弃");
    EXPECT_EQ(engine::preferences::GetInt("LanguageType"), 40);
    EXPECT_TRUE(languages.ChangeLanguage(eSystemLanguage(99)));
    EXPECT_EQ(languages.GetString(1052), english);
    EXPECT_EQ(heard, (std::vector{eSystemLanguage::ChineseSimplified, eSystemLanguage::English}));
}

TEST_F(LanguageTest, ALabelIsAsWideAsItsTextUpToALimit)
{
    const auto font = engine::Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    engine::Font::SetDefault(font.get());
    engine::Object& label =
        Make("<template name='l'><o size='100 30'><Text text='Hm'/><CTextAdjustWidth/></o></template>");
    engine::Text& text = *label.Get<engine::Text>();
    engine::RebuildLayout(label);
    EXPECT_EQ(label.GetRect()->Size(), glm::vec2(text.PreferredWidth(), 30));
    text.SetText("The 12:04 is delayed until further notice");
    engine::RebuildLayout(label);
    EXPECT_EQ(label.GetRect()->Width(), 100);
    text.SetText("So?");
    engine::RebuildLayout(label);
    EXPECT_EQ(label.GetRect()->Width(), text.PreferredWidth());
    engine::Font::SetDefault(nullptr);
}

} // namespace
