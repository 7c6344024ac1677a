/*
 * Measures how long the data center takes to load all its tables when each is full. A made-up
 * source stands behind it: it asks the loaders for their names and columns, writes a fitting table
 * for each, and later hands these out as if they were files. The tables are built once, before the
 * timing starts.
 */
#include "data/game_data_center.h"

#include <benchmark/benchmark.h>

namespace {

// The division drops the remainder, so this is 526 + 1 = 527 rows.
constexpr int ROWS = 20000 / 38 + 1; // of each table

// How a cell of each form may look.
const std::map<std::string, std::string, std::less<>> s_cells = {
    {"integer", "1250"},
    {"number", "1.25"},
    {"text", "a_name_of_usual_length"},
    {"text id", "130040"},
    {"flag, 1 or not", "1"},
    {"flag, 0 or not", "1"},
    {"minutes", "30"},
    {"first+last", "160000+160004"},
    {"type+id", "0+1005"},
    {"type+id joined by |", "0+1005|2+10005"},
    {"type=param", "2=180010"},
    {"mode=text+text", "1=2"},
    {"number or least+most", "1+3"},
    {"integers joined by +", "1101+1102+1103"},
    {"integers joined by |", "7401|7402"},
    {"key=value joined by |", "1=20|2=35|5=10"},
    {"key=value joined by +", "101=30+102=5"},
    {"name=text+text joined by |", "AddHP=30|AddBuff=12+1"},
    {"area=distance=flag joined by +", "2=30=1+3=20=0"},
    {"name or number of a window", "UI_Game_WorkTable"},
    {"reply, or one for each choice joined by +", "100002"},
};

// A game of full size: as many rows in every table, with every cell filled.
class FullGame : public ITextSource, public ITextAssetSource {
public:
    FullGame()
    {
        // At this point there are no tables, so this center gets nothing for any name it asks for.
        // It is needed only for its loaders, which tell what the tables must look like.
        CGameDataCenter empty;
        empty.Create(*this, *this);
        // Types without a loader get no table.
        for (int32_t type = 0; type < int32_t(eGameConfigType::End); ++type) {
            if (const CConfigLoaderBase* loader = empty.GetConfigLoader(eGameConfigType(type)))
                m_tables[loader->GetName()] = Table(*loader);
        }
    }

    std::string GetString(int32_t) const override { return "A text of the length that most of them have."; }
    std::string GetStringAfterReplace(std::string_view text) const override { return std::string(text); }
    std::optional<std::string> GetTextAsset(std::string_view name) const override
    {
        // The map's transparent comparison allows the search by a string_view without making a
        // string of it.
        const auto found = m_tables.find(name);
        return found == m_tables.end() ? std::nullopt : std::optional(found->second);
    }

private:
    static std::string Table(const CConfigLoaderBase& loader)
    {
        std::string titles;
        std::string cells;
        for (const sColumn& column : loader.GetColumns()) {
            const auto cell = s_cells.find(column.szForm);
            titles += column.szTitle + ',';
            // The first column stays empty here, because each row puts its own number there. With
            // the forms integer, number and flag the cells are ",1.25,1", and row 7 becomes
            // "7,1.25,1". A form that isn't in the list gets "1+2+3".
            cells +=
                &column == &loader.GetColumns().front() ? "" : ',' + (cell == s_cells.end() ? "1+2+3" : cell->second);
        }
        // The titles and two empty lines come first, so the data begin on the fourth line.
        std::string text = titles + "\r\n\r\n\r\n";
        for (int i = 1; i <= ROWS; ++i)
            text += fmt::format("{}{}\r\n", i, cells);
        return text;
    }

    std::map<std::string, std::string, std::less<>> m_tables;
};

void LoadFullGame(benchmark::State& state)
{
    const FullGame game;
    for (auto _ : state) {
        // The center is made inside the loop, so each round loads into an empty one, and its
        // destruction is timed as well.
        CGameDataCenter center;
        center.Create(game, game);
    }
}
BENCHMARK(LoadFullGame)->Unit(benchmark::kMillisecond);

} // namespace
