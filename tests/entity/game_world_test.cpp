#include "core/event/listen.h"
#include "data/fields/materiel.h"
#include "entity/director.h"
#include "entity/game_world.h"
#include "entity/materiel.h"
#include "parts/clock_part.h"
#include "parts/pack_part.h"
#include "parts/team_part.h"
#include "script/plot.h"
#include "support/game_test.h"
#include "support/memory_save.h"

namespace {

constexpr int WORLD = 1, LONG_BRIDGE = 1001, HOME = 1, STEEPWOOD = 4, OTTO = 2, CROWBAR = 1102;

class GameWorldTest : public GameTest {
protected:
    GameWorldTest()
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal::CreateClientGlobal();
    }
    bool Launch(bool rebuild) { return System().LaunchGameWorld(WORLD, rebuild, eGameDiffculty::Survival); }
    static CGameWorldSystem& System() { return *CClientGlobal::Instance()->GetGameWorldSystem(); }
    static CDirector& Director() { return *EntitySystem().GetDirector(); }
    static int32_t Place() { return CGameWorld::Active()->GetCurScene()->GetConfigID(); }
    static size_t Objects()
    {
        size_t count = 0;
        for (engine::Object& root : engine::World::Get().Roots())
            count += root.GetAllBelow<engine::Component>().size();
        return count;
    }

    MemorySave m_save;
};

TEST_F(GameWorldTest, ANewWorldBeginsWithTheFirstPersonOnTheBridge)
{
    ASSERT_TRUE(Launch(true));
    EXPECT_FALSE(Launch(true)) << "one at a time";
    EXPECT_EQ(Place(), LONG_BRIDGE);
    const CCharacter& ines = *Director().GetCurrentCharacter();
    EXPECT_EQ(ines.GetConfigID(), 1);
    EXPECT_TRUE(ines.IsMainCharacter());
    EXPECT_EQ(ines.GetPlayerPos(),
              CGameWorld::Active()->GetCurScene()->GetConfig().pSceneData->GetPlayerSpawnPoint(LONG_BRIDGE)->v2Pos);
    EXPECT_EQ(Director().GetGameDiffculty(), eGameDiffculty::Survival);
    EXPECT_FALSE(Director().IsFirstTime());
}

TEST_F(GameWorldTest, WhoSavesAndComesBackFindsEverythingAsItWas)
{
    ASSERT_TRUE(Launch(true));
    auto* clock = Director().GetPart<CClockPart>();
    clock->AddTime(CGameTime(90061));
    CMateriel* crowbar = CMateriel::create(sEntityMaterielBuild(CROWBAR));
    crowbar->SetPropNum(CPropValue::Original, MaterielField_Num, 3);
    const int32_t number = crowbar->GetPropNum(CPropValue::Original, EntityBaseField_DBID);
    CMateriel::create(sEntityMaterielBuild(CROWBAR)); // an empty stack
    Director().GetPart<CPackPart_Director>()->GetBag().AddMateriel(crowbar->GetUID());
    Director().GetPart<CTeamPart>()->AddRecruitCharacter(Director().GetPart<CTeamPart>()->GetTeamCharacter(0));
    ASSERT_TRUE(CGameWorld::Active()->GoToScene(STEEPWOOD, 0));
    bool saved = false;
    CGameWorld::Active()->Save({*CGameWorld::Active(), [&](bool good) { saved = good; }});
    EXPECT_TRUE(saved);
    System().ShutDownCurGameWorld();
    EXPECT_EQ(EntitySystem().GetDirector(), nullptr);

    ASSERT_TRUE(Launch(false));
    EXPECT_EQ(Place(), HOME) << "one wakes at home";
    EXPECT_TRUE(CGameWorld::Active()->GetScene(STEEPWOOD)->IsReached());
    EXPECT_EQ(Director().GetPart<CClockPart>()->GetTime().GetSecond(), 90061);
    EXPECT_EQ(Director().GetGameDiffculty(), eGameDiffculty::Survival);
    const auto* same = EntitySystem().GetEntityMgr<CMateriel>(CEntitySystem::DBID, uint64_t(number));
    ASSERT_TRUE(same);
    EXPECT_EQ(same->GetNum(), 3);
    EXPECT_EQ(Director().GetPart<CPackPart_Director>()->GetWarehouse().GetMaterielNum(CROWBAR), 3);
    int crowbars = 0;
    for (const auto& [uid, item] : EntitySystem().GetAllEntityMgr(CEntitySystem::Materiel))
        crowbars += item->GetConfigID() == CROWBAR;
    EXPECT_EQ(crowbars, 1) << "what was used up isn't kept";
}

// Another's save makes room for a new world; one that can't be read is left alone, and the player is told.
TEST_F(GameWorldTest, OnlyWhatIsSurelySomebodyElsesIsReplaced)
{
    ASSERT_TRUE(Launch(true));
    CGameWorld::Active()->Save({});
    System().ShutDownCurGameWorld();
    m_save.user = 77;
    ASSERT_TRUE(Launch(false));
    EXPECT_EQ(Director().GetPart<CClockPart>()->GetTime().GetSecond(), 0);
    System().ShutDownCurGameWorld();

    struct Broken : MemorySave {
        std::unique_ptr<sDBGameWorld> Load() override { return nullptr; }
    } broken;
    broken.record.emplace();
    broken.user = std::nullopt;
    EXPECT_FALSE(Launch(false));
    EXPECT_EQ(CGameWorld::Active(), nullptr);
    EXPECT_TRUE(broken.record);
    CEntitySystem::SetWorldSave(&m_save);
}

TEST_F(GameWorldTest, WhereNobodyCanGoNobodyGoes)
{
    ASSERT_TRUE(Launch(true));
    EXPECT_FALSE(CGameWorld::Active()->GoToScene(4711, 0));
    EXPECT_EQ(Place(), LONG_BRIDGE);
}

TEST_F(GameWorldTest, LeavesNothingBehind)
{
    const auto playOnce = [this] {
        ASSERT_TRUE(Launch(true));
        ASSERT_TRUE(CGameWorld::Active()->GoToScene(STEEPWOOD, 0));
        Frames(2);
        System().ShutDownCurGameWorld();
        Frames(10); // what was hidden fades
    };
    playOnce();
    const size_t objects = Objects();
    for (int i = 0; i < 5; ++i)
        playOnce();
    EXPECT_EQ(Objects(), objects);
    for (int kind = 0; kind < CEntitySystem::End; ++kind)
        EXPECT_TRUE(EntitySystem().GetAllEntityMgr(CEntitySystem::eEntityMgrType(kind)).empty()) << kind;
}

TEST_F(GameWorldTest, TheClockCallsByPriorityAndEndsOnce)
{
    struct Hearer : engine::Tracked {
        std::string& heard;
        std::string name;
        Hearer(std::string& all, std::string given) : heard(all), name(std::move(given)) {}
        void Gap(int32_t number) { heard += fmt::format("{}{} ", name, number); }
        void End() { heard += name + " "; }
        void Pass() { heard += name + "! "; }
    };
    std::string heard;
    Hearer a(heard, "a"), b(heard, "b"), c(heard, "c");
    ASSERT_TRUE(Launch(true));
    auto* clock = Director().GetPart<CClockPart>();
    clock->EachHalfHour(a, &Hearer::Gap);
    clock->EachHalfHour(b, &Hearer::Gap, eClockPriority::BUFF);
    clock->EachHalfHour(c, &Hearer::Gap, eClockPriority::Effect);
    clock->SubClockEnd(3600, a, &Hearer::End);
    clock->AddTime(CGameTime(3600));
    EXPECT_EQ(std::exchange(heard, {}), "c2 b2 a2 ");
    clock->AddTime(CGameTime(120));
    EXPECT_EQ(std::exchange(heard, {}), "a ");
    engine::Token last = clock->EachPass(b, &Hearer::Pass, eClockPriority::BUFF);
    engine::Token first = clock->EachPass(a, &Hearer::Pass);
    clock->AddTime(CGameTime(60));
    EXPECT_EQ(std::exchange(heard, {}), "a! b! ");
    first.End();
    last.End();
    Seconds(31);
    EXPECT_EQ(heard, "c1 b1 a1 ") << "also in a scene";
    EXPECT_EQ(CGameTime::GetFormatString(3725), "01:02");
    EXPECT_EQ(CGameTime::GetFormatString(90061), "1:01:01");
}

} // namespace
