#include "data/world_config.h"

#include "data/columns.h"

CWorldConfigLoader::CWorldConfigLoader()
    : CConfigTable({.szName = "World.csv", .szRowError = "世界配置表配置出错，id = "})
{
    using R = sWorldConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("FirstTimeScene", &R::nFirstTimeScene, eGameConfigType::Scene);
    column("Class", &R::eClass);
    column("Scene", &R::arrayScene, eGameConfigType::Scene);
}

std::span<const int32_t> CWorldConfigLoader::GetScenesInGameWorld(int32_t nGameWorldID) const
{
    const sWorldConfig* pWorld = GetConfig(nGameWorldID);
    return pWorld ? std::span<const int32_t>(pWorld->arrayScene) : std::span<const int32_t>();
}

static const RegisteredLoader<CWorldConfigLoader> s_world;
