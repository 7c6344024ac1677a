#pragma once

#include "core/ui/head_talk.h"
#include "creatures/summon.h"
#include "support/field.h"
#include "support/played_test.h"

#include <glm/geometric.hpp>

// A test in the field, with Ines, and whoever is put there.
//
//   CMonsterRoot& boar = Put("monster_Wildboar", BOAR, {14, 9});
class CreatureTest : public PlayedTest, protected Field {
protected:
    explicit CreatureTest(const std::vector<std::string>& templates = {}) : PlayedTest(templates)
    {
        GoToField();
        GoTo({4, 8});
    }

    // Its row says how strong it is; the template, what it is.
    CMonsterRoot& Put(std::string_view szTemplate, int32_t nConfigID, glm::vec2 v2Pos)
    {
        CMonsterRoot* pRoot = Summon(nConfigID, szTemplate, v2Pos, {.v2AreaCenter = v2Pos, .v2QuitFightPos = v2Pos});
        if (!pRoot)
            throw std::runtime_error(fmt::format("there is no row {}, or no template {}", nConfigID, szTemplate));
        Frames();
        return *pRoot;
    }
    void GoTo(glm::vec2 v2Pos)
    {
        Ines().SetPlayerPos(v2Pos, true);
        Frames();
    }
    static int State(const CMonsterRoot& root) { return root.GetCurState() ? root.GetCurState()->GetStateID() : -1; }
    static bool Speaks(const CMonsterRoot& root) { return root.GetMonster()->GetHeadTalk()->GetObject().IsActive(); }
    static int HPOf(CEntityUnit& unit) { return unit.GetPart<CFightPart>()->GetCurHP(); }
    static void Hit(CMonsterRoot& root, int nDamage)
    {
        sFightData blow;
        blow.uAttackerUID = Ines().GetUID();
        blow.nAttackValue = nDamage;
        blow.v2AttackDir = {1, 0};
        root.GetFightPart()->Hit(blow);
    }
    static float Between(const CMonsterRoot& root, glm::vec2 v2Pos)
    {
        return glm::distance(root.GetObject().Position(), v2Pos);
    }
    // She lives through so long a time, or until something is so.
    void Endure(float fSeconds)
    {
        Endure(fSeconds, [] { return false; });
    }
    template <class Condition>
    bool Endure(float fSeconds, Condition condition)
    {
        for (int i = 0; i < int(fSeconds * 60) && !condition(); ++i) {
            Ines().GetPart<CFightPart>()->FillHP();
            Frames();
        }
        return condition();
    }
    // Until something is so, ten seconds at most.
    template <class Condition>
    bool WaitUntil(Condition condition)
    {
        for (int i = 0; i < 600 && !condition(); ++i)
            Frames();
        return condition();
    }
};
