#include "entity/entity_system.h"

#include "core/enum_name.h"
#include "engine/app/log.h"

static const CSystemMaker<CEntitySystem> s_maker(eSystem::Entity);

CEntitySystem* CClientGlobal::GetEntitySystem() const
{
    return static_cast<CEntitySystem*>(System(eSystem::Entity));
}

bool CEntitySystem::Create()
{
    m_Uid = 1;
    return true;
}

// Kind by kind; the player, the director and whoever is of no kind come last.
void CEntitySystem::Release()
{
    for (const EntityMap& dicEntity : m_EntityMgr)
        ReleaseAll(dicEntity);
    ReleaseAll(m_dicAllEntitys);
}

// Releasing one may release others.
void CEntitySystem::ReleaseAll(const EntityMap& dicEntity)
{
    std::vector<engine::Ref<CEntityBase>> listEntity;
    for (const auto& [nKey, pEntity] : dicEntity)
        listEntity.emplace_back(pEntity);
    for (const auto& pEntity : listEntity) {
        if (pEntity)
            pEntity->Release();
    }
}

void CEntitySystem::AddEntityMgr(eEntityMgrType eType, uint64_t nKey, CEntityBase& entity)
{
    if (m_EntityMgr[eType].emplace(nKey, &entity).second)
        entity.m_listPlace.emplace_back(eType, nKey);
    else
        engine::log::Error("重复添加实体管理：eType = {},ID = {}", EnumNames<eEntityMgrType, End>[size_t(eType)], nKey);
}

void CEntitySystem::RemoveEntity(CEntityBase& entity)
{
    m_dicAllEntitys.erase(entity.GetUID());
    for (const auto& [eType, nKey] : std::exchange(entity.m_listPlace, {}))
        m_EntityMgr[size_t(eType)].erase(nKey);
}

void CEntitySystem::SetOnly(CEntityBase*& pOnly, CEntityBase* pEntity, bool bForce, const char* szName)
{
    if (pOnly && !bForce)
        engine::log::Error("{0}创建失败，因为已经存在{0}实体", szName);
    else
        pOnly = pEntity;
}
