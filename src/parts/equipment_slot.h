#pragma once

#include "entity/materiel.h"

class CEquipmentPart_Character;

// A place for one stack that a character wears or has at hand. While it is active the stack does what it is for, and wears
// out by it. What leaves the slot and still exists goes back to where the director keeps things, full or not.
class CEquipmentSlot {
public:
    virtual ~CEquipmentSlot() = default;
    void Create(CEquipmentPart_Character& master, int32_t nIndex);

    int32_t GetIndex() const { return m_nIndex; }
    uint64_t GetUID() const { return m_UID; } // 0 when it is empty
    CMateriel* GetMateriel() const;
    bool IsActive() const { return m_bIsActive; }
    bool IsEmpty() const { return m_UID == 0; }

    void Add(uint64_t uUID); // what was there leaves first
    void Remove();
    void DestroySelf();
    virtual void Use() {}

    void Active(); // an empty one stays inactive
    void Shutdown();

    void ReduceEnduranceByHit(int32_t nValue);
    // Charges the time since it was last asked, or since the stack came into effect.
    void ReduceEnduranceByTime();
    void RecordCheckEnduranceTime(int32_t nTime);

protected:
    virtual void OnAdd() {}
    virtual void OnEmptied() {}
    virtual void OnActive() {}
    virtual void OnShutdown() {}

    const sMaterielConfig& GetConfig(const CMateriel& materiel) const; // this character's own row, if there is one
    static bool Wear(CMateriel& materiel, int32_t nValue);             // whether it has worn out by it
    void TakeOne(CMateriel& materiel);

    CEquipmentPart_Character* m_pMaster = nullptr;

private:
    void TakeOut();
    void OnBroken(const sMaterielConfig& config);

    uint64_t m_UID = 0;
    bool m_bIsActive = false;
    int32_t m_nIndex = 0;
};

// Something to wear: in effect from the moment when it is put on.
class CEquipmentSlot_Equipment : public CEquipmentSlot {
    void OnAdd() override { Active(); }
};

class CEquipmentSlot_ShortCut;

// The ammunition of a weapon, which it follows in everything.
class CEquipmentSlot_Ammo : public CEquipmentSlot {
public:
    explicit CEquipmentSlot_Ammo(const CEquipmentSlot_ShortCut& parent) : m_parent(parent) {}
    void Use() override; // one shot

private:
    void OnAdd() override;

    const CEquipmentSlot_ShortCut& m_parent;
};

// A weapon or another thing at hand. It is active while it is the one in the hand, and when it leaves, the hand takes the
// weapon that can't be lost.
class CEquipmentSlot_ShortCut : public CEquipmentSlot {
public:
    void Create(CEquipmentPart_Character& master, int32_t nIndex);
    CEquipmentSlot_Ammo& GetAmmo() { return m_ammo; }
    void Use() override;

private:
    void OnEmptied() override;
    void OnActive() override { m_ammo.Active(); }
    void OnShutdown() override { m_ammo.Shutdown(); }
    void Use_Medicament(CMateriel& materiel);
    void Use_Weapon(CMateriel& materiel, const sMaterielConfig& config);

    CEquipmentSlot_Ammo m_ammo{*this};
};
