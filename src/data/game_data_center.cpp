#include "data/game_data_center.h"

bool CGameDataCenter::Create(const ITextSource& texts, const ITextAssetSource& assets, sTableAudit* pAudit)
{
    m_source.emplace(sConfigSource{texts, assets, *this, pAudit});
    for (size_t i = 0; i < m_arrayConfigLoaders.size(); ++i) {
        if (const auto make = CConfigLoaderBase::Makers()[i])
            m_arrayConfigLoaders[i] = make();
    }
    // In the order of their numbers: weapons write into items, and NPCs join the monsters.
    for (const auto& pLoader : m_arrayConfigLoaders) {
        if (pLoader) {
            pLoader->Attach(*m_source);
            pLoader->LoadConfig();
        }
    }
    for (const auto& pLoader : m_arrayConfigLoaders) {
        if (pLoader)
            pLoader->OrganizeConnectConfig();
    }
    return true;
}

void CGameDataCenter::Reload()
{
    const sConfigSource source = *m_source;
    Create(source.texts, source.assets, source.pAudit);
}

void CGameDataCenter::Release()
{
    for (auto& pLoader : m_arrayConfigLoaders)
        pLoader.reset();
}

CConfigLoaderBase* CGameDataCenter::GetConfigLoader(eGameConfigType eType) const
{
    const size_t nLoader = size_t(eType);
    return nLoader < m_arrayConfigLoaders.size() ? m_arrayConfigLoaders[nLoader].get() : nullptr;
}
