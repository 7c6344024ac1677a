#include "data/vehicle_config.h"

#include "data/columns.h"

CVehicleConfigLoader::CVehicleConfigLoader()
    : CConfigTable({.szName = "Vehicle.csv", .szRowError = "载具配置表配置出错 , level = "})
{
    using R = sVehicleConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("Level", &R::nLevel);
    column("Condition", &R::nCondition, eGameConfigType::Condition);
    column("Icon", &R::szIcon, eContent::Sprite);
    column.Text("Name", &R::nStringName, &R::szStringName);
    column.Text("Desc", &R::nStringDesc, &R::szStringDesc);
    column("BagSize", &R::nAddPackSize);
    column("Speed", &R::nAddSpeed);
}

static const RegisteredLoader<CVehicleConfigLoader> s_vehicle;
