#pragma once

#include "combat/fly_obj.h"
#include "core/event/listen.h"

// What creatures throw, spit and lay: it carries their attack to the place where it lands, through walls, and strikes there
// whomever they hate. A species launches it like a shot:
//
//   CFlyObj::Launch<CFlyObj_Chanchuduye>("fightobj_monster_chanchuduye", {{v2Pos, v2Dir, fDist, fSpeed}, attack, buffs, fR});
class CFlyObj_MonsterShell : public CFlyObj {
public:
    struct Data : sFlyObjData {
        sFightData fightData;    // without buffs
        BuffChances arrayBuff{}; // each of its blows has its own luck
        float fR = 0;            // whom it strikes, and, if it waits, notices
        float fDeadTime = 0;     // seconds that it lies there ...
        float fCycleTime = 0;    // ... and between its blows
        float fChargeTime = 0;   // seconds of warning
        float fColliderR = 0;    // of what bursts when it touches the player
    };

    // As long as fights are held it harms nobody where it lies. Scenes hold it themselves.
    void Hold() { m_bIsHeld = true; }
    void LetGo();

protected:
    friend class CFlyObj;

    bool IsStoppedByWalls() const override { return false; }
    void OnActive() override;
    bool IsHeld() const { return m_bIsHeld; }
    virtual void OnLetGo() {}
    // Whether its blows shake the picture, as hard as the attack would.
    virtual bool ShakesPicture() const { return false; }

    void ExAttack(bool bOnlyBuffs = false) const;
    void Play(ePlaceobjAnimationState eState, engine::Callback<void()> endCallback = {}) const;
    void DestroySelf() { Play(ePlaceobjAnimationState::Dead, {*this, &CFlyObj_MonsterShell::Release}); }

    Data m_data;

private:
    bool m_bIsHeld = false;
};

// Lies where it fell, and strikes whoever comes near.
class CFlyObj_WaitingShell : public CFlyObj_MonsterShell {
protected:
    struct sKind {
        bool bOnlyBuffs; // it hurts nobody by itself
        bool bOnce;      // else again and again, from the first one who comes near
    };
    explicit CFlyObj_WaitingShell(sKind kind) : m_kind(kind) {}

private:
    void OnAchieveEndPos() override;
    void OnLetGo() override;
    void OnPlayerMove(glm::vec2 v2Pos);
    void OnCycle();

    const sKind m_kind;
    bool m_bIsInside = false; // somebody was
    engine::Token m_playerMove;
};

// A web; spit; what a stinker leaves when it attacks, and when it runs; a quill that was trodden on; a snare under leaves.
struct CFlyObj_BossSpiderShell : CFlyObj_WaitingShell {
    CFlyObj_BossSpiderShell() : CFlyObj_WaitingShell({.bOnlyBuffs = true, .bOnce = false}) {}
};
struct CFlyObj_Chanchuduye : CFlyObj_WaitingShell {
    CFlyObj_Chanchuduye() : CFlyObj_WaitingShell({.bOnlyBuffs = true, .bOnce = false}) {}
};
struct CFlyObj_ChouyouShell_Attack : CFlyObj_WaitingShell {
    CFlyObj_ChouyouShell_Attack() : CFlyObj_WaitingShell({.bOnlyBuffs = false, .bOnce = false}) {}
    bool ShakesPicture() const override { return true; }
};
struct CFlyObj_ChouyouShell_Flee : CFlyObj_ChouyouShell_Attack {};
struct CFlyObj_HaozhuwangShell_Keep : CFlyObj_WaitingShell {
    CFlyObj_HaozhuwangShell_Keep() : CFlyObj_WaitingShell({.bOnlyBuffs = false, .bOnce = true}) {}
};
struct CFlyObj_GongjianBossShell : CFlyObj_WaitingShell {
    CFlyObj_GongjianBossShell() : CFlyObj_WaitingShell({.bOnlyBuffs = true, .bOnce = true}) {}
};

// Bursts when it touches the player, or at its end.
class CFlyObj_EGuiWangShell : public CFlyObj_MonsterShell {
    void OnUpdate() override;
    void OnAchieveEndPos() override;
};

// Lands, warns, and goes up in flames.
class CFlyObj_PenhuoguaiShell : public CFlyObj_MonsterShell {
protected:
    void OnAchieveEndPos() override;
    void PrepareAttack();

private:
    void OnCharged();
    void OnLetGo() override;
    void Explode();

    bool m_bIsDue = false; // since fights are held
};
