#pragma once

#include "core/client_global.h"
#include "data/game_data_center.h"

// A table of the running game:
//
//   const sMonsterConfig* pConfig = Table<CMonsterConfigLoader>().GetConfig(nID);
//
// Its rows may be kept until the game ends. Without a game it is empty.
template <class Loader>
const Loader& Table()
{
    const CClientGlobal* pGlobal = CClientGlobal::Instance();
    const CGameDataCenter* pDataCenter = pGlobal ? pGlobal->GetGameDataCenter() : nullptr;
    const Loader* pLoader = pDataCenter ? pDataCenter->Get<Loader>() : nullptr;
    static const Loader EMPTY;
    return pLoader ? *pLoader : EMPTY;
}
