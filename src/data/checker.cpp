#include "data/checker.h"

#include "core/files/file_loader.h"
#include "data/game_data_center.h"

#include <pugixml.hpp>

namespace {

// Empty when it is there.
std::string Missing(const sTableAudit::sReference& reference, const IGameDataCenter& dataCenter,
                    const ITextSource& texts, const HasAsset& hasAsset)
{
    if (const auto* pTable = std::get_if<eGameConfigType>(&reference.refer)) {
        const CConfigLoaderBase* pLoader = dataCenter.GetConfigLoader(*pTable);
        const bool bThere = !pLoader->IsRead() || pLoader->HasKey(reference.nID);
        return bThere ? "" : fmt::format("{} has no {}", pLoader->GetName(), reference.nID);
    }
    const eContent eKind = std::get<eContent>(reference.refer);
    if (eKind == eContent::Text) {
        const bool bThere = !texts.GetString(reference.nID).empty();
        return bThere ? "" : fmt::format("there is no text {} in every language", reference.nID);
    }
    static constexpr std::string_view arrayKind[] = {"text", "picture", "template", "sound", "plot"};
    const std::string szName = reference.szName.empty() ? std::to_string(reference.nID) : reference.szName;
    return hasAsset(eKind, szName) ? "" : fmt::format("there is no {} \"{}\"", arrayKind[int(eKind)], szName);
}

class ContentFolder : public ITextSource, public ITextAssetSource {
public:
    ContentFolder(std::filesystem::path path, const ITextAssetSource& sceneData)
        : m_path(std::move(path)), m_setText(TextsIn(m_path)), m_sceneData(sceneData)
    {}

    std::string GetString(int32_t nID) const override { return m_setText.contains(nID) ? "a text" : ""; }
    std::string GetStringAfterReplace(std::string_view szText) const override { return std::string(szText); }
    std::optional<std::string> GetTextAsset(std::string_view szName) const override
    {
        const std::filesystem::path path = m_path / "tables" / szName;
        BaseCore::CTextLoader file;
        if (exists(path) && file.LoadFile(path))
            return file.GetContent();
        return m_sceneData.GetTextAsset(szName);
    }

private:
    const std::filesystem::path m_path;
    const std::set<int32_t> m_setText;
    const ITextAssetSource& m_sceneData;
};

} // namespace

std::set<int32_t> TextsIn(const std::filesystem::path& content)
{
    std::optional<std::set<int32_t>> setText;
    for (const auto& entry : std::filesystem::directory_iterator(content / "languages")) {
        pugi::xml_document file;
        file.load_file(entry.path().c_str());
        std::set<int32_t> setHere;
        for (const pugi::xml_node text : file.child("content")) {
            const int32_t nID = text.attribute("id").as_int();
            if (!text.text().empty() && (!setText || setText->contains(nID)))
                setHere.insert(nID);
        }
        setText = std::move(setHere);
    }
    return setText.value_or(std::set<int32_t>());
}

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

std::vector<sTableAudit::sFault> CheckContent(const std::filesystem::path& content, const ITextAssetSource& sceneData,
                                              const HasAsset& hasAsset)
{
    const ContentFolder folder(content, sceneData);
    return CheckTables(folder, folder, hasAsset);
}
