#include "ai/dead_state.h"
#include "ai/flee.h"
#include "ai/machine.h"
#include "ai/partrol_state.h"
#include "combat/fight_unit.h"
#include "creatures/known.h"
#include "entity/materiel.h"
#include "entity/part_needs.h"

// Who harms nobody: the hen, which runs from all but who wears a hen, and the tortoises, which shut.

namespace {

constexpr sBehaviorTuning CHICKEN{.Dist_FindTarget = 200, .Dist_nEnterFlee = 150, .Flee_nDistance = 400};
constexpr sBehaviorTuning TORTOISE_WARM{.Dist_FindTarget = 300, .Dist_nEnterDefense = 150, .Dist_nExitDefense = 400};
constexpr sBehaviorTuning TORTOISE_WARM_BIG = Like(TORTOISE_WARM, [](sBehaviorTuning& t) {
    t.Dist_HitMove = 0;
    t.Dist_DeadMove = 0;
});

} // namespace

struct CMonsterBehaviorData_Chicken : CBehaviorDataOf<CHICKEN> {};
struct CMonsterBehaviorData_TortoiseWarm : CBehaviorDataOf<TORTOISE_WARM> {};
struct CMonsterBehaviorData_TortoiseWarmBig : CBehaviorDataOf<TORTOISE_WARM_BIG> {};

class CMonsterState_Partrol_Chicken : public CMonsterState_Partrol {
protected:
    void OnActive() override
    {
        m_listening += EachFrame(*this, &CMonsterState_Partrol_Chicken::SeekTarget);
        CMonsterState_Partrol::OnActive();
    }

private:
    // Takes up the first enemy who is near enough. One who wears a straw hen on the head makes it look at nobody.
    void SeekTarget()
    {
        for (const engine::Ref<CEntityUnit>& pRival : FindRivals(*m_pOwner->GetMonster())) {
            if (WearsHen(*pRival))
                return;
            if (glm::distance(Position(), pRival->GetTransform()->Position()) > ToWorld(Tuning().Dist_FindTarget))
                continue;
            m_pOwner->GetFightPart()->SetCurTarget(pRival->GetUID());
            TickTransitions();
            return;
        }
    }
    static bool WearsHen(const CEntityUnit& unit)
    {
        constexpr int32_t STRAW_HEN = 3311;
        const auto* pEquipment = unit.GetPart<IEquipmentPart>();
        const CMateriel* pHat = pEquipment ? pEquipment->GetWorn(sMaterielConfig::eEquipPart::Head) : nullptr;
        return pHat && pHat->GetConfigID() == STRAW_HEN;
    }
};

// Forgets whom it ran from when it gets there.
class CMonsterState_FleeFarAway_Chicken : public CMonsterState_FleeFarAwayOnce {
protected:
    void OnDestinationReached(bool bArrived) override
    {
        m_pOwner->GetFightPart()->RemoveCurTarget();
        CMonsterState_FleeFarAwayOnce::OnDestinationReached(bArrived);
    }
};

class CMonsterRoot_Chicken : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Flee, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_Chicken>(Partrol)
            .To<CTransition_Update_DistToTarget>(Flee, ToWorld(CHICKEN.Dist_nEnterFlee), eCompareType::Less)
            .To<CTransition_Event_OnHit>(Flee);
        machine.AddState<CMonsterState_FleeFarAway_Chicken>(Flee, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

class CMonsterRoot_TortoiseWarm : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Defense, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Dist = CTransition_RealTime_DistToTarget;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDist>(Partrol)
            .To<Dist>(Defense, 0.5f, ToWorld(TORTOISE_WARM.Dist_nEnterDefense), eCompareType::Less)
            .To<CTransition_Event_OnHit>(Defense);
        machine.AddState<CMonsterState_Defense_TortoiseWarm>(Defense).To<Dist>(
            Partrol, 0.5f, ToWorld(TORTOISE_WARM.Dist_nExitDefense), eCompareType::Greater);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};
struct CMonsterRoot_TortoiseWarmBig : CMonsterRoot_TortoiseWarm {};

static const Known<CMonsterBehaviorData_Chicken, CMonsterBehaviorData_TortoiseWarm,
                   CMonsterBehaviorData_TortoiseWarmBig, CMonsterRoot_Chicken, CMonsterRoot_TortoiseWarm,
                   CMonsterRoot_TortoiseWarmBig>
    s_known;
