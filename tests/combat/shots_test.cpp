#include "combat/buff_part.h"
#include "combat/fight_part_character.h"
#include "combat/fly_obj.h"
#include "data/fields/materiel.h"
#include "data/fields/unit.h"
#include "engine/audio/mixer.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "support/creature_test.h"

#include <glm/trigonometric.hpp>

namespace {

constexpr int RIFLE = 2401, ROUNDS = 5201;

// Counts blows that have met a creature.
struct Counter : engine::Tracked {
    Counter() { On<eMSG::Game_Unit_OnHit>(*this, &Counter::Add); }
    void Add() { ++blows; }

    int blows = 0;
};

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

TEST_F(ShotsTest, WhatIsInTheAirFliesOnWhileFightsAreHeld)
{
    constexpr int GRENADE = 5401;
    CMonsterRoot& boar = Put("monster_Wildboar", BOAR, {8, 8});
    const auto isHit = [&, hp = HPOf(*boar.GetMonster())] { return HPOf(*boar.GetMonster()) < hp; };
    Shoot({4, 8}, {1, 0}, 9);
    Fire<eMSG::Game_Fight_Pause>();
    EXPECT_TRUE(WaitUntil(isHit));

    boar.GetFightPart()->FillHP();
    Fire<eMSG::Game_Fight_Resume>();
    ASSERT_TRUE(Fighter().Throw(*Table<CMaterielConfigLoader>().GetConfig(GRENADE), {7.6f, 8}));
    Fire<eMSG::Game_Fight_Pause>();
    Seconds(3);
    EXPECT_FALSE(isHit()) << "where it has landed it waits";
    Fire<eMSG::Game_Fight_Resume>();
    EXPECT_TRUE(WaitUntil(isHit));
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

// What is set or thrown, by its row: who is near suffers, and how often.
TEST_F(ShotsTest, TrapsAndExplosivesWorkAlone)
{
    constexpr int SNARE = 5301, GIN_TRAP = 5302, GRENADE = 5401, FIRE = 5402;
    struct Case {
        int item;
        bool isThrown;
        int blows; // so many at least
    };
    for (const Case& c : {Case{GIN_TRAP, false, 1}, {GRENADE, true, 1}, {FIRE, true, 8}, {SNARE, false, 3}}) {
        const auto& config = *Table<CMaterielConfigLoader>().GetConfig(c.item);
        const Counter counter;
        GoTo({8, 8});
        CMonsterRoot& boar = Put("monster_Wildboar", BOAR, {8.5f, 8});
        boar.GetMonster()->SetPropNum(CPropValue::Original, UnitField_Hp_Max, 5000);
        boar.GetFightPart()->FillHP();
        boar.Pause(CMonsterRoot::eHold::Plot);
        ASSERT_TRUE(c.isThrown ? Fighter().Throw(config, {9, 8}) : Fighter().Place(config)) << c.item;
        for (int i = 0; i < 600; ++i) {
            boar.GetObject().SetPosition({8.5f, 8});
            Frames();
        }
        EXPECT_GE(counter.blows, c.blows) << c.item;
        EXPECT_LT(counter.blows, 10) << c.item << " has an end";
        boar.GetMonster()->DisActive();
    }
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(ShotsTest, WhatComesIntoTheHandAfterTheShotIsNotUsedUp)
{
    constexpr int BOTTLE = 5402, REVOLVER = 2411;
    for (const int next : {BOTTLE, REVOLVER}) {
        Arm(RIFLE, ROUNDS, 5);
        Fighter().ExAttack({0, 1});
        Arm(next);
        Fighter().OnAttackEnd();
        const CMateriel& inHand = *Ines().GetPart<IEquipmentPart>()->GetInHand();
        EXPECT_EQ(inHand.GetConfigID(), next);
        EXPECT_EQ(inHand.GetPropNum(CPropValue::Original, MaterielField_Endurance), inHand.GetConfig().nEndurance);
    }
}

TEST_F(ShotsTest, OneHearsHerWoundsAndNotThoseOfAFoe)
{
    constexpr int BLEEDING = 1001;
    CMonster& boar = *Put("monster_Wildboar", BOAR, {8, 8}).GetMonster();
    const auto bleeds = [this](CEntityUnit& unit) {
        unit.GetPart<CBuffPart>()->AddBuff(BLEEDING);
        Frames(2);
        return std::ranges::count(engine::Mixer::Get().Played(), "sound_buff_bad.mp3", &engine::PlayedSound::sound);
    };
    EXPECT_EQ(bleeds(boar), 0);
    EXPECT_EQ(bleeds(Ines()), 1);
}

// Whoever is there, whatever is in the hand, and however it is used: fights end, nobody is worth less than nothing, and nothing
// is left in the air.
TEST_F(ShotsTest, ThreeHundredFights)
{
    constexpr std::pair<const char*, int> FOES[] = {
        {"monster_Sangshi1", HUSHED}, {"monster_Wildboar", BOAR}, {"monster_Sangshi3", HUSHED}};
    constexpr std::pair<int, int> ARMS[] = {{1101, 0}, {1103, 0}, {2401, 5201}, {2431, 5202}, {2421, 5204}};
    int fallen = 0;
    for (uint32_t seed = 1; seed <= 300; ++seed) {
        engine::SeedRandom(seed);
        const auto& [foe, row] = FOES[engine::Random(0, int(std::size(FOES)))];
        const auto& [weapon, ammo] = ARMS[engine::Random(0, int(std::size(ARMS)))];
        GoTo({8, 8});
        Ines().GetPart<IFightPart>()->FillHP();
        Arm(weapon, ammo, 5);
        CMonsterRoot& root = Put(foe, row, {engine::Random(8.8f, 11.0f), engine::Random(7.0f, 9.0f)});
        CMonster& monster = *root.GetMonster();
        for (int blow = 0; blow < 4 && !monster.GetPart<CFightPart>()->IsDead(); ++blow) {
            const glm::vec2 way = monster.GetTransform()->Position() - Ines().GetPlayerPos();
            Ines().SetPlayerDirection(glm::degrees(std::atan2(way.y, way.x)));
            Frames(engine::Random(1, 20));
            Fighter().ExAttack({engine::Random(0.0f, 90.0f), engine::Random(0.0f, 1.0f)});
            Fighter().OnAttackEnd();
            ASSERT_GE(HPOf(monster), 0) << seed;
            ASSERT_GT(HPOf(Ines()), 0) << seed;
        }
        fallen += monster.GetPart<CFightPart>()->IsDead();
        monster.DisActive();
        monster.Release();
    }
    EXPECT_GT(fallen, 100);
    Seconds(2);
    EXPECT_FALSE(CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot()->GetBelow<CFlyObj>());
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

} // namespace
