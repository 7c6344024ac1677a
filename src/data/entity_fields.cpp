/*
 * Tells for each level of entity fields which slots are saved, under what names, and where its
 * slots end. Each FieldsOf overload hands its enum's three markers to Level, which builds the list
 * from the names of the enumerators. Only the type of the argument counts, to pick the overload;
 * its value is never used.
 */
#include "data/entity_fields.h"

#include "core/enum_name.h"
#include "data/fields/character.h"
#include "data/fields/director.h"
#include "data/fields/event_area.h"
#include "data/fields/furniture.h"
#include "data/fields/materiel.h"
#include "data/fields/monster.h"
#include "data/fields/player.h"
#include "data/fields/scene.h"
#include "data/fields/scene_obj.h"

template <auto eSaveBegin, auto eSaveEnd, auto eEnd>
static const sFieldLevel& Level()
{
    // Each set of markers has its own static, built on the first call and shared by all later
    // ones, so callers may keep the reference.
    static const sFieldLevel s_level = [] {
        constexpr auto& names = EnumNames<decltype(eSaveBegin), size_t(eSaveEnd)>;
        sFieldLevel level{.nEnd = eEnd};
        // Both markers are left out: with SaveBegin at 10 and SaveEnd at 13, slots 11 and 12 are
        // listed.
        for (int32_t nSlot = eSaveBegin + 1; nSlot < eSaveEnd; ++nSlot) {
            if (!names[size_t(nSlot)].empty()) // one is reserved
                level.listSaved.push_back({nSlot, names[size_t(nSlot)]});
        }
        return level;
    }();
    return s_level;
}

const sFieldLevel& FieldsOf(eEntityBaseField)
{
    return Level<EntityBaseField_SaveBegin, EntityBaseField_SaveEnd, EntityBaseField_End>();
}
const sFieldLevel& FieldsOf(eEntityWorldField)
{
    return Level<WorldField_SaveBegin, WorldField_SaveEnd, WorldField_End>();
}
// Lists just this level's own slots; those of the levels it derives from have to be asked for
// separately.
const sFieldLevel& FieldsOf(eEntityUnitField)
{
    return Level<UnitField_SaveBegin, UnitField_SaveEnd, UnitField_End>();
}
const sFieldLevel& FieldsOf(eEntityMonsterField)
{
    return Level<MonsterField_SaveBegin, MonsterField_SaveEnd, MonsterField_End>();
}
const sFieldLevel& FieldsOf(eEntityCharacterField)
{
    return Level<CharacterField_SaveBegin, CharacterField_SaveEnd, CharacterField_End>();
}
const sFieldLevel& FieldsOf(eEntityDirectorField)
{
    return Level<DirectorField_SaveBegin, DirectorField_SaveEnd, DirectorField_End>();
}
const sFieldLevel& FieldsOf(eEntitySceneField)
{
    return Level<SceneField_SaveBegin, SceneField_SaveEnd, SceneField_End>();
}
const sFieldLevel& FieldsOf(eEntityPlayerField)
{
    return Level<PlayerField_SaveBegin, PlayerField_SaveEnd, PlayerField_End>();
}
const sFieldLevel& FieldsOf(eEntityFurnitureField)
{
    return Level<FurnitureField_SaveBegin, FurnitureField_SaveEnd, FurnitureField_End>();
}
const sFieldLevel& FieldsOf(eEntityMaterielField)
{
    return Level<MaterielField_SaveBegin, MaterielField_SaveEnd, MaterielField_End>();
}
const sFieldLevel& FieldsOf(eEntitySceneObjField)
{
    return Level<SceneObjField_SaveBegin, SceneObjField_SaveEnd, SceneObjField_End>();
}
const sFieldLevel& FieldsOf(eEntityEventAreaField)
{
    return Level<EventAreaField_SaveBegin, EventAreaField_SaveEnd, EventAreaField_End>();
}
