#include "character/character_state_base.h"
#include "character/player_root.h"
#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "entity/game_world.h"

#include <glm/geometric.hpp>

namespace {

// Takes its time, and tells whoever asked for it how it ended.
template <class Data>
class CTimedState : public CCharacterStateFor<Data> {
public:
    void ShutDown() override { Finish(&Data::onEndCallback); }
    void BreakOff() override { Finish(&Data::onBreakOffCallback); }

protected:
    void OnActive(const Data& data) override
    {
        m_timer = After(data.fRealTime, *this, &CTimedState::OnTimer);
        constexpr float fUnderfoot = 0.3f; // what she stands on lies before her either way
        if (glm::length(data.v2Way) > fUnderfoot)
            this->PlayerRotate(data.v2Way);
        if (const CPlayerRoot* pRoot = CPlayerRoot::Get()) // hands at work
            CAudioUtil::Instance().PlayEffect("sound_player_collect.mp3", &pRoot->GetObject(), false);
    }
    virtual void OnFinish() {}

private:
    void OnTimer() { this->OnEnd(); }
    void Finish(engine::Callback<void()> Data::*callback)
    {
        m_timer.End();
        OnFinish();
        this->Tell(callback);
    }

    engine::Token m_timer;
};

class CCharacterStateCollect : public CTimedState<sCollectData> {
protected:
    void OnActive(const sCollectData& data) override
    {
        CTimedState::OnActive(data);
        PlayAnim(eCharaterAnimationState::Collect);
    }
};
const CStateMaker<CCharacterStateCollect> s_collect(eCharacterState::Collect);

class CCharacterStateOperate : public CTimedState<sOperateData> {
protected:
    void OnActive(const sOperateData& data) override
    {
        constexpr int32_t TEXT_WORKING = 1816;
        CTimedState::OnActive(data);
        PlayAnim(eCharaterAnimationState::Operate);
        m_fTimeCount = 0;
        m_filling = EachFrame(*this, &CCharacterStateOperate::OnFrameCallback);
        if (CPlayerRoot* pRoot = CPlayerRoot::Get()) {
            pRoot->ShowOperateBar(true);
            pRoot->SetOperateBarValue(0);
            pRoot->SetOperateBarTips(data.szTextTips.empty() ? TextOf(TEXT_WORKING) : data.szTextTips);
        }
        // Who still holds a stick would break it off at once.
        Fire<eMSG::Game_Joystick_Move_Reset>();
        Fire<eMSG::Game_Joystick_Attack_Reset>();
    }
    void OnFinish() override
    {
        m_filling.End();
        if (CPlayerRoot* pRoot = CPlayerRoot::Get())
            pRoot->ShowOperateBar(false);
    }

private:
    void OnFrameCallback(float fDt)
    {
        m_fTimeCount += fDt;
        if (CPlayerRoot* pRoot = CPlayerRoot::Get(); pRoot && m_pCurData->fRealTime > 0)
            pRoot->SetOperateBarValue(std::min(m_fTimeCount / m_pCurData->fRealTime, 1.0f));
    }

    float m_fTimeCount = 0;
    engine::Token m_filling;
};
const CStateMaker<CCharacterStateOperate> s_operate(eCharacterState::Operate);

// Faces somebody. It has no end of its own: whoever walks on or is hit has said enough.
class CCharacterStateTalk : public CCharacterStateFor<sTalkData> {
public:
    void ShutDown() override
    {
        if (const std::optional<sTalkData> data = std::exchange(m_pCurData, {}))
            Fire<eMSG::Game_Character_ExitTalkState>({data->uTarget});
    }

protected:
    void OnActive(const sTalkData& data) override
    {
        PlayAnim(eCharaterAnimationState::Idle);
        const auto* pTarget = EntitySystem().GetEntity<CEntityUnit>(data.uTarget);
        if (const engine::Object* pBody = pTarget ? pTarget->GetTransform() : nullptr)
            PlayerRotate(pBody->Position() - Master().GetPlayerPos());
        Fire<eMSG::Game_Character_EnterTalkState>({data.uTarget});
    }
};
const CStateMaker<CCharacterStateTalk> s_talk(eCharacterState::Talk);

} // namespace
