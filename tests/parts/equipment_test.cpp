#include "core/event/listen.h"
#include "data/character_config.h"
#include "data/fields/character.h"
#include "data/fields/furniture.h"
#include "data/fields/materiel.h"
#include "data/save_records.h"
#include "entity/entity_system.h"
#include "entity/furniture.h"
#include "parts/clock_part.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "support/memory_save.h"
#include "support/tables.h"
#include "support/world_test.h"

namespace {

constexpr int FISTS = 1, KNIFE = 2, HELMET = 3, BOOTS = 4, BOW = 5, ARROW = 6, MINE = 7, PLATE = 8, LAMP = 9,
              DRILL = 10, SOUP = 11;
constexpr int HALF_HOUR = 1800;

class EquipmentTest : public WorldTest, public engine::Tracked {
protected:
    EquipmentTest()
    {
        SetTable<CMaterielConfigLoader>(
            "Id,Class,CoverNum,EquipPart,CanUseCharacter,Use_Endurance,Endurance,KeepWhenBroke,UseDestroy,UseFunc,"
            "EquipFunc,UnEquipFunc",
            "1,3,1,7,,,1,,\n2,3,1,7,,1=4,10,1,\n3,2,3,1,,3=1|2=2,10,,\n"
            "4,2,1,6,,3=1,10,1,,,AddRunSpeed=20,AddRunSpeed=-20\n5,3,1,7,,,10,,\n6,4,20,,,,,,\n7,5,5,7,,,,,\n"
            "8,2,1,2,2,,,,\n"
            "9,0,1,,,,,,,,AddFurnitureGrid=2|AddFurnitureCreateTime=25,AddFurnitureGrid=-2|AddFurnitureCreateTime=-25\n"
            "10,0,1,,,,,,\n"
            "11,1,9,,,,,,1,AddCurHP=-30|AddMaxHPForever=10|LearnDrawing=12|AddMaxHungry=x|AddUpperHP_Player=1|Fly=1|"
            "AddRunSpeed=1+2,,\n"
            "12,6,1,,,,,,\n");
        SetTable<CWeaponConfigLoader>("Id,AttackPower_Max,AmmoList", "1,5,\n2,20,\n5,,6\n");
        SetTable<CCharacterConfigLoader>("Id,DefaultWeapon", "1,1\n");
        SetTable<CFurnitureConfigLoader>("Id,Class,UpgradeItem", "1,1,9|9|10\n");
        m_director = CDirector::create(sEntityDirectorBuild(0));
        m_character = CCharacter::create(sEntityCharacterBuild(1));
        sDBCharacter record;
        record.pShortcut.nDefaultShortCut = Item(FISTS).GetPropNum(CPropValue::Original, EntityBaseField_DBID);
        m_character->OnSetDataFromDB(&record);
        On<eMSG::Game_Character_EquipmentBroken>(*this, &EquipmentTest::OnBroken);
    }
    void OnBroken(const eMSG::sCharacter_EquipmentBroken& broken) { m_broken += fmt::format("{} ", broken.nConfigID); }

    CEquipmentPart_Character& Worn() { return *m_character->GetPart<CEquipmentPart_Character>(); }
    CContainer& Bag() { return m_director->GetPart<CPackPart_Director>()->GetBag(); }
    static CMateriel& Item(int model, int num = 1)
    {
        CMateriel& item = *CMateriel::create(sEntityMaterielBuild(model));
        item.SetPropNum(CPropValue::Original, MaterielField_Num, num);
        return item;
    }
    CMateriel& Equip(int model, int num = 1)
    {
        CMateriel& item = Item(model, num);
        Worn().Equip(item.GetUID());
        return item;
    }
    void Load(int model, int num, int shortcut)
    {
        m_director->GetPart<CPackPart_Director>()->AddMateriel(ePackType::Bag, model, num);
        Worn().EquipAmmo(Bag().FindMateriel(model), shortcut, Bag());
    }
    int Power() { return m_character->GetPropNum(CPropValue::AfterCul, CharacterField_Fight_AttackPower_Max); }
    static int Left(const CMateriel& item) { return item.GetPropNum(CPropValue::Original, MaterielField_Endurance); }
    void PassTime(int seconds) { m_director->GetPart<CClockPart>()->AddTime(CGameTime(seconds)); }

    MemorySave m_save;
    CDirector* m_director;
    CCharacter* m_character;
    std::string m_broken;
};

TEST_F(EquipmentTest, HoldsOneThingAndFallsBackOnTheWeaponThatCantBeLost)
{
    Worn().OnActiveAsCurrentCharacter();
    EXPECT_EQ(Worn().GetInHand()->GetConfigID(), FISTS);
    EXPECT_EQ(Power(), 5);
    CMateriel& knife = Equip(KNIFE);
    CMateriel& bow = Equip(BOW);
    Equip(MINE, 2);
    CMateriel& second = Equip(KNIFE);
    EXPECT_EQ(Worn().GetContainer().Has(second.GetUID()), false) << "no shortcut is free";
    EXPECT_EQ(Power(), 5) << "they aren't in the hand";

    Worn().SetCurrentShortcut(0);
    Worn().SetCurrentShortcut(0);
    EXPECT_EQ(Power(), 20);
    Load(ARROW, 2, 1);
    Worn().SetCurrentShortcut(1);
    EXPECT_EQ(Worn().GetAmmoInHand()->GetNum(), 2);
    Worn().UseAmmoInHand();
    Worn().UnEquip(bow.GetUID());
    EXPECT_EQ(Worn().GetInHand()->GetConfigID(), FISTS);
    EXPECT_EQ(Bag().GetMaterielNum(BOW) + Bag().GetMaterielNum(ARROW), 2);
    Worn().SetCurrentShortcut(0);
    Worn().UnEquip(Equip(BOW).GetUID());
    EXPECT_EQ(Worn().GetInHand()->GetConfigID(), FISTS) << "who puts something away has a free hand";

    Worn().SetCurrentShortcut(2);
    Worn().UseInHand();
    EXPECT_EQ(Worn().GetInHand()->GetNum(), 1);
    Worn().UseInHand();
    EXPECT_EQ(Worn().GetInHand()->GetConfigID(), FISTS);
    EXPECT_TRUE(Worn().GetShortcutNode(2)->IsEmpty());

    Worn().SetCurrentShortcut(0);
    for (const int left : {6, 2, 0}) {
        Worn().UseInHand();
        EXPECT_EQ(Left(knife), left);
    }
    EXPECT_EQ(m_broken, "2 ");
    EXPECT_EQ(Power(), 5);
    EXPECT_TRUE(Bag().Has(knife.GetUID())) << "broken, but not gone";
}

TEST_F(EquipmentTest, WearsByHitsAndByTheClockOfWhoeverIsOut)
{
    EXPECT_FALSE(Worn().CanEquip(PLATE)) << "it is somebody else's";
    EXPECT_FALSE(Worn().CanEquip(LAMP));
    CMateriel& old = Equip(HELMET);
    CMateriel& helmet = Equip(HELMET);
    EXPECT_TRUE(Bag().Has(old.GetUID()));
    CMateriel& boots = Equip(BOOTS);

    EXPECT_EQ(m_character->GetPropNum(CPropValue::Gain, UnitField_MoveSpeed_Fast), 20);

    PassTime(2 * HALF_HOUR);
    Worn().OnActiveAsCurrentCharacter();
    PassTime(HALF_HOUR);
    EXPECT_EQ(Left(helmet), 8) << "what passed before isn't charged";
    PassTime(HALF_HOUR / 3);
    Worn().OnShutdownAsCurrentCharacter();
    EXPECT_EQ(Left(helmet), 7);
    PassTime(9 * HALF_HOUR);
    EXPECT_EQ(Left(helmet), 7);

    Worn().ReduceEnduranceByHit(6);
    EXPECT_EQ(Left(boots), 4);
    Worn().ReduceEnduranceByHit(6);
    Worn().ReduceEnduranceByHit(6);
    EXPECT_EQ(m_broken, "3 4 ");
    EXPECT_EQ(Worn().GetWorn(sMaterielConfig::eEquipPart::Shoes), &boots) << "kept when it broke";
    EXPECT_TRUE(boots.IsBroken());
    EXPECT_EQ(Worn().GetWorn(sMaterielConfig::eEquipPart::Head), nullptr);
    EXPECT_TRUE(Bag().Has(helmet.GetUID()));
}

TEST_F(EquipmentTest, IsSavedWithItsShortcutsAndGivesBackWhatHasNoPlace)
{
    Equip(HELMET), Equip(KNIFE), Equip(BOW);
    Load(ARROW, 4, 1);
    Load(ARROW, 3, 1);
    EXPECT_EQ(Worn().GetAmmoNode(1)->GetMateriel()->GetNum(), 7) << "more of the same fills it up";
    sDBCharacter record;
    m_character->OnExportDataToDB(&record);
    EXPECT_EQ(record.listDB_Container.at(0).listMaterielDBID.size(), 5u);
    record.pShortcut.arrayShortCut[1] = 0;

    CCharacter& again = *CCharacter::create(sEntityCharacterBuild(1));
    again.OnSetDataFromDB(&record);
    auto& worn = *again.GetPart<CEquipmentPart_Character>();
    EXPECT_EQ(worn.GetWorn(sMaterielConfig::eEquipPart::Head)->GetConfigID(), HELMET);
    EXPECT_EQ(worn.GetShortcutNode(0)->GetMateriel()->GetConfigID(), KNIFE);
    EXPECT_EQ(worn.GetCurrentShortcut(), nullptr);
    worn.OnActiveAsCurrentCharacter();
    EXPECT_EQ(worn.GetInHand()->GetConfigID(), FISTS);
    EXPECT_EQ(Bag().GetMaterielNum(BOW), 1);
    EXPECT_EQ(Bag().GetMaterielNum(ARROW), 7);
}

TEST_F(EquipmentTest, FurnitureHasAPlaceForEachPartThatItsRowNames)
{
    auto& table = *CFurniture::create(sEntityFurnitureBuild(1))->GetPart<CEquipmentPart_Furniture>();
    for (const int model : {LAMP, LAMP, LAMP, DRILL, KNIFE})
        table.Equip(Item(model).GetUID());
    EXPECT_EQ(table.GetEquipNum(LAMP), 2);
    EXPECT_EQ(table.GetEquipNum(DRILL), 1);
    EXPECT_EQ(table.GetContainer().GetAllMateriel().size(), 3u);
    const auto effects = [](const CEntityBase& entity) {
        const auto& one = static_cast<const CFurniture&>(entity);
        return fmt::format("{} {}", one.GetPropNum(CPropValue::AfterCul, FurnitureField_CanUseGrid),
                           one.GetPropNum(CPropValue::AfterCul, FurnitureField_TimeEffectPercent));
    };
    EXPECT_EQ(effects(*table.GetEntity()), "4 50");
    sDBFurniture record;
    table.GetEntity()->OnExportDataToDB(&record);
    CFurniture& again = *CFurniture::create(sEntityFurnitureBuild(1));
    again.OnSetDataFromDB(&record);
    EXPECT_EQ(effects(again), "4 50") << "what parts give is given after a load too";

    table.UnEquip(table.GetContainer().GetAllMateriel()[0]);
    EXPECT_TRUE(table.CanEquip(LAMP));
    EXPECT_EQ(effects(*table.GetEntity()), "2 75");
}

TEST_F(EquipmentTest, ItemsDoWhatTheirRowSaysAndFaultyEffectsHoldUpNoOthers)
{
    constexpr int DRAWING = 12;
    m_character->SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 100);
    m_director->GetPart<CPackPart_Director>()->AddMateriel(ePackType::Bag, SOUP, 2);
    auto& soup = *EntitySystem().GetEntity<CMateriel>(Bag().GetAllMateriel()[0]);
    soup.OnUse(m_character->GetUID());
    EXPECT_EQ(Bag().GetMaterielNum(SOUP), 1);
    EXPECT_EQ(m_character->GetPropNum(CPropValue::Original, UnitField_Hp_Cur), 70);
    EXPECT_EQ(m_character->GetPropNum(CPropValue::Original, UnitField_Hp_MaxUpper), 10);
    EXPECT_EQ(m_director->GetPart<CPackPart>()->GetContainer(eContainerType::Drawing)->GetMaterielNum(DRAWING), 1);
    for (const std::string effect : {"AddUpperHP_Player", "Fly", "AddRunSpeed"})
        EXPECT_TRUE(m_log.Has(effect + "出错了"));
    EXPECT_EQ(m_character->GetPropNum(CPropValue::Gain, UnitField_MoveSpeed_Fast), 0);
}

} // namespace
