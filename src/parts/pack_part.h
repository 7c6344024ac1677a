#pragma once

#include "data/pack_type.h"
#include "entity/director.h"
#include "entity/furniture.h"
#include "entity/part_needs.h"
#include "parts/container.h"

#include <array>
#include <memory>

struct sConditionConfig;

// The containers of someone: the director's bag and warehouse, a cupboard's inside, what a trader offers.
class CPackPart : public CPart<CEntityWorld, WorldPart_PackPart> {
public:
    // None when its owner has none of this kind.
    CContainer* GetContainer(eContainerType eType) const;

    // New ones, as good as said, in as many stacks as it takes. What finds no room isn't made; it says how many are there.
    int32_t AddMaterielToContainer(eContainerType eType, int32_t nModelID, int32_t nNum,
                                   int32_t nEndurancePercent = 100, bool bForce = false);

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

protected:
    CContainer& CreateContainer(eContainerType eType);

private:
    std::array<std::unique_ptr<CContainer>, size_t(eContainerType::End)> m_arrayPack;
};

class CPackPart_Director : public CPackPart, public IDirectorPackPart {
public:
    using CPackPart::SLOT;

    bool Active() override;

    ePackType GetCurrentPackType() const;
    // Where somebody finds an item who asks for it in a pack: what a task needs is always in the warehouse.
    ePackType GetPackOf(int32_t nModelID, ePackType ePack) const;
    CContainer& GetCurrentPack() const;
    CContainer& GetBag() const { return *GetContainer(eContainerType::Bag); }
    CContainer& GetWarehouse() const { return *GetContainer(eContainerType::Warehouse); }
    // How many cells the bag has: the director's own, what was added for good, and the account's upgrade.
    void UpdateGridSize();

    int32_t GetMaterielNum(ePackType ePack, int32_t nModelID) const;
    // With what the character in the player's hands wears or has at hand.
    int32_t GetOwnedNum(ePackType ePack, int32_t nModelID) const;
    // What a condition about things finds. What it takes away must lie in a pack.
    int32_t GetNumFor(const sConditionConfig& condition) const;
    int32_t GetCanAddNum(ePackType ePack, int32_t nModelID) const;
    // The warehouse first. With force the bag takes more than it should.
    int32_t AddMateriel(ePackType ePack, int32_t nModelID, int32_t nNum, int32_t nEndurancePercent = 100,
                        bool bForce = false);
    int32_t RemoveMateriel(ePackType ePack, int32_t nModelID, int32_t nNum);

    // Shows beside the player's character what was found or given.
    static void TellGot(int32_t nModelID, int32_t nNum);

    // What lies on offer to a trader is the player's until the trade is made: it goes back to what is at hand.
    void TakeBackOffer();

    std::map<int32_t, int32_t> StoreBag() override;
    void TakeOne(uint64_t uMaterielUID) override;

protected:
    bool OnCreate() override;

private:
    std::vector<CContainer*> GetTargets(ePackType ePack) const;
};

// None while no world is played.
CPackPart_Director* GetDirectorPack();
