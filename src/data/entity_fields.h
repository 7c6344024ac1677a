#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// The numeric properties of entities, by slot. Each kind's stand in a file of data/fields, which only those include who name
// one of them: a new one compiles little. A class level continues the slots of the level that it derives from. The members
// strictly between SaveBegin and SaveEnd are saved, under their own names: renaming one breaks saves.
enum eEntityBaseField : int32_t;
enum eEntityWorldField : int32_t;
enum eEntityUnitField : int32_t;
enum eEntityMonsterField : int32_t;
enum eEntityCharacterField : int32_t;
enum eEntityDirectorField : int32_t;
enum eEntitySceneField : int32_t;
enum eEntityPlayerField : int32_t;
enum eEntityFurnitureField : int32_t;
enum eEntityMaterielField : int32_t;
enum eEntitySceneObjField : int32_t;
enum eEntityEventAreaField : int32_t;

struct sFieldLevel {
    struct sSaved {
        int32_t nSlot;
        std::string_view szName;
    };
    std::vector<sSaved> listSaved;
    int32_t nEnd = 0; // the slot after the last
};

// Those of a level: FieldsOf(eEntityUnitField()).
const sFieldLevel& FieldsOf(eEntityBaseField);
const sFieldLevel& FieldsOf(eEntityWorldField);
const sFieldLevel& FieldsOf(eEntityUnitField);
const sFieldLevel& FieldsOf(eEntityMonsterField);
const sFieldLevel& FieldsOf(eEntityCharacterField);
const sFieldLevel& FieldsOf(eEntityDirectorField);
const sFieldLevel& FieldsOf(eEntitySceneField);
const sFieldLevel& FieldsOf(eEntityPlayerField);
const sFieldLevel& FieldsOf(eEntityFurnitureField);
const sFieldLevel& FieldsOf(eEntityMaterielField);
const sFieldLevel& FieldsOf(eEntitySceneObjField);
const sFieldLevel& FieldsOf(eEntityEventAreaField);
