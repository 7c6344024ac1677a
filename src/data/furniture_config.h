#pragma once

#include "core/ui/ui_define.h"
#include "data/config_base.h"
#include "data/config_loader.h"

struct sFurnitureConfig : sConfigBase {
    enum class eFurnitureClass : int32_t { Create = 1 /* a work table */, Bed = 2, Unuseful = 3 };

    std::string szIcon_Operation; // on the button that uses it
    eFurnitureClass eClass = eFurnitureClass::Create;
    CUIDefine::eUIWnd eUIWnd = CUIDefine::Null;
    int32_t nBuildCondition = 0;
    int32_t nBelongScene = 0;
    std::vector<int32_t> listUpgradeItem; // items that can be fitted to it
    int32_t nGridDefault = 0;             // slots it starts with
    std::string szPreView;                // in the window of building
};

class CFurnitureConfigLoader : public CConfigTable<sFurnitureConfig, eGameConfigType::Furniture> {
public:
    CFurnitureConfigLoader();
};
