#include "data/activity_active.h"

#include "data/activity_config.h"
#include "data/table.h"
#include "engine/object/register.h"

void CActivityActive::OnCreated()
{
    GetObject().SetActive(Table<CActivityConfigLoader>().HaveActivity());
}

static const engine::Registered<CActivityActive> s_registered;
