/*
 * Creates a materiel with the wanted number and endurance, then has Ines equip it by its UID.
 */
#include "support/played_test.h"

#include "data/fields/materiel.h"

CMateriel& PlayedTest::Equip(int32_t model, int32_t num, int32_t percent)
{
    CMateriel& made = *CMateriel::create(sEntityMaterielBuild(model));
    made.SetPropNum(CPropValue::Original, MaterielField_Num, num);
    // Whole numbers: 50 percent of 15 is 7.
    made.SetPropNum(CPropValue::Original, MaterielField_Endurance, made.GetConfig().nEndurance * percent / 100);
    Ines().GetPart<CEquipmentPart_Character>()->Equip(made.GetUID());
    return made;
}
