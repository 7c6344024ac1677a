#pragma once

#include "data/vehicle_config.h"
#include "entity/director.h"

// What the team travels with. The better it is, the more fits on it and the sooner one arrives.
class CVehiclePart : public CPart<CDirector, DirectorPart_VehiclePart> {
public:
    // A level that the table doesn't have changes nothing.
    void UpgradeToLevel(int32_t nLevel);
    int32_t GetCurLevel() const;

    bool OnSetDataFromDB(const sDBEntityBase& record) override;

protected:
    bool OnCreate() override;

private:
    void ChangeTo(const sVehicleConfig* pLevel);

    const sVehicleConfig* m_pLevel = nullptr; // whose bonuses hold now
};
