#include "engine/draw/batch.h"
#include "engine/draw/device.h"
#include "engine/draw/text_layout.h"

#include <gtest/gtest.h>

namespace {

using namespace engine;

std::unique_ptr<Font> OpenFont()
{
    return Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
}

TEST(TextLayout, WrapsAtWordsAndBetweenChineseCharacters)
{
    const auto font = OpenFont();
    const TextLayout one(*font, "Keep talking", {});
    const TextLayout two(*font, "Keep talking", {.width = one.Size().x - 1});
    EXPECT_EQ(two.Size().y, 2 * one.Size().y);
    EXPECT_LT(two.Size().x, one.Size().x);
    EXPECT_EQ(two.CaretAt(5).x, 0) << "the second word begins the second line";

    const TextLayout chinese(*font, "水壶谷的人。", {.width = 24 * 5 + 1});
    EXPECT_EQ(chinese.Size().y, 2 * one.Size().y);
    EXPECT_EQ(chinese.CaretAt(4).x, 0) << "a full stop takes the character before it along";
    EXPECT_EQ(chinese.Characters(), 6);

    const TextLayout lines(*font, "a\n\nb", {});
    EXPECT_EQ(lines.Size().y, 3 * one.Size().y);
    EXPECT_EQ(lines.CharacterAt({100, -2.5f * one.Size().y}), 4);
}

TEST(TextLayout, KnowsColourTagsAndShowsEverythingElse)
{
    const std::pair<const char*, const char*> cases[] = {
        {"<color=#FF0000>a<color=#00FF00FF>b</color></color>c", "abc"},
        {"1 < 2 <b>x</b> <color=red>", "1 < 2 <b>x</b> <color=red>"},
        {"</color><color=#FF0000", "</color><color=#FF0000"},
    };
    const auto font = OpenFont();
    for (const auto& [text, plain] : cases) {
        EXPECT_EQ(WithoutTags(text), plain);
        EXPECT_EQ(TextLayout(*font, text, {}).Characters(), int(std::string_view(plain).size()));
    }
    EXPECT_EQ(TextLayout(*font, "<color=#FF0000>", {.tags = false}).Characters(), 15);
}

TEST(Batch, TakesACallForEachChangeOfTextureOrClipOnly)
{
    Texture a({4, 4}, Texture::Form::Color), b({4, 4}, Texture::Form::Color);
    const Box box{{0, 0}, {1, 1}};
    Batch batch;
    for (int i = 0; i < 100; ++i)
        batch.Quad(a, {}, box, box, Color::White);
    EXPECT_EQ(batch.Calls(), 1);
    batch.Quad(b, {}, box, box, Color::White);
    batch.SetClip(box);
    batch.Quad(b, {}, box, box, Color::White);
    EXPECT_EQ(batch.Calls(), 3);
}

} // namespace
