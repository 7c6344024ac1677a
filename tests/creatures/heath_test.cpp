#include "character/character_states.h"
#include "combat/monster_shell.h"
#include "engine/app/random.h"
#include "engine/audio/mixer.h"
#include "support/creature_test.h"

#include <set>

namespace {

constexpr int DOG = 40204, PORCUPINE = 40208, HEN = 50201, KING = 50210, STINKER = 230201, GUARD = 680203;
constexpr glm::vec2 MIDDLE{12, 9};

class HeathTest : public CreatureTest {
protected:
    static engine::Object& Place() { return *CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot(); }
    template <class Kind>
    static std::vector<Kind*> FlyingHere()
    {
        std::vector<Kind*> list;
        for (engine::Object& child : Place().Children()) {
            if (auto* pKind = child.Get<Kind>())
                list.push_back(pKind);
        }
        return list;
    }
    static bool IsIn(const CMonsterRoot& root, int nState) { return root.GetCurState()->GetStateID() == nState; }
};

TEST_F(HeathTest, AHurtDogKeepsOffHealsAndComesBack)
{
    enum { Partrol, Seek, Follow };
    GoTo(MIDDLE);
    CMonsterRoot& dog = Put("monster_Lang", DOG, {14, 9});
    EXPECT_TRUE(WaitUntil([&] { return IsIn(dog, Seek); }));
    Hit(dog, HPOf(*dog.GetMonster()) * 3 / 4);
    EXPECT_TRUE(WaitUntil([&] { return IsIn(dog, Follow); }));
    Seconds(3);
    const float fKept = Between(dog, Ines().GetPlayerPos());
    EXPECT_NEAR(fKept, 3.25f, 1.1f);
    Ines().GetPart<CCharacterStates>()->SetCurState(eCharacterState::Attack, true);
    bool bFarther = false;
    for (int i = 0; i < 120; ++i) {
        Ines().GetPart<CCharacterStates>()->SetCurState(eCharacterState::Attack, true);
        Frames();
        bFarther |= Between(dog, Ines().GetPlayerPos()) > fKept + 0.5f;
    }
    EXPECT_TRUE(bFarther) << "it fears a weapon that is swung";

    const int nHurt = HPOf(*dog.GetMonster());
    Seconds(31);
    EXPECT_GT(HPOf(*dog.GetMonster()), nHurt);
    Hit(dog, 10000);
    Seconds(31);
    EXPECT_EQ(HPOf(*dog.GetMonster()), 0) << "the dead don't heal";
}

// There its walk would begin and end at once, and so on.
TEST_F(HeathTest, ADogStandsAtTheEdgeOfWhereItWantsToBe)
{
    enum { Partrol, Seek, Follow };
    constexpr float EDGE = 5.2f;
    GoTo({0, 9});
    CMonsterRoot& dog = Put("monster_Lang", DOG, {EDGE, 9});
    Hit(dog, HPOf(*dog.GetMonster()) * 3 / 4);
    for (const float fX : {std::nextafter(EDGE, 0.0f), EDGE, std::nextafter(EDGE, 9.0f)}) {
        dog.SetCurState(Seek);
        dog.GetObject().SetPosition({fX, 9});
        Ines().GetPart<CCharacterStates>()->SetCurState(eCharacterState::Attack, true);
        dog.SetCurState(Follow);
        EXPECT_TRUE(IsIn(dog, Follow));
    }
}

TEST_F(HeathTest, AHurtDogInACornerDoesntGrowlInEveryFrame)
{
    enum { Partrol, Seek, Follow };
    Make("<template name='corner'><o pos='14 9'><o pos='0.6 0'><Box size='0.2 3'/></o><o pos='0 0.6'><Box size='3 "
         "0.2'/></o>"
         "<o pos='0 -0.6'><Box size='3 0.2'/></o></o></template>");
    CMonsterRoot& dog = Put("monster_Dog", DOG, {14, 9});
    GoTo({12.8f, 9});
    dog.GetFightPart()->SetCurTarget(Ines().GetUID());
    dog.GetFightPart()->ReduceHP(HPOf(*dog.GetMonster()) * 9 / 10);
    dog.SetCurState(Follow);
    Seconds(1);
    engine::Mixer::Get().ForgetPlayed();
    Seconds(3);
    ASSERT_TRUE(IsIn(dog, Follow));
    EXPECT_LT(
        std::ranges::count(engine::Mixer::Get().Played(), "sound_monster_dog_idle.mp3", &engine::PlayedSound::sound),
        3);
}

TEST_F(HeathTest, AHenRunsFromAllButWhoWearsAHen)
{
    constexpr int STRAW_HEN = 3311;
    GoTo({8, 9});
    CMonsterRoot& hen = Put("monster_Chicken", HEN, MIDDLE);
    Seconds(1);
    EXPECT_LT(Between(hen, MIDDLE), 0.5f);
    GoTo(MIDDLE - glm::vec2(1.5f, 0));
    EXPECT_TRUE(WaitUntil([&] { return Between(hen, Ines().GetPlayerPos()) > 3; }));
    EXPECT_GT(
        std::ranges::count(engine::Mixer::Get().Played(), "sound_monster_hen_flee.mp3", &engine::PlayedSound::sound),
        0);

    Equip(STRAW_HEN);
    EXPECT_TRUE(WaitUntil([&] { return Between(hen, MIDDLE) < 0.3f; })) << "she comes back to her";
    GoTo(MIDDLE + glm::vec2(0.9f, 0));
    Seconds(2);
    EXPECT_LT(Between(hen, MIDDLE), 0.5f);
    Hit(hen, 1);
    EXPECT_TRUE(WaitUntil([&] { return Between(hen, Ines().GetPlayerPos()) > 3; })) << "but a blow is a blow";
}

// It finds no way out, and sets out again at once.
TEST_F(HeathTest, ACorneredHenDoesntCryInEveryFrame)
{
    enum { Partrol, Flee };
    GoTo({0, 9});
    CMonsterRoot& hen = Put("monster_Chicken", HEN, MIDDLE);
    Seconds(1);
    engine::Mixer::Get().ForgetPlayed();
    for (int i = 0; i < 90; ++i) {
        hen.SetCurState(Partrol);
        hen.SetCurState(Flee);
        Frames();
    }
    EXPECT_EQ(
        std::ranges::count(engine::Mixer::Get().Played(), "sound_monster_hen_flee.mp3", &engine::PlayedSound::sound),
        2);
}

// Each quill is once so near to who let it go.
TEST_F(HeathTest, QuillsGoRound)
{
    const auto look = [&](const char* szTemplate, int nConfigID, float fFirst, int nWays, int nQuills) {
        SCOPED_TRACE(szTemplate);
        engine::SeedRandom(1);
        GoTo(MIDDLE);
        CMonsterRoot& beast = Put(szTemplate, nConfigID, {14.5f, 9});
        beast.GetFightPart()->SetCurTarget(Ines().GetUID());
        Hit(beast, 1);
        std::set<int> ways;
        int nCount = 0;
        for (int i = 0; i < int(fFirst * 60); ++i) {
            Ines().GetPart<CFightPart>()->FillHP();
            Frames();
            for (const CFlyObj_Ammo* pQuill : FlyingHere<CFlyObj_Ammo>()) {
                const float fDist = Between(beast, pQuill->GetObject().Position());
                ways.insert(int(std::lround(pQuill->GetObject().Rotation() * 4)) % 1440);
                nCount += fDist > 0.1f && fDist <= 0.1f + 13.0f / 60;
            }
        }
        EXPECT_GE(int(ways.size()), nWays);
        EXPECT_GE(nCount, nQuills);
        beast.GetMonster()->Release();
        Seconds(2);
    };
    look("monster_Haozhu", PORCUPINE, 12, 25, 40);
    look("monster_Haozhuwang", KING, 30, 32, 60);
}

TEST_F(HeathTest, AStinkersCloudWaitsForThePlayerAndThenHarmsEverybody)
{
    GoTo({7, 9});
    CMonsterRoot& guard = Put("monster_Cunzhuangshouwei", GUARD, MIDDLE);
    CMonsterRoot& stinker = Put("monster_Chouyou_Zhudong", STINKER, MIDDLE + glm::vec2(1.4f, 0));
    guard.Pause(CMonsterRoot::eHold::Plot);
    ASSERT_TRUE(WaitUntil([&] { return !FlyingHere<CFlyObj_ChouyouShell_Attack>().empty(); }));
    stinker.Pause(CMonsterRoot::eHold::Plot);
    Seconds(1.5f);
    const int nHP = HPOf(*guard.GetMonster());
    EXPECT_EQ(nHP, guard.GetFightPart()->GetMaxHP());
    GoTo(FlyingHere<CFlyObj_ChouyouShell_Attack>().front()->GetObject().Position());
    Seconds(2.5f);
    EXPECT_LT(HPOf(*guard.GetMonster()), nHP);
    EXPECT_LT(HPOf(Ines()), Ines().GetPart<CFightPart>()->GetMaxHP());
}

} // namespace
