#include "data/checker.h"

#include "data/game_data_center.h"

namespace {

// Empty when it is there.
std::string Missing(const sTableAudit::sReference& reference, const IGameDataCenter& dataCenter, const ITextSource& texts,
                    const HasAsset& hasAsset)
{
    if (const auto* pTable = std::get_if<eGameConfigType>(&reference.refer)) {
        const CConfigLoaderBase* pLoader = dataCenter.GetConfigLoader(*pTable);
        return pLoader->HasKey(reference.nID) ? "" : fmt::format("{} has no {}", pLoader->GetName(), reference.nID);
    }
    const eContent eKind = std::get<eContent>(reference.refer);
    if (eKind == eContent::Text)
        return texts.GetString(reference.nID).empty() ? fmt::format("there is no text {}", reference.nID) : "";
    static constexpr std::string_view arrayKind[] = {"text", "picture", "template", "sound"};
    return hasAsset(eKind, reference.szName) ? "" : fmt::format("there is no {} \"{}\"", arrayKind[int(eKind)], reference.szName);
}

} // namespace

std::vector<sTableAudit::sFault> CheckTables(const ITextSource& texts, const ITextAssetSource& assets, const HasAsset& hasAsset)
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
