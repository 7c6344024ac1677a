#include "core/files/encrypt_helper.h"
#include "core/files/file_loader.h"
#include "engine/app/log.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

using namespace BaseCore;

TEST(EncryptHelper, ScramblesOnceAndGivesBackWhatItGot)
{
    const std::string scrambled = CEncryptHelper::Encrypt("abcd", "012");
    EXPECT_EQ(scrambled, std::string("%$@3^") + char('a' ^ '0') + char('b' ^ '1') + char('c' ^ '2') + char('d' ^ '0'));
    EXPECT_EQ(CEncryptHelper::Encrypt(scrambled, "012"), scrambled);
    EXPECT_EQ(CEncryptHelper::Decode(scrambled, "012"), "abcd");
    const std::string longer = CEncryptHelper::Encrypt(std::string(1001, 'a'), "01234");
    for (size_t i = 0; i < 1001; ++i)
        ASSERT_EQ(longer[i + 5], char('a' ^ "01234"[i % 5])) << i;
    for (const char* plain : {"", "%$@3", "%$@3!abc"})
        EXPECT_EQ(CEncryptHelper::Decode(plain, "012"), plain);
    EXPECT_THROW(CEncryptHelper::Decode(scrambled, ""), std::invalid_argument);
}

class FileLoaderTest : public testing::Test {
protected:
    FileLoaderTest() : path(std::filesystem::temp_directory_path() / fmt::format("file_loader_test_{}", getpid())) {}
    ~FileLoaderTest() override { std::filesystem::remove(path); }
    void Write(std::string_view bytes) { std::ofstream(path, std::ios::binary) << bytes; }

    const std::filesystem::path path;
    engine::log::Recorder log;
};

TEST_F(FileLoaderTest, WritesNewFilesAndReadsThemBack)
{
    CFileLoader file;
    file.SetStream("what it holds");
    EXPECT_TRUE(file.WriteFile(path, true, "key"));
    EXPECT_EQ(std::filesystem::file_size(path), 18u);
    EXPECT_FALSE(file.WriteFile(path));

    CFileLoader again;
    EXPECT_FALSE(again.LoadFile(path));
    EXPECT_TRUE(again.LoadFile(path, "key"));
    EXPECT_EQ(again.GetStream(), "what it holds");
    EXPECT_FALSE(again.LoadFile("/there/is/none"));
    EXPECT_FALSE(again.LoadFile(path.parent_path())); // opens, but can't be read
    EXPECT_EQ(log.Count(engine::log::Level::Error), 4);
}

TEST_F(FileLoaderTest, ReadsTextsInBothOfTheirEncodings)
{
    CTextLoader text;
    for (const char* bytes : {"中文,abc", "\xD6\xD0\xCE\xC4,abc"}) {
        Write(bytes);
        EXPECT_TRUE(text.LoadFile(path));
        EXPECT_EQ(text.GetContent(), "中文,abc");
    }
    Write("");
    EXPECT_TRUE(text.LoadFile(path));
    EXPECT_EQ(text.GetContent(), "");
    Write(std::string_view("中文").substr(0, 5));
    EXPECT_FALSE(text.LoadFile(path));
    EXPECT_TRUE(log.Has("非预期的byte格式"));
}

} // namespace
