#include "creatures/people/npc_root.h"

#include "ai/partrol_state.h"
#include "character/character_states.h"
#include "creatures/known.h"
#include "data/table.h"
#include "entity/npc.h"
#include "entity/played.h"
#include "parts/window_data.h"

void CNPCRoot::Create()
{
    CMonsterRoot::Create();
    const bool bIsNPC = dynamic_cast<const CNPC*>(GetEntity());
    const sNpcConfig* pConfig = bIsNPC ? Table<CNpcConfigLoader>().GetConfig(GetConfigID()) : nullptr;
    m_bCanShowTalkByConfig = pConfig && pConfig->bCanShowTalk;
}

bool CNPCRoot::CanOperateTalk() const
{
    const CFightPart* pFight = GetFightPart();
    return m_bCanShowTalkByConfig && pFight && !pFight->IsDead() && IsWell();
}

void CNPCRoot::OnClickOperate()
{
    const CFightPart* pFight = GetFightPart();
    if (!pFight || pFight->IsDead())
        return CMonsterRoot::OnClickOperate();
    ShowWnd(sNPCOptionData{GetUID()});
    if (auto* pStates = Played::CharacterPart<CCharacterStates>())
        pStates->SetCurState(sTalkData{GetUID()});
}

void CNPCRoot_Main::CreateFSMState(CMachine& machine)
{
    machine.AddState<CMonsterState_Partrol_NoSceneGrid>(Partrol).To<CTransition_NPCMain_Partrol_Talk>(Talk);
    machine.AddState<CMonsterState_Talk_NPCMain>(Talk).To<CTransition_NPCMain_Talk_Partrol>(Partrol);
}

// The talk may be over by now: who was held didn't hear its end.
void CMonsterState_Talk_NPCMain::OnActive()
{
    CMonsterState_Movement::OnActive();
    const auto* pStates = Played::CharacterPart<CCharacterStates>();
    if (!pStates || pStates->GetCurState() != eCharacterState::Talk)
        return m_pOwner->GiveUp();
    m_pOwner->PlayIdle();
    if (const CCharacter* pCharacter = Played::Character())
        m_pOwner->LookTo(pCharacter->GetPlayerPos() - Position());
}

// --- The signs over him: one to talk, one to search the body

namespace {

template <auto CAN>
class CPointView_NPC : public COperatePointView {
public:
    // The sign stands over his head, whichever way he was put there.
    void OnCreated() override
    {
        GetObject().SetRotation(0);
        COperatePointView::OnCreated();
    }
    bool IsCanShow() const override
    {
        const auto* pRoot = dynamic_cast<const CNPCRoot*>(m_pOperateRoot.Get());
        return pRoot && (pRoot->*CAN)();
    }
};
struct COperatePointView_NPCTalk : CPointView_NPC<&CNPCRoot::CanOperateTalk> {};
struct COperatePointView_NPCDead : CPointView_NPC<&CNPCRoot::CanOperatePickUp> {};
const engine::Registered<COperatePointView_NPCTalk, COperatePointView> s_talk;
const engine::Registered<COperatePointView_NPCDead, COperatePointView> s_dead;

} // namespace

struct CNPCRoot_BoDeng : CNPCRoot_Main {};
struct CMonsterBehaviorData_NPCMain : CMonsterBehaviorData_NPC {};
struct CMonsterBehaviorData_BoDeng : CMonsterBehaviorData_NPC {};

static const Known<CNPCRoot, CMonsterBehaviorData_NPC, CNPCRoot_Main, CMonsterBehaviorData_NPCMain, CNPCRoot_BoDeng,
                   CMonsterBehaviorData_BoDeng>
    s_known;
