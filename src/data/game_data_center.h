#pragma once

#include "data/config_loader.h"

#include <array>
#include <memory>
#include <optional>

// Holds all tables. They are loaded once and stay as they are; their rows may be kept for as long as the data centre is. The
// running game's are reached by data/table.h.
class IGameDataCenter {
public:
    virtual ~IGameDataCenter() = default;
    // Builds and loads every table. Both sources must last until Release.
    virtual bool Create(const ITextSource& texts, const ITextAssetSource& assets) = 0;
    virtual void Release() = 0;
    // None for a number without a table.
    virtual CConfigLoaderBase* GetConfigLoader(eGameConfigType eType) const = 0;

    template <class Loader>
    Loader* Get() const
    {
        return static_cast<Loader*>(GetConfigLoader(Loader::TYPE));
    }
};

class CGameDataCenter : public IGameDataCenter {
public:
    bool Create(const ITextSource& texts, const ITextAssetSource& assets) override
    {
        return Create(texts, assets, nullptr);
    }
    // With what comes up on the way, for the checker of the content.
    bool Create(const ITextSource& texts, const ITextAssetSource& assets, sTableAudit* pAudit);
    // Reads every table anew, for texts in another language. Whoever keeps a row goes on with it.
    void Reload();
    void Release() override;
    CConfigLoaderBase* GetConfigLoader(eGameConfigType eType) const override;

private:
    void Organize() const;

    std::optional<sConfigSource> m_source;
    std::array<std::unique_ptr<CConfigLoaderBase>, size_t(eGameConfigType::End)> m_arrayConfigLoaders;
};
