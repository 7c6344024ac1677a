#include "persistence/world_save.h"

#include "core/client_global.h"
#include "core/text/language_mgr.h"
#include "parts/clock_part.h"

CWorldSave& CWorldSave::Instance()
{
    static CWorldSave worldSave;
    return worldSave;
}

std::unique_ptr<sDBGameWorld> CWorldSave::Load()
{
    Server().LoadGameWorldDB(CDBServer::szDBName_GameWorld, this, 0);
    return std::move(m_pLoaded);
}

// The player is told which one it is, by its time.
void CWorldSave::OnDBDamaged(const sDBGameWorld& before)
{
    enum eText : int32_t { Title = 1942, Damaged = 114, Time = 5028 };
    const CGameTime time(before.pDBDirector ? before.pDBDirector->PropTable.Get("DirectorField_GameTime") : 0);
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Warning, TextOf(Title),
                                                           TextOf(Damaged, time.In(Time)));
}

void CWorldSave::Save(std::unique_ptr<sDBGameWorld> pDBGameWorld, engine::Callback<void(bool)> onSaved)
{
    Server().WaitForSave(); // of a world that was left
    m_dicOnSaved[++m_nLastFlag] = std::move(onSaved);
    Server().SaveGameWorldDB(CDBServer::szDBName_GameWorld, this, std::move(pDBGameWorld), m_nLastFlag);
}
