#include "plots/scene_objs.h"

// Places have no things yet.
void TriggerSceneObj(int32_t, CCharacter*) {}
void EndSceneObj(int32_t) {}
void MoveOnSceneObj(int32_t, CCharacter*) {}
void ShowSceneObj(int32_t, bool) {}
