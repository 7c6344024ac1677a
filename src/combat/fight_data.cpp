#include "combat/fight_data.h"

#include "core/event/listen.h"

void ShakeCamera(eFightStrength eStrength)
{
    using Shake = eMSG::sCameraShakeData;
    if (eStrength != eFightStrength::None)
        Fire<eMSG::Game_Camera_Shake>({Shake::eCameraShakeType(int32_t(eStrength) - int32_t(eFightStrength::Slight))});
}
