#pragma once

#include <cstdint>

class CCharacter;

// What scripts do with things in places, by their rows. Where there is no such thing, nothing happens.
void TriggerSceneObj(int32_t nConfigID, CCharacter* pInitiator);
void EndSceneObj(int32_t nConfigID);
void MoveOnSceneObj(int32_t nConfigID, CCharacter* pInitiator); // to its next state, without anybody's doing
void ShowSceneObj(int32_t nConfigID, bool bShow);
