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
    Organize();
    return true;
}

void CGameDataCenter::Organize() const
{
    for (const auto& pLoader : m_arrayConfigLoaders) {
        if (pLoader)
            pLoader->OrganizeConnectConfig();
    }
}

void CGameDataCenter::Reload()
{
    for (const auto& pLoader : m_arrayConfigLoaders) {
        if (!pLoader)
            continue;
        const auto pAnew = CConfigLoaderBase::Makers()[size_t(pLoader->GetConfigType())]();
        pAnew->Attach(*m_source);
        pAnew->LoadConfig(); // weapons write into the items that were read just before
        pLoader->TakeRows(*pAnew);
    }
    Organize();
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
