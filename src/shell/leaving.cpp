#include "shell/leaving.h"

#include "core/text/language_mgr.h"
#include "persistence/db_server.h"

namespace {

enum eText : int32_t { SavedNow = 111, SavedBefore = 112, NothingSaved = 113 };

std::string WhatIsSaved()
{
    CDBServer& server = CDBServer::Instance();
    if (!server.IsDBExist(CDBServer::szDBName_GameWorld))
        return TextOf(NothingSaved);
    const auto nMinutes =
        std::chrono::duration_cast<std::chrono::minutes>(std::chrono::system_clock::now() - server.GetRealTimeWithDB())
            .count();
    return nMinutes < 2 ? TextOf(SavedNow) : TextOf(SavedBefore, nMinutes);
}

} // namespace

std::string AskToLeave(int32_t nTextID)
{
    return TextOf(nTextID, WhatIsSaved());
}
