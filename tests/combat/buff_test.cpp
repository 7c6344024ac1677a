#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/files/csv_reader.h"
#include "data/game_data_center.h"
#include "data/save_records.h"
#include "entity/director.h"
#include "support/memory_save.h"
#include "support/world_test.h"

namespace {

template <class Loader>
void Load(std::string table)
{
    for (size_t at = 0; (at = table.find('\n', at)) != std::string::npos; at += 2)
        table.replace(at, 1, "\r\n");
    BaseCore::CCSVNode node;
    node.InitData(table);
    CClientGlobal::CreateClientGlobal()->GetGameDataCenter()->Get<Loader>()->OnFileLoad(node);
}

// Ines, alone with the clock.
class BuffTest : public WorldTest {
protected:
    BuffTest()
    {
        Load<CCharacterConfigLoader>("Id,HP,Hungry,HungryReduce,Energy,EnergyAdd\n\n\n1,100,100,0,100,120\n");
        m_clock = CDirector::create(sEntityDirectorBuild(0))->GetPart<IClockPart>();
        m_ines = CCharacter::create(sEntityCharacterBuild(1));
        m_ines->SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 100);
        m_ines->SetPropNum(CPropValue::Original, CharacterField_Hungry_Cur, 100);
    }
    CBuffPart& Buffs() { return *m_ines->GetPart<CBuffPart>(); }
    int HP() const { return m_ines->GetPart<CFightPart>()->GetCurHP(); }
    std::string Ids()
    {
        std::string ids;
        for (const CBuff* buff : Buffs().GetAllBuff(false))
            ids += fmt::format("{} ", buff->GetConfig().nID);
        return ids;
    }

    MemorySave m_save;
    IClockPart* m_clock;
    CCharacter* m_ines;
};

TEST_F(BuffTest, ComeAndGoByTheirRows)
{
    Load<CBuffConfigLoader>("ID,TimeType,KeepTime,ResetType,ResetValue,NextBuffID,CoverBuffID,HinderBuffID\n\n\n"
                            "1,3,3,1,,2,,\n"   // three seconds, then 2
                            "2,0,,,,,,\n"      // for good
                            "3,0,,,,,2,1\n"    // ends 2, keeps 1 away
                            "4,3,9,2,8,,,\n"); // again: 8 steps further
    EXPECT_TRUE(Buffs().AddBuff(1));
    Seconds(2.5f);
    EXPECT_TRUE(Buffs().AddBuff(1)) << "begins anew";
    Seconds(2);
    EXPECT_EQ(Ids(), "1 ");
    Seconds(1.2f);
    EXPECT_EQ(Ids(), "2 ");
    EXPECT_TRUE(Buffs().AddBuff(3));
    EXPECT_FALSE(Buffs().AddBuff(1));
    EXPECT_EQ(Ids(), "3 ");
    Buffs().AddBuff(4);
    Seconds(1.2f);
    Buffs().AddBuff(4);
    EXPECT_EQ(Ids(), "3 ");
}

} // namespace
