#pragma once

#include "core/event/handler.h"
#include "data/drop.h"
#include "entity/materiel.h"

#include <map>

namespace engine {
class Object;
}

// What entities ask of parts that stand in folders above them. The part has the interface beside its own base class, and is
// found by it: `pMonster->GetPart<IFightPart>()`.

struct IFightPart {
    static constexpr int32_t SLOT = UnitPart_FightPart;
    virtual int32_t GetMaxHP() const = 0;
    virtual void FillHP() = 0; // and tell everybody

protected:
    ~IFightPart() = default;
};

// How hard and how wide a character strikes, as the player drew and aimed.
struct sAttackChargeData {
    float fCurAngle = 0;      // degrees: the opening of a blow, the spread of a shot
    float fChargePercent = 0; // 0 to 1
};

// What a character does with the thing in its hand, at the moment when its clip says so.
struct IAttackPart {
    static constexpr int32_t SLOT = UnitPart_FightPart;
    virtual void ExAttack(const sAttackChargeData& data) = 0;
    virtual void OnAttackEnd() = 0; // the weapon wears, if it struck
    // Sets a trap or an explosive down at its feet, or throws it. False when the thing can't be made; it isn't used up here.
    virtual bool Place(const sMaterielConfig& config) = 0;
    virtual bool Throw(const sMaterielConfig& config, glm::vec2 v2Target) = 0;

protected:
    ~IAttackPart() = default;
};

struct ILifePart {
    static constexpr int32_t SLOT = CharacterPart_LifePart;
    virtual int32_t GetMaxHungry() const = 0;
    virtual int32_t GetCurEnergy() const = 0;
    virtual void ReduceCurEnergy(int32_t nValue) = 0;
    virtual void ResetAddEnergyGap() = 0; // the rest that it takes to get it back begins anew

protected:
    ~ILifePart() = default;
};

// What a character holds and wears; whatever isn't there is none.
struct IEquipmentPart {
    static constexpr int32_t SLOT = WorldPart_EquipmentPart;
    virtual CMateriel* GetInHand() const = 0;
    virtual CMateriel* GetAmmoInHand() const = 0;
    virtual CMateriel* GetWorn(sMaterielConfig::eEquipPart ePart) const = 0;
    // What is in the hand is eaten, set, thrown, or wears by a blow. Whatever is used up by it leaves the hand.
    virtual void UseInHand() = 0;
    virtual void UseAmmoInHand() = 0; // one shot
    // Everything that is worn and carried at hand suffers from a hit.
    virtual void ReduceEnduranceByHit(int32_t nValue) = 0;
    virtual void ChangeToDefaultShortcut() = 0; // the weapon that can't be lost

protected:
    ~IEquipmentPart() = default;
};

// How a character looks.
struct IViewPart {
    static constexpr int32_t SLOT = WorldPart_ViewPart;
    virtual void UpdateAnimation() = 0; // something else is in the hand

protected:
    ~IViewPart() = default;
};

struct ITeamPart {
    static constexpr int32_t SLOT = DirectorPart_TeamPart;
    static constexpr int32_t TEAM_SIZE = 3;
    virtual uint64_t GetTeamCharacter(int32_t nPlace) const = 0; // 0: nobody is there
    virtual uint64_t GetCurrentCharacter() const = 0;
    virtual void SetCurrentCharacter(uint64_t uCharacterUID) = 0;

protected:
    ~ITeamPart() = default;
};

// Who is called first when half an hour has passed.
enum class eClockPriority : int32_t { Null = 0, Equipment = 1, BUFF = 2, Effect = 3 };

struct IClockPart {
    static constexpr int32_t SLOT = DirectorPart_ClockPart;
    virtual int32_t GetGameMinutes() const = 0; // since the world began
    // Once, when the time has gone past this second. Asking again moves the time.
    template <class Owner, class Method>
    engine::Token SubClockEnd(int32_t nEndTime, Owner& owner, Method method)
    {
        return SubEnd(
            {owner, method}, [&owner, method] { (owner.*method)(); }, nEndTime);
    }

    // void GetHungry(int32_t nHalfHours);
    template <class Owner, class Method>
    engine::Token EachHalfHour(Owner& owner, Method method, eClockPriority ePriority = eClockPriority::Null)
    {
        return SubClockGap(
            {owner, method}, [&owner, method](int32_t nNum) { (owner.*method)(nNum); }, ePriority);
    }

protected:
    ~IClockPart() = default;
    virtual engine::Token SubClockGap(const BaseCore::CHandlerID& id, std::function<void(int32_t)> handler,
                                      eClockPriority ePriority) = 0;
    virtual engine::Token SubEnd(const BaseCore::CHandlerID& id, std::function<void()> handler, int32_t nEndTime) = 0;
};

struct IDirectorPackPart {
    static constexpr int32_t SLOT = WorldPart_PackPart;
    // Moves the bag into the warehouse, and says how many of each item that were, by their rows.
    virtual std::map<int32_t, int32_t> StoreBag() = 0;
    virtual void TakeOne(uint64_t uMaterielUID) = 0; // it was used up

protected:
    ~IDirectorPackPart() = default;
};

struct IAchievePart {
    static constexpr int32_t SLOT = DirectorPart_AchievePart;
    // Counts somebody of this type who fell there.
    virtual void RecordKill(int32_t nMonsterType, const engine::Object* pWhere) = 0;

protected:
    ~IAchievePart() = default;
};

// What a dead body has on it.
struct IDropPack {
    static constexpr int32_t SLOT = WorldPart_PackPart;
    virtual bool IsDropEmpty() const = 0;
    virtual void AddDrop(const std::vector<sDropRandomConfig>& listDrop) = 0;
    virtual void DeleteDrop() = 0;
    // Lets the player take it; `onHide` hears that they have done with it.
    virtual void ShowDrop(const std::string& szTitle, engine::Callback<void()> onHide) = 0;

protected:
    ~IDropPack() = default;
};

struct ISavePart {
    static constexpr int32_t SLOT = DirectorPart_SavePart;
    virtual void AutoSave() = 0;
    virtual bool IsSaving() const = 0;

protected:
    ~ISavePart() = default;
};

// A character's part that has something to do when the character comes into the player's hands, or leaves them.
struct IOnScreenPart {
    virtual void OnActiveAsCurrentCharacter() = 0;
    virtual void OnShutdownAsCurrentCharacter() = 0;

protected:
    ~IOnScreenPart() = default;
};

// Part of a thing that is not always there.
struct IVisiblePart {
    virtual bool GetVisible() const = 0;

protected:
    ~IVisiblePart() = default;
};
// The thing itself, when one of them may have changed its mind.
struct IVisibleOwner {
    virtual void CheckVisible() = 0;

protected:
    ~IVisibleOwner() = default;
};
