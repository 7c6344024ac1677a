#include "character/character_state_base.h"
#include "character/player_root.h"
#include "core/event/listen.h"
#include "core/space/geometry.h"
#include "core/space/wayfen.h"
#include "core/space/wayfen_agent.h"
#include "data/fields/character.h"

namespace {

using enum sInputData::eInputType;
using enum sInputData::eInputJoystick;

class CCharacterStateIdle : public CCharacterStateBase {
public:
    void Active() override { PlayAnim(eCharaterAnimationState::Idle); }
};
const CStateMaker<CCharacterStateIdle> s_idle(eCharacterState::Idle);

class CCharacterStateRun : public CCharacterStateBase {
public:
    void Active() override { PlayAnim(eCharaterAnimationState::Run); }
    void SetInput(const sInputData& data) override
    {
        if (data.eJoystick == Move && data.eInput == PointerUp)
            GoNextState();
        else
            WalkByStick(data);
    }
};
const CStateMaker<CCharacterStateRun> s_run(eCharacterState::Run);

// Faster, as long as the breath lasts.
class CCharacterStateRunFast : public CCharacterStateBase {
public:
    bool CanActive(std::string&) const override
    {
        const auto* pLife = GetPart<ILifePart>();
        return pLife && pLife->GetCurEnergy() > 0;
    }
    void Active() override
    {
        m_running = EachFrame(*this, &CCharacterStateRunFast::OnFrameCallback);
        GetPart<ILifePart>()->ResetAddEnergyGap();
        m_nAddedProp = Master().GetPropNum(CPropValue::Original, CharacterField_RunFastAddSpeed);
        Master().AddPropNum(CPropValue::Gain, UnitField_MoveSpeed_Fast, m_nAddedProp);
        PlayAnim(eCharaterAnimationState::RunFast);
    }
    void ShutDown() override
    {
        m_running.End();
        const int32_t nGain = Master().GetPropNum(CPropValue::Gain, UnitField_MoveSpeed_Fast);
        if (const int32_t nAdded = std::exchange(m_nAddedProp, 0))
            Master().SetPropNum(CPropValue::Gain, UnitField_MoveSpeed_Fast, std::max(nGain - nAdded, 0));
    }
    void SetInput(const sInputData& data) override
    {
        const bool bReleased = data.eInput == PointerUp || (data.eInput == Cancel && data.eJoystick == FastRun);
        if (bReleased && data.eJoystick != Attack) {
            GoNextState();
        } else if (data.eJoystick == Move && data.eInput == Press) {
            PlayerMove(data.v2Dir, UnitField_MoveSpeed_Fast);
            PlayerRotate(data.v2Dir);
        }
    }

protected:
    void GoNextState() override { States().SetCurState(eCharacterState::Run); }

private:
    void OnFrameCallback(float fDt)
    {
        constexpr float fReduceEnergyCycle = 0.5f;
        auto* pLife = GetPart<ILifePart>();
        m_fReduceEnergyTimeCount += fDt;
        if (m_fReduceEnergyTimeCount >= fReduceEnergyCycle) {
            pLife->ReduceCurEnergy(Master().GetPropNum(CPropValue::AfterCul, CharacterField_Energy_ReduceByRunFast));
            m_fReduceEnergyTimeCount = std::fmod(m_fReduceEnergyTimeCount, fReduceEnergyCycle);
        }
        if (pLife->GetCurEnergy() < 1)
            GoNextState();
    }

    engine::Token m_running;
    float m_fReduceEnergyTimeCount = 0; // seconds that weren't paid for; the next sprint pays them
    int32_t m_nAddedProp = 0;           // to the speed, while it lasts
};
const CStateMaker<CCharacterStateRunFast> s_runFast(eCharacterState::RunFast);

// Goes somewhere by itself, by the player's agent.
class CCharacterStateAutoRun : public CCharacterStateFor<sAutoRunData> {
public:
    void ShutDown() override {}
    void BreakOff() override
    {
        if (WayfenAgent* pAgent = GetAgent(); pAgent && m_pCurData)
            pAgent->Stop();
        Tell(&sAutoRunData::onBreakOffCallback);
    }

protected:
    void OnActive(const sAutoRunData& data) override
    {
        WayfenAgent* pAgent = GetAgent();
        if (!pAgent)
            return;
        const int32_t nSpeed = Master().GetPropNum(CPropValue::AfterCul, UnitField_MoveSpeed_Fast);
        const auto run = [&](const engine::Path& path, bool bComplete) {
            if (!bComplete || nSpeed <= 0)
                return OnEnd();
            pAgent->SetDestination({
                .v2TargetPos = data.v2TargetPos,
                .eType = WayfenAgent::sAgentData::eMoveType::Run,
                .onFinfishCallback = {*this, &CCharacterStateAutoRun::OnReachCallback},
                .bMoveByTime = true,
                .fMoveTime = path.Length() / CUnitUtil::TranslateToWorld(float(nSpeed)),
            });
        };
        Wayfen2D::current().FindPath(Master().GetPlayerPos(), data.v2TargetPos, run);
    }

private:
    WayfenAgent* GetAgent() const
    {
        const CPlayerRoot* pRoot = CPlayerRoot::Get();
        return pRoot ? pRoot->GetObject().GetBelow<WayfenAgent>() : nullptr;
    }
    // Whoever waits for it finds the character idle.
    void OnReachCallback(bool)
    {
        OnEnd();
        Tell(&sAutoRunData::onEndCallback);
    }
};
const CStateMaker<CCharacterStateAutoRun> s_autoRun(eCharacterState::AutoRun);

// Interrupts whatever a blow can interrupt.
class CCharacterStateHit : public CCharacterStateBase {
public:
    void Active() override { OnEnd(); }
};
const CStateMaker<CCharacterStateHit> s_hit(eCharacterState::Hit);

class CCharacterStateDead : public CCharacterStateBase {};
const CStateMaker<CCharacterStateDead> s_dead(eCharacterState::Dead);

} // namespace
