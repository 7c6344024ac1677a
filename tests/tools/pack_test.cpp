#include <gtest/gtest.h>

#include <fstream>

namespace {

namespace fs = std::filesystem;

// Runs the packer on a folder and gives what it complains about; empty when it is content.
std::string Complaints(const fs::path& folder)
{
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "pack";
    const std::string errors = folder / "errors";
    const int status = std::system(fmt::format("'{}' '{}' '{}' '{}' 2>'{}'", program.string(),
                                               (folder / "content").string(), (folder / "bundles").string(),
                                               (folder / "cache").string(), errors)
                                       .c_str());
    std::ifstream file(errors);
    const std::string text(std::istreambuf_iterator<char>(file), {});
    EXPECT_EQ(status == 0, text.empty());
    return text;
}

TEST(Pack, TablesThatNameWhatIsNotThereAreNotPacked)
{
    const fs::path folder = fs::temp_directory_path() / fmt::format("pack_test_{}", getpid());
    for (const char* part : {"pictures", "sounds", "films"})
        fs::create_directories(folder / "content" / part);
    for (const char* part : {"tables", "scenedata", "languages"})
        fs::copy(fs::path("content") / part, folder / "content" / part, fs::copy_options::recursive);

    const std::string complaints = Complaints(folder);
    EXPECT_NE(complaints.find("Scene.csv:5: Template: there is no template \"scene_kettle_halt\"\n"), std::string::npos);
    EXPECT_FALSE(fs::exists(folder / "bundles/tables"));
    fs::remove_all(folder);
}

} // namespace
