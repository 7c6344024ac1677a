#include "data/checker.h"

#include "core/file_loader.h"
#include "data/game_data_center.h"

#include <pugixml.hpp>

#include <unordered_set>

namespace {

// Empty when it is there.
std::string Missing(const sTableAudit::sReference& reference, const IGameDataCenter& dataCenter,
                    const ITextSource& texts, const HasAsset& hasAsset)
{
    if (const auto* pTable = std::get_if<eGameConfigType>(&reference.refer)) {
        const CConfigLoaderBase* pLoader = dataCenter.GetConfigLoader(*pTable);
        return pLoader->HasKey(reference.nID) ? "" : fmt::format("{} has no {}", pLoader->GetName(), reference.nID);
    }
    const eContent eKind = std::get<eContent>(reference.refer);
    if (eKind == eContent::Text)
        return texts.GetString(reference.nID).empty() ? fmt::format("there is no text {}", reference.nID) : "";
    static constexpr std::string_view arrayKind[] = {"text", "picture", "template", "sound"};
    return hasAsset(eKind, reference.szName)
               ? ""
               : fmt::format("there is no {} \"{}\"", arrayKind[int(eKind)], reference.szName);
}

class ContentFolder : public ITextSource, public ITextAssetSource {
public:
    explicit ContentFolder(std::filesystem::path path) : m_path(std::move(path))
    {
        for (auto& [szName, setText] : m_languages) {
            pugi::xml_document file;
            file.load_file((m_path / "languages" / szName).c_str());
            for (const pugi::xml_node text : file.child("content")) {
                if (!text.text().empty())
                    setText.insert(text.attribute("id").as_int());
            }
        }
    }

    std::string GetString(int32_t nID) const override
    {
        const bool bAll = std::all_of(m_languages.begin(), m_languages.end(),
                                      [&](const auto& language) { return language.second.contains(nID); });
        return bAll ? "a text" : "";
    }
    std::string GetStringAfterReplace(std::string_view szText) const override { return std::string(szText); }
    std::optional<std::string> GetTextAsset(std::string_view szName) const override
    {
        for (const char* szFolder : {"tables", "scenedata"}) {
            const std::filesystem::path path = m_path / szFolder / szName;
            BaseCore::CTextLoader file;
            if (exists(path) && file.LoadFile(path))
                return file.GetContent();
        }
        return std::nullopt;
    }

private:
    const std::filesystem::path m_path;
    std::map<std::string, std::unordered_set<int32_t>> m_languages{{"cn.xml", {}}, {"hk.xml", {}}, {"en.xml", {}}};
};

} // namespace

std::vector<sTableAudit::sFault> CheckTables(const ITextSource& texts, const ITextAssetSource& assets,
                                             const HasAsset& hasAsset)
{
    sTableAudit audit;
    CGameDataCenter dataCenter;
    dataCenter.Create(texts, assets, &audit);
    for (const sTableAudit::sReference& reference : audit.listReference) {
        const std::string szMissing = Missing(reference, dataCenter, texts, hasAsset);
        if (!szMissing.empty())
            audit.listFault.push_back({reference.place, szMissing});
    }
    std::sort(audit.listFault.begin(), audit.listFault.end());
    const auto last = std::unique(audit.listFault.begin(), audit.listFault.end()); // scenes may share their data
    audit.listFault.erase(last, audit.listFault.end());
    return std::move(audit.listFault);
}

std::vector<sTableAudit::sFault> CheckContent(const std::filesystem::path& content, const HasAsset& hasAsset)
{
    const ContentFolder folder(content);
    return CheckTables(folder, folder, hasAsset);
}
