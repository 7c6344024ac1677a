#include "character/input_part.h"
#include "combat/com_indicator.h"
#include "combat/fight_part_character.h"
#include "combat/fly_obj.h"
#include "data/fields/materiel.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "support/creature_test.h"

#include <cstdlib>

namespace {

// Up to three creatures of any kind, whatever is in the hand and however it is used, and at any moment something else happens:
// a scene holds everybody, somebody falls, sleeps, is taken away. FIGHTS=1000 build/tests/test_creatures fights longer.
class RandomFightsTest : public CreatureTest {
protected:
    static constexpr glm::vec2 MIDDLE{11, 9};

    RandomFightsTest()
    {
        for (const auto& file : std::filesystem::directory_iterator("content/templates/units")) {
            if (std::string name = file.path().stem(); name.starts_with("monster_"))
                m_listSpecies.push_back(std::move(name));
        }
        std::ranges::sort(m_listSpecies);
    }
    static void Arm()
    {
        constexpr std::pair<int, int> ARMS[] = {{1101, 0}, {1103, 0}, {2401, 5201}, {2431, 5202}, {2421, 5204},
                                                {5301, 0}, {5302, 0}, {5401, 0},    {5402, 0}};
        const auto& [weapon, ammo] = ARMS[engine::Random(0, int(std::size(ARMS)))];
        const auto find = [](int item, int num) {
            CMateriel& made = *CMateriel::create(sEntityMaterielBuild(item));
            made.SetPropNum(CPropValue::Original, MaterielField_Num, num);
            Director().GetPart<CPackPart_Director>()->GetCurrentPack().AddMaterielWithoutRefresh(made.GetUID());
            return made.GetUID();
        };
        auto& worn = *Ines().GetPart<CEquipmentPart_Character>();
        worn.GetShortcutNode(1)->Add(find(weapon, 3));
        if (ammo != 0)
            worn.EquipAmmo(find(ammo, 5), 1, Director().GetPart<CPackPart_Director>()->GetCurrentPack());
        worn.SetCurrentShortcut(1);
    }
    static void Handle()
    {
        using enum sInputData::eInputType;
        const glm::vec2 way{engine::Random(-60.0f, 60.0f), engine::Random(-60.0f, 60.0f)};
        Ines().GetPart<CInputPart>()->SetInput({.eJoystick = sInputData::eInputJoystick(engine::Random(0, 3)),
                                                .eInput = sInputData::eInputType(engine::Random(0, 4)),
                                                .v2Dir = way,
                                                .v2Normalized = way / 60.0f,
                                                .bIsLongPress = engine::Random(0, 4) != 0});
    }
    void Happen(const engine::Ref<CMonster>& pMonster)
    {
        auto* pRoot = pMonster ? static_cast<CMonsterRoot*>(pMonster->GetMonsterRoot()) : nullptr;
        if (!pRoot)
            return;
        switch (engine::Random(0, 30)) {
        case 0: pRoot->Pause(CMonsterRoot::eHold::Plot); break;
        case 1: pRoot->Resume(CMonsterRoot::eHold::Plot); break;
        case 2: pRoot->ShutDown(), pRoot->Hide(); break;
        case 3: pRoot->Show(), pRoot->WakeUp(); break;
        case 4: pRoot->Sleep(); break;
        case 5: pRoot->WakeUp(); break;
        case 6: pMonster->GetPart<CFightPart_Monster>()->DeadSelf(); break;
        case 7: pMonster->Release(); break;
        case 8: pMonster->DisActive(); break;
        case 9: pRoot->GetFightPart()->FillHP(); break;
        case 10: Fire<eMSG::Game_Fight_Pause>(); break;
        case 11: Fire<eMSG::Game_Fight_Resume>(); break;
        case 12: GoTo(MIDDLE + glm::vec2(engine::Random(-3.0f, 3.0f), engine::Random(-2.0f, 2.0f))); break;
        case 13: Ines().GetPart<CCharacterStates>()->SetCurState(eCharacterState::Idle, true); break;
        default: Hit(*pRoot, engine::Random(0, 25));
        }
    }
    static size_t CountBelow(const engine::Object& object)
    {
        size_t count = 1;
        for (const engine::Object& child : object.Children())
            count += CountBelow(child);
        return count;
    }

    std::vector<std::string> m_listSpecies;
};

TEST_F(RandomFightsTest, TheyEndAndNothingIsLeft)
{
    const char* wanted = std::getenv("FIGHTS");
    const int fights = wanted ? std::atoi(wanted) : 60;
    engine::Object& place = *CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot();
    size_t before = 0;
    for (int seed = 1; seed <= fights; ++seed) {
        SCOPED_TRACE(seed);
        engine::SeedRandom(uint32_t(seed));
        GoTo(MIDDLE);
        Fire<eMSG::Game_Fight_Resume>();
        Arm();
        std::vector<engine::Ref<CMonster>> foes;
        for (int i = engine::Random(1, 4); i > 0; --i) {
            const std::string& species = m_listSpecies[size_t(engine::Random(0, int(m_listSpecies.size())))];
            foes.emplace_back(Put(species, engine::Random(0, 2) == 0 ? HUSHED : BOAR,
                                  MIDDLE + glm::vec2(engine::Random(0.8f, 3.0f), engine::Random(-2.0f, 2.0f)))
                                  .GetMonster());
        }
        for (int step = 0; step < 60; ++step) {
            Ines().GetPart<CFightPart>()->FillHP();
            Handle();
            Happen(foes[size_t(engine::Random(0, int(foes.size())))]);
            Frames(engine::Random(1, 12));
        }
        Fire<eMSG::Game_Fight_Resume>();
        for (CMonster* pMonster : CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>()) {
            if (!pMonster->CanSaveToDB()) // they, and whom they have let out
                pMonster->Release();
        }
        if (seed % 20 == 0) { // what was thrown or laid has gone by then
            Seconds(15);
            EXPECT_FALSE(place.GetBelow<CComIndicatorBase>());
            EXPECT_FALSE(place.GetBelow<CFlyObj_Ammo>());
            before = before == 0 ? CountBelow(place) : before;
            EXPECT_LE(CountBelow(place), before + 40) << "nothing piles up";
        }
        ASSERT_EQ(m_log.Count(engine::log::Level::Error), 0);
    }
}

} // namespace
