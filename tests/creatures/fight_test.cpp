#include "character/world_canvas.h"
#include "combat/com_indicator.h"
#include "combat/hunted.h"
#include "core/ui/keeps_clear.h"
#include "creatures/trapper.h"
#include "engine/audio/mixer.h"
#include "engine/draw/revealed.h"
#include "engine/ui/canvas.h"
#include "parts/achieve_part.h"
#include "plots/alive.h"
#include "script/plot.h"
#include "support/creature_test.h"

namespace {

constexpr int32_t QUIET_SCENE = 9002001;
struct CPlotGroup_Quiet : CPlotCommandGroup {
    CPlotGroup_Quiet() : CPlotCommandGroup(60) { Add<CPlotCommand_AI_Stop>(0); }
};
const CPlotMaker<CPlotGroup_Quiet> s_quietScene(QUIET_SCENE);

class FightTest : public CreatureTest {
protected:
    static CComIndicatorBase* Mark()
    {
        return CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot()->GetBelow<CComIndicatorBase>();
    }
    bool IsHurt() const { return HPOf(Ines()) < m_hp; }
    static int64_t Heard(std::string_view szSound)
    {
        return std::ranges::count(engine::Mixer::Get().Played(), szSound, &engine::PlayedSound::sound);
    }
    const engine::AudioSource& PlacesMusic()
    {
        return *Make("<template name='music'><o><AudioSource clip='music_wood_day.mp3' loop='yes' play='yes'/>"
                     "<CSysAudioVolume type='music'/></o></template>")
                    .Get<engine::AudioSource>();
    }

    const int m_hp = HPOf(Ines());
};

TEST_F(FightTest, ABlowComesWhereTheGroundWarned)
{
    CMonsterRoot& neighbour = Put("monster_Sangshi1", HUSHED, {14, 9});
    GoTo({12, 9});
    ASSERT_TRUE(WaitUntil([] { return Mark(); })) << "it comes, and draws back";
    EXPECT_FALSE(IsHurt());
    EXPECT_TRUE(WaitUntil([this] { return IsHurt(); }));
    EXPECT_TRUE(Mark()) << "the mark stays until the blow has come";

    ASSERT_TRUE(WaitUntil([] { return !Mark(); }));
    ASSERT_TRUE(WaitUntil([] { return Mark(); })) << "it doesn't leave it at that";
    const int hp = HPOf(Ines());
    GoTo(neighbour.GetObject().Position() * 2.0f - Ines().GetPlayerPos());
    Seconds(0.8f);
    EXPECT_EQ(HPOf(Ines()), hp) << "she stepped behind it";

    ASSERT_TRUE(WaitUntil([] { return !Mark(); }));
    ASSERT_TRUE(WaitUntil([] { return Mark(); }));
    Hit(neighbour, 1000);
    EXPECT_FALSE(Mark()) << "whoever falls warns of nothing";
    Seconds(2);
    EXPECT_EQ(HPOf(Ines()), hp);
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(FightTest, ABoarRunsOffAndThenIntoYou)
{
    CMonsterRoot& boar = Put("monster_Wildboar", BOAR, {12, 9});
    GoTo({10, 9});
    Seconds(3);
    EXPECT_LT(Between(boar, {12, 9}), 0.1f) << "it wants to be left alone";
    Hit(boar, 1);
    Seconds(0.6f);
    EXPECT_EQ(Heard("sound_monster_boar_hit.mp3"), 1);
    EXPECT_GT(Between(boar, {10, 9}), 2.3f);
    ASSERT_TRUE(WaitUntil([] { return Mark(); }));
    EXPECT_EQ(Heard("sound_monster_boar_warning.mp3"), 1);
    const glm::vec2 v2Start = boar.GetObject().Position();
    ASSERT_TRUE(WaitUntil([this] { return IsHurt(); }));
    const int hp = HPOf(Ines());
    Seconds(0.8f);
    EXPECT_EQ(HPOf(Ines()), hp) << "once";
    EXPECT_GT(glm::distance(Ines().GetPlayerPos(), {10, 9}), 0.3f) << "she doesn't stop it";
    EXPECT_GT(Between(boar, v2Start), glm::distance(v2Start, {10, 9}) + 0.5f);

    ASSERT_TRUE(WaitUntil([] { return !Mark(); }));
    ASSERT_TRUE(WaitUntil([] { return Mark(); }));
    Seconds(1.2f);
    Hit(boar, 1000);
    EXPECT_FALSE(Mark()) << "it fell while it ran";
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

TEST_F(FightTest, AChargePushesNobodyThroughAWall)
{
    constexpr float WALL = 7.6f;
    Make("<template name='wall'><o pos='7.6 9'><Box size='0.3 6'/></o></template>");
    for (const float fFrom : {9.0f, 10.0f, 11.5f}) {
        CMonsterRoot& rhinoceros = Put("monster_Xiniu", BOAR, {11, fFrom});
        GoTo({WALL + 0.6f, 9});
        Hit(rhinoceros, 1);
        EXPECT_FALSE(Endure(6, [] { return Ines().GetPlayerPos().x < WALL; }));
        rhinoceros.GetMonster()->Release();
    }
}

TEST_F(FightTest, WhoWasHitOnTheWayHomeFightsAgainAnotherDay)
{
    enum { Partrol, QuitFight, Seek };
    constexpr glm::vec2 HOME{14, 9};
    CMonsterRoot& boar = Put("monster_Wildboar_Zhudong", BOAR, HOME);
    const auto isAtPeace = [&] { return boar.GetCurState()->GetStateID() == Partrol; };
    boar.GetObject().SetPosition(HOME - glm::vec2(3, 0));
    boar.GiveUp();
    Hit(boar, 1);
    ASSERT_TRUE(WaitUntil(isAtPeace));
    Seconds(21);
    GoTo(HOME - glm::vec2(2, 0));
    WaitUntil([&] { return !isAtPeace(); });
    EXPECT_EQ(boar.GetCurState()->GetStateID(), Seek);
}

TEST_F(FightTest, ABoarHasCalmedDownWhenTheBagWasOpenForLong)
{
    enum { Partrol, QuitFight, Seek, Attack };
    CMonsterRoot& boar = Put("monster_Wildboar_Zhudong", BOAR, {14, 9});
    const auto isIn = [&](int nState) {
        return [&boar, nState] { return boar.GetCurState()->GetStateID() == nState; };
    };
    GoTo({12, 9});
    ASSERT_TRUE(Endure(5, isIn(Attack)));
    Fire<eMSG::Game_Fight_Pause>();
    Seconds(30);
    Fire<eMSG::Game_Fight_Resume>();
    EXPECT_TRUE(Endure(15, isIn(QuitFight)));
}

TEST_F(FightTest, WhoComesDuringASceneWaitsForItsEnd)
{
    Put("monster_Sangshi1", HUSHED, {30, 9});
    GoTo({12, 9});
    CPlotCommand_AI_Stop{}.OnTrigger();
    Put("monster_Sangshi1", HUSHED, {13, 9});
    Seconds(5);
    EXPECT_FALSE(IsHurt());
    CPlotCommand_AI_Resume{}.OnTrigger();
    EXPECT_TRUE(WaitUntil([this] { return IsHurt(); }));
}

TEST_F(FightTest, WhoseDeathBeginsASceneFallsInIt)
{
    struct CSceneAfter : engine::Tracked {
        void Begin(const eMSG::sUnitDead&) { CPlotCommand_AI_Stop{}.OnTrigger(); }
    } scene;
    On<eMSG::Game_Unit_Dead>(scene, &CSceneAfter::Begin);
    Make("<template name='ear'><o pos='12 9'><AudioListener/></o></template>");
    engine::Mixer::Get().ForgetPlayed();
    CMonsterRoot& burning = Put("monster_Sangshi1", HUSHED, {12, 12});
    Hit(Put("monster_Sangshi1", HUSHED, {14, 9}), 1000);
    Seconds(2);
    EXPECT_EQ(Heard("sound_body_down.mp3"), 1);
    burning.GetFightPart()->ReduceHP(1000);
    Seconds(2);
    EXPECT_EQ(Heard("sound_body_down.mp3"), 2) << "and who dies later in it";
    CPlotCommand_AI_Resume{}.OnTrigger();
    Seconds(2);
    EXPECT_EQ(Heard("sound_body_down.mp3"), 2) << "once";
}

TEST_F(FightTest, ATortoiseComesOutAlsoWhenTheMapWasOpenMeanwhile)
{
    enum { Partrol, Defense };
    CMonsterRoot& tortoise = Put("monster_TortoiseWarm", HUSHED, {14, 9});
    GoTo({12.5f, 9});
    ASSERT_TRUE(WaitUntil([&] { return State(tortoise) == Defense; }));
    Fire<eMSG::Game_Fight_Pause>();
    Fire<eMSG::Game_Fight_Resume>();
    Seconds(2);
    EXPECT_EQ(State(tortoise), Defense) << "she is still there";
    GoTo({5.5f, 9});
    EXPECT_TRUE(WaitUntil([&] { return State(tortoise) == Partrol; }));
}

TEST_F(FightTest, ABodyThatHasGoneStaysAwayWhenTheBagIsClosed)
{
    constexpr int WASP = 50207; // with nothing on it
    const CMonsterRoot& wasp = Put("monster_Mafeng", WASP, {14, 9});
    wasp.GetFightPart()->ReduceHP(1000);
    ASSERT_TRUE(WaitUntil([&] { return !wasp.GetWorldRoot()->IsActive(); }));
    Fire<eMSG::Game_Fight_Pause>();
    Fire<eMSG::Game_Fight_Resume>();
    EXPECT_FALSE(wasp.GetWorldRoot()->IsActive());
}

TEST_F(FightTest, WhoBleedsToDeathWasKilledByTheBlow)
{
    struct CHunt : engine::Tracked {
        void OnDead(const eMSG::sUnitDead& dead) { uKiller = dead.uAttackerUID; }
        uint64_t uKiller = 0;
    } hunt;
    On<eMSG::Game_Unit_Dead>(hunt, &CHunt::OnDead);
    CMonsterRoot& boar = Put("monster_Wildboar", BOAR, {12, 9});
    Hit(boar, 1);
    boar.GetFightPart()->ReduceHPByBuff(1000);
    EXPECT_EQ(hunt.uKiller, Ines().GetUID());
}

TEST_F(FightTest, ACreatureCriesWhenItDiesAndNotWhenItsBodyIsSeenAgain)
{
    Make("<template name='ear'><o pos='12 9'><AudioListener/></o></template>");
    engine::Mixer::Get().ForgetPlayed();
    Hit(Put("monster_Wildboar", BOAR, {14, 9}), 10000);
    const CMonsterRoot* pBody = Summon(BOAR, "monster_Wildboar", {12, 9}, {});
    pBody->GetMonster()->RecordAliveStateID(eMonsterAliveState::DeadBody);
    Seconds(0.5f);
    EXPECT_GT(pBody->GetObject().GetBelow<engine::Animator>()->Time(), 0.8f) << "nor does it fall again";
    EXPECT_EQ(Heard("sound_monster_boar_dead.mp3"), 1);
    EXPECT_EQ(Heard("sound_body_down.mp3"), 1);
}

TEST_F(FightTest, WhoWarnsInEachFrameOrEveryFewStepsIsHeardOnce)
{
    Make("<template name='ear'><o pos='12 9'><AudioListener/></o></template>");
    engine::Mixer::Get().ForgetPlayed();
    auto* pAnimation = Put("monster_Wildboar", BOAR, {14, 9}).GetObject().GetBelow<CMonsterAnimation>();
    for (const int64_t nWarned : {1, 2}) {
        for (int i = 0; i < 10; ++i) {
            pAnimation->PlayAnim(eMonsterAnimationState::Warning);
            pAnimation->PlayAnim(eMonsterAnimationState::Run);
            Seconds(i < 5 ? engine::time::STEP : 0.3f);
        }
        EXPECT_EQ(Heard("sound_monster_boar_warning.mp3"), nWarned);
        Seconds(2);
    }
}

TEST_F(FightTest, WhoComesBackIsHuntedAgain)
{
    constexpr int STEEPWOOD = 4, A_HUSHED = 1;
    const auto goBack = [] { CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD); };
    goBack();
    const std::vector<CMonster*> listWho = CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>();
    const auto neighbour = std::ranges::find_if(
        listWho, [](const CMonster* pWho) { return pWho->GetConfig().nType == A_HUSHED && pWho->GetTransform(); });
    ASSERT_NE(neighbour, listWho.end());
    for (int i = 0; i < 2; ++i) {
        GoTo((*neighbour)->GetTransform()->Position() + glm::vec2(1.5f, 0));
        EXPECT_TRUE(Endure(5, IsPlayerHunted));
        goBack();
        EXPECT_FALSE(IsPlayerHunted());
    }
}

TEST_F(FightTest, GuardsShootFromWhereTheyStand)
{
    constexpr glm::vec2 POST{14, 9}, THERE{9.5f, 9};
    CMonsterRoot& soldier = Put("monster_Micaijunren_Beidong", HUSHED, POST);
    GoTo(THERE);
    Seconds(3);
    EXPECT_EQ(soldier.GetCurState()->GetStateID(), 0) << "he has nothing against her";
    soldier.GetWorldRoot()->DestroyNow();

    CMonsterRoot& guard = Put("monster_Cunzhuangshouwei", HUSHED, POST);
    const int nHP = HPOf(Ines());
    EXPECT_TRUE(WaitUntil([&] { return HPOf(Ines()) < nHP; }));
    EXPECT_GT(Between(guard, THERE), 2);
}

TEST_F(FightTest, TheTrapperThrowsTrapsThatBiteUntilTheyAreBroken)
{
    constexpr int TRAP = 1000;
    CMonsterRoot& trapper = Put("monster_Dianjuguai", HUSHED, {14, 9});
    GoTo({11, 9});
    const auto trap = []() -> CMonster* {
        for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Monster)) {
            auto* pMonster = dynamic_cast<CMonster*>(pEntity);
            if (pMonster && pMonster->GetConfigID() == TRAP && pMonster->GetTransform())
                return pMonster;
        }
        return nullptr;
    };
    for (int i = 0; i < 3 && !trap(); ++i)
        WaitUntil([&] {
            Ines().GetPart<CFightPart>()->FillHP();
            return trap() != nullptr;
        });
    ASSERT_TRUE(trap());
    trapper.ShutDown();

    GoTo(trap()->GetTransform()->Position());
    const int nHP = HPOf(Ines());
    Seconds(1);
    const int nBitten = nHP - HPOf(Ines());
    EXPECT_GT(nBitten, 0);
    Seconds(1);
    EXPECT_GT(nHP - HPOf(Ines()), nBitten);

    trap()->GetPart<CFightPart>()->ReduceHP(10000);
    EXPECT_TRUE(WaitUntil([&] { return !trap(); })) << "it can be broken";

    CFlyObj::Launch<CFlyObj_TrapCarrier>("fightobj_monster_dianjuguai_xianjing", {{9, 9}, {1, 0}, 2, 10});
    ASSERT_TRUE(WaitUntil([&] { return trap() != nullptr; }));
    trapper.GetFightPart()->ReduceHP(10000);
    GoTo({4, 40});
    Seconds(598);
    EXPECT_TRUE(trap()) << "it outlives him";
    Seconds(4);
    EXPECT_FALSE(trap());
}

TEST_F(FightTest, WhoOnlyStandsThereFightsWhoStrikesHim)
{
    CMonsterRoot& inLine = Put("monster_Sangshi1xinshou_qiao", HUSHED, {14, 9});
    GoTo({13, 9});
    Seconds(3);
    EXPECT_FALSE(inLine.GetFightPart()->HasTarget());
    Hit(inLine, 1);
    const int nHP = HPOf(Ines());
    EXPECT_TRUE(WaitUntil([&] { return HPOf(Ines()) < nHP; }));
}

TEST_F(FightTest, WhoIsStruckBeforeAJumpStillLandsWhereTheGroundWarned)
{
    constexpr int VAIL = 990100, JUMP = 4;
    constexpr glm::vec2 MARK{10, 8};
    CMonsterRoot& vail = Put("monster_Bianyiduiyou", VAIL, {14, 9});
    GoTo(MARK);
    vail.GetFightPart()->SetCurTarget(Ines().GetUID());
    vail.SetCurState(JUMP);
    Endure(0.95f);
    Hit(vail, 1);
    Endure(0.3f);
    EXPECT_LT(Between(vail, MARK), 0.35f) << "she stands there, too";
}

TEST_F(FightTest, ATrunkLetsPeopleOutUnlessItIsBroken)
{
    constexpr int TRUNK = 1001, LET_OUT = 1002;
    const auto find = [](int nConfigID) {
        std::vector<CMonster*> listFound;
        for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Monster)) {
            auto* pMonster = static_cast<CMonster*>(pEntity);
            if (pMonster->GetConfigID() == nConfigID && pMonster->GetTransform() && !pMonster->IsDead())
                listFound.push_back(pMonster);
        }
        return listFound;
    };
    for (const bool bIsBroken : {true, false}) {
        CFlyObj::Launch<CFlyObj_TrapCarrier>("fightobj_monster_bianyiduiyou_xianjing", {{14, 9}, {1, 0}, 2, 10});
        ASSERT_TRUE(WaitUntil([&] { return find(TRUNK).size() == 1; }));
        if (bIsBroken)
            find(TRUNK).front()->GetPart<CFightPart>()->ReduceHP(10000);
        Seconds(6);
        EXPECT_TRUE(find(TRUNK).empty());
        EXPECT_EQ(find(LET_OUT).size(), bIsBroken ? 0 : 1);
    }
}

TEST_F(FightTest, AKillThatCountsForSomethingIsToldOverTheFallen)
{
    const auto& achieve = *Director().GetPart<CAchievePart>();
    for (int kills = 1; kills < 3; ++kills) {
        Hit(Put("monster_Sangshi1", HUSHED, {14, 9}), 1000);
        EXPECT_EQ(achieve.GetAchieve(1)->GetCount(), kills);
        EXPECT_TRUE(engine::FindShown("UIFlyAchieve/Lb_Text")
                        ->Get<engine::Text>()
                        ->GetText()
                        .ends_with(fmt::format("  {}/{}", kills, achieve.GetAchieve(1)->GetTargetCount())));
        Seconds(5.1f);
    }
}

TEST_F(FightTest, WhoeverTakesOverUnseenHearsThePlacesMusicAgain)
{
    const engine::AudioSource& music = PlacesMusic();
    const uint64_t uFoe = Put("monster_Sangshi1", HUSHED, {2, 2}).GetUID();
    Ines().GetPart<CFightPart>()->AddObserver(uFoe);
    Seconds(4);
    EXPECT_FALSE(music.IsPlaying()) << "that of the fight is heard";
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Character)) {
        if (uUID != Ines().GetUID())
            Director().GetPart<ITeamPart>()->SetCurrentCharacter(uUID);
    }
    Seconds(5);
    EXPECT_TRUE(music.IsPlaying());

    auto& fight = *Director().GetCurrentCharacter()->GetPart<CFightPart>();
    fight.AddObserver(uFoe);
    Seconds(4);
    fight.RemoveObserver(uFoe);
    Seconds(1);
    engine::Mixer::Get().ForgetPlayed();
    Director().GetPart<ITeamPart>()->SetCurrentCharacter(Ines().GetUID());
    Seconds(5);
    EXPECT_EQ(Heard("music_wood_day.mp3"), 0) << "after a fight it is there already, and goes on";
}

TEST_F(FightTest, AFilmRightAfterAFightBeginsOrEndsBringsNoMusicBack)
{
    const engine::AudioSource &ofThePlace = PlacesMusic(),
                              &ofTheFight = *engine::FindShown("Sound_FightMusic")->Get<engine::AudioSource>();
    const uint64_t uFoe = Put("monster_Sangshi1", HUSHED, {2, 2}).GetUID();
    for (const bool bBegins : {true, false}) {
        auto& fight = *Ines().GetPart<CFightPart>();
        bBegins ? fight.AddObserver(uFoe) : fight.RemoveObserver(uFoe);
        Seconds(1);
        engine::Object& film = Make("<template name='film'><o><CTimelineAnimation/></o></template>");
        Seconds(1);
        film.Destroy();
        Seconds(4);
        EXPECT_EQ(ofThePlace.IsPlaying(), !bBegins);
        EXPECT_EQ(ofTheFight.IsPlaying(), bBegins);
    }
}

TEST_F(FightTest, OverAQuietSceneOneHearsThePlace)
{
    const engine::AudioSource& music = PlacesMusic();
    CMonsterRoot& foe = Put("monster_Sangshi1", HUSHED, {14, 9});
    GoTo({12.5f, 9});
    ASSERT_TRUE(Endure(5, IsPlayerHunted));
    Endure(4);
    EXPECT_FALSE(music.IsPlaying());
    CPlotCommand_AI_Stop{}.OnTrigger();
    Seconds(4);
    EXPECT_TRUE(music.IsPlaying());
    CPlotCommand_AI_Resume{}.OnTrigger();
    Endure(4);
    EXPECT_FALSE(music.IsPlaying()) << "he still hunts her";

    CPlotCommand_AI_Stop{}.OnTrigger();
    Seconds(4);
    engine::Mixer::Get().ForgetPlayed();
    CPlotCommand_AI_Stop{}.OnTrigger();
    foe.GetFightPart()->ReduceHP(1000);
    CPlotCommand_AI_Resume{}.OnTrigger();
    Seconds(4);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(Heard("music_wood_day.mp3"), 0) << "it just goes on";

    Put("monster_Sangshi1", HUSHED, {14, 9});
    ASSERT_TRUE(Endure(5, IsPlayerHunted));
    CPlotCommandMgr::Play(QUIET_SCENE);
    Seconds(4);
    engine::Mixer::Get().ForgetPlayed();
    Ines().GetPart<CFightPart>()->ReduceHP(1000);
    Frames(2);
    EXPECT_EQ(Heard("music_wood_day.mp3"), 0) << "also as she falls, and breaks the scene off";
}

TEST_F(FightTest, ABlowThatDidNothingSaysHowMuch)
{
    Hit(Put("monster_Sangshi1", HUSHED, {14, 9}), 0);
    EXPECT_EQ(TextOf("UIFlyHP/Lb_Text"), "0") << "only who is immune is told to be";
}

TEST_F(FightTest, OneSeesWhoFightsAndWhoWasStruck)
{
    CMonsterRoot& neighbour = Put("monster_Sangshi1", HUSHED, {14, 9});
    const engine::Object& figure = neighbour.GetObject().GetBelow<engine::Animator>()->GetObject();
    const engine::Matrix crown = engine::Matrix::From({15.3f, 9}, 0, {1, 1}); // he stands at its edge, and she doesn't
    const auto seen = [&] { return engine::Revealed::AlphaOf(crown, {{-1, -1}, {1, 1}}); };
    GoTo({13.25f, 9});
    EXPECT_EQ(seen(), 1);
    ASSERT_TRUE(WaitUntil([] { return Mark(); }));
    Seconds(0.3f);
    EXPECT_GT(glm::distance(figure.Position(), Ines().GetPlayerPos()), Between(neighbour, Ines().GetPlayerPos()) + 0.2f)
        << "at arm's length";
    EXPECT_LT(seen(), 0.9f) << "a tree hides nobody who fights";

    const glm::vec2 v2Stood = neighbour.GetObject().Position(), v2Seen = figure.Position();
    Hit(neighbour, 1);
    Frames(3);
    EXPECT_GT(Between(neighbour, v2Stood), 0.05f);
    EXPECT_LT(glm::distance(figure.Position(), v2Seen), 0.01f) << "one sees him struck before he flies";
}

TEST_F(FightTest, InACrowdThePlatesOfTheNearestCanBeRead)
{
    Make("<template name='eye'><o pos='13 5'><Camera size='4'/></o></template>");
    constexpr int CROWD = 12;
    GoTo({10, 5});
    for (int i = 0; i < CROWD; ++i)
        Put("monster_Sangshi1", HUSHED, {13 + 0.05f * float(i), 5}).Pause(CMonsterRoot::eHold::Plot);
    Seconds(2);
    const engine::Object& plates = *CWorldCanvas::Instance()->GetTransform_MonsterInfo();
    ASSERT_EQ(plates.ChildCount(), CROWD);
    for (int i = 0; i < CROWD; ++i) {
        EXPECT_TRUE(plates.Child(i)->IsActive());
        EXPECT_TRUE(i == 0 || plates.Child(i)->Position().x < plates.Child(i - 1)->Position().x)
            << "the nearest on top";
    }
    const int nTexts = plates.Child(0)->Find("Texts")->Get<engine::Canvas>()->Order();
    EXPECT_GT(nTexts, plates.GetAbove<engine::Canvas>()->Order()) << "the words of all lie over all bars";
    const CWorldCanvas& canvas = *CWorldCanvas::Instance();
    const int nIndicators = canvas.GetTransform_ComIndicator()->Get<engine::Canvas>()->Order();
    EXPECT_TRUE(nTexts < nIndicators && nIndicators < canvas.GetTransform_FlyHP()->Get<engine::Canvas>()->Order());
    const auto bar = [&](int nPlace) { return BoxOnScreen(*plates.Child(nPlace)->Find("Fill")); };
    EXPECT_FALSE(Meet(bar(CROWD - 1), bar(CROWD - 2)));
}

TEST_F(FightTest, WhomASceneTakesAwayHuntsNobody)
{
    constexpr int STEEPWOOD = 4, SLEEPER = 40101;
    CGameWorld::Active()->GoToScene(STEEPWOOD, STEEPWOOD);
    Frames();
    GoTo(CMonster::Find(SLEEPER)->GetTransform()->Position() + glm::vec2(1.5f, 0));
    ASSERT_TRUE(Endure(8, IsPlayerHunted));
    SetAliveState(SLEEPER, eMonsterAliveState::Dead);
    EXPECT_FALSE(IsPlayerHunted());
}

TEST_F(FightTest, WhoeverIsTakenAwayStopsWhateverItDid)
{
    for (int i = 0; i < 12; ++i) {
        CMonsterRoot& root = Put(i % 2 == 0 ? "monster_Sangshi1" : "monster_Wildboar", HUSHED, {14, 9});
        GoTo({12.5f, 9});
        Hit(root, 1);
        Frames(i * 15);
        root.GetMonster()->Release();
        EXPECT_FALSE(Mark());
        Frames(30);
    }
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

} // namespace
