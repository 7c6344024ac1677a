#include "persistence/net/file_util.h"
#include "persistence/net/stream_util.h"
#include "persistence/net/zip_util.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <random>

namespace {

namespace fs = std::filesystem;
using Server::Bytes;

Bytes ToBytes(std::string_view text)
{
    return {text.begin(), text.end()};
}

struct Zip : testing::Test {
    Zip() { fs::create_directories(folder); }
    ~Zip() override { fs::remove_all(folder); }

    std::string Path(const std::string& name) { return folder + name; }
    Bytes Read(const std::string& name) { return CFileUtil::File2Bytes(Path(name)); }
    Bytes Archive(std::vector<std::string> names, const std::string& password = "1234567")
    {
        for (auto& name : names)
            name = Path(name);
        for (const auto& name : names) { // saved an hour ago
            std::error_code none;
            fs::last_write_time(name, fs::file_time_type::clock::now() - std::chrono::hours(1), none);
        }
        CZipUtil::Zip(names, Path("7.zip"), password);
        return Read("7.zip");
    }
    std::vector<std::string> Files()
    {
        std::vector<std::string> names;
        for (const auto& entry : fs::directory_iterator(folder))
            names.push_back(entry.path().filename());
        std::sort(names.begin(), names.end());
        return names;
    }
    // An archive with entries of any name, as only somebody else would make it.
    Bytes Foreign(const std::vector<std::string>& entries)
    {
        zip_t* archive = zip_open(Path("foreign").c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        for (const auto& entry : entries)
            zip_file_add(archive, entry.c_str(), zip_source_buffer(archive, "new", 3, 0), 0);
        zip_close(archive);
        const auto bytes = Read("foreign");
        fs::remove(Path("foreign"));
        return bytes;
    }

    const std::string folder = fs::temp_directory_path() / fmt::format("zip_test_{}/", getpid());
};

TEST_F(Zip, CarriesTheFilesThatExistUnderAPassword)
{
    const Bytes save(100000, 's');
    ASSERT_TRUE(CFileUtil::Bytes2File(Path("GameWorld_1.db"), save));
    const auto archive = Archive({"missing", "GameWorld_1.db"}, " 1234567 ");
    EXPECT_LT(archive.size(), 2000u);
    EXPECT_EQ(CFileUtil::GetMD5HashFromFile(Path("7.zip")), CFileUtil::GetMD5HashFromBytes(archive));

    EXPECT_THROW(CZipUtil::UnZip(archive, Path("out/"), "wrong", true), std::runtime_error);
    CZipUtil::UnZip(archive, Path("out/"), "1234567", true);
    EXPECT_EQ(Read("out/GameWorld_1.db"), save);

    CZipUtil::UnZip(Archive({"GameWorld_1.db"}, "  "), Path("open/"), "", true);
    EXPECT_EQ(Read("open/GameWorld_1.db"), save);

    fs::remove(Path("7.zip"));
    fs::create_symlink("/proc/self/mem", Path("unreadable"));
    for (const char* name : {"missing", "unreadable"}) {
        EXPECT_THROW(Archive({name}), std::runtime_error);
        EXPECT_FALSE(fs::exists(Path("7.zip")));
        EXPECT_TRUE(Read(name).empty());
    }
}

TEST_F(Zip, UnpacksNowhereButIntoItsFolder)
{
    CFileUtil::Bytes2File(Path("kept"), ToBytes("old and longer"));
    const auto archive = Foreign({"../../up", "/root", "data/", "..", "c:\\deep\\windows", "data/kept"});
    CZipUtil::UnZip(archive, folder, "", false);
    EXPECT_EQ(Files(), (std::vector<std::string>{"kept", "root", "up", "windows"}));
    EXPECT_EQ(Read("kept"), ToBytes("old and longer"));
    CZipUtil::UnZip(archive, folder, "", true);
    EXPECT_EQ(Read("kept"), ToBytes("new"));
}

TEST_F(Zip, FindsASaveWhateverElseTheArchiveHolds)
{
    const auto good = Foreign({"GameWorld_1.db"});
    for (const Bytes& archive : {good, Foreign({"data/", "data/GameWorld_1.db"}), Foreign({"data\\GameWorld_1.db"}),
                                 Foreign({"GameWorld_1.db", "more"})})
        EXPECT_EQ(CZipUtil::UnZipOnly(archive, "GameWorld_1.db", ""), ToBytes("new"));
    for (const Bytes& archive : {Foreign({"other"}), Bytes(good.begin(), good.end() - 9), Bytes()})
        EXPECT_THROW(CZipUtil::UnZipOnly(archive, "GameWorld_1.db", ""), std::runtime_error);
}

TEST_F(Zip, UnpacksNoMoreThanASaveCanHave)
{
    CFileUtil::Bytes2File(Path("GameWorld_1.db"), {});
    fs::resize_file(Path("GameWorld_1.db"), (64 << 20) + 1);
    const auto bomb = Archive({"GameWorld_1.db"}, "");
    EXPECT_LT(bomb.size(), 1u << 20);
    EXPECT_THROW(CZipUtil::UnZip(bomb, Path("out/"), "", true), std::runtime_error);
    EXPECT_TRUE(Read("out/GameWorld_1.db").empty());
}

TEST_F(Zip, StandsArchivesWithFlippedBytes)
{
    CFileUtil::Bytes2File(Path("GameWorld_1.db"), ToBytes("a save with some text in it"));
    const auto good = Archive({"GameWorld_1.db"});
    std::mt19937 random(3);
    for (int i = 0; i < 500; ++i) {
        auto bytes = good;
        for (int flips = 0; flips < 1 + i % 4; ++flips)
            bytes[random() % bytes.size()] = uint8_t(random());
        try {
            CZipUtil::UnZip(bytes, Path("out/"), "1234567", true);
        } catch (const std::runtime_error&) {
        }
    }
    EXPECT_EQ(Files(), (std::vector<std::string>{"7.zip", "GameWorld_1.db", "out"}));
}

} // namespace
