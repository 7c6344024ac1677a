#include "combat/fight_part_monster.h"

#include "core/game_config.h"
#include "data/fields/monster.h"
#include "data/monster_config.h"
#include "data/table.h"
#include "entity/played.h"
#include "script/action_group.h"

static const CPartMaker<CFightPart_Monster> s_monster{eEntityType::Monster};
static const CPartMaker<CFightPart_NPC> s_npc{eEntityType::NPC};

namespace {

// Who belongs to which group by the table: asked for all the time, by everybody who watches a group.
std::unordered_map<int32_t, std::vector<engine::Ref<CFightPart_Monster>>> s_dicGroup;

} // namespace

const sMonsterConfig* CFightPart_Monster::GetConfig() const
{
    return Table<CMonsterConfigLoader>().GetConfig(Owner().GetConfigID());
}

bool CFightPart_Monster::OnCreate()
{
    const sMonsterConfig* pConfig = GetConfig();
    if (pConfig && pConfig->nBelongGroup != 0) {
        auto& listMember = s_dicGroup[pConfig->nBelongGroup];
        std::erase_if(listMember, [](const auto& pMember) { return !pMember; });
        listMember.emplace_back(this);
    }
    return CFightPart::OnCreate();
}

bool CFightPart_Monster::Active()
{
    m_changeCharacter = On<eMSG::Game_Character_ChangeCurCharacter>(*this, &CFightPart_Monster::OnChangeCurCharacter);
    return CFightPart::Active();
}

void CFightPart_Monster::DisActive()
{
    m_changeCharacter.End();
    CFightPart::DisActive();
}

// Who fights the character that the player leaves turns to the one whom the player takes.
void CFightPart_Monster::OnChangeCurCharacter(const eMSG::sCharacter_ChangeCurrentCharacter& change)
{
    if (!HasTarget() || GetCurTarget() != change.uOldCharacterUID)
        return;
    RemoveCurTarget();
    SetCurTarget(change.uCurCharacterUID);
}

// --- Blows

void CFightPart_Monster::Hit(const sFightData& data)
{
    IMonsterRoot* pRoot = Monster().GetMonsterRoot();
    if (pRoot && !pRoot->CanReceiveDamageWithCurState())
        return;
    m_uStruckBy = data.uAttackerUID;
    CFightPart::Hit(data);
    if (GetCurHP() < 1)
        return;
    if (!HasTarget())
        SetCurTarget(data.uAttackerUID);
    if (pRoot)
        pRoot->OnHit(data);
    ReduceHP(CalculateHitReduceHP(data), &data);
    Fire<eMSG::Game_Unit_OnHit>({Owner().GetUID(), data.uAttackerUID});
    FireGroupAttackEvent();
}

int32_t CFightPart_Monster::CalculateHitReduceHP(const sFightData& data) const
{
    const sMonsterConfig* pConfig = GetConfig();
    if (!pConfig)
        return data.nAttackValue;
    auto fValue = float(data.nAttackValue);
    if (data.nSunderArmor < pConfig->nArmor) {
        constexpr float LEFT = 1 - DGameConfig::nArmorReduceIndex / 100.f;
        fValue = std::trunc(fValue * std::pow(LEFT, float(pConfig->nArmor - data.nSunderArmor)));
    }
    const int32_t nGain = pConfig->GetDefense(data.nAttackValueType);
    return nGain <= -100 ? 0 : std::max(0, int32_t(std::ceil(fValue * float(nGain) / 100 + fValue)));
}

bool CFightPart_Monster::IsDead() const
{
    return Monster().GetPropNum(CPropValue::Original, MonsterField_AliveState) != 0 || CFightPart::IsDead();
}

void CFightPart_Monster::AddHP(int32_t nValue)
{
    const bool bIsHurt = GetCurHP() < GetMaxHP();
    CFightPart::AddHP(nValue);
    if (IMonsterRoot* pRoot = Monster().GetMonsterRoot(); pRoot && bIsHurt)
        pRoot->OnAddHP(nValue);
    Fire<eMSG::Game_Unit_HP_Change>({Owner().GetUID()});
}

// Nobody dies twice.
void CFightPart_Monster::ReduceHP(int32_t nValue, const sFightData* pData)
{
    if (IsDead())
        return;
    CFightPart::ReduceHP(nValue, pData);
    if (IMonsterRoot* pRoot = Monster().GetMonsterRoot())
        pRoot->OnReduceHP(nValue, pData);
    Fire<eMSG::Game_Unit_HP_Change>({Owner().GetUID()});
    Monster().TriggerCurAliveState(nullptr);
}

void CFightPart_Monster::DeadSelf()
{
    if (IsDead())
        return;
    Owner().SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 0);
    OnDead(nullptr);
    Monster().TriggerCurAliveState(nullptr);
}

void CFightPart_Monster::OnDead(const sFightData* pData)
{
    if (const auto* pClock = Played::DirectorPart<IClockPart>())
        Owner().SetPropNum(CPropValue::Original, WorldField_DeadTime, pClock->GetGameMinutes());
    if (IMonsterRoot* pRoot = Monster().GetMonsterRoot())
        pRoot->OnDead(pData);
    ExDeadAction();
    const sMonsterConfig* pConfig = GetConfig();
    if (auto* pAchieve = Played::DirectorPart<IAchievePart>(); pAchieve && pConfig)
        pAchieve->RecordKill(pConfig->nType, Monster().GetTransform());
    Fire<eMSG::Game_Unit_Dead>({Owner().GetUID(), Owner().GetConfigID(), pData ? pData->uAttackerUID : m_uStruckBy});
    FireGroupAttackEvent();
    RemoveCurTarget();
}

// Some deaths begin a scene or end a task, whoever was the cause.
void CFightPart_Monster::ExDeadAction() const
{
    const sMonsterConfig* pConfig = GetConfig();
    for (const int32_t nGroupID : pConfig ? pConfig->listDeadAction : std::vector<int32_t>())
        CActionFactory::ExAction(nGroupID, Owner().GetUID());
}

// --- Groups

void CFightPart_Monster::FireGroupAttackEvent() const
{
    if (GetBelongGroup() != 0)
        Fire<eMSG::Game_Unit_GroupAttack>({Owner().GetUID(), GetCurTarget(), GetBelongGroup()});
}

bool CFightPart_Monster::IsGroupMemberAllAlive() const
{
    const sMonsterConfig* pConfig = GetConfig();
    return pConfig && std::ranges::none_of(pConfig->listOberserGroup, [](int32_t nGroupID) {
               const auto found = s_dicGroup.find(nGroupID);
               return found != s_dicGroup.end() && std::ranges::any_of(found->second, [](const auto& pMember) {
                          return pMember && pMember->IsDead();
                      });
           });
}
