#pragma once

#include "ai/monster_state.h"
#include "character/monster_animation.h"
#include "combat/fight_part_monster.h"
#include "engine/physics/body.h"
#include "entity/monster.h"

#include <bitset>
#include <map>

class CMachine;

// The root of every monster's figure, and its mind: a machine of states, which its species writes down in
// CreateFSMState(), run while the monster is awake, alive and not held. It also shows what happens to the body.
//
// Whoever places a monster binds the entity to it and calls Create(); it begins by itself in its first frame.
class CMonsterRoot : public CUnitRoot, public IMonsterRoot, public IWayfenUnit {
public:
    // Who may hold it. As long as one does, it stands still.
    enum class eHold { Fight, Plot, End };

    virtual void Create();
    virtual void Active();
    void ShutDown() override;
    void Release() override;
    bool IsActive() const { return m_bIsActive; }
    // Runs or rests, as its entity lives, lies dead or is gone.
    void ActiveByAliveState();
    void RespawnMonsterRoot() override;

    void Pause(eHold eWho);
    void Resume(eHold eWho);
    bool IsPause() const { return m_setHold.any(); }
    // Whoever holds that one holds it, too.
    void HoldLike(const CMonsterRoot& other) { m_setHold = other.m_setHold; }
    // Hides add up: it is seen again after as many Show(). Shut it down before.
    void Hide();
    void Show();
    bool IsHide() const { return m_nHideLock != 0; }
    // The player is far away, or comes near again.
    void Sleep();
    void WakeUp();

    // --- Its machine

    // Of two states with one id it keeps the first.
    CMonsterStateBase& AddState(int32_t nStateID, int32_t nExitStateID, std::unique_ptr<CMonsterStateBase> pState);
    // Whoever is in it stays there until it goes on. Nobody asks for it yet.
    void RemoveState(int32_t nStateID);
    void AddAnyStateTransition(std::unique_ptr<CTransitionBase> pTransition);
    CMonsterStateBase* GetCurState() const { return m_pCurState; }
    CMonsterStateBase* GetState(int32_t nStateID) const;
    void SetCurState(int32_t nStateID);
    void SetCurStateWithoutActive(int32_t nStateID);
    // False when that isn't the current state any more.
    bool RemoveCurState(CMonsterStateBase& state);
    bool CanReceiveDamageWithCurState() const override;

    // --- Who it is

    CMonster* GetMonster() const { return static_cast<CMonster*>(GetEntity()); }
    int32_t GetConfigID() const;
    // None once it was released. Who acts while its state is current has one.
    CFightPart_Monster* GetFightPart() const;
    CMonsterBehaviorData& GetBehaviorData() const { return *m_pBehaviorData; }
    template <class Data>
    const Data& DataOf() const
    {
        return static_cast<const Data&>(*m_pBehaviorData);
    }
    WayfenAgent* GetAgent() const { return m_pAgent.Get(); }
    engine::Object& GetRootObject() override { return GetObject(); }
    engine::Object* GetWorldRoot() const { return GetObject().Parent(); } // what is switched when it comes and goes

    // Whom it fights, as long as he lives and is here.
    engine::Object* GetCurTarget() const;
    // Takes up the first whom its side hates and who is near enough, or nobody.
    bool FindTarget(bool bMustSee);
    // Goes home, if its species does that, or begins anew.
    void GiveUp();
    // When it last fought; 0 while it is at peace.
    double GetFightTime() const { return m_fLastFightTime; }
    void SetFightTime(double fTime) { m_fLastFightTime = fTime; }

    int32_t GetHPPercent() const; // 30.9 is 30
    // Its attacks 1 to 3; any other does nothing.
    int32_t GetAttackPower(int32_t nID) const;
    int32_t GetAttackType(int32_t nID) const;
    int32_t GetReduceEndurance(int32_t nID) const;
    eFightStrength GetAttackStrength(int32_t nID) const;
    // A blow with one of them, without buffs.
    sFightData MakeFightData(int32_t nID) const;

    float GetWalkSpeed() const override;
    float GetRunSpeed() const override;
    void PlayWalk(float fRate) override { PlayAnim(eMonsterAnimationState::Walk, fRate); }
    void PlayRun(float fRate) override { PlayAnim(eMonsterAnimationState::Run, fRate); }
    void PlayIdle() override { PlayAnim(eMonsterAnimationState::Idle); }
    CMonsterAnimation* GetAnimationControl() const { return m_pAnimation.Get(); }
    void PlayAnim(eMonsterAnimationState eState, float fSpeed = 1, engine::Callback<void()> eventCallback = {},
                  engine::Callback<void()> endCallback = {});

    // --- Its body

    void OnHit(const sFightData& data) override;
    void OnDead(const sFightData* pData) override;
    void OnAddHP(int32_t nValue) override;
    void OnReduceHP(int32_t nValue, const sFightData* pData) override;
    void AddHPToMax();
    // One of these texts, over its head. Who has no bubble there says nothing.
    void Say(const std::vector<int32_t>& listText, float fKeepTime = 0) const;
    // The next of them, if the player can read it and reads nothing else.
    bool SayInTurn(const std::vector<int32_t>& listText) const;
    // Of what it says by itself.
    void FallSilent() const;

    void LookTo(glm::vec2 v2Dir);
    void MoveBack(glm::vec2 v2Dir, float fDist, bool bRotate);
    // As far as its body gets in a straight line before a wall stops it. The direction has a length of 1.
    glm::vec2 FreePoint(glm::vec2 v2Dir, float fDist) const;
    // Who strikes isn't easily pushed aside.
    void RigidbodyChangeToNormalMass() { SetMass(3000); }
    void RigidbodyChangeToHeavyMass() { SetMass(10000); }

    // --- What the player does with it

    // Searches the body.
    void OnClickOperate() override;
    bool CanShowOperate() const override { return CanOperatePickUp(); }
    virtual bool CanOperatePickUp() const;

    void OnStart() override { ActiveByAliveState(); }
    void OnDestroyed() override { Release(); }

protected:
    virtual void CreateFSMState(CMachine& machine) = 0;

private:
    void PauseFight() { Pause(eHold::Fight); }
    void ResumeFight() { Resume(eHold::Fight); }
    void ShowInWorld(bool bShow);
    void LetFall();
    void EnableColliders(bool bEnable);
    void SetMass(float fMass);
    float GetSpeed(int32_t nField) const;

    engine::Ref<CMonsterAnimation> m_pAnimation;
    engine::Ref<CMonsterBehaviorData> m_pBehaviorData;
    engine::Ref<WayfenAgent> m_pAgent;
    double m_fLastFightTime = 0;

    bool m_bIsActive = false;
    std::bitset<size_t(eHold::End)> m_setHold;
    int32_t m_nHideLock = 0;

    std::map<int32_t, std::unique_ptr<CMonsterStateBase>> m_dicMonsterState;
    std::vector<std::unique_ptr<CMonsterStateBase>> m_listRemovedState;
    std::vector<std::unique_ptr<CTransitionBase>> m_listAnyStateTransition;
    CMonsterStateBase* m_pCurState = nullptr;
    CMonsterStateBase* m_pInitState = nullptr;
    CTokens m_holding; // hears who holds everybody
};
