#include "data/fields/director.h"
#include "data/save_records.h"
#include "engine/app/preferences.h"
#include "entity/director.h"
#include "entity/entity_system.h"
#include "entity/player.h"
#include "support/memory_save.h"
#include "support/world_test.h"

namespace {

std::string s_heard;

// Notes what it is told, and refuses when it is to.
class Unit;
template <int nSlot>
struct Part : CPart<Unit, nSlot> {
    static constexpr int SLOT = nSlot;
    bool Hear(const char* what) const
    {
        s_heard += fmt::format("{}{} ", what, SLOT);
        return !refuses;
    }
    bool Active() override
    {
        if (leaves)
            this->GetEntity()->Release();
        return Hear("active");
    }
    void DisActive() override
    {
        Hear("sleep");
        if (leavesAsleep)
            this->GetEntity()->Release();
    }
    bool OnSetDataFromDB(const sDBEntityBase&) override { return Hear("read"); }
    bool OnExportDataToDB(sDBEntityBase&) override { return Hear("write"); }
    void OnRelease() override { Hear("release"); }

    bool refuses = false;
    bool leaves = false; // takes its entity with it
    bool leavesAsleep = false;
};
// No real one is of this type, whose own parts would come in between.
const CPartMaker<Part<6>> s_six{eEntityType::Unit};
const CPartMaker<Part<1>> s_one{eEntityType::Unit};

// A unit's two levels of properties and two parts; it is in a kind map, as all kinds are.
class Unit : public CSavedLevel<CEntityBase, eEntityUnitField> {
public:
    Unit() : CSavedLevel(eEntityType::Unit, UnitPart_End) {}
    static Unit* create(int id) { return Make<Unit>(sEntityBaseBuild(id)); }

protected:
    bool OnCreate(const sEntityBaseBuild& build) override
    {
        BindPart(6);
        BindPart(1);
        BindPart(7); // nobody made one
        EntitySystem().AddEntityMgr(CEntitySystem::Monster, GetUID(), *this);
        return build.nConfigID != 0;
    }
    void OnRelease() override { s_heard += "gone "; }
};

class EntityTest : public WorldTest {
protected:
    EntityTest() { Heard(); }
    std::string Heard() { return std::exchange(s_heard, {}); }

    CEntitySystem& m_system = *CClientGlobal::CreateClientGlobal()->GetEntitySystem();
};

TEST(PropValue, AddsItsBonuses)
{
    struct Case {
        int original, gain, percent, result;
    };
    for (const Case& one : {Case{100, 0, 10, 110},
                            {100, 0, -100, 0},
                            {100, 0, -150, 0},
                            {100, 0, 0, 100},
                            {90, 0, 30, 116},
                            {7, 0, -30, 4},
                            {50, 25, 20, 90},
                            {2000000000, 0, 50, 2147483647}}) {
        CPropValue value;
        value.SetValue(CPropValue::Original, one.original);
        value.SetValue(CPropValue::Gain, one.gain);
        value.SetValue(CPropValue::Percent, one.percent);
        EXPECT_EQ(value.GetValue(CPropValue::AfterCul), one.result) << one.original;
    }
}

TEST_F(EntityTest, LivesUntilItIsReleased)
{
    Unit* unit = Unit::create(1000);
    EXPECT_EQ(unit->GetUID(), 2u);
    EXPECT_EQ(m_system.GetEntity<Unit>(2), unit);
    EXPECT_EQ(m_system.GetEntity<CPlayer>(2), nullptr);
    EXPECT_EQ(Unit::create(0), nullptr);
    EXPECT_EQ(m_system.GetAllEntityMgr(CEntitySystem::Monster).size(), 1u);
    EXPECT_EQ(m_system.GenerrateUID(), 4u);
    EXPECT_EQ(Heard(), "gone release1 release6 ");

    EXPECT_FALSE(unit->AddPart(std::make_unique<Part<1>>()));
    EXPECT_FALSE(unit->AddPart(std::make_unique<Part<8>>()));
    EXPECT_FALSE(unit->AddPart(std::make_unique<Part<-1>>()));
    EXPECT_FALSE(unit->SetPropNum(CPropValue::Original, UnitField_End, 1));
    EXPECT_FALSE(unit->SetPropNum(CPropValue::Original, -1, 1));

    const engine::Ref<Unit> ref = unit;
    unit->Release();
    EXPECT_FALSE(ref);
    EXPECT_EQ(unit->GetConfigID(), 0);
    EXPECT_EQ(unit->GetPart(1), nullptr);
    EXPECT_EQ(m_system.GetEntity(2), nullptr);
    unit->Release();
    EXPECT_EQ(Heard(), "gone release1 release6 ");
}

TEST_F(EntityTest, IsReleasedOnceAlsoWhenItsEndLeadsToThat)
{
    Unit& unit = *Unit::create(1000);
    unit.Active();
    Heard();
    unit.GetPart<Part<1>>()->leavesAsleep = true;
    unit.Release();
    EXPECT_EQ(Heard(), "sleep1 gone release1 release6 ");
}

TEST_F(EntityTest, PartsGoBySlotUntilOneRefuses)
{
    Unit& unit = *Unit::create(1000);
    sDBMonster record;
    EXPECT_TRUE(unit.Active());
    EXPECT_EQ(unit.GetPropNum(CPropValue::Original, EntityBaseField_FirstLogin), 1);
    unit.GetPart<Part<1>>()->refuses = true;
    EXPECT_FALSE(unit.Active());
    unit.DisActive();
    EXPECT_FALSE(unit.OnExportDataToDB(&record));
    EXPECT_FALSE(unit.OnSetDataFromDB(&record));
    EXPECT_EQ(Heard(), "active1 active6 active1 sleep1 sleep6 write1 read1 ");
    unit.GetPart<Part<1>>()->refuses = false;
    unit.GetPart<Part<1>>()->leaves = true;
    unit.Active();
    EXPECT_EQ(Heard(), "sleep1 sleep6 gone release1 release6 active1 ");
}

TEST_F(EntityTest, SavesItsOwnPropertiesByName)
{
    Unit& unit = *Unit::create(1000);
    unit.SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 70);
    unit.SetPropNum(CPropValue::Gain, UnitField_Hp_Cur, 5);
    sDBMonster record;
    EXPECT_TRUE(unit.OnExportDataToDB(&record));
    EXPECT_EQ(record.PropTable.Get("UnitField_Hp_Cur"), 70);
    EXPECT_EQ(record.PropTable.Get("EntityBaseField_ConfigID"), 1000);
    EXPECT_EQ(record.PropTable.Find("UnitField_Hp_Max"), nullptr);

    record.PropTable["UnitField_Hp_Max"] = 99;
    record.PropTable["UnitField_SaveBegin"] = 99;
    Unit& other = *Unit::create(7);
    EXPECT_TRUE(other.OnSetDataFromDB(&record));
    EXPECT_EQ(other.GetConfigID(), 1000);
    EXPECT_EQ(other.GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur), 70);
    EXPECT_EQ(other.GetPropNum(CPropValue::Original, UnitField_Hp_Max), 0);
    EXPECT_EQ(other.GetPropNum(CPropValue::Original, UnitField_SaveBegin), 0);
}

TEST_F(EntityTest, ThereIsOneOfEachKey)
{
    Unit& first = *Unit::create(1);
    Unit& second = *Unit::create(2);
    m_system.AddEntityMgr(CEntitySystem::Monster, first.GetUID(), second);
    EXPECT_TRUE(m_log.Has("重复添加实体管理：eType = Monster,ID = 2"));
    second.Release();
    EXPECT_EQ(m_system.GetEntityMgr(CEntitySystem::Monster, 2), &first) << "only who is in a place leaves it";
    first.Release();
    EXPECT_TRUE(m_system.GetAllEntityMgr(CEntitySystem::Monster).empty());
}

TEST_F(EntityTest, TheRootIsBuiltAgainAfterItsRelease)
{
    for (int i = 0; i < 2; ++i) {
        CEntitySystem& system = *CClientGlobal::CreateClientGlobal()->GetEntitySystem();
        Unit* unit = Unit::create(1000);
        EXPECT_EQ(unit->GetUID(), 2u);
        system.AddEntityMgr(CEntitySystem::DBID, 77, *unit);
        EXPECT_NE(CPlayer::create(sEntityBaseBuild(0)), nullptr);
        const engine::Ref<Unit> ref = unit;
        CClientGlobal::CreateClientGlobal()->Release();
        EXPECT_EQ(CClientGlobal::Instance(), nullptr);
        EXPECT_FALSE(ref);
        EXPECT_EQ(Heard(), "gone release1 release6 ");
        Frames();
        EXPECT_EQ(engine::Object::FindRoot("ClientGlobal"), nullptr);
    }
}

// --- The account's player

TEST_F(EntityTest, ThePlayerKnowsWhatTheWorldHasSpent)
{
    CPlayer& player = *CPlayer::create(sEntityBaseBuild(0));
    EXPECT_EQ(CPlayer::create(sEntityBaseBuild(0)), &player);
    EXPECT_TRUE(m_log.Has("重复创建player对象"));
    sDBPlayer record;
    record.PropTable["PlayerField_Diamond"] = 100;
    EXPECT_TRUE(player.OnSetDataFromDB(&record));
    EXPECT_EQ(player.GetDiamondNum(), 100);

    MemorySave save;
    save.record.emplace();
    save.diamonds = 20;
    EXPECT_EQ(player.GetDiamondNum(), 80);
    EXPECT_EQ(player.GetDiamondNum(), 80);
    EXPECT_EQ(save.asked, 1);

    CDirector director;
    director.CEntityBase::Create(sEntityBaseBuild(0));
    director.SetPropNum(CPropValue::Original, DirectorField_UseDiamond, 30);
    m_system.SetDirector(&director);
    EXPECT_EQ(player.GetDiamondNum(), 70);
    m_system.SetDirector(nullptr, true);
    director.CEntityBase::Release();
    EXPECT_EQ(player.GetDiamondNum(), 80);
    EXPECT_EQ(save.asked, 2);
    save.record.reset();
    EXPECT_EQ(player.GetDiamondNum(), 100);
}

TEST_F(EntityTest, TheJoystickModeIsRemembered)
{
    CPlayer& player = *CPlayer::create(sEntityBaseBuild(0));
    player.SetJoysotickOperateType(eJoystickOperateType::EightDir);
    EXPECT_EQ(player.GetJoystickOperateType(), eJoystickOperateType::EightDir);
    engine::preferences::SetInt("OperateType", 5);
    EXPECT_EQ(player.GetJoystickOperateType(), eJoystickOperateType::Default);
    EXPECT_EQ(engine::preferences::GetInt("OperateType"), 5);
}

} // namespace
