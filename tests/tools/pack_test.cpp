#include "engine/asset/bake_cache.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

namespace fs = std::filesystem;

// The folder of this build.
fs::path Build()
{
    return fs::read_symlink("/proc/self/exe").parent_path().parent_path();
}

// Runs the packer on a folder and gives what it complains about; empty when it is content.
std::string Complaints(const fs::path& folder)
{
    const std::string errors = folder / "errors";
    const int status = std::system(fmt::format("'{}' '{}' '{}' '{}' 2>'{}'", (Build() / "pack").string(),
                                               (folder / "content").string(), (folder / "bundles").string(),
                                               (folder / "cache").string(), errors)
                                       .c_str());
    const std::string text = engine::ReadFile(errors);
    EXPECT_EQ(status == 0, text.empty());
    return text;
}

TEST(Pack, ContentThatNamesWhatIsNotThereIsNotPacked)
{
    const fs::path folder = fs::temp_directory_path() / fmt::format("pack_test_{}", getpid());
    for (const char* part : {"pictures", "sounds", "films"})
        fs::create_directories(folder / "content" / part);
    for (const char* part : {"tables", "scenedata", "languages"})
        fs::copy(fs::path("content") / part, folder / "content" / part, fs::copy_options::recursive);
    fs::create_directories(folder / "content/templates");
    std::ofstream(folder / "content/templates/note.xml")
        << "<template name='note'><o size='9 9'><Text id='1000000'/></o></template>";
    fs::create_directories(folder / "content/motion");
    std::ofstream(folder / "content/motion/nobody.txt") << "clip nod 1\n Head 0 | 0.5 0 x | 0.4\n when hit 2\n"
                                                           "controller nobody\n bool Idle nods\n";
    std::ofstream(folder / "content/languages/hk.xml")
        << "<content>\n<text id='3'>one</text>\n<text id='3'>two</text></content>";

    const std::string complaints = Complaints(folder);
    EXPECT_NE(complaints.find("Scene.csv:5: Template: there is no template \"scene_kettle_halt\"\n"),
              std::string::npos);
    EXPECT_NE(complaints.find("note.xml:1: Text id: there is no text 1000000 in every language\n"), std::string::npos);
    EXPECT_NE(complaints.find("nobody.txt:2: \"x\" isn't a number\n"), std::string::npos);
    EXPECT_NE(complaints.find("nobody.txt:2: 0.4 comes too late\n"), std::string::npos);
    EXPECT_NE(complaints.find("nobody.txt:1: no template has a \"Head\"\n"), std::string::npos);
    EXPECT_NE(complaints.find("nobody.txt:1: \"hit\" comes after its end\n"), std::string::npos);
    EXPECT_NE(complaints.find("nobody.txt:5: there is no clip \"nods\"\n"), std::string::npos);
    EXPECT_NE(complaints.find("languages/hk.xml:3: there are two texts 3\n"), std::string::npos);
    EXPECT_NE(complaints.find("the text 4 is only in cn.xml and en.xml\n"), std::string::npos);
    EXPECT_FALSE(fs::exists(folder / "bundles/tables"));
    fs::remove_all(folder);
}

// A picture, sound, clip or template that the game has no use for any more goes with the last one that named it. What code
// puts together from parts is named here: new_ui_caozuo_renwu_zhuizhonghui; and so is what waits for a phone: StartScene.
TEST(Pack, NothingLiesInContentThatIsUsedNowhere)
{
    const fs::path complaints = fs::temp_directory_path() / fmt::format("unused_{}", getpid());
    EXPECT_TRUE(engine::RunTool(
        {Build() / "pack", "content", Build() / "content/assetbundle", Build() / "cache", "src", "tests"}, complaints));
    EXPECT_EQ(engine::ReadFile(complaints), "");
    fs::remove(complaints);
}

} // namespace
