#include "ai/attack_move_front.h"
#include "ai/powder.h"
#include "combat/buff_part.h"
#include "engine/app/random.h"
#include "support/creature_test.h"

namespace {

constexpr int POWDER_BEETLE = 230202, SHOT_FIRER = 350100, GUEST = 50204, HOST = 230206;

class PowderTest : public CreatureTest {
protected:
    // The blasts that are due.
    static int Lit()
    {
        int nLit = 0;
        for (engine::Object& object : CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot()->Children())
            nLit += object.Get<CFlyObj_Powder>() != nullptr;
        return nLit;
    }
};

TEST_F(PowderTest, WhoIsFullOfItGoesOffOnceADeath)
{
    for (const auto& [szTemplate, nConfigID] :
         {std::pair("monster_BaoZhaJiaChong", POWDER_BEETLE), std::pair("monster_Baozhajiangshi", SHOT_FIRER)}) {
        SCOPED_TRACE(szTemplate);
        auto& fight = *Ines().GetPart<CFightPart>();
        const auto isHurt = [&] { return fight.GetCurHP() < fight.GetMaxHP(); };
        CMonsterRoot& root = Put(szTemplate, nConfigID, {14, 9});
        GoTo({12, 9});
        fight.FillHP();
        Hit(root, 10000);
        EXPECT_EQ(Lit(), 1);
        Seconds(0.9f);
        EXPECT_FALSE(isHurt()) << "there is time to get away";
        Seconds(0.4f);
        EXPECT_TRUE(isHurt());
        ASSERT_TRUE(WaitUntil([] { return Lit() == 0; }));

        fight.FillHP();
        root.Sleep();
        root.WakeUp();
        root.Pause(CMonsterRoot::eHold::Plot);
        root.Resume(CMonsterRoot::eHold::Plot);
        Frames();
        EXPECT_EQ(Lit(), 0) << "the body is only seen again";

        CMonsterRoot& loaded = *Summon(nConfigID, szTemplate, {16, 9}, {});
        loaded.GetMonster()->RecordAliveStateID(eMonsterAliveState::DeadBody);
        Frames();
        EXPECT_EQ(Lit(), 0) << "a save with a body";
        loaded.GetWorldRoot()->DestroyNow();

        while (root.GetMonster()->IsDead())
            root.GetMonster()->GetCurAliveState()->Exit();
        root.RespawnMonsterRoot();
        Frames();
        ASSERT_FALSE(root.GetMonster()->IsDead());
        Hit(root, 10000);
        EXPECT_EQ(Lit(), 1) << "another death";
        GoTo({4, 8});
        Seconds(1.5f);
        EXPECT_FALSE(isHurt()) << "she went away";
        root.GetWorldRoot()->DestroyNow();
        ASSERT_TRUE(WaitUntil([] { return Lit() == 0; }));
    }
}

TEST_F(PowderTest, NobodyElseGoesOff)
{
    Hit(Put("monster_BaoZhaJiaChong_Child", POWDER_BEETLE, {14, 9}), 10000);
    EXPECT_EQ(Lit(), 0);
}

TEST_F(PowderTest, ItIsFeltByWhomItHitsAndSparesItsKin)
{
    struct Picture : engine::Tracked {
        void OnShake(const eMSG::sCameraShakeData& shake) { listShake.push_back(shake.eType); }
        std::vector<eMSG::sCameraShakeData::eCameraShakeType> listShake;
    } picture;
    On<eMSG::Game_Camera_Shake>(picture, &Picture::OnShake);
    CMonsterRoot& kin = Put("monster_BaoZhaJiaChong", POWDER_BEETLE, {16, 9});
    const auto blow = [&] {
        Put("monster_BaoZhaJiaChong", POWDER_BEETLE, {14, 9}).GetFightPart()->ReduceHP(10000);
        Seconds(1.3f);
    };
    blow();
    EXPECT_TRUE(picture.listShake.empty()) << "she is far away";
    GoTo({12, 9});
    blow();
    EXPECT_EQ(picture.listShake, std::vector{eMSG::sCameraShakeData::Heavy});
    EXPECT_EQ(HPOf(*kin.GetMonster()), kin.GetFightPart()->GetMaxHP());
}

// --- Those who were never served

class GuestTest : public CreatureTest {
protected:
    // Seconds until it begins such a state again, or until it is in another.
    template <class State>
    float TimeIn(const CMonsterRoot& root, bool bIn)
    {
        float fTime = 0;
        while ((dynamic_cast<State*>(root.GetCurState()) != nullptr) == bIn && fTime < 60) {
            Ines().GetPart<CFightPart>()->FillHP();
            Frames();
            fTime += 1 / 60.0f;
        }
        return fTime;
    }
};

TEST_F(GuestTest, TheyChargeThriceAtMostAndRest)
{
    constexpr float CHARGE = 3, REST = 3; // it draws back, runs and lands
    engine::SeedRandom(1);                // he charges again every other time
    CMonsterRoot& guest = Put("monster_EGui", GUEST, {14, 9});
    GoTo({12, 9});
    Seconds(3);
    EXPECT_EQ(guest.GetCurState()->GetStateID(), 0) << "he doesn't like to make a fuss";
    Hit(guest, 1);
    float fLongest = 0;
    for (int i = 0; i < 12; ++i) {
        Hit(guest, 0); // who isn't struck gives up
        ASSERT_LT(TimeIn<CMonsterState_AttackMoveFront>(guest, false), 10);
        const float fTime = TimeIn<CMonsterState_AttackMoveFront>(guest, true);
        const float fCharges = (fTime - REST) / CHARGE;
        EXPECT_NEAR(fCharges, std::round(fCharges), 0.1f);
        EXPECT_GT(fCharges, 0.8f);
        fLongest = std::max(fLongest, fCharges);
    }
    EXPECT_NEAR(fLongest, 3, 0.2f);
}

TEST_F(GuestTest, TheHostTastesAndIsBetter)
{
    CMonsterRoot& host = Put("monster_EGuiWang", HOST, {14, 9});
    GoTo({12, 9});
    Hit(host, 400);
    const int nHurt = HPOf(*host.GetMonster());
    Endure(39);
    EXPECT_EQ(HPOf(*host.GetMonster()), nHurt) << "not yet";
    Endure(20);
    EXPECT_NEAR(HPOf(*host.GetMonster()), nHurt + 120, 24);
}

} // namespace
