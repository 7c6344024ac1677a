#pragma once

#include "data/cell.h"
#include "data/config_loader.h"

// Lists the columns of a table, the key first, in the order in which they are read: a title, the member that takes the
// cell, and what the cell names, if anything, so that the content can be checked.
//
//   const ColumnsOf<sCampConfig> column(m_listColumn);
//   column("ID", &sCampConfig::nID);
//   column("RivalList", &sCampConfig::listRivalCamp, eGameConfigType::Camp);
//
// How a cell is written follows from the member's type. Other forms have a method each, and what only one table does is
// a function.
template <class Record>
class ColumnsOf {
public:
    explicit ColumnsOf(std::vector<sColumn>& list) : m_list(list) {}

    template <class V, class Owner>
    void operator()(std::string_view szTitle, V Owner::*member, Refer refer = {}) const
    {
        Add(szTitle, FORM<V>, [member, refer](Record& row, CCell& cell) { return cell.Read(row.*member, refer); });
    }
    // Some other form, told in a few words.
    template <class Read>
        requires std::is_invocable_r_v<bool, Read, Record&, CCell&>
    void operator()(std::string_view szTitle, std::string_view szForm, Read read) const
    {
        Add(szTitle, szForm, std::move(read));
    }
    // The same, called for empty cells too.
    template <class Read>
    void Always(std::string_view szTitle, std::string_view szForm, Read read) const
    {
        Add(szTitle, szForm, std::move(read));
        m_list.back().bReadEmpty = true;
    }

    // A text id and the text that it stands for at present.
    template <class Owner>
    void Text(std::string_view szTitle, int32_t Owner::*id, std::string Owner::*text) const
    {
        Add(szTitle, "text id", [id, text](Record& row, CCell& cell) {
            const bool bRead = cell.Read(row.*id, eContent::Text);
            row.*text = cell.Source().texts.GetString(row.*id);
            return bRead;
        });
    }
    // True for every number but 0.
    template <class Owner>
    void NonZero(std::string_view szTitle, bool Owner::*member) const
    {
        Add(szTitle, "flag, 0 or not", [member](Record& row, CCell& cell) {
            int32_t nValue = 0;
            const bool bRead = cell.Read(nValue);
            row.*member = nValue != 0;
            return bRead;
        });
    }
    // How many there are. The game takes none as it stands: a goal is reached at once, and who pays gets nothing.
    template <class V, class Owner>
    void Count(std::string_view szTitle, V Owner::*member) const
    {
        Always(szTitle, "integer", [member](Record& row, CCell& cell) {
            const bool bRead = cell.szText.empty() || cell.Read(row.*member);
            if (bRead && row.*member < 1)
                cell.Note("it should be 1 or more");
            return bRead;
        });
    }
    template <class Owner>
    void List(std::string_view szTitle, std::vector<int32_t> Owner::*member, char cBetween, Refer refer) const
    {
        Add(szTitle, fmt::format("integers joined by {}", cBetween),
            [member, refer, cBetween](Record& row, CCell& cell) { return cell.Read(row.*member, refer, cBetween); });
    }
    // key=value entries; the keys may name something.
    template <class Owner>
    void Map(std::string_view szTitle, IntMap Owner::*member, char cBetween, Refer refer = {}) const
    {
        Add(szTitle, fmt::format("key=value joined by {}", cBetween),
            [member, refer, cBetween](Record& row, CCell& cell) { return cell.Read(row.*member, cBetween, refer); });
    }
    // "first+last" stands for all integers from the one to the other.
    template <class Owner>
    void Range(std::string_view szTitle, std::vector<int32_t> Owner::*member, Refer refer) const
    {
        Add(szTitle, "first+last",
            [member, refer](Record& row, CCell& cell) { return cell.ReadRange(row.*member, refer); });
    }

    // What items, characters and furniture have in common.
    void TextsAndIcons() const
    {
        Text("Name", &Record::nStringName, &Record::szStringName);
        Text("Desc", &Record::nStringDesc, &Record::szStringDesc);
        Text("DescShort", &Record::nStringDesc_Short, &Record::szStringDesc_Short);
        (*this)("Icon", &Record::szIcon, eContent::Sprite);
        (*this)("Icon_Slot", &Record::szIconSlot, eContent::Sprite);
    }

    // A text that each kind of rows reads in its own way. `listRefer` tells which kinds need it, and what it names for them:
    // {} is a mere number.
    template <class Owner, class Kind>
    void Param(std::string_view szTitle, std::string Owner::*member, Kind Owner::*kind,
               std::vector<std::pair<Kind, Refer>> listRefer) const
    {
        Always(szTitle, "text", [=](Record& row, CCell& cell) {
            for (const auto& [eKind, refer] : listRefer) {
                if (row.*kind != eKind)
                    continue;
                if (cell.szText.empty())
                    cell.Note("rows of this kind need it");
                else
                    cell.NamesAll(refer);
            }
            return cell.Read(row.*member);
        });
    }

private:
    template <class V>
    static constexpr std::string_view FORM = std::is_same_v<V, float>                      ? "number"
                                             : std::is_same_v<V, bool>                     ? "flag, 1 or not"
                                             : std::is_same_v<V, std::string>              ? "text"
                                             : std::is_same_v<V, std::vector<int32_t>>     ? "integers joined by +"
                                             : std::is_same_v<V, std::vector<std::string>> ? "texts joined by +"
                                                                                           : "integer";

    template <class Read>
    void Add(std::string_view szTitle, std::string_view szForm, Read read) const
    {
        m_list.push_back({std::string(szTitle), std::string(szForm), [read = std::move(read)](void* pRow, CCell& cell) {
                              return read(*static_cast<Record*>(pRow), cell);
                          }});
    }

    std::vector<sColumn>& m_list;
};
