#include "data/character_config.h"

#include "data/columns.h"

CCharacterConfigLoader::CCharacterConfigLoader()
    : CConfigTable({.szName = "Character.csv", .szRowError = "角色配置表配置出错 , id = "})
{
    using R = sCharacterConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID);
    column.TextsAndIcons();
    column("DefaultWeapon", &R::nDefaultWeapon, eGameConfigType::Materiel);
    column("HP", &R::nHP);
    column("Hungry", &R::nHungry);
    column("Hungry_Reduce", &R::nHungry_Reduce);
    column("Energy", &R::nEnergy);
    column("Energy_Gap", &R::fEnergy_Gap);
    column("Energy_Add", &R::nEnergy_Add);
    column("EnergyReduce_FastRun", &R::nEnergyReduce_FastRun);
    column("MoveSpeed_Normal", &R::nMoveSpeed_Normal);
    column("MoveSpeed_Fight", &R::nMoveSpeed_Fight);
    column("ViewRange", &R::nViewRange);
    column("TemplateName", &R::szTemplateName, eContent::Template);
    column("Icon_Input", &R::szIcon_Input, eContent::Sprite);
    column("Icon_Head", &R::szIcon_Head, eContent::Sprite);
    column("Icon_HeadBody", &R::szIcon_HeadBody, eContent::Sprite);
    column("Camp", &R::nCamp, eGameConfigType::Camp);
}

static const RegisteredLoader<CCharacterConfigLoader> s_character;
