#pragma once

#include "entity/character.h"
#include "entity/part_needs.h"
#include "parts/container.h"
#include "parts/equipment_slot.h"

#include <array>

// What items do for someone as long as that one has them on: a character's clothes and weapons, the parts that were fitted
// into a piece of furniture. Who equips a stack has taken it out of its pack.
class CEquipmentPart : public CPart<CEntityWorld, WorldPart_EquipmentPart> {
public:
    virtual bool CanEquip(int32_t nModelID) const = 0;
    virtual void Equip(uint64_t uUID) = 0;
    virtual void UnEquip(uint64_t uUID) = 0;

    CContainer& GetContainer() const { return *m_pContainer; }

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

protected:
    bool OnCreate() override;

private:
    std::unique_ptr<CContainer> m_pContainer;
};

// Six things to wear, three at hand, and the weapon that can't be lost, which is in the hand when nothing else is.
class CEquipmentPart_Character : public CEquipmentPart, public IEquipmentPart, public IOnScreenPart {
public:
    using CEquipmentPart::SLOT;
    static constexpr int32_t DEFAULT_WEAPON = 4; // its index as a shortcut

    bool CanEquip(int32_t nModelID) const override;
    // Something for the hand takes the first empty shortcut; without one nothing happens. Something to wear takes the place
    // of what was worn there.
    void Equip(uint64_t uUID) override;
    // Also ammunition. It goes back into the director's pack.
    void UnEquip(uint64_t uUID) override;
    // As much of a stack as the place holds, if the weapon there takes it. What was loaded goes back, but for more of the same,
    // which fills it up.
    void EquipAmmo(uint64_t uUID, int32_t nIndex, CContainer& from);

    std::array<CEquipmentSlot_Equipment, 6>& GetEquipmentArray() { return m_arrayEquipment; }
    std::array<CEquipmentSlot_ShortCut, 3>& GetShortcutArray() { return m_arrayShortcut; }
    // None where there is no such place.
    CEquipmentSlot_Equipment* GetEquipmentNode(sMaterielConfig::eEquipPart ePart);
    CEquipmentSlot_ShortCut* GetShortcutNode(int32_t nIndex);
    CEquipmentSlot_Ammo* GetAmmoNode(int32_t nIndex);

    // What is in the hand. None until the character was in the player's hands.
    CEquipmentSlot_ShortCut* GetCurrentShortcut() const { return m_curShortcut; }
    void SetCurrentShortcut(int32_t nIndex);
    void ChangeToDefaultShortcut() override { SetCurrentShortcut(DEFAULT_WEAPON); }

    CMateriel* GetInHand() const override;
    CMateriel* GetAmmoInHand() const override;
    CMateriel* GetWorn(sMaterielConfig::eEquipPart ePart) const override;
    void UseInHand() override;
    void UseAmmoInHand() override;
    void ReduceEnduranceByHit(int32_t nValue) override;

    void OnActiveAsCurrentCharacter() override;
    void OnShutdownAsCurrentCharacter() override;

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

protected:
    bool OnCreate() override;

private:
    std::vector<CEquipmentSlot*> GetSlots();
    void ReduceEnduranceByTime(int32_t nHalfHours);
    void GiveBackStrays();

    std::array<CEquipmentSlot_Equipment, 6> m_arrayEquipment; // by eEquipPart, from Head on
    std::array<CEquipmentSlot_ShortCut, 3> m_arrayShortcut;
    CEquipmentSlot_ShortCut m_defaultShortcut;
    CEquipmentSlot_ShortCut* m_curShortcut = nullptr;
    engine::Token m_wearing;
};

// Each fitting part has a place as often as the furniture's row names it.
class CEquipmentPart_Furniture : public CEquipmentPart {
public:
    bool CanEquip(int32_t nModelID) const override;
    void Equip(uint64_t uUID) override;
    void UnEquip(uint64_t uUID) override; // into no pack
    int32_t GetEquipNum(int32_t nModelID) const { return GetContainer().GetMaterielNum(nModelID); }

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
};
