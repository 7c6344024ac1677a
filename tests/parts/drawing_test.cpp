#include "core/client_global.h"
#include "core/files/csv_reader.h"
#include "data/game_data_center.h"
#include "data/materiel_config.h"
#include "entity/player.h"
#include "parts/blueprint_part.h"
#include "parts/drawing_part.h"
#include "parts/pack_part.h"
#include "support/world_test.h"

namespace {

using DrawingTest = WorldTest;

TEST_F(DrawingTest, SomeAreKnownFromTheStartAndBlueprintsByTheAccount)
{
    BaseCore::CCSVNode items;
    items.InitData("Id,CoverNum,Class,IsDefaultDrawing\r\n\r\n\r\n1,1,0,\r\n2,1,6,1\r\n3,1,6,\r\n4,1,7,\r\n");
    CClientGlobal::CreateClientGlobal()->GetGameDataCenter()->Get<CMaterielConfigLoader>()->OnFileLoad(items);

    const CDirector& director = *CDirector::create(sEntityDirectorBuild(0));
    const auto known = [&] {
        std::string ids;
        for (const int32_t id : {1, 2, 3, 4, 5})
            ids += director.GetPart<CDrawingPart>()->HasDrawing(id) ? fmt::format("{}", id) : "";
        return ids;
    };
    EXPECT_EQ(known(), "2");
    CPlayer::create(sEntityBaseBuild(0))->GetPart<CBlueprintPart>()->SetBlueprintActive(4);
    EXPECT_EQ(known(), "24");
    for (int i = 0; i < 2; ++i)
        director.GetPart<CPackPart_Director>()->AddMateriel(ePackType::Bag, 3, 1);
    EXPECT_EQ(known(), "234");
    EXPECT_EQ(director.GetPart<CPackPart>()->GetContainer(eContainerType::Drawing)->GetMaterielNum(3), 1);
}

} // namespace
