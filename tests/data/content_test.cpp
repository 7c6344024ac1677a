#include "data/checker.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

// Pictures, templates and sounds are checked when the content is packed.
TEST(Content, TablesHaveNoFaults)
{
    std::string faults;
    for (const auto& [place, message] : CheckContent("content", [](eContent, std::string_view) { return true; }))
        faults += fmt::format("{}:{}: {}: {}\n", place.szFile, place.nLine, place.szColumn, message);
    EXPECT_EQ(faults, "");
}

TEST(Content, ATextThatOneLanguageLacksIsMissed)
{
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("content_test_{}", getpid());
    std::filesystem::create_directory(folder);
    for (const char* part : {"tables", "scenedata", "languages"})
        std::filesystem::copy(std::filesystem::path("content") / part, folder / part,
                              std::filesystem::copy_options::recursive);
    std::ofstream(folder / "languages/hk.xml") << "<content/>";
    const auto faults = CheckContent(folder, [](eContent, std::string_view) { return true; });
    std::filesystem::remove_all(folder);
    ASSERT_FALSE(faults.empty());
    EXPECT_TRUE(faults[0].szMessage.starts_with("there is no text ")) << faults[0].szMessage;
}

} // namespace
