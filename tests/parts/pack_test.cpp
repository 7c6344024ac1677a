#include "data/save_records.h"
#include "entity/entity_system.h"
#include "parts/pack_part.h"
#include "support/memory_save.h"
#include "support/tables.h"
#include "support/world_test.h"

namespace {

constexpr int TIN = 1, JACKET = 2, LETTER = 3;

class PackTest : public WorldTest {
protected:
    PackTest()
    {
        SetTable<CMaterielConfigLoader>("Id,CoverNum,Endurance,SubType", "1,10,0,\n2,1,50,\n3,1,0,601\n");
        m_director = CDirector::create(sEntityDirectorBuild(0));
        m_director->GetPart<CPackPart_Director>()->UpdateGridSize();
    }
    CPackPart_Director& Pack() { return *m_director->GetPart<CPackPart_Director>(); }
    // Like "10 5": what each stack holds.
    static std::string Stacks(const CContainer& container)
    {
        std::string all;
        for (const uint64_t uid : container.GetAllMateriel())
            all += fmt::format("{} ", Item(uid).GetNum());
        return all;
    }
    static CMateriel& Item(uint64_t uid) { return *EntitySystem().GetEntity<CMateriel>(uid); }

    MemorySave m_save;
    CDirector* m_director;
};

TEST_F(PackTest, TakesWhatThereIsRoomFor)
{
    EXPECT_EQ(Pack().GetBag().GetGridSize(), 10);
    EXPECT_EQ(Pack().AddMateriel(ePackType::Bag, TIN, 25), 25);
    EXPECT_EQ(Stacks(Pack().GetBag()), "10 10 5 ");
    EXPECT_EQ(Pack().GetCanAddNum(ePackType::Bag, TIN), 75);
    EXPECT_EQ(Pack().AddMateriel(ePackType::Bag, TIN, 80), 75);
    EXPECT_EQ(Pack().AddMateriel(ePackType::Bag, JACKET, 1), 0);
    EXPECT_EQ(Pack().AddMateriel(ePackType::Bag, JACKET, 1, 100, true), 1) << "by force";
    EXPECT_EQ(Pack().GetBag().GetGridLeft(), -1);
    EXPECT_EQ(Pack().RemoveMateriel(ePackType::Bag, TIN, 93), 93);
    EXPECT_EQ(Pack().RemoveMateriel(ePackType::Bag, TIN, 93), 7);
    EXPECT_EQ(Stacks(Pack().GetBag()), "1 ");
}

TEST_F(PackTest, MovesAndSplitsWithoutLosingOrMendingAnything)
{
    Pack().AddMateriel(ePackType::Warehouse, TIN, 205);
    CContainer& warehouse = Pack().GetWarehouse();
    CContainer& bag = Pack().GetBag();
    bag.SetGridSize(1);
    EXPECT_EQ(warehouse.MoveMateriel(warehouse.GetAllMateriel()[0], 25, bag), 10);
    EXPECT_EQ(warehouse.GetMaterielNum(TIN) + bag.GetMaterielNum(TIN), 205);
    bag.SetGridSize(10);
    EXPECT_EQ(warehouse.MoveMateriel(warehouse.GetAllMateriel()[0], 25, bag), 25);
    EXPECT_EQ(Stacks(bag), "10 10 10 5 ") << "a place holds no more than a stack";
    EXPECT_EQ(bag.MoveMateriel(bag.GetAllMateriel()[0], 7, warehouse), 7);
    EXPECT_EQ(Stacks(bag), "10 10 8 ") << "what is left closes up";

    Pack().AddMateriel(ePackType::Warehouse, JACKET, 3, 50);
    const uint64_t worn = warehouse.GetAllMateriel().back();
    EXPECT_EQ(Item(worn).GetEndurancePercent(), 50);
    EXPECT_EQ(warehouse.MoveMateriel(worn, 1, bag), 1);
    EXPECT_EQ(Item(bag.GetAllMateriel().back()).GetEndurancePercent(), 50);
    EXPECT_EQ(warehouse.GetMaterielNum(JACKET), 2);
}

TEST_F(PackTest, ComesHomeIntoTheWarehouse)
{
    Pack().AddMateriel(ePackType::Bag, TIN, 13);
    Pack().AddMateriel(ePackType::Bag, LETTER, 1);
    EXPECT_EQ(Pack().GetWarehouse().GetMaterielNum(LETTER), 1) << "it belongs there from the start";
    EXPECT_EQ(Pack().StoreBag(), (std::map<int32_t, int32_t>{{TIN, 13}}));
    EXPECT_TRUE(Pack().GetBag().GetAllMateriel().empty());
    EXPECT_EQ(Pack().GetWarehouse().GetMaterielNum(TIN), 13);
}

TEST_F(PackTest, IsSavedByTheNumbersOfItsStacks)
{
    Pack().AddMateriel(ePackType::Bag, TIN, 13);
    sDBDirector record;
    Pack().OnExportDataToDB(record);
    ASSERT_EQ(record.listDB_Container.size(), 1u);
    EXPECT_EQ(record.listDB_Container[0].szContainerType, "Bag");
    EXPECT_EQ(record.listDB_Container[0].listMaterielDBID.size(), 2u);
    record.listDB_Container[0].szContainerType = "Begin";
    record.listDB_Container.push_back({.szContainerType = "Pocket"});
    Pack().OnSetDataFromDB(record);
    EXPECT_EQ(Pack().GetWarehouse().GetMaterielNum(TIN), 13);
}

} // namespace
