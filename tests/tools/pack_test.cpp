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
    for (const char* part : {"tables", "languages"})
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

// A yard with a wood across it and a way to a shed.
TEST(Pack, APlaceThatCannotBeWalkedIsNotPacked)
{
    const fs::path folder = fs::temp_directory_path() / fmt::format("places_test_{}", getpid());
    for (const char* part : {"pictures", "sounds", "films", "languages", "tables", "templates/scenes"})
        fs::create_directories(folder / "content" / part);
    fs::copy("content/fragments", folder / "content/fragments");
    std::ofstream(folder / "content/tables/Scene.csv", std::ios::binary)
        << "Id,SpawnPointID,Template\r\n\r\n\r\n1,9,test_yard\r\n2,1,shed\r\n";
    std::ofstream(folder / "content/templates/scenes/shed.xml")
        << "<template name='shed'><o><Ground points='0 0, 9 0, 9 9, 0 9'/><use t='arrival' from='1' pos='5 "
           "5'/></o></template>";
    std::ofstream(folder / "content/templates/scenes/test_yard.xml")
        << "<template name='test_yard'><o><Ground points='0 0, 30 0, 30 10, 0 10'/><Polygon points='12 0, 20 0, 20 10, "
           "12 "
           "10'/>\n"
           "<use t='arrival' from='1' pos='8 5'/>\n" // good
           "<use t='arrival' from='2' pos='4 5'/>\n"
           "<use t='arrival' from='3' pos='16 5'/>\n"
           "<use t='arrival' from='4' pos='25 5'/>\n"
           "<use t='way_out' id='2' from='1' pos='2 5'/>\n" // good
           "<use t='way_out' id='2' from='7' pos='2 9'/>\n"
           "<use t='dweller' id='5' who='Dog' pos='16 6'/>\n"
           "<use t='dweller' id='6' who='Dog' pos='10 6'/>\n" // good
           "<use t='sceneobj' id='7' pos='25 5'/>\n"
           "<use t='sceneobj' id='8' pos='12.5 5'/>\n" // good: within reach from beside the wood
           "<use t='dweller' id='6' who='Dog' pos='9 6'/>\n"
           "<use t='map_place' id='3'/></o></template>";

    std::istringstream complaints(Complaints(folder));
    std::string told;
    for (std::string line; std::getline(complaints, line);) {
        if (line.find("test_yard") != std::string::npos && line.find("there is no") == std::string::npos)
            told += line.substr(0, line.find(" (in")) + '\n';
    }
    EXPECT_EQ(told,
              "content/templates/scenes/test_yard.xml:3: one arrives within reach of the way to 2, which is 2.34\n"
              "content/templates/scenes/test_yard.xml:4: one arrives where nobody can walk\n"
              "content/templates/scenes/test_yard.xml:5: no way leads on from where one arrives\n"
              "content/templates/scenes/test_yard.xml:8: nobody can walk where this one stands\n"
              "content/templates/scenes/test_yard.xml:10: nobody can walk to it\n"
              "content/templates/scenes/test_yard.xml:12: 6 stands here twice\n"
              "content/tables/Scene.csv:4: test_yard has no arrival from 9\n"
              "content/templates/scenes/test_yard.xml:7: it leads to 2, which has no arrival from 7\n"
              "content/templates/scenes/test_yard.xml:13: it stands for 3, which is no place\n");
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
