#pragma once

#include "data/config_loader.h"

// A page of the handbook.
struct sSurvivalBookConfig {
    // A piece of a page is "type=param": the text id of a heading or a paragraph, or an object template.
    enum class eContentType : int32_t { Title = 1, Text = 2, Template = 3 };

    int32_t nID = 0;
    int32_t nStringTitle = 0;
    std::string szStringTitle;
    std::vector<std::string> listParam;
};

class CSurvivalBookConfigLoader : public CConfigTable<sSurvivalBookConfig, eGameConfigType::SurvivalBook> {
public:
    CSurvivalBookConfigLoader();
};
