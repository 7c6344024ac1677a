#include "data/achieve_config.h"
#include "data/action_config.h"
#include "data/activity_config.h"
#include "data/buff_config.h"
#include "data/camp_config.h"
#include "data/condition_config.h"
#include "data/drop_config.h"
#include "data/event_config.h"
#include "data/exchange_config.h"
#include "data/furniture_config.h"
#include "data/game_data_center.h"
#include "data/loading_tips_config.h"
#include "data/materiel_config.h"
#include "data/monster_config.h"
#include "data/produce_config.h"
#include "data/scene_config.h"
#include "data/scene_obj_config.h"
#include "data/survival_book_config.h"
#include "data/task_config.h"
#include "data/vote_config.h"
#include "data/world_config.h"
#include "engine/app/log.h"
#include "engine/app/random.h"
#include "support/tables.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TablesTest : public testing::Test {
protected:
    template <class Loader>
    Loader& Load()
    {
        center.Create(tables, tables);
        return *center.Get<Loader>();
    }
    // The error lines since the last question.
    std::vector<std::string> Told()
    {
        std::vector<std::string> lines;
        for (const auto& line : log.Lines()) {
            if (line.level == engine::log::Level::Error)
                lines.push_back(line.text);
        }
        lines.erase(lines.begin(), lines.begin() + ptrdiff_t(std::exchange(m_told, lines.size())));
        return lines;
    }

    Tables tables;
    CGameDataCenter center;
    engine::log::Recorder log;

private:
    size_t m_told = 0;
};

template <class List>
std::vector<int32_t> Ids(const List& list)
{
    std::vector<int32_t> ids;
    for (const auto* row : list)
        ids.push_back(row->nID);
    return ids;
}

TEST_F(TablesTest, EveryNumberButTheReservedOnesHasItsTable)
{
    center.Create(tables, tables);
    constexpr int32_t END = int32_t(eGameConfigType::End);
    for (int32_t i = -1; i <= END; ++i) {
        const CConfigLoaderBase* loader = center.GetConfigLoader(eGameConfigType(i));
        ASSERT_EQ(loader != nullptr, i >= 0 && i < END && i != 25 && i != 38) << i;
        EXPECT_TRUE(!loader || loader->GetConfigType() == eGameConfigType(i));
    }
    EXPECT_THAT(Told(), IsEmpty());
    center.Release();
    EXPECT_EQ(center.GetConfigLoader(eGameConfigType::Camp), nullptr);
}

TEST_F(TablesTest, RowsAreReadByTitleAndBadOnesAreLeftOut)
{
    tables.Set("Camp.csv", "Note,RivalList,ID",
               {"x,2+3+2,7", "x,,0", ",5,", "", "x,2+,8", "x,2,abc", "x,9999999999,9", " , 4 , +5 ", "x,4,7", "x"});
    auto& camps = Load<CCampConfigLoader>();
    EXPECT_THAT(Told(),
                ElementsAre("阵营配置表配置出错, id = 8", "阵营配置表配置出错, id = 0", "阵营配置表配置出错, id = 9"));
    EXPECT_THAT(Ids(camps.GetAllConfig()), ElementsAre(7, 0, 5));
    EXPECT_THAT(camps.GetConfig(7)->listRivalCamp, ElementsAre(4)); // the later row, in the place of the first
    EXPECT_THAT(camps.GetConfig(5)->listRivalCamp, ElementsAre(4));
    EXPECT_THAT(camps.GetConfig(0)->listRivalCamp, IsEmpty());
    EXPECT_EQ(camps.GetConfig(8), nullptr);
    EXPECT_THAT(Told(), ElementsAre("访问了一个不存在的阵营id，id = 8"));
}

TEST_F(TablesTest, AColumnThatStandsTwiceDropsItsTableOnly)
{
    tables.Set("Camp.csv", "ID,RivalList,ID", {"1,2,3"});
    tables.Set("Activity.csv", "ID", {"3", "x", "5", "3"});
    EXPECT_EQ(Load<CActivityConfigLoader>().GetActivityID(), 3);
    EXPECT_THAT(center.Get<CCampConfigLoader>()->GetAllConfig(), IsEmpty());
    EXPECT_THAT(Told(), ElementsAre("Camp.csv ID error : this column stands twice; the table is left out",
                                    "活动配置表配置错误"));
}

TEST_F(TablesTest, NumbersAreDecimalAndFinite)
{
    tables.Set("AttackArea.csv", "ID,AttackGap", {"1,1.5", "2,-.5", "3,inf", "4,nan", "5,1e99", "6,\"1,5\"", "7,1.5s"});
    tables.Set("Buff.csv", "ID,Show,BuffJudge", {"1,1,-1", "2,2,1", "3,yes,0"});
    auto& buffs = Load<CBuffConfigLoader>();
    std::vector<int32_t> areas;
    for (const auto& line : Told())
        areas.push_back(line.back() - '0');
    EXPECT_THAT(areas, ElementsAre(3, 3, 4, 5, 7)); // the buff, then the areas; a comma always parts cells
    EXPECT_TRUE(buffs.GetConfig(1)->bShow);
    EXPECT_EQ(buffs.GetConfig(1)->BuffJudge, sBuffConfig::eBuffJudge::Bad);
    EXPECT_FALSE(buffs.GetConfig(2)->bShow);
}

TEST_F(TablesTest, ItemsMayHaveARowForACharacter)
{
    tables.Set(
        "Goods_Materiel.csv",
        "Id,Character,Name,CoverNum,Class,OperateMode,UseFunc,Use_Endurance,RepairCondition,DefenseValue,CanDrop,"
        "ID_AfterUpgrade,ID_UpgradeMateriel",
        {"10,,5,20,6,1=a+b,F=1|G=2+3|F=4|H,1=2|3=1|4,7,2=3|1=5,2,11,", "10,3,,1,,,,,,,,,", "11,3,,1,,,,,,,,,",
         "12,,,,7,,,,,,,,8", "13,,,1,,1,,,,,,,", "14,,,1,,,,,,1=2=3,,,", "15,,,1,,,,,,,,12,"});
    auto& items = Load<CMaterielConfigLoader>();
    EXPECT_THAT(Told(), ElementsAre("物资表，id = 10的UseFunc配置错误", "装备表 Use_Endurance出错:10",
                                    "物资表，id = 12没有配置堆叠数", "物资表，id = 13的操作模式配置错误",
                                    "物资表配置错误：14"));
    EXPECT_EQ(items.GetConfig(10, 3)->nCharacterID, 3);
    const sMaterielConfig& item = *items.GetConfig(10, 5);
    EXPECT_EQ(item.nCharacterID, 0);
    EXPECT_EQ(items.GetConfig(11, 0), nullptr);
    EXPECT_EQ(items.GetConfig(13, 0), nullptr);
    EXPECT_THAT(Ids(items.GetAllConfig()), ElementsAre(10, 12, 15));
    EXPECT_THAT(Ids(items.GetAllDrawingAndBlueprint()), ElementsAre(10, 12));
    EXPECT_THAT(Ids(items.GetAllBlueprint()), ElementsAre(12));
    EXPECT_THAT(Ids(items.GetMaterielUpgradeConfigList(8)), ElementsAre(15));

    EXPECT_EQ(item.szStringName, "text 5");
    EXPECT_EQ(item.eOperate, sMaterielConfig::eOperateMode::Use);
    EXPECT_THAT(item.listOperateParam, ElementsAre("a", "b"));
    EXPECT_THAT(*item.dicUseFunc.Find("F"), ElementsAre("4"));
    EXPECT_EQ(item.dicUseFunc.begin()->first, "F");
    EXPECT_EQ(item.dicUseFunc.size(), 2u);
    EXPECT_EQ(item.dicEndurance.size(), 1u);
    EXPECT_TRUE(item.bEnduranceOnHit && item.bCanRepair && item.bCanDrop);
    EXPECT_EQ(*item.dicDefenseValue_Normal.Find(1), 5);
    EXPECT_EQ(items.GetSubTypeDesc(eConfigClassSubType::RenWu), "text 4017");
    EXPECT_EQ(items.GetSubTypeDesc(eConfigClassSubType(105)), "");
}

TEST_F(TablesTest, WeaponsAreWrittenIntoItems)
{
    tables.Set("Goods_Materiel.csv", "Id,Character,CoverNum", {"10,,1", "10,3,1"});
    tables.Set("Goods_Weapon.csv", "Id,Character,AmmoList,AttackRange,AttackBuff,TrapKeepGap",
               {"99,,,1,,", "10,7,1+2,50,101=30+102=5+101=40,x", "10,3,,60,,9", "x,,,,,"});
    auto& items = Load<CMaterielConfigLoader>();
    EXPECT_THAT(Told(), ElementsAre("物资-武器表配置错误，id = 10", "物资-武器表配置错误，id = 0"));
    EXPECT_EQ(items.GetConfig(10, 3)->nAttackRange, 60);
    const sMaterielConfig& common = *items.GetConfig(10, 0);
    EXPECT_EQ(common.nAttackRange, 50); // what was read before the fault
    EXPECT_EQ(common.nCharacterID, 0);
    EXPECT_THAT(common.listEquipAmmo, ElementsAre(1, 2));
    EXPECT_THAT(common.dicAttackBuff, ElementsAre(testing::Pair(101, 40), testing::Pair(102, 5)));
}

TEST_F(TablesTest, ScenesLieInScenesAndHaveTheirData)
{
    tables.Set("Scene.csv", "Id,BelongScene,SceneData",
               {"10,,home.xml", "11,10,none.xml", "12,10,", "13,11,", "14,99,", "20,21,", "21,20,"});
    tables.assets["home.xml"] = R"(<CSceneData>
        <listSceneobjData nID="5" v3Pos="1 2 0"/> <listSceneobjData nID="5" v3Pos="7 7 7"/>
        <listMonsterData nID="8" v3Pos="3 4.5 0"/> <listMonsterData nID="9" v3Pos="3 4"/>
        <listTaskFinishAreaData nTaskID="3" v3Pos="1 1 0" arrayPoints="-1 2  3 -4"/>
        <listPlayerSpawnPointData nID="999" v2Pos="1 2" v3EulerAngle="0 0 90"/>
       </CSceneData>)";
    tables.Set("SceneObj.csv", "ID,BelongScene", {"5,10", "6,10", "5x,1"});
    tables.Set("Monster.csv", "Id,BelongScene,BelongGroup,TalkArray_Walk,DefenseGainValue",
               {"7,10,1,500+503,1=5|2", "6,10,1,503+500,", "5,10,2,500,"});
    tables.Set("NPC.csv", "Id,BelongScene,BelongGroup", {"8,10,1", "7,10,1", "0,10,1"});
    auto& scenes = Load<CSceneConfigLoader>();
    EXPECT_THAT(Told(), testing::UnorderedElementsAre(
                            "怪物表 DefenseValue出错:7", "怪物配置表配置出错，id = 5", "场景物件配置表配置错误,id = 0",
                            "CSceneData home.xml:3 v3Pos error : \"3 4\" should be: 3 numbers",
                            "CSceneConfigLoader CreateTree error : a scene lies in itself, id = 21"));
    EXPECT_THAT(Ids(scenes.GetAllChildScene(10)), ElementsAre(11, 13, 12));
    EXPECT_EQ(scenes.GetRootScene(13)->nID, 10);
    EXPECT_EQ(scenes.GetRootScene(14)->nID, 14);
    EXPECT_EQ(scenes.GetRootScene(15), nullptr);

    const CSceneData& data = *scenes.GetConfig(10)->pSceneData;
    EXPECT_EQ(data.GetPlayerSpawnPoint(999)->fAngle, 90);
    EXPECT_EQ(data.GetTaskFinishArea(3)->fX_Max, 3);
    EXPECT_EQ(data.GetTaskFinishArea(3)->fY_Min, -4);
    EXPECT_EQ(data.GetEventArea(1), nullptr);
    EXPECT_EQ(center.Get<CSceneObjConfigLoader>()->GetConfig(5)->v2SpawnPos, glm::vec2(1, 2));
    EXPECT_EQ(center.Get<CSceneObjConfigLoader>()->GetConfig(6)->v2SpawnPos, glm::vec2(0));

    const auto& monsters = *center.Get<CMonsterConfigLoader>();
    EXPECT_THAT(Ids(monsters.GetAllConfig()), ElementsAre(7, 6, 8));
    EXPECT_THAT(Ids(monsters.GetGroupConfig(1)), ElementsAre(7, 6, 8));
    EXPECT_THAT(monsters.GetConfig(7)->listTalk_Walk, ElementsAre(500, 501, 502, 503));
    EXPECT_THAT(monsters.GetConfig(6)->listTalk_Walk, IsEmpty());
    const auto& npcs = *center.Get<CNpcConfigLoader>();
    EXPECT_EQ(monsters.GetConfig(8), npcs.GetConfig(8));
    EXPECT_NE(monsters.GetConfig(7), npcs.GetConfig(7));
    EXPECT_EQ(npcs.GetConfig(8)->v2SpawnPos, glm::vec2(3, 4.5f));
}

TEST_F(TablesTest, AreasKeepTheConnectionsBeforeABrokenOne)
{
    tables.Set("MapArea.csv", "ID,Connect", {"1,2=30=1+3=20+4=1=1", "2,"});
    auto& areas = Load<CMapAreaConfigLoader>();
    EXPECT_EQ(areas.GetConfig(1)->dicConnectArea.size(), 1u);
    EXPECT_TRUE(areas.GetConfig(1)->dicConnectArea.Find(2)->bDefaultThrough);
    EXPECT_EQ(areas.GetAllAreaConfig().size(), 2u);
    EXPECT_THAT(Told(), ElementsAre("CMapAreaConfigLoader Connect填写错误，ID = 1"));
}

TEST_F(TablesTest, FurnitureNamesWindowsAndProducts)
{
    tables.Set("Furniture.csv", "Id,UIWnd,UpgradeItem",
               {"1,UI_Game_WorkTable,5|6", "2,11,", "3,UI_Nothing,", "4,,5+6"});
    tables.Set("Produce.csv", "FurnitureID,ProductID,ProductTime", {"1,5,2", "2,5,3", "1,6,x", "1,7,"});
    tables.Set("World.csv", "ID,Scene", {"1,4+3", "2,", "3,x"});
    auto& furniture = Load<CFurnitureConfigLoader>();
    EXPECT_THAT(Told(), ElementsAre("世界配置表配置出错，id = 3", "家具配置表出错 ,id = 3", "家具配置表出错 ,id = 4",
                                    "生产配置表配置出错，id = 1"));
    EXPECT_EQ(furniture.GetConfig(1)->eUIWnd, CUIDefine::UI_Game_WorkTable);
    EXPECT_EQ(furniture.GetConfig(2)->eUIWnd, CUIDefine::UI_Game_WorkTable);
    EXPECT_THAT(furniture.GetConfig(1)->listUpgradeItem, ElementsAre(5, 6));

    const auto& produce = *center.Get<CProduceConfigLoader>();
    EXPECT_EQ(produce.GetProduceList(1).size(), 2u);
    EXPECT_EQ(produce.GetConfig(2, 5)->nProductTime, 180);
    EXPECT_EQ(produce.GetConfig(2, 7), nullptr);
    EXPECT_THAT(center.Get<CWorldConfigLoader>()->GetScenesInGameWorld(1), ElementsAre(4, 3));
    EXPECT_THAT(center.Get<CWorldConfigLoader>()->GetScenesInGameWorld(9), IsEmpty());
}

struct Given : IDropTypeRecord {
    bool CanUseDropTypeID(int32_t id) const override { return !ids.contains(id); }
    void RecordDropTypeID(int32_t id) override { ids.insert(id); }
    std::set<int32_t> ids;
};

TEST_F(TablesTest, DropsAreRolled)
{
    tables.Set("DropRandom.csv",
               "ID,CharacterID,Materiel_1,Pro_1,Num_1,Materiel_3,Pro_3,Num_3,Endurance_3,BluePrint_ID,Pro_BluePrint,"
               "Num_BluePrint",
               {"1,,50,100,2+5,51,100,3,40,,,", "1,3,52,100,1,,x,,,,,", "2,3,53,100,1,54,0,1,,55,100,1"});
    tables.Set("DropType.csv", "ID,Type,Materiel_1,Pro_1,Num_1", {"1,7,50,100,1", "2,7,51,0,1", "3,8,52,100,1"});
    auto& drops = Load<CDropRandomConfigLoader>();
    engine::SeedRandom(1);
    std::set<int32_t> counts;
    for (int i = 0; i < 100; ++i) {
        const auto list = drops.GetDropList(1, 7);
        ASSERT_EQ(list.size(), 2u);
        counts.insert(list[0].nNum);
        EXPECT_EQ(list[1].nNum, 3);
        EXPECT_EQ(list[1].nEndurancePercent, 40);
    }
    EXPECT_THAT(counts, ElementsAre(2, 3, 4, 5));
    EXPECT_EQ(drops.GetDropList(1, 3).at(0).nMaterielID, 52);
    EXPECT_THAT(drops.GetDropList(2, 0), IsEmpty());
    EXPECT_EQ(drops.GetDropList(2, 3).at(1).nMaterielID, 55);

    const auto& types = *center.Get<CDropTypeConfigLoader>();
    Given given;
    const size_t total = types.GetDropList(7, &given).size() + types.GetDropList(7, &given).size();
    EXPECT_EQ(total, 1u);
    EXPECT_THAT(given.ids, ElementsAre(1, 2));
    EXPECT_THAT(types.GetDropList(7, &given), IsEmpty());
    EXPECT_THAT(types.GetDropList(8, nullptr), IsEmpty());
}

TEST_F(TablesTest, TradesArePaidAsTheirColumnsSay)
{
    tables.Set("Exchange.csv", "ID,NPC,Value,Condition,Diamond", {"1,5,30,12,0", "2,5,30,,7", "3,6,,,"});
    auto& trades = Load<CExchangeConfigLoader>();
    EXPECT_EQ(trades.GetConfig(1)->eType, sExchangeConfig::eExchangeType::Condition);
    EXPECT_EQ(trades.GetConfig(2)->eType, sExchangeConfig::eExchangeType::Value);
    EXPECT_EQ(trades.GetConfig(3)->eType, sExchangeConfig::eExchangeType::Diamond);
    EXPECT_FALSE(trades.GetConfig(1)->bCanUseDiamond);
    EXPECT_TRUE(trades.GetConfig(2)->bCanUseDiamond);
    EXPECT_THAT(Ids(trades.GetConfigListByNpcID(5)), ElementsAre(1, 2));
}

TEST_F(TablesTest, ListsThatBelongTogetherAreJoined)
{
    tables.Set("Achieve.csv", "ID,TargetCount,TargetLevel", {"1,10+50,1+2", "2,10+50,1", "3,10,", "4,,1"});
    tables.Set("EventArea.csv", "ID,Icon,TargetType,Param,TargetDesc", {"1,pic,1+2,501+77,8+9", "2,,1+2,501,"});
    tables.Set("Task.csv", "Id,AcceptObj,FinishObj", {"1,,0+12|2+30", "2,0,"});
    tables.Set("Vote.csv", "ID,GroupID,Title_Text,Content_0,Content_1,Content_4", {"1,3,What?,a,,c", "2,,,a,b,c"});
    tables.Set("SurvivalBook.csv", "ID,Content_2,Content_5", {"1,1=7,2=8", "0,1=7,"});
    auto& achieves = Load<CAchieveConfigLoader>();
    EXPECT_THAT(Told(), ElementsAre("任务配置表配置错误，id = 2", "成就表配置错误 , id = 2",
                                    "事件区域配置表配置错误, id = 2", "投票配置表配置出错 , level = 2"));
    EXPECT_EQ(achieves.GetConfig(1)->listAchieveNode.at(1).nTargetCount, 50);
    EXPECT_EQ(achieves.GetConfig(1)->listAchieveNode.at(1).eTargetLevel, sAchieveConfig::eAchieveLevel::Gold);
    EXPECT_THAT(achieves.GetConfig(3)->listAchieveNode, IsEmpty());

    const auto& areas = *center.Get<CEventAreaConfigLoader>();
    EXPECT_EQ(areas.GetConfig(1)->szIcon, "pic!");
    EXPECT_EQ(areas.GetConditionConfig(1, 1)->szParam, "77");
    EXPECT_EQ(areas.GetConditionConfig(1, 1)->szStringDesc, "text 9");
    EXPECT_EQ(areas.GetConditionConfig(1, 2), nullptr);
    const sTaskConfig& task = *center.Get<CTaskConfigLoader>()->GetConfig(1);
    EXPECT_FALSE(task.pAcceptObjData);
    EXPECT_EQ(task.listFinishData.at(1).eObjType, sTaskConfig::eTaskObj::SceneObj);
    EXPECT_EQ(task.listFinishData.at(1).nID, 30);
    const auto votes = center.Get<CVoteConfigLoader>()->GetConfigByGroupID(3);
    ASSERT_EQ(votes.size(), 1u);
    EXPECT_EQ(votes[0]->szStringTitle, "What?!");
    EXPECT_THAT(votes[0]->listChoose, ElementsAre("a", "c"));
    EXPECT_THAT(center.Get<CSurvivalBookConfigLoader>()->GetConfig(1)->listParam, ElementsAre("1=7", "2=8"));
    EXPECT_EQ(center.Get<CSurvivalBookConfigLoader>()->GetAllConfig().size(), 1u);
}

TEST_F(TablesTest, ScriptsAndConditionsKeepTheirOrder)
{
    tables.Set("Action.csv", "GroupId,Type,Param_1", {"7,5,a", "8,3,", "7,x,b", "7,4,c"});
    tables.Set("Condition.csv", "GroupID,Type,Destroy", {"7,,2", "7,2,0"});
    const auto group = Load<CActionConfigLoader>().GetConfigGroup(7);
    ASSERT_EQ(group.size(), 2u);
    EXPECT_EQ(group[1]->szParam_1, "c");
    EXPECT_THAT(Told(), ElementsAre("动作表配置错误 , id = 7"));
    EXPECT_THAT(center.Get<CActionConfigLoader>()->GetConfigGroup(9), IsEmpty());
    EXPECT_THAT(Told(), ElementsAre("动作配置获取失败，id = 9"));
    const auto conditions = center.Get<CConditionConfigLoader>()->GetConditionList(7);
    EXPECT_EQ(conditions[0]->eType, sConditionConfig::eConditionType::Materiel);
    EXPECT_TRUE(conditions[0]->bDestroy && !conditions[1]->bDestroy);
}

TEST_F(TablesTest, TipsAreDrawnByTheirWeight)
{
    tables.Set("LoadingTips.csv", "ID,Pro", {"1,1", "2,0", "3,3"});
    auto& tips = Load<CLoadingTipsConfigLoader>();
    engine::SeedRandom(1);
    std::map<int32_t, int> drawn;
    for (int i = 0; i < 4000; ++i)
        ++drawn[tips.GetRandomConfig()->nID];
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn[3], 3000, 150);
    tables.Set("LoadingTips.csv", "ID,Pro", {"1,0"});
    EXPECT_EQ(Load<CLoadingTipsConfigLoader>().GetRandomConfig(), nullptr);
}

} // namespace
