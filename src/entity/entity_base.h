#pragma once

#include "core/protected_value.h"
#include "data/entity_fields.h"
#include "engine/object/tracked.h"
#include "entity/entity_build.h"

#include <map>
#include <memory>
#include <vector>

template <class T>
concept CEnumeration = std::is_enum_v<T>;

class CEntityBase;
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
enum eEntityBasePart : int32_t { EntityBasePart_Begin = 0, EntityBasePart_End };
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
enum eEntityCharacterPart : int32_t {
    CharacterPart_Begin = UnitPart_End,
    CharacterPart_Input = CharacterPart_Begin,
    CharacterPart_IndicatorPart,
    CharacterPart_LifePart,
    CharacterPart_Audiopart,
    CharacterPart_States,
    CharacterPart_End,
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
enum eEntityMonsterPart : int32_t { MonsterPart_Begin = UnitPart_End, MonsterPart_End = MonsterPart_Begin + 1 };
enum eEntityNPCPart : int32_t { NPCPart_Begin = MonsterPart_End, NPCPart_End };
enum eEntityScenePart : int32_t {
    ScenePart_Begin = EntityBasePart_End,
    ScenePart_FogPart = ScenePart_Begin,
    ScenePart_End
};
enum eEntityPlayerPart : int32_t {
    PlayerPart_Begin = EntityBasePart_End,
    PlayerPart_Blueprint,
    PlayerPart_OssPart,
    PlayerPart_End = PlayerPart_OssPart + 2, // one is reserved
};
enum eEntityFurniturePart : int32_t { FurniturePart_Begin = WorldPart_End, FurniturePart_End };
enum eEntityMaterielPart : int32_t { MaterielPart_Begin = EntityBasePart_End, MaterielPart_End };
enum eEntitySceneObjPart : int32_t {
    SceneObjPart_Begin = WorldPart_End,
    SceneObjPart_TaskVisiblePart,
    SceneObjPart_ActivityPart,
    SceneObjPart_End,
};
enum eEntityEventAreaPart : int32_t { EventAreaPart_Begin = EntityBasePart_End, EventAreaPart_End };

// One numeric property: a base value, which is saved, and bonuses on top of it.
class CPropValue {
public:
    enum eValueType : int32_t { Original = 1, Gain = 2, Percent = 3, AfterCul = 4 };

    // AfterCul is what comes out of the three: Original and Gain, changed by Percent, which takes it to 0 at most.
    int32_t GetValue(eValueType eType) const;
    void SetValue(eValueType eType, int32_t nValue);

private:
    inte m_nOriginalValue;
    inte m_nGainValue;
    inte m_nPercentValue;
};

// A piece of an entity's behaviour, in a slot of its own. Parts derive from CPart, which names the slot.
class CEntityPartBase : public engine::Tracked {
public:
    explicit CEntityPartBase(int32_t ePartType) : m_ePartType(ePartType) {}

    bool Create(CEntityBase* pEntity);
    void Release();

    virtual bool Active() { return true; } // only then it hears events and waits; a test calls its entity's
    virtual void DisActive() {}
    virtual bool OnSetDataFromDB(const sDBEntityBase&) { return true; }
    virtual bool OnExportDataToDB(sDBEntityBase&) { return true; }

    CEntityBase* GetEntity() const { return m_pEntity; }
    int32_t GetPartType() const { return m_ePartType; }

protected:
    virtual bool OnCreate() { return true; }
    virtual void OnRelease() {}

private:
    CEntityBase* m_pEntity = nullptr; // from Create to Release
    const int32_t m_ePartType;
};

// Anything that exists in the game's world: a kind, a UID, a row of a table that tells what it is, numeric properties by
// slot and parts by slot. An entity is made by the factory of its class and lives until Release(); then every Ref to it is
// false, and whoever still holds a pointer in this frame reads zeros.
class CEntityBase : public engine::Tracked {
public:
    CEntityBase() : CEntityBase(eEntityType::Base, EntityBasePart_End, FieldsOf(eEntityBaseField()).nEnd) {}

    bool Create(const sEntityBaseBuild& build);
    void Release(); // once; whoever comes later does nothing. One that is active is shut down first
    // The parts are activated by slot, until one refuses.
    virtual bool Active();
    virtual void DisActive();

    // Each level of classes reads and writes its own saved properties, then asks the level above it; the parts come last.
    // False without a record, and when a part refuses.
    virtual bool OnSetDataFromDB(const sDBEntityBase* pRecord);
    virtual bool OnExportDataToDB(sDBEntityBase* pRecord);

    uint64_t GetUID() const { return m_Uid; }
    eEntityType GetEntityType() const { return m_eEntityType; }
    int32_t GetConfigID() const;
    bool CanSaveToDB() const { return m_bSaveToDB; }

    // A slot that the entity doesn't have reads as 0 and can't be written.
    int32_t GetPropNum(CPropValue::eValueType eType, int32_t nSlot) const;
    bool SetPropNum(CPropValue::eValueType eType, int32_t nSlot, int32_t nValue);
    bool AddPropNum(CPropValue::eValueType eType, int32_t nSlot, int32_t nDelta);
    // Properties of different kinds of entities share their slots: one that this kind doesn't have doesn't compile.
    int32_t GetPropNum(CPropValue::eValueType eType, eEntityBaseField eField) const
    {
        return GetPropNum(eType, int32_t(eField));
    }
    bool SetPropNum(CPropValue::eValueType eType, eEntityBaseField eField, int32_t nValue)
    {
        return SetPropNum(eType, int32_t(eField), nValue);
    }
    template <CEnumeration Field>
    int32_t GetPropNum(CPropValue::eValueType, Field) const = delete;
    template <CEnumeration Field>
    bool SetPropNum(CPropValue::eValueType, Field, int32_t) = delete;
    template <CEnumeration Field>
    bool AddPropNum(CPropValue::eValueType, Field, int32_t) = delete;

    // False when its slot is taken or isn't one of this entity's.
    bool AddPart(std::unique_ptr<CEntityPartBase> pPart);
    CEntityPartBase* GetPart(int32_t nSlot) const;
    // None also when the slot holds a part of another class.
    template <class Part>
    Part* GetPart() const
    {
        return dynamic_cast<Part*>(GetPart(Part::SLOT));
    }
    // All that are of a class, or have an interface, by slot.
    template <class Part>
    std::vector<Part*> GetParts() const
    {
        std::vector<Part*> listFound;
        for (const auto& pPart : m_arrayEntityPart) {
            if (auto* pFound = dynamic_cast<Part*>(pPart.get()))
                listFound.push_back(pFound);
        }
        return listFound;
    }

protected:
    CEntityBase(eEntityType eType, int32_t nPartMaxSize, int32_t nValueSize)
        : m_eEntityType(eType), m_nPartMaxSize(nPartMaxSize), m_nValueSize(nValueSize)
    {}

    // What a class has to do when one of its entities is made and released: its place in the entity system, its first
    // properties, its parts.
    virtual bool OnCreate(const sEntityBaseBuild&) { return true; }
    virtual void OnRelease() {}

    // For the factories. None when it can't be created.
    template <class Entity>
    static Entity* Make(const sEntityBaseBuild& build)
    {
        auto pEntity = std::make_shared<Entity>();
        pEntity->m_pSelf = pEntity;
        if (pEntity->Create(build))
            return pEntity.get();
        pEntity->Release();
        return nullptr;
    }
    // Makes the part that this kind of entity has in a slot; see CPartMaker.
    void BindPart(int32_t nSlot);
    // Gives whoever is saved a number of its own in the save, and makes it known by it.
    void EnterSave();

    // The saved properties of one level, by their names.
    void ReadFields(const sFieldLevel& level, const sDBEntityBase& record);
    void WriteFields(const sFieldLevel& level, sDBEntityBase& record) const;

private:
    friend class CEntitySystem;
    template <class>
    friend class CPartMaker;
    using PartMaker = std::unique_ptr<CEntityPartBase> (*)();

    static std::map<std::pair<eEntityType, int32_t>, PartMaker>& PartMakers();
    template <class Call>
    bool AllParts(Call call);

    const eEntityType m_eEntityType;
    uint64_t m_Uid = 0;
    const int32_t m_nPartMaxSize;
    std::vector<std::unique_ptr<CEntityPartBase>> m_arrayEntityPart;
    std::vector<std::unique_ptr<CEntityPartBase>> m_listReleasedPart;
    const int32_t m_nValueSize;
    std::vector<CPropValue> m_arrayProps;
    bool m_bSaveToDB = true;
    bool m_bIsActive = false;
    std::vector<std::pair<int32_t, uint64_t>> m_listPlace; // where the entity system finds it, besides by its UID
    std::shared_ptr<CEntityBase> m_pSelf;                  // it belongs to itself until it is released
};

// A class of entities that saves the properties of its own level, and leaves the rest to the class above it:
//
//   class CFurniture : public CSavedLevel<CEntityWorld, eEntityFurnitureField> { ... };
template <class Above, class Field>
class CSavedLevel : public Above {
public:
    using Above::AddPropNum;
    using Above::GetPropNum;
    using Above::SetPropNum;
    int32_t GetPropNum(CPropValue::eValueType eType, Field eField) const { return GetPropNum(eType, int32_t(eField)); }
    bool SetPropNum(CPropValue::eValueType eType, Field eField, int32_t nValue)
    {
        return SetPropNum(eType, int32_t(eField), nValue);
    }
    bool AddPropNum(CPropValue::eValueType eType, Field eField, int32_t nDelta)
    {
        return AddPropNum(eType, int32_t(eField), nDelta);
    }

    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override
    {
        if (!pRecord)
            return false;
        this->ReadFields(FieldsOf(Field()), *pRecord);
        return Above::OnSetDataFromDB(pRecord);
    }
    bool OnExportDataToDB(sDBEntityBase* pRecord) override
    {
        if (!pRecord)
            return false;
        this->WriteFields(FieldsOf(Field()), *pRecord);
        return Above::OnExportDataToDB(pRecord);
    }

protected:
    // The last level says how many properties the entity has.
    CSavedLevel(eEntityType eType, int32_t nPartMaxSize, int32_t nValueSize = FieldsOf(Field()).nEnd)
        : Above(eType, nPartMaxSize, nValueSize)
    {}
};

// A part that knows its slot and the class of the entities that have it:
//
//   class CClockPart : public CPart<CDirector, DirectorPart_ClockPart> {
//   public:
//       CGameTime GetTime() const { return CGameTime(Owner().GetPropNum(CPropValue::Original, DirectorField_GameTime)); }
//   };
//
//   pDirector->GetPart<CClockPart>()->GetTime().GetDay();
//
// A family whose members sit in one slot derives from its base, and is found by the base.
template <class Entity, int32_t nSlot>
class CPart : public CEntityPartBase {
public:
    static constexpr int32_t SLOT = nSlot;

    CPart() : CEntityPartBase(SLOT) {}

protected:
    // From the part's creation to its release.
    Entity& Owner() const { return static_cast<Entity&>(*GetEntity()); }
};

// Parts stand above the entities that have them. Beside a part's code stands for which kinds it is:
//
//   static const CPartMaker<CClockPart> s_maker{eEntityType::Director};
template <class Part>
class CPartMaker {
public:
    CPartMaker(std::initializer_list<eEntityType> listType)
    {
        for (const eEntityType eType : listType)
            CEntityBase::PartMakers()[{eType, Part::SLOT}] = []() -> std::unique_ptr<CEntityPartBase> {
                return std::make_unique<Part>();
            };
    }
};
