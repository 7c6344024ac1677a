/*
 * Binds the columns of MonsterInformation.csv to the members of sMonsterInformationConfig and
 * registers the loader through a static object; a new column needs a member in the struct and a
 * line in the constructor.
 */
#include "data/monster_information_config.h"

#include "data/columns.h"

CMonsterInformationConfigLoader::CMonsterInformationConfigLoader()
    : CConfigTable({.szName = "MonsterInformation.csv", .szRowError = "怪物信息配置表配置出错，id = "})
{
    using R = sMonsterInformationConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Text("Name", &R::nStringName, &R::szStringName);
    column("Icon", &R::szIcon, eContent::Sprite);
    column("AttackValue", &R::nAttackValue);
    column("HP", &R::nHP);
    column("RandomDropID", &R::listRandomDropID, eGameConfigType::DropRandom);
    column("SuggestMaterielID", &R::listSuggestMaterielID, eGameConfigType::Materiel);
}

static const RegisteredLoader<CMonsterInformationConfigLoader> s_monsterInformation;
