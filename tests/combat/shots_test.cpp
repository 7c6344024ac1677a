#include "combat/fight_part_character.h"
#include "combat/fly_obj.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "support/creature_test.h"

namespace {

constexpr int RIFLE = 2401, ROUNDS = 5201;

class ShotsTest : public CreatureTest {
protected:
    static uint64_t Find(int item, int num)
    {
        CMateriel& made = *CMateriel::create(sEntityMaterielBuild(item));
        made.SetPropNum(CPropValue::Original, MaterielField_Num, num);
        const uint64_t uid = made.GetUID();
        Pack().AddMaterielWithoutRefresh(uid);
        return uid;
    }
    static CContainer& Pack() { return Director().GetPart<CPackPart_Director>()->GetCurrentPack(); }
    static CFightPart_Character& Fighter() { return *Ines().GetPart<CFightPart_Character>(); }
    static void Arm(int weapon, int ammo = 0, int num = 0)
    {
        auto& worn = *Ines().GetPart<CEquipmentPart_Character>();
        worn.GetShortcutNode(1)->Add(Find(weapon, 1));
        if (ammo != 0)
            worn.EquipAmmo(Find(ammo, num), 1, Pack());
        worn.SetCurrentShortcut(1);
    }
    static CFlyObj_Ammo* Shoot(glm::vec2 from, glm::vec2 direction, float distance)
    {
        return CFlyObj::Launch<CFlyObj_Ammo>(
            "ammo_bullet", {{from, direction, distance, 20}, {.uAttackerUID = Ines().GetUID(), .nAttackValue = 10}});
    }
};

TEST_F(ShotsTest, WhoeverComesFirstInTheWayIsHitOnce)
{
    CMonsterRoot& near = Put("monster_Wildboar", BOAR, {8, 8});
    CMonsterRoot& far = Put("monster_Wildboar", BOAR, {10, 8});
    const int hp = HPOf(*near.GetMonster());
    engine::Ref<CFlyObj_Ammo> shot = Shoot({4, 8}, {1, 0}, 9);
    Seconds(0.1f);
    EXPECT_EQ(HPOf(*near.GetMonster()), hp) << "it takes its time";
    Seconds(0.5f);
    EXPECT_LT(HPOf(*near.GetMonster()), hp);
    EXPECT_EQ(HPOf(*far.GetMonster()), hp);
    EXPECT_FALSE(shot) << "nothing is left of it";
}

TEST_F(ShotsTest, AShotCostsARoundAndBreathAndAPointOfTheGun)
{
    Arm(RIFLE, ROUNDS, 2);
    auto& worn = *Ines().GetPart<IEquipmentPart>();
    CMonsterRoot& boar = Put("monster_Wildboar", BOAR, {8, 8});
    const int hp = HPOf(*boar.GetMonster());
    const int breath = Ines().GetPart<ILifePart>()->GetCurEnergy();
    Ines().SetPlayerDirection(0);
    Frames(2);
    Fighter().ExAttack({.fCurAngle = 0, .fChargePercent = 1});
    EXPECT_EQ(worn.GetAmmoInHand()->GetNum(), 1);
    EXPECT_LT(Ines().GetPart<ILifePart>()->GetCurEnergy(), breath);
    Seconds(0.5f);
    EXPECT_LT(HPOf(*boar.GetMonster()), hp);
    Fighter().ExAttack({});
    EXPECT_FALSE(worn.GetAmmoInHand());
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

} // namespace
