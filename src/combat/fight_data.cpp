#include "combat/fight_data.h"

#include "core/event/listen.h"
#include "engine/app/random.h"

std::vector<int32_t> RollBuffs(const IntMap& dicChance)
{
    std::vector<int32_t> listBuff;
    for (const auto& [nBuffID, nPercent] : dicChance) {
        if (nPercent >= engine::Random(1, 101))
            listBuff.push_back(nBuffID);
    }
    return listBuff;
}

void ShakeCamera(eFightStrength eStrength)
{
    using Shake = eMSG::sCameraShakeData;
    if (eStrength != eFightStrength::None)
        Fire<eMSG::Game_Camera_Shake>({Shake::eCameraShakeType(int32_t(eStrength) - int32_t(eFightStrength::Slight))});
}
