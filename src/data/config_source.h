#pragma once

#include "data/config_type.h"

#include <optional>
#include <string>
#include <string_view>

class IGameDataCenter;
struct sTableAudit;

// The texts of the present language.
struct ITextSource {
    virtual ~ITextSource() = default;
    // Empty for 0 and for a number without a text.
    virtual std::string GetString(int32_t nID) const = 0;
    // A text whose marks (<R>, <CB> ...) are turned into what they stand for.
    virtual std::string GetStringAfterReplace(std::string_view szText) const = 0;
};

// The text assets: tables and scene data.
struct ITextAssetSource {
    virtual ~ITextAssetSource() = default;
    // None for a name that there isn't; the source tells the log.
    virtual std::optional<std::string> GetTextAsset(std::string_view szName) const = 0;
};

// What the loaders read from. It lasts as long as they do.
struct sConfigSource {
    const ITextSource& texts;
    const ITextAssetSource& assets;
    const IGameDataCenter& dataCenter; // for what one table needs of another
    sTableAudit* pAudit = nullptr;     // of the checker of the content; none in the game
};
