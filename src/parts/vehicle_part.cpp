#include "parts/vehicle_part.h"

#include "data/fields/director.h"
#include "data/table.h"
#include "parts/pack_part.h"

static const CPartMaker<CVehiclePart> s_maker{eEntityType::Director};

bool CVehiclePart::OnCreate()
{
    ChangeTo(Table<CVehicleConfigLoader>().GetConfig(0));
    return true;
}

// The level is saved with the director, what it gives isn't.
bool CVehiclePart::OnSetDataFromDB(const sDBEntityBase&)
{
    if (GetCurLevel() != 0)
        ChangeTo(Table<CVehicleConfigLoader>().GetConfig(GetCurLevel()));
    return true;
}

int32_t CVehiclePart::GetCurLevel() const
{
    return Owner().GetPropNum(CPropValue::Original, DirectorField_VehicleLevel);
}

void CVehiclePart::UpgradeToLevel(int32_t nLevel)
{
    const sVehicleConfig* pLevel = Table<CVehicleConfigLoader>().GetConfig(nLevel);
    if (!pLevel)
        return;
    ChangeTo(pLevel);
    Owner().SetPropNum(CPropValue::Original, DirectorField_VehicleLevel, nLevel);
}

void CVehiclePart::ChangeTo(const sVehicleConfig* pLevel)
{
    static const sVehicleConfig NOTHING;
    const sVehicleConfig& before = m_pLevel ? *m_pLevel : NOTHING;
    const sVehicleConfig& now = pLevel ? *pLevel : NOTHING;
    Owner().AddPropNum(CPropValue::Gain, DirectorField_PackSize, now.nAddPackSize - before.nAddPackSize);
    Owner().AddPropNum(CPropValue::Gain, DirectorField_GoOutSpeed, now.nAddSpeed - before.nAddSpeed);
    m_pLevel = pLevel;
    if (auto* pPack = Owner().GetPart<CPackPart_Director>())
        pPack->UpdateGridSize();
}
