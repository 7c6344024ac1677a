#include "data/checker.h"
#include "support/game_test.h"

#include <fstream>

namespace {

class Content : public GameTest, public ITextAssetSource {
protected:
    // Packing made it of the places.
    std::optional<std::string> GetTextAsset(std::string_view szName) const override
    {
        const auto* pText = CAssetMgr::Load<CTextAsset>(szName);
        return pText ? std::optional(pText->szText) : std::nullopt;
    }
};

// Pictures, templates and sounds are checked when the content is packed.
TEST_F(Content, TablesHaveNoFaults)
{
    std::string faults;
    for (const auto& [place, message] : CheckContent("content", *this, [](eContent, std::string_view) { return true; }))
        faults += fmt::format("{}:{}: {}: {}\n", place.szFile, place.nLine, place.szColumn, message);
    EXPECT_EQ(faults, "");
}

TEST_F(Content, ATextThatOneLanguageLacksIsMissed)
{
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("content_test_{}", getpid());
    std::filesystem::create_directory(folder);
    for (const char* part : {"tables", "languages"})
        std::filesystem::copy(std::filesystem::path("content") / part, folder / part,
                              std::filesystem::copy_options::recursive);
    std::ofstream(folder / "languages/hk.xml") << "<content/>";
    const auto faults = CheckContent(folder, *this, [](eContent, std::string_view) { return true; });
    std::filesystem::remove_all(folder);
    ASSERT_FALSE(faults.empty());
    EXPECT_TRUE(faults[0].szMessage.starts_with("there is no text ")) << faults[0].szMessage;
}

} // namespace
