#pragma once

#include "ai/monster_root.h"

// Brings somebody to life who doesn't belong to the place: who was called, thrown or let out. Nobody saves him. None when his row
// or the object's root is missing. The object is his figure; the patrol, when there is one, is what he does while he is at peace.
// He begins in his next frame: until then one may tell him whom he fights, and who helps him. While all are held he is, too.
CMonsterRoot* Summon(int32_t nConfigID, engine::Object& figure, const sPartrolData* pPartrol = nullptr);
// The same with a new figure of that template, which goes again if nobody is there.
CMonsterRoot* Summon(int32_t nConfigID, std::string_view szTemplate, glm::vec2 v2Pos, const sPartrolData& partrol);
// He walks about where this one does, and goes back to where it stands now.
CMonsterRoot* Summon(int32_t nConfigID, std::string_view szTemplate, glm::vec2 v2Pos, const CMonsterRoot& summoner);
sPartrolData PartrolRound(const CMonsterRoot& summoner);
