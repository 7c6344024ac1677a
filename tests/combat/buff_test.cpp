#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "data/fields/character.h"
#include "data/save_records.h"
#include "entity/director.h"
#include "script/action_group.h"
#include "support/memory_save.h"
#include "support/tables.h"
#include "support/world_test.h"

namespace {

// Ines, alone with the clock.
class BuffTest : public WorldTest {
protected:
    BuffTest()
    {
        SetTable<CCharacterConfigLoader>("Id,HP,Hungry,HungryReduce,Energy,EnergyAdd", "1,100,100,0,100,120\n");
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
    SetTable<CBuffConfigLoader>("ID,TimeType,KeepTime,ResetType,ResetValue,NextBuffID,CoverBuffID,HinderBuffID",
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

TEST_F(BuffTest, ActWhenTheyComeGoAndAreLoaded)
{
    // Each action brings another buff.
    struct CAction_Bring : CActionBase {
        eResult Do(int32_t nBuffID)
        {
            EntitySystem().GetEntity<CEntityUnit>(m_uTriggerUID)->GetPart<CBuffPart>()->AddBuff(nBuffID);
            return Ended;
        }
    };
    static const CActionKinds s_kinds{{{sActionConfig::eActionType(9999), Action<CAction_Bring>()}}};
    SetTable<CActionConfigLoader>("GroupId,Type,Param_1", "1,9999,11\n2,9999,12\n3,9999,13\n");
    SetTable<CBuffConfigLoader>("ID,StartAction,EndAction,LoginAction", "1,1,2,3\n11,,,\n12,,,\n13,,,\n");
    Buffs().AddBuff(1);
    EXPECT_EQ(Ids(), "1 11 ");
    sDBCharacter saved;
    Buffs().OnExportDataToDB(saved);
    Buffs().RemoveBuff(1);
    EXPECT_EQ(Ids(), "11 12 ");
    Buffs().Clear();
    Buffs().OnSetDataFromDB(saved);
    EXPECT_EQ(Ids(), "1 11 ");
    Buffs().Active();
    EXPECT_EQ(Ids(), "1 11 13 ");
}

} // namespace
