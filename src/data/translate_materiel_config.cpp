#include "data/translate_materiel_config.h"

#include "core/client_global.h"
#include "core/files/asset_mgr.h"
#include "data/game_data_center.h"
#include "data/materiel_config.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

void CTranslate_MaterielConfig::OnStart()
{
    const CClientGlobal* pGlobal = nID != 0 ? CClientGlobal::Instance() : nullptr;
    const auto* pLoader = pGlobal ? pGlobal->GetGameDataCenter()->Get<CMaterielConfigLoader>() : nullptr;
    const sMaterielConfig* pConfig = pLoader ? pLoader->GetConfig(nID, 0) : nullptr;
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
