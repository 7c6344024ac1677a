#pragma once

#include "data/config_type.h"

#include <string>
#include <variant>
#include <vector>

enum class eContent { Text, Sprite, Template, Sound, Plot };

// What the value of a cell names: nothing, the row of a table, or a text or an asset.
using Refer = std::variant<std::monostate, eGameConfigType, eContent>;

struct sTablePlace {
    std::string szFile;
    int nLine = 0;
    std::string szColumn;

    auto operator<=>(const sTablePlace&) const = default;
};

// What comes up while tables are read, for the checker of the content. The log hears no faults then.
struct sTableAudit {
    struct sFault {
        sTablePlace place;
        std::string szMessage;

        auto operator<=>(const sFault&) const = default;
    };
    struct sReference {
        sTablePlace place;
        Refer refer;
        int32_t nID = 0;
        std::string szName; // of an asset
    };

    std::vector<sFault> listFault;
    std::vector<sReference> listReference;
};
