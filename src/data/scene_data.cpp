#include "data/scene_data.h"

#include "data/columns.h"
#include "engine/object/markup.h"

namespace {

// Numbers with blanks between them. False when there aren't exactly `nCount`, or, with 0, any number of pairs.
bool ReadNumbers(std::string_view szText, std::vector<float>& listNumber, size_t nCount)
{
    const bool bRead = EachPart(szText, ' ', [&](std::string_view szPart) {
        return szPart.empty() || ParseNumber(szPart, listNumber.emplace_back());
    });
    return bRead && (nCount == 0 ? listNumber.size() % 2 == 0 : listNumber.size() == nCount);
}

// Some of the files' places have a third number, which the game has no use for.
template <class Record, class Owner>
void Place(const ColumnsOf<Record>& column, std::string_view szTitle, glm::vec2 Owner::*member)
{
    const size_t nCount = szTitle == "v3Pos" ? 3 : 2;
    column(szTitle, fmt::format("{} numbers", nCount), [member, nCount](Record& entry, CCell& cell) {
        std::vector<float> listNumber;
        if (!ReadNumbers(cell.szText, listNumber, nCount))
            return false;
        entry.*member = {listNumber[0], listNumber[1]};
        return true;
    });
}

// Written as three angles, of which the last one turns in the plane.
template <class Record>
void Angle(const ColumnsOf<Record>& column, std::string_view szTitle)
{
    column(szTitle, "3 numbers", [](Record& entry, CCell& cell) {
        std::vector<float> listNumber;
        if (!ReadNumbers(cell.szText, listNumber, 3))
            return false;
        entry.fAngle = listNumber[2];
        return true;
    });
}

template <class Record>
void Outline(const ColumnsOf<Record>& column)
{
    Place(column, "v3Pos", &Record::v2Pos);
    column("arrayPoints", "x y x y ...", [](Record& entry, CCell& cell) {
        std::vector<float> listNumber;
        if (!ReadNumbers(cell.szText, listNumber, 0))
            return false;
        for (size_t i = 0; i < listNumber.size(); i += 2) {
            const glm::vec2 v2Point = entry.arrayPoints.emplace_back(listNumber[i], listNumber[i + 1]);
            entry.fX_Min = std::min(entry.fX_Min, v2Point.x);
            entry.fX_Max = std::max(entry.fX_Max, v2Point.x);
            entry.fY_Min = std::min(entry.fY_Min, v2Point.y);
            entry.fY_Max = std::max(entry.fY_Max, v2Point.y);
        }
        return true;
    });
}

using S = CSceneData;

void Describe(const ColumnsOf<S::sSceneObj>& column)
{
    column("nID", &S::sSceneObj::nID, eGameConfigType::SceneObj);
    Place(column, "v3Pos", &S::sSceneObj::v2Pos);
}

void Describe(const ColumnsOf<S::sMonster>& column)
{
    column("nID", &S::sMonster::nID, eGameConfigType::Monster);
    Place(column, "v3Pos", &S::sMonster::v2Pos);
}

void Describe(const ColumnsOf<S::sCollider>& column)
{
    Outline(column);
}

void Describe(const ColumnsOf<S::sEventArea>& column)
{
    column("nID", &S::sEventArea::nID, eGameConfigType::EventArea);
    Outline(column);
}

void Describe(const ColumnsOf<S::sTaskFinishArea>& column)
{
    column("nTaskID", &S::sTaskFinishArea::nTaskID, eGameConfigType::Task);
    Outline(column);
}

void Describe(const ColumnsOf<S::sGoOutPoint>& column)
{
    column("nSceneID", &S::sGoOutPoint::nSceneID, eGameConfigType::Scene);
    column("listFerry", &S::sGoOutPoint::listFerry, eGameConfigType::Scene);
    column("nShutBy", &S::sGoOutPoint::nShutBy, eGameConfigType::SceneObj);
    column("nSeenBy", &S::sGoOutPoint::nSeenBy, eGameConfigType::SceneObj);
    Angle(column, "v3Rot");
    Place(column, "v2Pos", &S::sGoOutPoint::v2Pos);
    column("szIcon", &S::sGoOutPoint::szIcon, eContent::Sprite);
}

void Describe(const ColumnsOf<S::sPlayerSpawnPoint>& column)
{
    column("nID", &S::sPlayerSpawnPoint::nID);
    Place(column, "v2Pos", &S::sPlayerSpawnPoint::v2Pos);
    Angle(column, "v3EulerAngle");
}

void Describe(const ColumnsOf<S::sTaskBoard>& column)
{
    Place(column, "v2Pos", &S::sTaskBoard::v2Pos);
}

// False when an attribute is none of the entry's fields, or can't be read.
template <class Entry>
bool ReadEntry(const engine::Element& element, const sRowReading& row, Entry& entry)
{
    static const std::vector<sColumn> listColumn = [] {
        std::vector<sColumn> list;
        Describe(ColumnsOf<Entry>(list));
        return list;
    }();
    for (const auto& [szName, szText] : element.attributes) {
        CCell cell(row, szName, szText);
        const auto column = std::find_if(listColumn.begin(), listColumn.end(),
                                         [&](const sColumn& one) { return one.szTitle == szName; });
        if (column != listColumn.end() && column->read(&entry, cell))
            continue;
        const std::string szForm = column == listColumn.end() ? "left out: there is no such field" : column->szForm;
        cell.Tell(fmt::format("CSceneData {}:{} {} error : \"{}\" should be: {}", row.szFile, row.nLine, szName, szText,
                              szForm));
        return false;
    }
    return true;
}

template <class Entry>
const Entry* FindEntry(const std::vector<Entry>& list, int32_t Entry::*id, int32_t nID)
{
    const auto found = std::find_if(list.begin(), list.end(), [&](const Entry& entry) { return entry.*id == nID; });
    return found == list.end() ? nullptr : &*found;
}

} // namespace

CSceneData::CSceneData(std::string_view szName, std::string_view szText, const sConfigSource& source)
{
    engine::Faults faults;
    const engine::Element root = engine::ReadMarkup(szText, std::string(szName), faults);
    const auto read = [&](const engine::Element& element, auto& list) {
        if (!ReadEntry(element, {source, szName, element.line, 0}, list.emplace_back()))
            list.pop_back();
        return true;
    };
    const auto readEntry = [&](const engine::Element& one) {
        return (one.name == "listSceneobjData" && read(one, listSceneobjData)) ||
               (one.name == "listMonsterData" && read(one, listMonsterData)) ||
               (one.name == "listEventAreaData" && read(one, listEventAreaData)) ||
               (one.name == "listColliderData" && read(one, listColliderData)) ||
               (one.name == "listGoOutPointData" && read(one, listGoOutPointData)) ||
               (one.name == "listPlayerSpawnPointData" && read(one, listPlayerSpawnPointData)) ||
               (one.name == "listTaskFinishAreaData" && read(one, listTaskFinishAreaData)) ||
               (one.name == "listTaskBoard" && read(one, listTaskBoard));
    };
    for (const engine::Element& element : root.children) {
        if (!readEntry(element))
            faults.push_back(element.Wrong(fmt::format("there is no list \"{}\"", element.name)));
    }
    for (const engine::Fault& fault : faults)
        CCell({source, szName, fault.line, 0}, "", "").Tell(fmt::format("CSceneData error : {}", fault.Text()));
}

const CSceneData::sSceneObj* CSceneData::GetSceneobjData(int32_t nID) const
{
    return FindEntry(listSceneobjData, &sSceneObj::nID, nID);
}

const CSceneData::sMonster* CSceneData::GetMonsterData(int32_t nID) const
{
    return FindEntry(listMonsterData, &sMonster::nID, nID);
}

const CSceneData::sEventArea* CSceneData::GetEventArea(int32_t nID) const
{
    return FindEntry(listEventAreaData, &sEventArea::nID, nID);
}

const CSceneData::sPlayerSpawnPoint* CSceneData::GetPlayerSpawnPoint(int32_t nID) const
{
    return FindEntry(listPlayerSpawnPointData, &sPlayerSpawnPoint::nID, nID);
}

const CSceneData::sTaskFinishArea* CSceneData::GetTaskFinishArea(int32_t nTaskID) const
{
    return FindEntry(listTaskFinishAreaData, &sTaskFinishArea::nTaskID, nTaskID);
}
