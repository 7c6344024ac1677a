#include "parts/trade.h"

#include "entity/npc.h"
#include "support/played_test.h"

namespace {

class TradeTest : public PlayedTest {};

TEST_F(TradeTest, NeedsItsPriceAndIsMadeOnce)
{
    constexpr int DORRIT = 250010, FOR_A_JACKET = 6, JACKET = 3103, TICKET = 7310;
    CNPC& dorrit = *EntitySystem().FindFirst<CNPC>(CEntitySystem::NPC, DORRIT);
    const sExchangeConfig& jacket = *Table<CExchangeConfigLoader>().GetConfig(FOR_A_JACKET);
    const int price = jacket.nValue;
    const int owned = Pack().GetMaterielNum(ePackType::BagAndWarehouse, JACKET);
    const auto offer = [](int tickets) {
        Pack().AddMaterielToContainer(eContainerType::Exchange, TICKET, tickets);
        return Trade::GetOffered();
    };
    EXPECT_EQ(offer(price - 1), price - 1);
    EXPECT_FALSE(Trade::Make(dorrit, jacket, Trade::ePayment::Value));
    EXPECT_EQ(Trade::GetOffered(), price - 1);
    EXPECT_EQ(offer(1), price);
    EXPECT_TRUE(Trade::Make(dorrit, jacket, Trade::ePayment::Value));
    EXPECT_EQ(Trade::GetOffered(), 0);
    offer(price);
    EXPECT_FALSE(Trade::Make(dorrit, jacket, Trade::ePayment::Value)) << "she had only one";
    EXPECT_EQ(Pack().GetMaterielNum(ePackType::BagAndWarehouse, JACKET), owned + 1);
}

} // namespace
