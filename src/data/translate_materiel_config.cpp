#include "data/translate_materiel_config.h"

#include "core/files/asset_mgr.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

void CTranslate_MaterielConfig::OnStart()
{
    const sMaterielConfig* pConfig = nID != 0 ? Table<CMaterielConfigLoader>().GetConfig(nID, 0) : nullptr;
    if (!pConfig)
        return;
    auto* pImage = GetObject().GetBelow<engine::Image>();
    auto* pIcon = pImage ? CAssetMgr::Load<engine::Sprite>(pConfig->szIcon) : nullptr;
    if (pIcon)
        pImage->SetSprite(pIcon);
    if (auto* pText = GetObject().GetBelow<engine::Text>())
        pText->SetText(pConfig->szStringName);
}

void Register(engine::ClassOf<CTranslate_MaterielConfig>& c)
{
    c.Field("id", &CTranslate_MaterielConfig::nID);
}
static const engine::Registered<CTranslate_MaterielConfig> s_registered;
