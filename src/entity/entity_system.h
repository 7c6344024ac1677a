#pragma once

#include "core/client_global.h"
#include "entity/entity_base.h"
#include "entity/world_save.h"

#include <array>
#include <map>

class CDirector;
class CPlayer;

// Knows every entity that lives, by its UID and by its kind.
class CEntitySystem : public ISystem {
public:
    enum eEntityMgrType : int32_t {
        Materiel = 0,
        Furniture = 1,
        Character = 2,
        Scene = 3,
        DBID = 4,    // everything that is saved, by its number in the save instead of its UID
        Monster = 5, // NPCs too
        SceneObj = 6,
        NPC = 7,
        EventArea = 8,
        End = 9,
    };
    using EntityMap = std::map<uint64_t, CEntityBase*>; // the oldest first

    bool Create() override;
    void Release() override; // and all entities with it

    // 2, 3, 4 ... as long as the system lives. 0 is nobody.
    uint64_t GenerrateUID() { return ++m_Uid; }
    void AddEntity(CEntityBase& entity) { m_dicAllEntitys[entity.GetUID()] = &entity; }
    // From everywhere. An entity does it itself when it is released.
    void RemoveEntity(CEntityBase& entity);
    // The first one under a key stays.
    void AddEntityMgr(eEntityMgrType eType, uint64_t nKey, CEntityBase& entity);

    // All of them answer none for what isn't there, or is of another class.
    template <class Entity = CEntityBase>
    Entity* GetEntity(uint64_t nUID) const
    {
        return Find<Entity>(m_dicAllEntitys, nUID);
    }
    template <class Entity = CEntityBase>
    Entity* GetEntityMgr(eEntityMgrType eType, uint64_t nKey) const
    {
        return Find<Entity>(m_EntityMgr[eType], nKey);
    }
    // The oldest of a kind with this row.
    template <class Entity>
    Entity* FindFirst(eEntityMgrType eType, int32_t nConfigID) const
    {
        for (const auto& [nKey, pEntity] : m_EntityMgr[eType]) {
            Entity* pFound = pEntity->GetConfigID() == nConfigID ? dynamic_cast<Entity*>(pEntity) : nullptr;
            if (pFound)
                return pFound;
        }
        return nullptr;
    }
    void ReleaseKind(eEntityMgrType eType) { ReleaseAll(m_EntityMgr[eType]); }
    // Live: who releases entities on the way walks a copy.
    const EntityMap& GetAllEntityMgr(eEntityMgrType eType) const { return m_EntityMgr[eType]; }

    // There is one of each. A second one is refused, unless it is forced.
    void SetPlayer(CEntityBase* pPlayer, bool bForce = false) { SetOnly(m_pPlayer, pPlayer, bForce, "Player"); }
    void SetDirector(CEntityBase* pDirector, bool bForce = false)
    {
        SetOnly(m_pDirector, pDirector, bForce, "Director");
    }
    template <class Entity = CPlayer>
    Entity* GetPlayer() const
    {
        return static_cast<Entity*>(m_pPlayer);
    }
    template <class Entity = CDirector>
    Entity* GetDirector() const
    {
        return static_cast<Entity*>(m_pDirector);
    }

    // None until the saves have told who answers for them.
    static IWorldSave* GetWorldSave() { return s_pWorldSave; }
    static void SetWorldSave(IWorldSave* pWorldSave) { s_pWorldSave = pWorldSave; }

private:
    template <class Entity>
    static Entity* Find(const EntityMap& dicEntity, uint64_t nKey)
    {
        const auto found = dicEntity.find(nKey);
        return found == dicEntity.end() ? nullptr : dynamic_cast<Entity*>(found->second);
    }
    static void SetOnly(CEntityBase*& pOnly, CEntityBase* pEntity, bool bForce, const char* szName);
    void ReleaseAll(const EntityMap& dicEntity);

    uint64_t m_Uid = 1;
    EntityMap m_dicAllEntitys;
    CEntityBase* m_pPlayer = nullptr;
    CEntityBase* m_pDirector = nullptr;
    std::array<EntityMap, End> m_EntityMgr;

    static inline IWorldSave* s_pWorldSave = nullptr;
};

// The running game's. Without a game there is nobody in it.
inline CEntitySystem& EntitySystem()
{
    static CEntitySystem nobody;
    const CClientGlobal* pGlobal = CClientGlobal::Instance();
    CEntitySystem* pSystem = pGlobal ? pGlobal->GetEntitySystem() : nullptr;
    return pSystem ? *pSystem : nobody;
}
