#pragma once

#include "core/platform/account_util.h"
#include "data/condition_config.h"
#include "data/table.h"
#include "engine/ui/text.h"
#include "entity/director.h"
#include "entity/furniture.h"
#include "entity/game_world.h"
#include "entity/monster.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "plots/commands/world.h"
#include "support/memory_save.h"
#include "support/window_test.h"

// A test in a new world: the player stands at home, with all that the game screen has.
class PlayedTest : public WindowTest {
protected:
    explicit PlayedTest(const std::vector<std::string>& templates = {}) : WindowTest(templates)
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal::CreateClientGlobal();
        m_save.user = CAccountUtil::user_id();
        Launch();
    }
    ~PlayedTest() override
    {
        Leave();
        EXPECT_EQ(engine::World::Get().Missing(), std::vector<std::string>());
    }

    static void Launch()
    {
        LaunchNew();
        SkipFirstMorning();
    }
    // On the bridge, a year earlier.
    static void LaunchNew()
    {
        CClientGlobal::Instance()->GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Easy);
    }
    static void Leave() { CClientGlobal::Instance()->GetGameWorldSystem()->ShutDownCurGameWorld(); }
    // Goes on from the last save.
    void Load()
    {
        Leave();
        ASSERT_TRUE(CClientGlobal::Instance()->GetGameWorldSystem()->LaunchGameWorld(1, false, eGameDiffculty::Easy));
        Frames(2);
    }
    void SaveAndLoad()
    {
        CGameWorld::Active()->Save({});
        Load();
    }

    static CDirector& Director() { return *EntitySystem().GetDirector(); }
    static CCharacter& Ines() { return *Director().GetMainCharacter(); }
    static CPackPart_Director& Pack() { return *Director().GetPart<CPackPart_Director>(); }
    // By whoever is in the player's hands.
    static CEquipmentPart_Character& Worn()
    {
        return *Director().GetCurrentCharacter()->GetPart<CEquipmentPart_Character>();
    }
    // So many of it a group of conditions asks for: a recipe, a repair ... The head of Condition.csv has their numbers.
    static int PriceOf(int group, int item)
    {
        for (const sConditionConfig* condition : Table<CConditionConfigLoader>().GetConditionList(group)) {
            const auto data = condition->GetConfig<sConditionConfig::sConditionMateriel>();
            if (condition->eType == sConditionConfig::eConditionType::Materiel && data->nMaterielID == item)
                return data->nNum;
        }
        return 0;
    }
    static CFurniture& Furniture(int id) { return *EntitySystem().FindFirst<CFurniture>(CEntitySystem::Furniture, id); }
    // Something new that she wears or has at hand.
    static CMateriel& Equip(int32_t model, int32_t num = 1, int32_t percent = 100);

    MemorySave m_save;
};
