#include "data/activity_active.h"

#include "core/client_global.h"
#include "data/activity_config.h"
#include "data/game_data_center.h"
#include "engine/object/register.h"

void CActivityActive::OnCreated()
{
    const CClientGlobal* pGlobal = CClientGlobal::Instance();
    const auto* pLoader = pGlobal ? pGlobal->GetGameDataCenter()->Get<CActivityConfigLoader>() : nullptr;
    if (pLoader)
        GetObject().SetActive(pLoader->HaveActivity());
}

static const engine::Registered<CActivityActive> s_registered;
