#include "core/file_loader.h"
#include "data/checker.h"

#include <gtest/gtest.h>
#include <pugixml.hpp>

#include <filesystem>
#include <set>

namespace {

// The game's own content, as it lies in the repository.
class Content : public ITextSource, public ITextAssetSource {
public:
    Content()
    {
        pugi::xml_document file;
        file.load_file("content/languages/en.xml");
        for (const pugi::xml_node text : file.child("content"))
            m_texts.emplace(text.attribute("id").as_int(), text.text().get());
    }
    std::string GetString(int32_t id) const override
    {
        const auto found = m_texts.find(id);
        return found == m_texts.end() ? "" : found->second;
    }
    std::string GetStringAfterReplace(std::string_view text) const override { return std::string(text); }
    std::optional<std::string> GetTextAsset(std::string_view name) const override
    {
        for (const char* folder : {"tables", "scenedata"}) {
            const std::filesystem::path path = std::filesystem::path("content") / folder / name;
            BaseCore::CTextLoader file;
            if (exists(path) && file.LoadFile(path))
                return file.GetContent();
        }
        return std::nullopt;
    }

private:
    std::map<int32_t, std::string> m_texts;
};

// Pictures, templates and sounds are checked when the content is packed.
TEST(Content, TablesHaveNoFaults)
{
    const Content content;
    std::string faults;
    for (const auto& [place, message] : CheckTables(content, content, [](eContent, std::string_view) { return true; }))
        faults += fmt::format("{}:{}: {}: {}\n", place.szFile, place.nLine, place.szColumn, message);
    EXPECT_EQ(faults, "");
}

} // namespace
