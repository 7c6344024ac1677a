#include "data/fields/character.h"
#include "data/fields/materiel.h"
#include "entity/entity_system.h"
#include "entity/furniture.h"
#include "parts/clock_part.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "parts/team_part.h"
#include "support/played_test.h"

#include <random>

namespace {

constexpr int WORK_TABLE = 101, BOX = 104;

// Weapons, ammunition, traps, clothes, food, medicine, materials and a part for the work table.
constexpr int MODELS[] = {1101, 1102, 2411, 2421, 5203, 5204, 5301, 5402, 3101, 3103, 3104,
                          3106, 6101, 6105, 6201, 6204, 7101, 7103, 7310, 7401, 7402, 8101};

class BelongingsTest : public PlayedTest {
protected:
    int Any(int below) { return int(m_random() % unsigned(below)); }
    template <class List>
    auto& AnyOf(List& list)
    {
        return list[size_t(Any(int(std::size(list))))];
    }

    static CMateriel& Item(uint64_t uid) { return *EntitySystem().GetEntity<CMateriel>(uid); }

    static std::vector<const CContainer*> Containers()
    {
        std::vector<const CContainer*> all;
        std::vector<const CEntityBase*> owners{&Director()};
        for (const auto kind : {CEntitySystem::Character, CEntitySystem::Furniture, CEntitySystem::SceneObj,
                                CEntitySystem::NPC, CEntitySystem::Monster}) {
            for (const auto& [uid, entity] : EntitySystem().GetAllEntityMgr(kind))
                owners.push_back(entity);
        }
        for (const CEntityBase* owner : owners) {
            const auto* pack = owner->GetPart<CPackPart>();
            for (int type = 0; pack && type < int(eContainerType::End); ++type) {
                if (const CContainer* container = pack->GetContainer(eContainerType(type)))
                    all.push_back(container);
            }
            if (const auto* equipment = owner->GetPart<CEquipmentPart>())
                all.push_back(&equipment->GetContainer());
        }
        return all;
    }

    // How many there are of each item, and how good they are altogether.
    using Sums = std::map<int, std::pair<int, int>>;
    static Sums All()
    {
        Sums sums;
        std::map<uint64_t, int> places;
        for (const CContainer* container : Containers()) {
            for (const uint64_t uid : container->GetAllMateriel()) {
                ++places[uid];
                const CMateriel& item = Item(uid);
                if (container->IsLimitCover()) {
                    EXPECT_LE(item.GetNum(), item.GetConfig().nCoverNum) << item.GetConfigID();
                }
            }
        }
        for (const auto& [uid, entity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Materiel)) {
            const CMateriel& item = Item(uid);
            if (item.GetNum() == 0)
                continue;
            EXPECT_EQ(places[uid], 1) << item.GetConfigID() << " x " << item.GetNum();
            auto& [num, endurance] = sums[item.GetConfigID()];
            num += item.GetNum();
            endurance += item.GetNum() * item.GetPropNum(CPropValue::Original, MaterielField_Endurance);
        }
        return sums;
    }
    static std::string Told(const Sums& sums)
    {
        std::string told;
        for (const auto& [model, sum] : sums) {
            if (sum.first != 0)
                told += fmt::format("{}: {} ({})\n", model, sum.first, sum.second);
        }
        return told;
    }
    // What she gets from all that she wears.
    static std::string Gains()
    {
        std::string told;
        for (int slot = EntityBaseField_DBID + 1; slot < CharacterField_End; ++slot) {
            for (const auto value : {CPropValue::Gain, CPropValue::Percent}) {
                if (const int gain = Ines().GetPropNum(value, slot))
                    told += fmt::format("{}={} ", slot, gain);
            }
        }
        return told;
    }

    void Take()
    {
        const int model = AnyOf(MODELS);
        const ePackType pack = Any(2) == 0 ? ePackType::Bag : ePackType::Warehouse;
        const int percent = Any(2) == 0 ? 100 : 50;
        m_all[model].first += Pack().AddMateriel(pack, model, 1 + Any(40), percent, Any(10) == 0);
    }
    void Move();
    void Do(int what);

    std::mt19937 m_random{16};
    Sums m_all;
};

void BelongingsTest::Move()
{
    CPackPart& box = *Furniture(BOX).GetPart<CPackPart>();
    CContainer* const places[] = {&Pack().GetBag(), &Pack().GetWarehouse(),
                                  Pack().GetContainer(eContainerType::Exchange),
                                  box.GetContainer(eContainerType::Working)};
    CContainer& from = *AnyOf(places);
    if (!from.GetAllMateriel().empty())
        from.MoveMateriel(AnyOf(from.GetAllMateriel()), 1 + Any(60), *AnyOf(places), Any(10) == 0);
}

void BelongingsTest::Do(int what)
{
    CContainer& pack = Any(2) == 0 ? Pack().GetBag() : Pack().GetWarehouse();
    const uint64_t uid = pack.GetAllMateriel().empty() ? 0 : AnyOf(pack.GetAllMateriel());
    switch (what) {
    case 0: return Take();
    case 1:
    case 2: return Move();
    case 3:
        if (uid != 0 && Worn().CanEquip(Item(uid).GetConfigID())) {
            const bool hand = Item(uid).GetConfig().eEquipLocate == sMaterielConfig::eEquipPart::ShortCut;
            if (!hand || std::ranges::any_of(Worn().GetShortcutArray(), &CEquipmentSlot::IsEmpty))
                Worn().Equip(pack.TakeOut(uid, hand ? Item(uid).GetConfig().nCoverNum : 1)->GetUID());
        }
        return;
    case 4: return Worn().UnEquip(AnyOf(Worn().GetContainer().GetAllMateriel()));
    case 5: return Worn().EquipAmmo(uid, Any(3), pack);
    case 6: return Worn().SetCurrentShortcut(Any(4));
    case 7: return Worn().UseInHand();
    case 8: return Worn().UseAmmoInHand();
    case 9: return Worn().ReduceEnduranceByHit(Any(40));
    case 10:
        Director().GetCurrentCharacter()->SetPropNum(CPropValue::Original, CharacterField_Hungry_Cur, 150);
        return Director().GetPart<CClockPart>()->AddTime(CGameTime(Any(4000)));
    case 11:
        if (uid != 0 && Item(uid).GetConfig().eClass == sMaterielConfig::eMaterielClass::eMedicament)
            Item(uid).OnUse(Director().GetCurrentCharacter()->GetUID());
        return;
    case 12: {
        const auto& people = EntitySystem().GetAllEntityMgr(CEntitySystem::Character);
        return Director().GetPart<CTeamPart>()->SetCurrentCharacter(
            std::next(people.begin(), Any(int(people.size())))->first);
    }
    case 13:
        if (uid != 0 && Furniture(WORK_TABLE).GetPart<CEquipmentPart>()->CanEquip(Item(uid).GetConfigID()))
            Furniture(WORK_TABLE).GetPart<CEquipmentPart>()->Equip(pack.TakeOut(uid, 1)->GetUID());
        return;
    case 14:
        if (Any(3) == 0)
            Pack().StoreBag();
        return Pack().TakeBackOffer();
    }
}

TEST_F(BelongingsTest, NothingIsLostDoubledOrNewAgainWhateverOneDoes)
{
    constexpr int OPERATIONS = 1500, KINDS = 15;
    m_all = All();
    for (int i = 0; i < OPERATIONS && !HasFailure(); ++i) {
        const int what = Any(KINDS);
        SCOPED_TRACE(fmt::format("step {}: {}", i, what));
        Do(what);
        Sums now = All();
        for (const auto& [model, sum] : now)
            m_all.try_emplace(model);
        for (const auto& [model, before] : m_all) {
            const auto sum = now[model];
            const int gone = before.first - sum.first;
            EXPECT_GE(gone, 0) << "there are more of " << model;
            EXPECT_LE(gone, what == 7 || what == 8 || what == 11) << model;
            const bool wears = what == 7 || what == 9 || what == 10 || what == 12;
            EXPECT_TRUE(what == 0 || sum.second <= before.second) << model << " is better than it was";
            EXPECT_TRUE(what == 0 || wears || sum.second == before.second) << model << " has worn";
        }
        m_all = now;
        if (i % 100 != 99)
            continue;
        Director().GetPart<CTeamPart>()->SetCurrentCharacter(Ines().GetUID());
        Worn().ChangeToDefaultShortcut();
        const std::string gains = Gains();
        SaveAndLoad();
        Worn().ChangeToDefaultShortcut();
        EXPECT_EQ(Told(All()), Told(m_all));
        EXPECT_EQ(Gains(), gains);
    }
}

} // namespace
