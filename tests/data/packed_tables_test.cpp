#include "data/activity_config.h"
#include "data/buff_config.h"
#include "data/exchange_config.h"
#include "data/furniture_config.h"
#include "data/game_data_center.h"
#include "data/materiel_config.h"
#include "data/monster_config.h"
#include "data/monster_information_config.h"
#include "data/produce_config.h"
#include "data/scene_config.h"
#include "data/world_config.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "support/game_test.h"

#include <gmock/gmock.h>

namespace {

using PackedTablesTest = GameTest;

TEST_F(PackedTablesTest, TheRootReadsThemAllFromTheBundles)
{
    const CGameDataCenter* center = CClientGlobal::CreateClientGlobal()->GetGameDataCenter();
    ASSERT_NE(center, nullptr);
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
    EXPECT_EQ(m_log.Count(engine::log::Level::Warning), 0);
    const auto scenes = center->Get<CSceneConfigLoader>()->GetAllConfig();
    ASSERT_FALSE(scenes.empty());
    EXPECT_NE(scenes.front()->pSceneData, nullptr);
    EXPECT_NE(scenes.front()->szStringName, "");
    const auto inWorld = center->Get<CWorldConfigLoader>()->GetScenesInGameWorld(1);
    for (const sSceneConfig* scene : scenes)
        EXPECT_THAT(inWorld, testing::Contains(scene->nID)) << "World.csv lacks " << scene->szStringName;
}

TEST_F(PackedTablesTest, TheMapsTellOfEachMonsterWhatItIs)
{
    const CGameDataCenter* center = CClientGlobal::CreateClientGlobal()->GetGameDataCenter();
    const auto monsters = center->Get<CMonsterConfigLoader>()->GetAllConfig();
    const auto* information = center->Get<CMonsterInformationConfigLoader>();
    std::set<int32_t> shown;
    for (const sSceneConfig* scene : center->Get<CSceneConfigLoader>()->GetAllConfig()) {
        for (const int32_t id : scene->listMonsterInfo) {
            shown.insert(id);
            const sMonsterInformationConfig& told = *information->GetConfig(id);
            const auto isNamed = [&](const sMonsterConfig* one) { return one->nStringName == told.nStringName; };
            const auto isHere = [&](const sMonsterConfig* one) {
                return isNamed(one) && one->nBelongScene == scene->nID;
            };
            const bool isBrought = std::ranges::none_of(monsters, isHere); // by a nest, or whoever calls
            EXPECT_TRUE(std::ranges::any_of(monsters,
                                            [&](const sMonsterConfig* one) {
                                                return (isBrought ? isNamed(one) : isHere(one)) &&
                                                       one->nHP == told.nHP &&
                                                       one->nAttackValue_1 == told.nAttackValue &&
                                                       one->listDropRandom == told.listRandomDropID;
                                            }))
                << told.szStringName << " has other health, damage or finds in " << scene->szStringName
                << " than MonsterInformation.csv tells";
        }
    }
    for (const sMonsterInformationConfig* told : information->GetAllConfig())
        EXPECT_TRUE(shown.contains(told->nID)) << told->szStringName << " is in no place's MonsterInfoList";
}

// "Heals 60": the number is in UseFunc, too.
TEST_F(PackedTablesTest, AThingDoesWhatItSays)
{
    const CGameDataCenter* center = CClientGlobal::CreateClientGlobal()->GetGameDataCenter();
    const auto first = [](const std::string& text) {
        const size_t from = std::min(text.find_first_of("0123456789"), text.size());
        return text.substr(from, text.find_first_not_of("0123456789", from) - from);
    };
    for (const auto language :
         {eSystemLanguage::ChineseSimplified, eSystemLanguage::ChineseTraditional, eSystemLanguage::English}) {
        CLanguageMgr::Instance().ChangeLanguage(language);
        for (const sMaterielConfig* thing : center->Get<CMaterielConfigLoader>()->GetAllConfig()) {
            std::set<std::string> does;
            for (const auto& [effect, numbers] : thing->dicUseFunc)
                does.insert(numbers.begin(), numbers.end());
            const std::string said = first(thing->szStringDesc_Short);
            EXPECT_TRUE(does.empty() || said.empty() || does.contains(said))
                << thing->nID << " says \"" << thing->szStringDesc_Short << "\", and its UseFunc doesn't";
        }
    }
}

// Else whoever changes only the one number makes somebody a little slower with every pair of boots.
TEST_F(PackedTablesTest, WhatPassesGivesBackWhatItTook)
{
    const CGameDataCenter* center = CClientGlobal::CreateClientGlobal()->GetGameDataCenter();
    const auto back = [](std::string number) {
        const size_t at = number.find('=') + 1; // "3=-15"
        return number[at] == '-' ? number.erase(at, 1) : number.insert(at, "-");
    };
    for (const sEffectConfig* effect : center->Get<CEffectConfigLoader>()->GetAllConfig()) {
        if (!effect->szActivePrarm.empty()) {
            EXPECT_EQ(effect->szShutDownPrarm, back(effect->szActivePrarm)) << "effect " << effect->nID;
        }
    }
    for (const sMaterielConfig* thing : center->Get<CMaterielConfigLoader>()->GetAllConfig()) {
        for (const auto& [effect, numbers] : thing->dicEquipFunc) {
            const bool isBuff = effect == "AddBuff";
            const auto* after = thing->dicUnEquipFunc.Find(isBuff ? "RemoveBuff" : effect);
            EXPECT_EQ(after ? after->front() : "", isBuff ? numbers.front() : back(numbers.front()))
                << thing->szStringName << ": " << effect << " of EquipFunc, and UnEquipFunc";
        }
    }
}

TEST_F(PackedTablesTest, WhatHasARecipeIsMadeSomewhere)
{
    const CGameDataCenter* center = CClientGlobal::CreateClientGlobal()->GetGameDataCenter();
    std::set<int32_t> made;
    for (const sFurnitureConfig* furniture : center->Get<CFurnitureConfigLoader>()->GetAllConfig()) {
        for (const sProduceConfig* product : center->Get<CProduceConfigLoader>()->GetProduceList(furniture->nID))
            made.insert(product->nProductID);
    }
    for (const sMaterielConfig* thing : center->Get<CMaterielConfigLoader>()->GetAllConfig()) {
        using enum sMaterielConfig::eMaterielClass;
        if (thing->eClass != eDrawing && thing->eClass != eBlueprint) { // those are learned
            EXPECT_EQ(thing->nCreateCondition != 0, made.contains(thing->nID))
                << thing->szStringName << ": its CreateCondition is what it takes, Produce.csv says where it is made";
        }
    }
}

TEST_F(PackedTablesTest, NobodySellsForLessThanTradersPay)
{
    const CGameDataCenter* center = CClientGlobal::CreateClientGlobal()->GetGameDataCenter();
    for (const sExchangeConfig* offer : center->Get<CExchangeConfigLoader>()->GetAllConfig()) {
        const sMaterielConfig* thing = center->Get<CMaterielConfigLoader>()->GetConfig(offer->nMaterielID);
        if (offer->eType == sExchangeConfig::eExchangeType::Value) {
            EXPECT_GE(int32_t(offer->nValue), thing->nExchangePriceSale * offer->nNum) << thing->szStringName;
        } else if (offer->eType == sExchangeConfig::eExchangeType::Diamond) {
            EXPECT_GT(int32_t(offer->nDiamond), 0) << thing->szStringName << " has no price";
        }
    }
}

TEST_F(PackedTablesTest, AnItemShowsItsIconAndName)
{
    const sMaterielConfig* axe =
        CClientGlobal::CreateClientGlobal()->GetGameDataCenter()->Get<CMaterielConfigLoader>()->GetAllConfig()[0];
    engine::Object& item = Make(fmt::format("<template name='i'><o><CTranslate_MaterielConfig id='{}'/>"
                                            "<o size='9 9'><Image/></o><o size='9 9'><Text/></o></o></template>",
                                            axe->nID));
    Frames();
    EXPECT_EQ(item.GetBelow<engine::Image>()->GetSprite(), CAssetMgr::Load<engine::Sprite>(axe->szIcon));
    EXPECT_NE(item.GetBelow<engine::Image>()->GetSprite(), nullptr);
    EXPECT_EQ(item.GetBelow<engine::Text>()->GetText(), axe->szStringName);
}

TEST_F(PackedTablesTest, WhatBelongsToAnActivityShowsOnlyWhileOneRuns)
{
    const auto* loader = CClientGlobal::CreateClientGlobal()->GetGameDataCenter()->Get<CActivityConfigLoader>();
    const engine::Object& banner = Make("<template name='banner'><o><CActivityActive/></o></template>");
    EXPECT_EQ(banner.IsActive(), loader->HaveActivity());
}

} // namespace
