#include "data/materiel_config.h"
#include "entity/player.h"
#include "parts/blueprint_part.h"
#include "parts/drawing_part.h"
#include "parts/pack_part.h"
#include "support/tables.h"
#include "support/world_test.h"

namespace {

using DrawingTest = WorldTest;

TEST_F(DrawingTest, SomeAreKnownFromTheStartAndBlueprintsByTheAccount)
{
    SetTable<CMaterielConfigLoader>("Id,CoverNum,Class,IsDefaultDrawing", "1,1,0,\n2,1,6,1\n3,1,6,\n4,1,7,\n");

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
