#include "data/game_data_center.h"

#include "data/achieve_config.h"
#include "data/action_config.h"
#include "data/activity_config.h"
#include "data/alive_trigger_config.h"
#include "data/attack_area_config.h"
#include "data/bodeng_config.h"
#include "data/buff_config.h"
#include "data/camp_config.h"
#include "data/character_config.h"
#include "data/condition_config.h"
#include "data/drop_config.h"
#include "data/event_config.h"
#include "data/exchange_config.h"
#include "data/furniture_config.h"
#include "data/loading_tips_config.h"
#include "data/materiel_config.h"
#include "data/monster_config.h"
#include "data/monster_information_config.h"
#include "data/produce_config.h"
#include "data/promise_config.h"
#include "data/reply_config.h"
#include "data/scene_config.h"
#include "data/scene_obj_config.h"
#include "data/survival_book_config.h"
#include "data/task_config.h"
#include "data/use_materiel_config.h"
#include "data/vehicle_config.h"
#include "data/vote_config.h"
#include "data/world_config.h"

template <class... Loader>
void CGameDataCenter::Make()
{
    ((m_arrayConfigLoaders[size_t(Loader::TYPE)] = std::make_unique<Loader>()), ...);
}

bool CGameDataCenter::Create(const ITextSource& texts, const ITextAssetSource& assets, sTableAudit* pAudit)
{
    m_source.emplace(sConfigSource{texts, assets, *this, pAudit});
    Make<CMonsterConfigLoader, CMaterielConfigLoader, CWeaponConfigLoader, CSceneConfigLoader, CWorldConfigLoader,
         CFurnitureConfigLoader, CConditionConfigLoader, CProduceConfigLoader, CCharacterConfigLoader, CSceneObjConfigLoader,
         CSceneObjStateConfigLoader, CDropRandomConfigLoader, CDropTypeConfigLoader, CBuffConfigLoader, CEffectConfigLoader,
         CEventConfigLoader, CMapAreaConfigLoader, CLoadingTipsConfigLoader, CNpcConfigLoader, CReplyConfigLoader,
         CExchangeConfigLoader, CTaskConfigLoader, CActionConfigLoader, CCampConfigLoader, CSurvivalBookConfigLoader,
         CVehicleConfigLoader, CAchieveConfigLoader, CAliveTriggerConfigLoader, CTaskTriggerConfigLoader,
         CEventAreaConfigLoader, CAttackAreaConfigLoader, CUseMaterielHPConfigLoader, CUseMaterielHungryConfigLoader,
         CBoDengConfigLoader, CVoteConfigLoader, CMonsterInformationConfigLoader, CPromiseConfigLoader,
         CActivityConfigLoader>();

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
