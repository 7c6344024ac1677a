#include "creatures/call.h"

#include "core/space/wayfen.h"
#include "creatures/summon.h"
#include "sceneobj/scene_obj.h"

using sCallData = CMonsterBehaviorData_Caller::sCallData;

void Register(engine::FieldsOf<sCallData>& c)
{
    c.Field("nConfigID", &sCallData::nConfigID);
    c.Field("szPrefabName", &sCallData::szPrefabName);
    c.Field("nSpawnID", &sCallData::nSpawnID);
    c.Field("v2Offset", &sCallData::v2Offset);
}

void Register(engine::ClassOf<CMonsterBehaviorData_Caller>& c)
{
    c.Field("CallDataList", &CMonsterBehaviorData_Caller::CallDataList);
}

void CMonsterState_Call::OnActive()
{
    constexpr int32_t TEXT_CALL = 74444;
    constexpr float KEEP_TIME = 3;
    CMonsterState_Movement::OnActive();
    m_pOwner->Say({TEXT_CALL}, KEEP_TIME);
    m_pOwner->PlayAnim(eMonsterAnimationState::Call, 1, {}, {*this, &CMonsterState_Call::GoToExitState});
    CreateMonster();
}

void CMonsterState_Call::OnBreakOff()
{
    m_bIsHeard = false;
    CMonsterState_Movement::OnBreakOff();
}

void CMonsterState_Call::GoToExitState()
{
    m_bIsHeard = false;
    CMonsterState_Movement::GoToExitState();
}

void CMonsterState_Call::CreateMonster()
{
    if (std::exchange(m_bIsHeard, true))
        return;
    const CFightPart& own = *m_pOwner->GetFightPart();
    for (const sCallData& call : m_pOwner->DataOf<CMonsterBehaviorData_Caller>().CallDataList) {
        const std::optional<glm::vec2> v2Place = FindPlace(call);
        if (!v2Place)
            continue;
        if (const CMonsterRoot* pMade = Summon(call.nConfigID, call.szPrefabName, *v2Place, *m_pOwner)) {
            pMade->GetFightPart()->SetCurTarget(own.GetCurTarget());
            pMade->GetFightPart()->SetBelongGroup(own.GetBelongGroup());
        }
    }
}

// None when it should be something that this place doesn't have. Nobody comes out of a wall.
std::optional<glm::vec2> CMonsterState_Call::FindPlace(const sCallData& call) const
{
    const engine::Object* pSpawn = GetBehaviorData().partrol.pFleePoint.Get();
    if (call.nSpawnID != 0) {
        const auto* pSceneObj = CSceneObj::Find(call.nSpawnID);
        pSpawn = pSceneObj ? pSceneObj->GetTransform() : nullptr;
        if (!pSpawn)
            return std::nullopt;
    }
    const glm::vec2 v2Spawn = pSpawn ? pSpawn->Position() : Position();
    return Wayfen2D::current().CheckLOS(v2Spawn, v2Spawn + call.v2Offset) ? v2Spawn + call.v2Offset : v2Spawn;
}

void CMonsterState_Follow_Caller::OnActive()
{
    CMonsterState_TimedFollow::OnActive();
    m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Follow);
}
