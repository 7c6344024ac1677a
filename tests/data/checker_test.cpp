#include "data/checker.h"
#include "data/game_data_center.h"
#include "support/tables.h"

#include <gtest/gtest.h>

namespace {

// All tables, without columns and rows.
Tables EmptyTables()
{
    Tables tables;
    CGameDataCenter center;
    center.Create(tables, tables);
    for (int32_t type = 0; type < int32_t(eGameConfigType::End); ++type) {
        if (const CConfigLoaderBase* loader = center.GetConfigLoader(eGameConfigType(type)))
            tables.Set(loader->GetName(), "", {});
    }
    return tables;
}

// No table here has all its columns, so what that brings is left out.
std::vector<sTableAudit::sFault> Faults(const Tables& tables, const HasAsset& hasAsset)
{
    auto faults = CheckTables(tables, tables, hasAsset);
    std::erase_if(faults, [](const auto& fault) { return fault.szMessage == "this column is read, and isn't there"; });
    return faults;
}

// One fault a case, in a table of its own, and where it must be found.
TEST(Checker, FindsEachKindOfFault)
{
    struct Case {
        const char* file;
        const char* titles;
        const char* row;
        const char* column;
        const char* message;
    };
    const Case cases[] = {
        {"Camp.csv", "ID,RivalList", "1,1+2", "RivalList", "Camp.csv has no 2"},
        {"Camp.csv", "ID,RivalList", "1,1+", "RivalList", "\"1+\" should be: integers joined by +"},
        {"Camp.csv", "ID,RivalList", "x,1", "ID", "\"x\" should be: integer"},
        {"Buff.csv", "ID,Name", "1,1000000", "Name", "there is no text 1000000 in every language"},
        {"Buff.csv", "ID,Icon_Big", "1,gone.png", "Icon_Big", "there is no picture \"gone.png\""},
        {"Buff.csv", "ID,Audio_Add", "1,gone.mp3", "Audio_Add", "there is no sound \"gone.mp3\""},
        {"Scene.csv", "Id,Template", "1,gone", "Template", "there is no template \"gone\""},
        {"Scene.csv", "Id,SceneData", "1,gone.xml", "SceneData", "there is no scene data \"gone.xml\""},
        {"Goods_Materiel.csv", "Id,CoverNum,UseFunc", "1,1,AddCurHp=60", "UseFunc",
         "the game knows no effect \"AddCurHp\""},
        {"Goods_Materiel.csv", "Id,CoverNum,UseFunc", "1,1,AddCurHP=6O", "UseFunc", "\"6O\" should be a number"},
        {"Goods_Materiel.csv", "Id,CoverNum,UseFunc", "1,1,AddCurHP=", "UseFunc", "\"\" should be a number"},
        {"Goods_Materiel.csv", "Id,CoverNum,EquipFunc", "1,1,AddBuff=6+100", "EquipFunc", "Buff.csv has no 6"},
        {"Goods_Materiel.csv", "Id,CoverNum,UseFunc", "1,1,AddBuff=6", "UseFunc",
         "1 parts for AddBuff, where 2 belong"},
        {"Goods_Materiel.csv", "Id,CoverNum,UseFunc", "1,1,ShowPhoto=0+gone.png", "UseFunc",
         "there is no picture \"gone.png\""},
        {"Goods_Weapon.csv", "Id,FlySpeed", "1,2", "Id", "there is nothing that this row could belong to"},
        {"Achieve.csv", "ID,TargetCount,TargetLevel", "1,5+6,1", "TargetLevel",
         "\"1\" should be: as many integers joined by + as in TargetCount"},
        {"Achieve.csv", "ID,TargetCount,TargetLevel", "1,5,1+2", "TargetLevel", "2 parts, where 1 belong"},
        {"Action.csv", "GroupId,Type", "1,99", "Type", "the game knows no kind 99"},
        {"Action.csv", "GroupId,Type,Param_1", "1,12,gone", "Param_1", "there is no plot \"gone\""},
        {"EventArea.csv", "ID,TargetType", "1,7", "TargetType", "the game knows no kind 7"},
        {"Condition.csv", "GroupID,Type,Param_1", "1,2,6", "Param_1", "Task.csv has no 6"},
        {"Condition.csv", "GroupID,Type,Param_1", "1,2,", "Param_1", "rows of this kind need it"},
        {"Condition.csv", "GroupID,Type,Param_1,Param_2,Param_3", "1,1,,0,1", "Param_1", "rows of this kind need it"},
        {"Condition.csv", "GroupID,Type,Param_1,Param_2,Param_3", "1,1,0,0,1x", "Param_3", "\"1x\" should be a number"},
        {"EventArea.csv", "ID,TargetType,Param", "1,1+3,4O+", "Param", "事件区域条件配置出错，id = 1"},
        {"EventArea.csv", "ID,TargetType,Param", "1,2,", "Param", "事件区域条件配置出错，id = 1"},
        {"SceneObjState.csv", "ID,Class,StateParam", "1,21,5=4+6", "StateParam", "Condition.csv has no 6"},
        {"TaskTrigger.csv", "ID,Type,TargetNum", "1,5,", "TargetNum", "it should be 1 or more"},
        {"Reply.csv", "Id,Type,Param,Next", "1,3,5+6,1+2", "Next", "Reply.csv has no 2"},
        {"Reply.csv", "Id,Type,Param,Next", "1,3,5+6,1", "Next", "1 steps for 2 answers"},
        {"Reply.csv", "Id,Type,Param,Next", "1,3,5,", "Next", "0 steps for 1 answers"},
        {"DropRandom.csv", "ID,Pro_2", "1,50", "Pro_2", "this slot has no item"},
        {"Camp.csv", "ID,RivalList", "1,2,3", "ID", "3 cells under 2 titles: a comma too many or too few"},
        {"Camp.csv", "ID,RivalList", "1,\n2,", "end of the line", "it isn't CR LF"},
    };
    for (const Case& one : cases) {
        Tables tables = EmptyTables();
        tables.Set(one.file, one.titles, {one.row});
        const auto faults = Faults(tables, [](eContent, std::string_view name) { return !name.starts_with("gone"); });
        ASSERT_EQ(faults.size(), 1u) << one.message;
        EXPECT_EQ(faults[0].place.szFile, one.file);
        EXPECT_EQ(faults[0].place.nLine, 4);
        EXPECT_EQ(faults[0].place.szColumn, one.column);
        EXPECT_EQ(faults[0].szMessage, one.message);
    }
}

TEST(Checker, TellsOfRowsThatHideOthers)
{
    Tables tables = EmptyTables();
    tables.Set("Camp.csv", "ID", {"1", "1"});
    tables.Set("Goods_Materiel.csv", "Id,Character,CoverNum", {"10,,1", "10,0,2"});
    std::string told;
    for (const auto& [place, message] : Faults(tables, [](eContent, std::string_view) { return true; }))
        told += fmt::format("{}:{} {}\n", place.szFile, place.nLine, message);
    EXPECT_EQ(told, "Camp.csv:5 there is another row 1\nGoods_Materiel.csv:5 there is another row 10\n");
}

TEST(Checker, TellsOfAColumnThatATableLacks)
{
    Tables tables = EmptyTables();
    tables.Set("Camp.csv", "ID", {"1"});
    const sTableAudit::sFault lacks{{"Camp.csv", 1, "RivalList"}, "this column is read, and isn't there"};
    EXPECT_EQ(std::ranges::count(CheckTables(tables, tables, [](auto...) { return true; }), lacks), 1);
}

TEST(Checker, TellsAllFaultsInTheOrderOfTheFiles)
{
    Tables tables = EmptyTables();
    tables.assets.erase("Vote.csv");
    tables.assets["Task.csv"] = "ID\n\n\n6\n"; // nobody is told as well that it has no 6
    tables.Set("Condition.csv", "GroupID,Type,Param_1", {"1,2,6"});
    tables.Set("Camp.csv", "ID,Rivals,Name_Text", {"1,,x"});
    tables.Set("Character.csv", "Id,HP,HP", {"1,2,3"});
    tables.Set("Scene.csv", "Id,SceneData,Level", {"1,here.xml,a", "2,here.xml,b"});
    tables.assets["here.xml"] =
        "<CSceneData>\n<listMonsterData nID='5' at='1'/>\n<listGoOutPointData nSceneID='7'/>\n</CSceneData>";
    std::string told;
    for (const auto& [place, message] : Faults(tables, [](auto...) { return true; }))
        told += fmt::format("{}:{} {}\n", place.szFile, place.nLine, place.szColumn);
    EXPECT_EQ(told,
              "Camp.csv:1 Rivals\nCharacter.csv:1 HP\nScene.csv:4 Level\nScene.csv:5 Level\nTask.csv:1 \nVote.csv:1 \n"
              "here.xml:2 at\nhere.xml:2 nID\nhere.xml:3 nSceneID\n");
}

} // namespace
