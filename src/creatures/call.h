#pragma once

#include "ai/monster_root.h"

// Shouts, and its people come: to its flee point, or to it. They fight whom it fights.
class CMonsterState_Call : public CMonsterState_Movement {
protected:
    void OnActive() override;
    virtual void CreateMonster() = 0;
    void Call(int32_t nConfigID, std::string_view szTemplate, glm::vec2 v2Pos) const;
    glm::vec2 Place() const;
};
