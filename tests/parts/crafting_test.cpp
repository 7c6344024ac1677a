#include "parts/crafting.h"

#include "data/produce_config.h"
#include "support/played_test.h"

namespace {

constexpr int WORK_TABLE = 101, JACKET = 3103, CROWBAR = 1102, IRON = 7102, CLOTH = 7103;

// At home, with nothing in the store but what a test puts there.
class CraftingTest : public PlayedTest {
protected:
    CraftingTest() { Store().DeleteAllMateriel(); }

    static CContainer& Store() { return Pack().GetWarehouse(); }
    static uint64_t Put(int model, int num, int percent = 100)
    {
        Pack().AddMateriel(ePackType::Warehouse, model, num, percent);
        return Store().FindMateriel(model);
    }
    std::string m_reason;
};

TEST_F(CraftingTest, WhatIsPaidForIsMadeSoManyTimes)
{
    const sProduceConfig& crowbar = *Table<CProduceConfigLoader>().GetConfig(WORK_TABLE, CROWBAR);
    const int two = PriceOf(CROWBAR, IRON) * 2;
    Put(IRON, two);
    EXPECT_FALSE(Craft::Make(crowbar, 3, m_reason));
    EXPECT_FALSE(m_reason.empty());
    EXPECT_EQ(Store().GetMaterielNum(IRON), two);
    EXPECT_TRUE(Craft::Make(crowbar, 2, m_reason));
    EXPECT_EQ(Store().GetMaterielNum(IRON), 0);
    EXPECT_EQ(Store().GetMaterielNum(CROWBAR), 2);
}

TEST_F(CraftingTest, AThingStaysAsWornWhenItIsMadeBetter)
{
    const uint64_t jacket = Put(JACKET, 1, 50);
    const sMaterielConfig& better = *Craft::GetUpgraded(jacket);
    EXPECT_FALSE(Craft::Upgrade(jacket, m_reason));
    for (const int model : {CLOTH, 7201})
        Put(model, 30);
    ASSERT_TRUE(Craft::Upgrade(jacket, m_reason)) << m_reason;
    EXPECT_EQ(Store().GetMaterielNum(JACKET), 0);
    EXPECT_EQ(EntitySystem().GetEntity<CMateriel>(Store().FindMateriel(better.nID))->GetEndurancePercent(), 50);
}

} // namespace
