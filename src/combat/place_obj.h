#pragma once

#include "combat/fly_obj.h"
#include "core/event/listen.h"
#include "data/materiel_config.h"
#include "entity/entity_unit.h"

// A trap or an explosive that somebody set down or threw: it works alone from then on, on behalf of whoever did it, and with the
// place it goes. The item says how often it strikes; its template, how it looks and whom it feels, and what of it is called "Set"
// is switched on when it begins to work: it may lie in the hand before.
class CPlaceObjBase : public engine::Component {
public:
    // Who did it, and with what.
    struct sPlaceData {
        engine::Ref<CEntityUnit> pEntityPlace;
        const sMaterielConfig* pConfig = nullptr;
    };
    // Makes something of that object. It waits for Active(). None for an item that can't be set down.
    static CPlaceObjBase* Create(engine::Object& object, const sPlaceData& data);

    void Active();
    bool IsActive() const { return m_bActiveFlag; }

protected:
    virtual void OnActive() {}
    virtual void OnResume() {}
    // True when somebody was struck.
    virtual bool ExAttack() = 0;

    // Its blow; onEnd is told when it is over.
    template <class Kind>
    void PlayAttack(void (Kind::*onEnd)())
    {
        Play(ePlaceobjAnimationState::Attack_Do, {*this, &CPlaceObjBase::Strike}, {static_cast<Kind&>(*this), onEnd});
    }
    void Play(ePlaceobjAnimationState eState, engine::Callback<void()> eventCallback = {},
              engine::Callback<void()> endCallback = {});
    virtual void Strike() { ExAttack(); }
    void Die();
    void SwitchOn(std::string_view szChild) const; // anew, if there is such a one
    bool IsPause() const { return m_bPauseFlag; }
    sFightData MakeFightData() const;

    sPlaceData m_pCurData;

private:
    void Pause();
    void Resume();
    void Release() { GetObject().Destroy(); }

    bool m_bActiveFlag = false;
    bool m_bPauseFlag = false;
};

// Strikes whoever stands in its trigger and is hated by the side of who set it.
class CPlaceObj_Collider_Base : public CPlaceObjBase {
public:
    void OnTriggerStay(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

protected:
    virtual void OnEnter() {}
    bool ExAttack() override;

private:
    std::vector<engine::Ref<CEntityUnit>> m_listEntitys; // in the order in which they came
};

// Snaps at the first who comes, and is done.
class CPlaceObj_Collider_Once : public CPlaceObj_Collider_Base {
    void OnEnter() override;
    void Strike() override;

    bool m_bHasStruck = false;
};

// Strikes again and again.
class CPlaceObj_Collider_TimeBase : public CPlaceObj_Collider_Base {
public:
    void OnFrame() override;

protected:
    virtual void OnTimeGapReach() = 0;

private:
    float m_fTimeCount_Gap = 0;
};

// Until so many blows have met somebody. Each of them switches on its "Caught".
class CPlaceObj_Collider_KeepCount : public CPlaceObj_Collider_TimeBase {
    void OnTimeGapReach() override { PlayAttack(&CPlaceObj_Collider_KeepCount::OnAttackEnd); }
    void Strike() override;
    void OnAttackEnd();

    int32_t m_nAttackCount = 0;
};

// For so many seconds. A blow that has begun is the last one.
class CPlaceObj_Collider_KeepTime : public CPlaceObj_Collider_TimeBase {
public:
    void OnFrame() override;

private:
    void OnTimeGapReach() override;
    void OnAttackEnd();

    float m_fTimeCount_End = 0;
    bool m_bPlayingAttack = false;
};

// Bursts at once, and reaches everybody round it whom it can see.
class CPlaceObj_Explode : public CPlaceObjBase {
    void OnActive() override;
    void OnResume() override { OnActive(); }
    bool ExAttack() override;

    bool m_bHasStruck = false;
};

// Brings one of these to where it was thrown, and lets it work there.
class CFlyObj_PlaceObj : public CFlyObj {
public:
    struct Data : sFlyObjData {
        CPlaceObjBase::sPlaceData place;
    };

private:
    friend class CFlyObj;

    void OnActive() override;
    void OnAchieveEndPos() override;

    Data m_data;
    engine::Ref<CPlaceObjBase> m_pPlaceObj;
};
