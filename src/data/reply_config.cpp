#include "data/reply_config.h"

#include "data/columns.h"

CReplyConfigLoader::CReplyConfigLoader()
    : CConfigTable({.szName = "Reply.csv",
                    .szRowError = "对话表配置出错，id=",
                    .szNotFound = "CReplyConfigLoader sReplyConfig = null,id="})
{
    using R = sReplyConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID);
    column("Slot", &R::eSlot);
    column("SpeakerImg", &R::szIcon_Head, eContent::Sprite);
    column("Type", &R::eAction);
    column("Param", &R::szParam);
    column("Next", &R::szNext);
    column("Importent", &R::bImportent);
}
