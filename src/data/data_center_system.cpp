/*
 * Makes the data centre one of the game's systems and serves as its source of texts and tables.
 * Create passes this object twice, once for each interface, and the private overrides forward to
 * the language, format and asset managers.
 */
#include "core/client_global.h"
#include "core/files/asset_mgr.h"
#include "core/text/language_mgr.h"
#include "core/text/string_format.h"
#include "data/game_data_center.h"

namespace {

// The root's data centre: it reads the tables from the game's bundles, with the texts of the present language.
class CDataCenterSystem : public ISystem, public engine::Tracked, private ITextSource, private ITextAssetSource {
public:
    bool Create() override
    {
        // Records are read with the texts of the present language, so a change of language has
        // them reloaded.
        CLanguageMgr::Instance().OnLanguageChange.Add(*this, [this](eSystemLanguage) { m_dataCenter.Reload(); });
        return m_dataCenter.Create(*this, *this);
    }
    void Release() override { m_dataCenter.Release(); }

    CGameDataCenter m_dataCenter;

private:
    std::string GetString(int32_t nID) const override { return CLanguageMgr::Instance().GetString(nID); }
    std::string GetStringAfterReplace(std::string_view szText) const override
    {
        return CStringFormat::GetStringAfterReplace(szText);
    }
    std::optional<std::string> GetTextAsset(std::string_view szName) const override
    {
        const CTextAsset* pText = CAssetMgr::Load<CTextAsset>(szName);
        // The returned string owns its characters, so reading doesn't depend on the asset
        // afterwards.
        return pText ? std::optional(pText->szText) : std::nullopt;
    }
};

const CSystemMaker<CDataCenterSystem> s_maker(eSystem::DataCenter);

} // namespace

CGameDataCenter* CClientGlobal::GetGameDataCenter() const
{
    // The cast relies on s_maker having registered this very class under the same number.
    auto* pSystem = static_cast<CDataCenterSystem*>(System(eSystem::DataCenter));
    return pSystem ? &pSystem->m_dataCenter : nullptr;
}
