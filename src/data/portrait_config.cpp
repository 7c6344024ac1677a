/*
 * Ties the columns of Portrait.csv to sPortraitConfig, whose name is held both as a text id and as
 * a string, and registers the loader.
 */
#include "data/portrait_config.h"

#include "data/columns.h"

CPortraitConfigLoader::CPortraitConfigLoader()
    : CConfigTable({.szName = "Portrait.csv", .szRowError = "Portrait配置表配置出错 , id = "})
{
    using R = sPortraitConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("Picture", &R::szPicture, eContent::Sprite);
    column.Text("Name", &R::nStringName, &R::szStringName);
}

static const RegisteredLoader<CPortraitConfigLoader> s_portrait;
