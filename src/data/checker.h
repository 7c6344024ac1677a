#pragma once

#include "data/config_source.h"
#include "data/table_audit.h"

#include <filesystem>
#include <functional>
#include <set>

using HasAsset = std::function<bool(eContent eKind, std::string_view szName)>;

// Goes over all tables and the scene data that they name, and tells every fault with its file, line (the titles are
// line 1) and column: what can't be read or isn't read, and whatever names a row, a text or an asset that isn't there.
std::vector<sTableAudit::sFault> CheckTables(const ITextSource& texts, const ITextAssetSource& assets,
                                             const HasAsset& hasAsset);

// The numbers of the texts that a content folder has in every language.
std::set<int32_t> TextsIn(const std::filesystem::path& content);

// The same for the tables and languages of a content folder. A text must be there in every language. The scene data are made
// when the content is packed.
std::vector<sTableAudit::sFault> CheckContent(const std::filesystem::path& content, const ITextAssetSource& sceneData,
                                              const HasAsset& hasAsset);
