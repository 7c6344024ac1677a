/*
 * Checks that settings and single kept texts survive restarts, damage and moments when no file can
 * be opened. A restart is played by calling Open on the same folder again, which makes the store
 * read back what earlier calls wrote. The store is shared by the whole process, so the fixture
 * points it elsewhere and removes its folder after each test.
 */
#include "engine/app/kept_text.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"
#include "engine/app/replace_file.h"
#include "support/no_files.h"

#include <gtest/gtest.h>

namespace {

using namespace engine;

class PreferencesTest : public testing::Test {
protected:
    ~PreferencesTest() override
    {
        // Comes before the removal, or the shared store would still be tied to a folder that is
        // gone.
        preferences::Open({});
        std::filesystem::remove_all(m_folder);
    }
    // The process id keeps test runs side by side out of each other's files. m_file is built from
    // this, so it must stay declared below it.
    const std::filesystem::path m_folder =
        std::filesystem::temp_directory_path() / ("preferences" + std::to_string(getpid()));
    const std::filesystem::path m_file = m_folder / "preferences.json";
};

TEST_F(PreferencesTest, AreThereInTheNextRunForTheirOwnerOnly)
{
    preferences::Open(m_folder);
    preferences::SetFloat("MusicVolume", 1);
    preferences::SetInt("MusicToggle", 1);
    // The last byte is no valid UTF-8, so only the part before it is compared below.
    preferences::SetText("Name", "群里\xff");
    preferences::SetInt("gone", 1);
    preferences::Remove("gone");

    preferences::Open(m_folder);
    EXPECT_EQ(preferences::GetFloat("MusicVolume", 0.5f), 1);
    EXPECT_EQ(preferences::GetInt("MusicVolume", 7), 7); // it is no int
    EXPECT_EQ(preferences::GetInt("MusicToggle"), 1);
    EXPECT_TRUE(preferences::GetText("Name").starts_with("群里"));
    EXPECT_FALSE(preferences::Has("gone"));
    EXPECT_EQ(std::filesystem::status(m_file).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // A single entry means that saving leaves no helper file beside preferences.json.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(m_folder), {}), 1);
}

TEST_F(PreferencesTest, ABrokenFileStopsNothing)
{
    log::Recorder log;
    preferences::Open(m_folder);
    ReplaceFile(m_file, "{\"MusicVolume\": ");
    preferences::Open(m_folder);
    EXPECT_EQ(log.Count(log::Level::Warning), 1);
    preferences::SetInt("a", 1);
    preferences::Open(m_folder);
    EXPECT_TRUE(preferences::Has("a"));
    EXPECT_EQ(ReadBytes(m_folder / "preferences.json.damaged"), "{\"MusicVolume\": ");
}

TEST_F(PreferencesTest, WhatCantBeOpenedForAMomentIsKept)
{
    const std::filesystem::path id = m_folder / "id";
    preferences::Open(m_folder);
    preferences::SetInt("a", 1);
    preferences::SetInt("b", 1);
    EXPECT_TRUE(KeptText(id).Set("one"));
    {
        const NoFiles noFiles;
        preferences::Open(m_folder);
        // Set while the old file can't be read: afterwards b must be 2, while a must still come
        // from the disk.
        preferences::SetInt("b", 2);
        KeptText kept(id);
        EXPECT_EQ(kept.Get(), std::nullopt);
        // What can't be read refuses to be set, or "two" would replace a good "one".
        EXPECT_FALSE(kept.IsReadable() || kept.Set("two"));
    }
    EXPECT_EQ(KeptText(id).Get(), "one");
    preferences::SetInt("c", 3);
    preferences::Open(m_folder);
    for (const auto& [key, value] : {std::pair("a", 1), {"b", 2}, {"c", 3}})
        EXPECT_EQ(preferences::GetInt(key), value) << key;
}

TEST_F(PreferencesTest, AKeptTextOutlivesOneOfItsCopies)
{
    const std::filesystem::path file = m_folder / "id", copy = m_folder / "id.copy";
    EXPECT_EQ(KeptText(file).Get(), std::nullopt);
    for (const std::string text : {"", "one\ntwo\n"}) {
        EXPECT_TRUE(KeptText(file).Set(text));
        const std::string good = *ReadBytes(file);
        for (const auto& damaged : {file, copy}) {
            // Flips the lowest bit of each ninth byte, in one copy at a time. Reading must answer
            // from the good copy and repair the other.
            for (size_t i = 0; i < good.size(); i += 9) {
                std::string bytes = good;
                bytes[i] ^= 1;
                ReplaceFile(damaged, bytes);
                ASSERT_EQ(KeptText(file).Get(), text);
                ASSERT_EQ(ReadBytes(damaged), good);
            }
            std::filesystem::remove(damaged);
            // Once file is removed, the next round damages copy, so this read must also have put
            // file back.
            EXPECT_EQ(KeptText(file).Get(), text);
        }
    }
    for (const auto& damaged : {file, copy})
        ReplaceFile(damaged, "one");
    EXPECT_EQ(KeptText(file).Get(), std::nullopt);
    EXPECT_EQ(ReadBytes(m_folder / "id.damaged"), "one");
}

} // namespace
