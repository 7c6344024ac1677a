/*
 * Starts the asset and language managers on the packed content, or on a temporary folder that
 * shows the same files with the test's own templates added. The folder must be complete and its
 * path set before the asset manager is created. The destructor takes the folder away again.
 */
#include "support/game_test.h"

#include "core/files/encrypt_helper.h"
#include "core/files/path_util.h"

#include <fstream>
#include <sstream>

namespace {

namespace fs = std::filesystem;

std::string ReadFile(const fs::path& path)
{
    // A file that can't be opened gives an empty string, not an error.
    std::ostringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return bytes.str();
}

fs::path PackedContent()
{
    // Two levels above the program, wherever it is started: /build/bin/tests leads to
    // /build/content/assetbundle.
    return fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "content/assetbundle";
}

engine::Fragments ReadFragments()
{
    engine::Fragments fragments;
    engine::Faults faults;
    // Relative to the working directory, unlike the packed content.
    for (const auto& file : fs::directory_iterator("content/fragments"))
        fragments.emplace(file.path().stem(), engine::ReadMarkup(ReadFile(file), file.path().string(), faults));
    return fragments;
}

// The packed content with one bundle more.
void MakeContent(const fs::path& folder, const std::vector<std::string>& templates)
{
    // Read once for the whole process and shared by the tests after that.
    static const engine::Fragments fragments = ReadFragments();
    fs::create_directories(folder);
    for (const auto& file : fs::directory_iterator(PackedContent()))
        fs::create_symlink(file.path(), folder / file.path().filename());

    std::string key;
    std::ifstream(folder / CPathUtil::ASSETBUNDLE_KEY) >> key;
    std::string resources = CEncryptHelper::Decode(ReadFile(folder / "res_bundle.txt"), key);
    engine::ArchiveEntries entries;
    engine::Faults faults;
    // A template named eye becomes the entry Template/eye of the new archive, and the line
    // eye=of_the_test tells in which bundle it is.
    for (const std::string& text : templates) {
        const engine::Element read = engine::ReadMarkup(text, "test", faults);
        const engine::Element whole = engine::ExpandTemplate(read, fragments, faults);
        const std::string name = whole.Attribute("name", "");
        entries["Template/" + name] = engine::WriteMarkup(whole);
        resources += fmt::format("{}=of_the_test\n", name);
    }
    for (const engine::Fault& fault : faults)
        ADD_FAILURE() << fault.Text();
    // This is still a link. Writing through it would overwrite the packed original, so it has to
    // go first.
    fs::remove(folder / "res_bundle.txt");
    std::ofstream(folder / "res_bundle.txt", std::ios::binary) << resources;
    std::ofstream(folder / "of_the_test", std::ios::binary) << engine::WriteArchive(entries);
}

} // namespace

GameTest::GameTest(const std::vector<std::string>& templates)
{
    if (!templates.empty()) {
        // The process number keeps test programs that run side by side apart. What an earlier
        // process with the same number left is removed, since create_symlink fails on a name that
        // exists.
        m_folder = fs::temp_directory_path() / fmt::format("game_test_{}", getpid());
        fs::remove_all(m_folder);
        MakeContent(m_folder, templates);
    }
    CPathUtil::SetAssetBundlePath(templates.empty() ? PackedContent() : m_folder);
    CAssetMgr::Instance()->Create();
    CLanguageMgr::Instance().LoadLanguageDic();
    Make("<template name='LayoutMgr'><o at='fill'><Canvas/></o></template>");
}

GameTest::~GameTest()
{
    if (!m_folder.empty())
        fs::remove_all(m_folder);
}
