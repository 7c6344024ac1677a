#pragma once

#include "core/enum_name.h"

#include <cstdint>

// The numeric properties of entities, by slot. A class level continues the slots of the level that it derives from. The
// members strictly between SaveBegin and SaveEnd are saved, under their own names: renaming one breaks saves.

enum eEntityBaseField : int32_t {
    EntityBaseField_Begin = 0,
    EntityBaseField_SaveBegin = 0,
    EntityBaseField_ConfigID,
    EntityBaseField_DBID, // the entity's row in the save database
    EntityBaseField_FirstLogin,
    EntityBaseField_SaveEnd,
    EntityBaseField_End,
};

enum eEntityWorldField : int32_t {
    WorldField_Begin = EntityBaseField_End,
    WorldField_SaveBegin = WorldField_Begin,
    WorldField_DeadTime, // the game minute at which the unit died
    WorldField_SaveEnd,
    WorldField_End,
};

enum eEntityUnitField : int32_t {
    UnitField_Begin = WorldField_End,
    UnitField_SaveBegin = UnitField_Begin,
    UnitField_Hp_MaxUpper,
    UnitField_Hp_Cur,
    UnitField_Friendliness,
    UnitField_SaveEnd,
    UnitField_Hp_Max = UnitField_SaveEnd,
    UnitField_MoveSpeed_Slow,
    UnitField_MoveSpeed_Fast,
    UnitField_BelongGroup,
    UnitField_End,
};

enum eEntityMonsterField : int32_t {
    MonsterField_Begin = UnitField_End,
    MonsterField_SaveBegin = MonsterField_Begin,
    MonsterField_HP_Percent,
    MonsterField_AliveState,
    MonsterField_SaveEnd,
    MonsterField_AttackPower_1 = MonsterField_SaveEnd,
    MonsterField_AttackPower_2,
    MonsterField_AttackPower_3,
    MonsterField_End,
};

enum eEntityNPCField : int32_t {
    NPCField_Begin = MonsterField_End,
    NPCField_SaveBegin = NPCField_Begin,
    NPCField_SaveEnd,
    NPCField_End,
};

enum eEntityCharacterField : int32_t {
    CharacterField_Begin = UnitField_End,
    CharacterField_SaveBegin = CharacterField_Begin,
    CharacterField_Hungry_Cur,
    CharacterField_Energy_Cur,
    CharacterField_IsMain,
    CharacterField_Hungry_MaxUpper,
    CharacterField_Energy_MaxUpper,
    CharacterField_SaveEnd,
    CharacterField_Hungry_Max = CharacterField_SaveEnd,
    CharacterField_Hungry_Reduce,
    CharacterField_Energy_Max,
    CharacterField_Energy_ReduceByAttack,
    CharacterField_Energy_ReduceByRunFast,
    CharacterField_Energy_Add,
    CharacterField_Energy_Gap,
    CharacterField_ViewRange,
    CharacterField_RunFastAddSpeed,
    CharacterField_Fight_AttackPower_Min,
    CharacterField_Fight_AttackPower_Max,
    CharacterField_Fight_Sunder_Armor,
    CharacterField_Fight_AttackRange,
    CharacterField_Fight_AttackAngle_Start,
    CharacterField_Fight_AttackAngle_End,
    CharacterField_Fight_AttackChargeTime,
    CharacterField_Fight_AttackDoTime,
    CharacterField_Fight_AttackAccuracy,
    CharacterField_End,
};

enum eEntityDirectorField : int32_t {
    DirectorField_Begin = UnitField_End,
    DirectorField_SaveBegin = DirectorField_Begin,
    DirectorField_GameTime,
    DirectorField_VehicleLevel,
    DirectorField_Upper_PackSize,
    DirectorField_UseDiamond,
    DirectorField_SaveCount,
    DirectorField_Diffculty,
    DirectorField_SaveEnd,
    DirectorField_GoOutSpeed = DirectorField_SaveEnd,
    DirectorField_PackSize,
    DirectorField_End,
};

enum eEntitySceneField : int32_t {
    SceneField_Begin = EntityBaseField_End,
    SceneField_SaveBegin = SceneField_Begin,
    SceneField_IsReached,
    SceneField_RefreshSceneTime,
    SceneField_SaveEnd,
    SceneField_End,
};

// Loaded from the account's record, never written by a world's save.
enum eEntityPlayerField : int32_t {
    PlayerField_Begin = EntityBaseField_End,
    PlayerField_SaveBegin = PlayerField_Begin,
    PlayerField_Diamond,
    PlayerField_Upper_HP = PlayerField_Diamond + 2, // the slot between them is reserved
    PlayerField_Upper_Hungry,
    PlayerField_Upper_PackSize,
    PlayerField_SaveEnd,
    PlayerField_End,
};

enum eEntityFurnitureField : int32_t {
    FurnitureField_Begin = WorldField_End,
    FurnitureField_SaveBegin = FurnitureField_Begin,
    FurnitureField_BelongScene,
    FurnitureField_SaveEnd,
    FurnitureField_TimeEffectPercent = FurnitureField_SaveEnd,
    FurnitureField_CanUseGrid,
    FurnitureField_End,
};

enum eEntityMaterielField : int32_t {
    MaterielField_Begin = EntityBaseField_End,
    MaterielField_SaveBegin = MaterielField_Begin,
    MaterielField_Num,
    MaterielField_StartCreateTime,
    MaterielField_Endurance,
    MaterielField_CheckEnduranceTime,
    MaterielField_ShowImportantTips,
    MaterielField_SaveEnd,
    MaterielField_End,
};

// Numbers its slots from the base level's end again: slot 6 is also WorldField_DeadTime, and saved under both names.
enum eEntitySceneObjField : int32_t {
    SceneObjField_Begin = EntityBaseField_End,
    SceneObjField_SaveBegin = SceneObjField_Begin,
    SceneObjField_ContainerSize,
    SceneObjField_StateID,
    SceneObjField_ActivityID,
    SceneObjField_SaveEnd,
    SceneObjField_End,
};

enum eEntityEventAreaField : int32_t {
    EventAreaField_Begin = EntityBaseField_End,
    EventAreaField_SaveBegin = EventAreaField_Begin,
    EventAreaField_State,
    EventAreaField_SaveEnd,
    EventAreaField_End,
};

// Visits the saved properties of a level with their slots and names:
//
//   EachSavedField<UnitField_SaveBegin, UnitField_SaveEnd>([](int32_t nSlot, std::string_view szName) { … });
template <auto eSaveBegin, auto eSaveEnd, class Visit>
void EachSavedField(Visit visit)
{
    constexpr auto& names = EnumNames<decltype(eSaveBegin), size_t(eSaveEnd)>;
    for (int32_t nSlot = eSaveBegin + 1; nSlot < eSaveEnd; ++nSlot) {
        if (!names[size_t(nSlot)].empty()) // one is reserved
            visit(nSlot, names[size_t(nSlot)]);
    }
}
