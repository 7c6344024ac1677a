/*
 * Measures frames of the packed game under more load than play brings. One benchmark keeps a
 * hundred creatures after the player's character and fifty shots in the air, which either miss or
 * hit; the other strikes a nest until two hundred spiders are alive. Both refill her health before
 * each frame so that the fight goes on, and both let 600 frames pass before the timing starts.
 * Counters beside the times tell how much was really going on.
 */
#include "combat/fly_obj.h"
#include "creatures/summon.h"
#include "entity/played.h"

#include "packed_game.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

// More than any place of the valley has: a hundred creatures of several kinds, all of them after Ines, and fifty shots in
// the air.
class HardFight : public PackedGame {
public:
    enum class Shots { Miss, Hit };

    // Shots fly outwards from a circle of this radius. The creatures start at most 5.4 from the
    // middle along each axis, about 7.6 at the corners, so shots that begin at 8 start outside the
    // crowd and fly away from it.
    explicit HardFight(Shots shots) : PackedGame(4, 4), m_from(shots == Shots::Hit ? 0.0f : 8.0f)
    {
        Camera& camera = *Camera::OnTop();
        camera.GetObject().SetPosition(MIDDLE);
        camera.SetSize(4.25f);
        Played::Character()->SetPlayerPos(MIDDLE, true);
        constexpr std::pair<const char*, int32_t> KINDS[] = {{"monster_Sangshi1", 40101},
                                                             {"monster_Wildboar_Zhudong", 40111},
                                                             {"monster_ZombieFutou", 40101},
                                                             {"monster_Xiniu_Zhudong", 40111},
                                                             {"monster_Sangshi3", 40101}};
        // Ten rows of ten, 1.2 apart and centred on the middle, with twenty creatures of each
        // kind.
        for (int i = 0; i < 100; ++i) {
            const auto& [szTemplate, nConfigID] = KINDS[i % std::size(KINDS)];
            Put(szTemplate, nConfigID, MIDDLE + glm::vec2(float(i % 10) - 4.5f, float(i / 10) - 4.5f) * 1.2f);
        }
    }

    // Nobody dies of it. Shots that miss look for everybody and meet nobody, so that they stay in the air; those that hit
    // leave from the middle of the crowd.
    void Frame()
    {
        // A reference whose shot is gone counts as false. Those are dropped first, so that the
        // loop below launches just as many as are lacking to fifty.
        std::erase_if(m_shots, [](const auto& shot) { return !shot; });
        while (m_shots.size() < 50) {
            // Any angle of a full turn. The same unit vector gives both the starting point and the
            // direction, which is why a shot always leaves the middle behind.
            const float angle = Random(0.0f, 6.28f);
            const glm::vec2 direction{std::cos(angle), std::sin(angle)};
            m_shots.emplace_back(
                CFlyObj::Launch<CFlyObj_Ammo>("ammo_bullet", {{MIDDLE + direction * m_from, direction, 8, 8},
                                                              {.uAttackerUID = Played::Character()->GetUID()}}));
        }
        Played::Character()->GetPart<IFightPart>()->FillHP();
        PackedGame::Frame();
    }
    size_t Awake() const
    {
        // Every creature comes from Summon, which gives a CMonsterRoot, so the cast fits.
        return size_t(std::ranges::count_if(m_monsters, [](const CMonster* pMonster) {
            return static_cast<CMonsterRoot*>(pMonster->GetMonsterRoot())->IsActive();
        }));
    }

private:
    static constexpr glm::vec2 MIDDLE{34, 23};

    void Put(std::string_view szTemplate, int32_t nConfigID, glm::vec2 v2Pos)
    {
        // Each creature has its own starting place as the centre of its area and as the place
        // where it quits a fight.
        CMonster& monster =
            *Summon(nConfigID, szTemplate, v2Pos, {.v2AreaCenter = v2Pos, .v2QuitFightPos = v2Pos})->GetMonster();
        // The target is set at once, so that nobody has to notice her first.
        monster.GetPart<CFightPart>()->SetAttackingTarget(Played::Character()->GetUID());
        m_monsters.push_back(&monster);
    }

    const float m_from; // how far from the middle the shots begin
    std::vector<CMonster*> m_monsters;
    std::vector<Ref<CFlyObj_Ammo>> m_shots;
};

void HardestFight(benchmark::State& state, HardFight::Shots shots)
{
    HardFight fight(shots);
    for (int i = 0; i < 600; ++i)
        fight.Frame();
    for (auto _ : state)
        fight.Frame();
    // Both counters are read after the last frame and describe that moment, not an average.
    state.counters["calls"] = fight.Calls();
    state.counters["awake"] = double(fight.Awake());
}
BENCHMARK_CAPTURE(HardestFight, shots_miss, HardFight::Shots::Miss)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(HardestFight, shots_hit, HardFight::Shots::Hit)->Unit(benchmark::kMicrosecond);

// Each blow at a spiders' nest lets one more out, however many there are.
void TwoHundredSpiders(benchmark::State& state)
{
    constexpr glm::vec2 HERE{34, 23};
    PackedGame game(4, 4);
    Camera::OnTop()->GetObject().SetPosition(HERE);
    Camera::OnTop()->SetSize(4.25f);
    CCharacter& ines = *Played::Character();
    ines.SetPlayerPos(HERE - glm::vec2(2, 0), true);
    CMonsterRoot& nest = *Summon(240201, "monster_ZhiZhuChao", HERE, {.v2AreaCenter = HERE, .v2QuitFightPos = HERE});
    const auto play = [&] {
        ines.GetPart<IFightPart>()->FillHP();
        game.Frame();
    };
    // Counts only living creatures with the id 240401 in the current scene, so the nest itself and
    // the dead are left out.
    const auto countSpiders = [] {
        return std::ranges::count_if(
            CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>(),
            [](const CMonster* pOne) { return pOne->GetConfigID() == 240401 && !pOne->IsDead(); });
    };
    // One frame runs before the first count and one after each blow, so that what a blow lets out
    // can appear before the next count. The loop ends as soon as 200 are alive.
    for (play(); countSpiders() < 200; play())
        nest.OnHit({.uAttackerUID = ines.GetUID()});
    for (int i = 0; i < 600; ++i)
        play();
    for (auto _ : state)
        play();
    state.counters["alive"] = double(countSpiders());
}
BENCHMARK(TwoHundredSpiders)->Unit(benchmark::kMicrosecond);

} // namespace
