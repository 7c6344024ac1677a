#pragma once

#include "core/client_global.h"
#include "core/files/csv_reader.h"
#include "data/config_source.h"
#include "data/game_data_center.h"

#include <fmt/format.h>

#include <map>
#include <string>
#include <vector>

// Replaces a table of the game, whose rows are lines:
//
//   SetTable<CTaskConfigLoader>("Id,GroupID,Type", "1,7,2\n"
//                                                  "2,7,2\n");
template <class Loader>
void SetTable(std::string_view titles, std::string_view rows)
{
    std::string text = fmt::format("{}\n\n\n{}", titles, rows);
    for (size_t at = 0; (at = text.find('\n', at)) != std::string::npos; at += 2)
        text.replace(at, 1, "\r\n");
    BaseCore::CCSVNode table;
    table.InitData(text);
    CClientGlobal::CreateClientGlobal()->GetGameDataCenter()->Get<Loader>()->OnFileLoad(table);
}

// Tables written by a test, and texts that say their own number: 7 is "text 7". Those from 1000000 on are missing.
class Tables : public ITextSource, public ITextAssetSource {
public:
    // Replaces the table; the two lines of notes are put in.
    void Set(const std::string& name, const std::string& titles, const std::vector<std::string>& rows)
    {
        std::string& text = assets[name] = titles + "\r\n\r\n\r\n";
        for (const std::string& row : rows)
            text += row + "\r\n";
    }

    std::string GetString(int32_t id) const override
    {
        return id > 0 && id < 1000000 ? fmt::format("text {}", id) : "";
    }
    std::string GetStringAfterReplace(std::string_view text) const override { return fmt::format("{}!", text); }
    std::optional<std::string> GetTextAsset(std::string_view name) const override
    {
        const auto found = assets.find(name);
        return found == assets.end() ? std::nullopt : std::optional(found->second);
    }

    std::map<std::string, std::string, std::less<>> assets;
};
