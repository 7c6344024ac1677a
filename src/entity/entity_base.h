#pragma once

#include "core/protected_value.h"
#include "engine/object/tracked.h"
#include "entity/entity_fields.h"

#include <any>
#include <memory>
#include <vector>

class CEntityBase;
class CScene;
struct sDBEntityBase;

enum class eEntityType : int32_t {
    Base = 0,
    Scene = 1,
    World = 2,
    Unit = 3,
    Player = 4,
    Monster = 5,
    NPC = 6,
    Director = 7,
    Character = 8,
    SceneObj = 9,
    EventArea = 10,
    Furniture_Begin = 11,
    Furniture = 11,
    Furniture_Create = 12,
    Furniture_Bed = 13,
    Furniture_Unuseful = 14,
    Furniture_End = 15,
    Materiel_Begin = 16,
    Materiel = 16,
    Equipment = 17,
    Medicament = 18,
    Weapon = 19,
    Ammo = 20,
    Trap = 21,
    Materiel_End = 22,
};

// The parts of entities, by slot. Unlike with properties, Begin may name a real slot.
enum eEntityBasePart : int32_t { EntityBasePart_Begin = 0, EntityBasePart_Test = 0, EntityBasePart_End };
enum eEntityWorldPart : int32_t {
    WorldPart_Begin = EntityBasePart_End,
    WorldPart_PackPart = WorldPart_Begin,
    WorldPart_EquipmentPart,
    WorldPart_ViewPart,
    WorldPart_TaskQueryPart,
    WorldPart_End,
};
enum eEntityUnitPart : int32_t {
    UnitPart_Begin = WorldPart_End,
    UnitPart_FightPart,
    UnitPart_BuffPart,
    UnitPart_End,
};
enum eEntityPlayerPart : int32_t {
    PlayerPart_Begin = EntityBasePart_End,
    PlayerPart_Blueprint = 2,
    PlayerPart_OssPart = 3,
    PlayerPart_End = 5,
};
enum eEntityDirectorPart : int32_t {
    DirectorPart_Begin = UnitPart_End,
    DirectorPart_TeamPart = DirectorPart_Begin,
    DirectorPart_ClockPart,
    DirectorPart_TipsPart,
    DirectorPart_MapPart,
    DirectorPart_VehiclePart,
    DirectorPart_DrawingPart,
    DirectorPart_TaskPart,
    DirectorPart_SavePart,
    DirectorPart_PromisePart,
    DirectorPart_AchievePart,
    DirectorPart_End,
};

// One numeric property: a base value, which is saved, and bonuses on top of it.
class CPropValue {
public:
    enum eValueType : int32_t { Original = 1, Gain = 2, Percent = 3, AfterCul = 4 };

    // AfterCul is what comes out of the three: (Original + Gain) raised by Percent, never below 0 by it.
    int32_t GetValue(eValueType eType) const;
    void SetValue(eValueType eType, int32_t nValue);

private:
    inte m_nOriginalValue;
    inte m_nGainValue;
    inte m_nPercentValue;
};

// What an entity is to be made from. Kinds of entities add what they need.
struct sEntityBaseBuild {
    explicit sEntityBaseBuild(int32_t nID) : nConfigID(nID) {}
    virtual ~sEntityBaseBuild() = default;

    int32_t nConfigID;
    bool bSaveToDB = true;
    bool bCreateFromDB = false;
    int32_t nDBID = 0;
};
struct sEntityWorldBuild : sEntityBaseBuild {
    using sEntityBaseBuild::sEntityBaseBuild;
    CScene* pScene = nullptr;
};

// A piece of an entity's behaviour, in a slot of its own.
class CEntityPartBase : public engine::Tracked {
public:
    explicit CEntityPartBase(int32_t ePartType) : m_ePartType(ePartType) {}

    virtual bool Create(CEntityBase* pEntity, const std::any& obj);
    virtual void Release();
    virtual bool Active(const std::any&) { return true; }
    virtual void DisActive(const std::any&) {}
    virtual bool OnSetDataFromDB(const sDBEntityBase&) { return true; }
    virtual bool OnExportDataToDB(sDBEntityBase&) { return true; }
    virtual bool OnCreate(const std::any&) { return true; }
    virtual void OnRelease() {}

    CEntityBase* GetEntity() const { return m_pEntity; }
    int32_t GetPartType() const { return m_ePartType; }

private:
    CEntityBase* m_pEntity = nullptr;
    int32_t m_ePartType;
};

// Anything that exists in the game's world: a kind, a UID, a row of a table that tells what it is, numeric properties by
// slot and parts by slot. An entity lives from its factory until Release(); its memory stays until the next frame.
class CEntityBase : public engine::Tracked {
public:
    CEntityBase() : CEntityBase(eEntityType::Base, EntityBaseField_End, EntityBasePart_End) {}

    virtual bool Create(const sEntityBaseBuild& build);
    virtual bool Active(const std::any& data);
    virtual void DisActive(const std::any& data);
    virtual void Release();
    virtual int32_t GetConfigID() const { return GetPropNum(CPropValue::Original, EntityBaseField_ConfigID); }
    // Each level reads and writes its own saved properties, then its parent's; the parts come last.
    virtual bool OnSetDataFromDB(const sDBEntityBase* pRecord);
    virtual bool OnExportDataToDB(sDBEntityBase* pRecord);
    // False when its slot is taken or isn't one of this entity's.
    virtual bool AddPart(std::unique_ptr<CEntityPartBase> pPart);
    virtual CEntityPartBase* GetPart(int32_t nSlot) const;
    virtual void OnFirstLogin(const std::any&) {}
    virtual bool OnCreate(const sEntityBaseBuild&) { return true; }
    virtual void OnRelease() {}
    virtual void CreateAndSetData(int32_t) {}

    uint64_t GetUID() const { return m_Uid; }
    eEntityType GetEntityType() const { return m_eEntityType; }
    bool CanSaveToDB() const { return m_bSaveToDB; }

    // A slot that the entity doesn't have reads as 0 and can't be written; so does everything once it is released.
    int32_t GetPropNum(CPropValue::eValueType eType, int32_t nSlot) const;
    bool SetPropNum(CPropValue::eValueType eType, int32_t nSlot, int32_t nValue, bool bSync = true);
    bool AddPropNum(CPropValue::eValueType eType, int32_t nSlot, int32_t nDelta, bool bSync = true);

    template <class Part>
    Part* GetPart(int32_t nSlot) const
    {
        return dynamic_cast<Part*>(GetPart(nSlot));
    }

protected:
    CEntityBase(eEntityType eType, int32_t nValueSize, int32_t nPartMaxSize)
        : m_eEntityType(eType), m_nPartMaxSize(nPartMaxSize), m_nValueSize(nValueSize)
    {}

    // Makes a new entity, which then belongs to itself. None when its Create fails.
    template <class Entity>
    static Entity* Make(const sEntityBaseBuild& build)
    {
        auto entity = std::make_shared<Entity>();
        entity->m_self = entity;
        if (entity->Create(build))
            return entity.get();
        entity->Release();
        return nullptr;
    }

    // Makes a part, creates it against this entity and binds it.
    template <class Part>
    void BindPart()
    {
        auto pPart = std::make_unique<Part>();
        pPart->Create(this, {});
        AddPart(std::move(pPart));
    }

    template <class Fields>
    void ReadFields(const sDBEntityBase& record, const Fields& fields);
    template <class Fields>
    void WriteFields(sDBEntityBase& record, const Fields& fields) const;

private:
    eEntityType m_eEntityType;
    uint64_t m_Uid = 0;
    int32_t m_nPartMaxSize;
    std::vector<std::unique_ptr<CEntityPartBase>> m_arrayEntityPart;
    int32_t m_nValueSize;
    std::vector<CPropValue> m_arrayProps;
    bool m_bSaveToDB = true;
    std::shared_ptr<CEntityBase> m_self; // until Release
};
