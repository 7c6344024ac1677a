#include "data/furniture_config.h"

#include "data/columns.h"

CFurnitureConfigLoader::CFurnitureConfigLoader()
    : CConfigTable({.szName = "Furniture.csv", .szRowError = "家具配置表出错 ,id = "})
{
    using R = sFurnitureConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID);
    column.TextsAndIcons();
    column("Icon_Operation", &R::szIcon_Operation, eContent::Sprite);
    column("Type", &R::eType);
    column("SubType", &R::eSubType);
    column("Class", &R::eClass);
    column("UIWnd", "name or number of a window", [](R& row, CCell& cell) {
        const auto eWnd = CUIDefine::FindWnd(cell.szText);
        row.eUIWnd = eWnd.value_or(CUIDefine::Null);
        return eWnd.has_value();
    });
    column("BuildCondition", &R::nBuildCondition, eGameConfigType::Condition);
    column("BelongScene", &R::nBelongScene, eGameConfigType::Scene);
    column.List("UpgradeItem", &R::listUpgradeItem, '|', eGameConfigType::Materiel);
    column("GridDefault", &R::nGridDefault);
    column("Preview", &R::szPreView, eContent::Sprite);
}

static const RegisteredLoader<CFurnitureConfigLoader> s_furniture;
