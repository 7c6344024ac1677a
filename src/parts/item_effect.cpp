#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "data/cell.h"
#include "data/fields/character.h"
#include "data/fields/furniture.h"
#include "data/fields/player.h"
#include "engine/app/log.h"
#include "engine/app/random.h"
#include "entity/entity_system.h"
#include "entity/played.h"
#include "parts/pack_part.h"
#include "parts/window_data.h"

#include <charconv>

// What items do, by the names that their table uses. What putting on gives, taking off takes back by an effect of its own with
// the opposite number.
namespace {

struct sArguments {
    uint64_t uUID = 0; // for whom it is
    std::array<int32_t, 2> arrayNumber{};
    std::string szLast; // the last one as it was written
};

template <CEntitySystem::eEntityMgrType eKind>
CEntityBase* Find(uint64_t uUID)
{
    return EntitySystem().GetEntityMgr(eKind, uUID);
}
// The account has no UID: the amount stands in its place.
CEntityBase* Account(uint64_t)
{
    return EntitySystem().GetPlayer<CEntityBase>();
}

template <auto find, int32_t nSlot, CPropValue::eValueType eValue, eMSG::EVENT eEvent = eMSG::Null, int32_t nSign = 1>
void Add(const sArguments& arguments)
{
    CEntityBase* pWho = find(arguments.uUID);
    if (!pWho)
        return;
    const int32_t nNumber = find == &Account ? int32_t(arguments.uUID) : arguments.arrayNumber[0];
    pWho->AddPropNum(eValue, nSlot, nSign * nNumber);
    if constexpr (eEvent != eMSG::Null)
        Fire<eEvent>();
}

// What a character's part does with it.
template <class Part, auto call>
void Ask(const sArguments& arguments)
{
    const CEntityBase* pCharacter = Find<CEntitySystem::Character>(arguments.uUID);
    if (auto* pPart = pCharacter ? pCharacter->GetPart<Part>() : nullptr)
        call(*pPart, arguments.arrayNumber[0], arguments.arrayNumber[1]);
}

void AddCurHP(CFightPart& fight, int32_t nNumber, int32_t)
{
    if (nNumber >= 0)
        fight.AddHP(nNumber);
    else
        fight.ReduceHP(-nNumber);
}

void AddCurHungry(CLifePart& life, int32_t nNumber, int32_t)
{
    life.AddCurHungry(nNumber);
}

void AddBuff(CBuffPart& buff, int32_t nBuffID, int32_t nChance)
{
    if (buff.CanAddBuff(nBuffID) && engine::Random(1, 101) <= nChance)
        buff.AddBuff(nBuffID);
}

void RemoveBuff(CBuffPart& buff, int32_t nBuffID, int32_t)
{
    buff.RemoveBuff(nBuffID);
}

void LearnDrawing(const sArguments& arguments)
{
    if (auto* pPack = Played::DirectorPart<CPackPart>())
        pPack->AddMaterielToContainer(eContainerType::Drawing, arguments.arrayNumber[0], 1);
}

void ShowPhoto(const sArguments& arguments)
{
    ShowWnd(sPhotoData{TextOf(arguments.arrayNumber[0]), arguments.szLast});
}

struct sEffect {
    std::string_view szName;
    std::vector<Refer> listParam; // besides whom it is for: what each names, or just a number
    void (*run)(const sArguments&);
};

using enum CPropValue::eValueType;
using enum eMSG::EVENT;
constexpr auto Character = &Find<CEntitySystem::Character>;
constexpr auto Furniture = &Find<CEntitySystem::Furniture>;
constexpr std::monostate Number;

const sEffect EFFECTS[] = {
    {"AddFurnitureGrid", {Number}, Add<Furniture, FurnitureField_CanUseGrid, Gain>},
    {"AddFurnitureCreateTime", {Number}, Add<Furniture, FurnitureField_TimeEffectPercent, Gain, eMSG::Null, -1>},
    {"AddRunSpeed", {Number}, Add<Character, UnitField_MoveSpeed_Fast, Gain>},
    {"AddRunFastSpeed", {Number}, Add<Character, CharacterField_RunFastAddSpeed, Original>},
    {"AddRunSpeedPercent", {Number}, Add<Character, UnitField_MoveSpeed_Fast, Percent>},
    {"AddReduceEnergyPercent", {Number}, Add<Character, CharacterField_Energy_ReduceByAttack, Percent>},
    {"AddAttackAccuracyPercent", {Number}, Add<Character, CharacterField_Fight_AttackAccuracy, Gain>},
    {"AddMaxHP", {Number}, Add<Character, UnitField_Hp_Max, Gain, Game_Character_HP_Change>},
    {"AddMaxHPForever", {Number}, Add<Character, UnitField_Hp_MaxUpper, Original, Game_Character_HP_Change>},
    {"AddMaxHungry", {Number}, Add<Character, CharacterField_Hungry_Max, Gain, Game_Character_Hungry_Change>},
    {"AddMaxHungryForever",
     {Number},
     Add<Character, CharacterField_Hungry_MaxUpper, Original, Game_Character_Hungry_Change>},
    {"AddUpperPackSize_Player", {}, Add<Account, PlayerField_Upper_PackSize, Original, Game_Character_PackSize_Change>},
    {"AddUpperHP_Player", {}, Add<Account, PlayerField_Upper_HP, Original, Game_Character_HP_Change>},
    {"AddUpperHungry_Player", {}, Add<Account, PlayerField_Upper_Hungry, Original, Game_Character_Hungry_Change>},
    {"AddCurHP", {Number}, Ask<CFightPart, AddCurHP>},
    {"AddCurHungry", {Number}, Ask<CLifePart, AddCurHungry>},
    {"AddBuff", {eGameConfigType::Buff, Number}, Ask<CBuffPart, AddBuff>}, // with its chance in percent
    {"RemoveBuff", {eGameConfigType::Buff}, Ask<CBuffPart, RemoveBuff>},
    {"LearnDrawing", {eGameConfigType::Materiel}, LearnDrawing},
    {"ShowPhoto", {eContent::Text, eContent::Sprite}, ShowPhoto},
};

bool ReadUID(const std::string& szText, uint64_t& uUID)
{
    const char* pEnd = szText.data() + szText.size();
    return std::from_chars(szText.data(), pEnd, uUID).ptr == pEnd;
}

// What can't be read does nothing.
void CallMethod(const std::string& szMethod, const std::vector<std::string>& listParam)
{
    const auto effect = std::ranges::find(EFFECTS, szMethod, &sEffect::szName);
    if (effect == std::end(EFFECTS) || effect->listParam.size() + 1 != listParam.size())
        return engine::log::Error("调用的方法{}出错了", szMethod);
    sArguments arguments{.szLast = listParam.back()};
    const size_t nNumbers = effect->run == &ShowPhoto ? 1 : listParam.size() - 1;
    bool bReadable = ReadUID(listParam[0], arguments.uUID);
    for (size_t i = 0; i < nNumbers; ++i)
        bReadable = bReadable && ParseNumber(listParam[i + 1], arguments.arrayNumber[i]);
    if (bReadable)
        engine::Guard([&] { return "the effect " + szMethod; }, [&] { effect->run(arguments); });
}

const std::vector<Refer>* ParamsOf(std::string_view szEffect)
{
    const auto effect = std::ranges::find(EFFECTS, szEffect, &sEffect::szName);
    return effect == std::end(EFFECTS) ? nullptr : &effect->listParam;
}

[[maybe_unused]] const bool s_known =
    (CMateriel::SetInvoker(&CallMethod), sMaterielConfig::s_paramsOf = &ParamsOf, true);

} // namespace
