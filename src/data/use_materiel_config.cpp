#include "data/use_materiel_config.h"

#include "data/columns.h"

namespace {

template <class R>
void Describe(const ColumnsOf<R>& column)
{
    using U = sUseMaterielConfig;
    column("ID", &U::nID);
    column("MaterielID", &U::nMaterielID, eGameConfigType::Materiel);
    column.Text("Desc", &U::nStringDesc, &U::szStringDesc);
    column("OperateTime", &U::fOperateTime);
}

} // namespace

CUseMaterielHPConfigLoader::CUseMaterielHPConfigLoader()
    : CConfigTable({.szName = "UseMateriel_HP.csv",
                    .szRowError = "快速回复血量表配置出错，id=",
                    .szNotFound = "CUseMaterielHPConfigLoader sUseMaterielConfig_HP = null,id=",
                    .bSkipZero = true})
{
    Describe(ColumnsOf<sUseMaterielConfig_HP>(m_listColumn));
}

CUseMaterielHungryConfigLoader::CUseMaterielHungryConfigLoader()
    : CConfigTable({.szName = "UseMateriel_Hungry.csv",
                    .szRowError = "快速回复饥饿表配置出错，id=",
                    .szNotFound = "CUseMaterielHungryConfigLoader sUseMaterielConfig_Hungry = null,id=",
                    .bSkipZero = true})
{
    Describe(ColumnsOf<sUseMaterielConfig_Hungry>(m_listColumn));
}

static const RegisteredLoader<CUseMaterielHPConfigLoader> s_useMaterielHP;
static const RegisteredLoader<CUseMaterielHungryConfigLoader> s_useMaterielHungry;
