#include "data/materiel_config.h"

#include "core/files/csv_reader.h"
#include "data/columns.h"
#include "data/game_data_center.h"

namespace {

using R = sMaterielConfig;

// For the checker: the game finds out when the thing is used up, and has done nothing.
void CheckEffect(CCell& cell, std::string_view szEffect, const std::vector<std::string>& listParam)
{
    const std::vector<Refer>* pRefer = R::s_paramsOf(szEffect);
    if (!pRefer)
        return cell.Note(fmt::format("the game knows no effect \"{}\"", szEffect));
    if (pRefer->size() != listParam.size())
        return cell.Note(fmt::format("{} parts for {}, where {} belong", listParam.size(), szEffect, pRefer->size()));
    for (size_t i = 0; i < listParam.size(); ++i)
        cell.PartNames((*pRefer)[i], listParam[i]);
}

// "name=a+b|name=c". An entry that isn't one is told and left out.
auto Functions(R::FuncMap R::*member, std::string_view szTitle)
{
    return [member, szTitle](R& row, CCell& cell) {
        return EachPart(cell.szText, '|', [&](std::string_view szPart) {
            const auto pair = SplitPair(szPart);
            if (!pair) {
                cell.Tell(fmt::format("物资表，id = {}的{}配置错误", cell.Key(), szTitle));
                return true;
            }
            const std::vector<std::string> listParam = SplitText(pair->second, '+');
            CheckEffect(cell, pair->first, listParam);
            (row.*member).Set(std::string(pair->first), listParam);
            return true;
        });
    };
}

bool ReadCoverNum(R& row, CCell& cell)
{
    if (!cell.szText.empty())
        return cell.Read(row.nCoverNum);
    cell.Tell(fmt::format("物资表，id = {}没有配置堆叠数", cell.Key()));
    return true;
}

// "mode=param+param".
bool ReadOperateMode(R& row, CCell& cell)
{
    const auto pair = SplitPair(cell.szText);
    int32_t nMode = 0;
    if (!pair)
        return cell.Drop(fmt::format("物资表，id = {}的操作模式配置错误", cell.Key()));
    if (!ParseNumber(pair->first, nMode))
        return false;
    row.eOperate = R::eOperateMode(nMode);
    row.listOperateParam = SplitText(pair->second, '+');
    return true;
}

// "kind=loss|kind=loss", where 3 isn't a loss: it says whether a hit wears the item.
bool ReadUseEndurance(R& row, CCell& cell)
{
    return EachPart(cell.szText, '|', [&](std::string_view szPart) {
        const auto pair = SplitPair(szPart);
        int32_t nType = 0;
        int32_t nValue = 0;
        if (!pair) {
            cell.Tell(fmt::format("装备表 Use_Endurance出错:{}", cell.Key()));
            return true;
        }
        if (!ParseNumber(pair->first, nType) || !ParseNumber(pair->second, nValue))
            return false;
        if (nType == 3)
            row.bEnduranceOnHit = nValue != 0;
        else
            row.dicEndurance.Set(R::eEnduranceReduceType(nType), nValue);
        return true;
    });
}

bool ReadRepairCondition(R& row, CCell& cell)
{
    const bool bRead = cell.Read(row.nRepairCondition, eGameConfigType::Condition);
    row.bCanRepair = row.nRepairCondition != 0;
    return bRead;
}

} // namespace

CMaterielConfigLoader::CMaterielConfigLoader()
    : CConfigGroupTable({.szName = "Goods_Materiel.csv", .szRowError = "物资表配置错误："})
{
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID);
    column("Class", &R::eClass);
    column("Character", &R::nCharacterID, eGameConfigType::Character);
    column("CanUseCharacter", &R::listCanUseCharater, eGameConfigType::Character);
    column.TextsAndIcons();
    column("Icon_Shortcut", &R::szIconShortcut, eContent::Sprite);
    column("Sound_Create", &R::szSound_Create, eContent::Sound);
    column("Sound_Use", &R::szSound_Use, eContent::Sound);
    column("Type", &R::eType);
    column("SubType", &R::eSubType);
    column("SubPriority", &R::nSubPriority);
    column.Always("CoverNum", "integer", ReadCoverNum);
    column("OperateMode", "mode=text+text", ReadOperateMode);
    column("AnimationType", &R::eController);
    column("EquipPart", &R::eEquipLocate);
    column("UseFunc", "name=text+text joined by |", Functions(&R::dicUseFunc, "UseFunc"));
    column("EquipFunc", "name=text+text joined by |", Functions(&R::dicEquipFunc, "EquipFunc"));
    column("UnEquipFunc", "name=text+text joined by |", Functions(&R::dicUnEquipFunc, "UnEquipFunc"));
    column.Text("UseTips", &R::nStringUseTips, &R::szStringUseTips);
    column("Use_Endurance", "key=value joined by |", ReadUseEndurance);
    column("Endurance", &R::nEndurance);
    column("CreateCondition", &R::nCreateCondition, eGameConfigType::Condition);
    column("RepairCondition", "integer", ReadRepairCondition);
    column("ID_BluePrint", &R::nDrawingID, eGameConfigType::Materiel);
    column("ID_UpgradeMateriel", &R::nUpgradeMaterielID);
    column("UpgradeCondition", &R::nUpgradeCondition, eGameConfigType::Condition);
    column("ID_AfterUpgrade", &R::nUpgradeCreateMaterielID, eGameConfigType::Materiel);
    column.NonZero("CanDrop", &R::bCanDrop);
    column("ExchangePriceSale", &R::nExchangePriceSale);
    column.NonZero("CanSell", &R::bCanSell);
    column.NonZero("UseDestroy", &R::bUseDestroy);
    column.NonZero("IsImportant", &R::bIsImportant);
    column.NonZero("KeepWhenBroke", &R::bKeepWhenBroke);
    column.Map("DefensePercent", &R::dicDefensePercent_Normal, '|');
    column.Map("DefenseValue", &R::dicDefenseValue_Normal, '|');
    column.Map("DefensePercent_Broke", &R::dicDefensePercent_Broke, '|');
    column.Map("DefenseValue_Broke", &R::dicDefenseValue_Broke, '|');
    column("ShowSurvivalBook", &R::bShowInSurvivalBook);
    column("IsDefaultDrawing", &R::bIsDefaultDrawing);
    column("PickType_GoOut", &R::ePickType_GoOut);
    column("PickType_Exchange", &R::ePickType_Exchange);
}

template <class Test>
CMaterielConfigLoader::ConfigList CMaterielConfigLoader::Select(Test test) const
{
    ConfigList list;
    for (const auto& group : m_listGroup) {
        const auto found =
            std::find_if(group.begin(), group.end(), [](const R* pRow) { return pRow->nCharacterID == 0; });
        if (found != group.end() && test(**found))
            list.push_back(*found);
    }
    return list;
}

CMaterielConfigLoader::ConfigList CMaterielConfigLoader::GetAllConfig() const
{
    return Select([](const R&) { return true; });
}

CMaterielConfigLoader::ConfigList CMaterielConfigLoader::GetAllDrawingAndBlueprint() const
{
    return Select([](const R& row) {
        return row.eClass == R::eMaterielClass::eDrawing || row.eClass == R::eMaterielClass::eBlueprint;
    });
}

CMaterielConfigLoader::ConfigList CMaterielConfigLoader::GetAllBlueprint() const
{
    return Select([](const R& row) { return row.eClass == R::eMaterielClass::eBlueprint; });
}

CMaterielConfigLoader::ConfigList CMaterielConfigLoader::GetSurvivalBookConfig() const
{
    return Select([](const R& row) { return row.bShowInSurvivalBook; });
}

CMaterielConfigLoader::ConfigList CMaterielConfigLoader::GetMaterielUpgradeConfigList(int32_t nMaterielUpgradeID) const
{
    return Select([&](const R& row) {
        const R* pResult = row.nUpgradeCreateMaterielID == 0 ? nullptr : GetConfig(row.nUpgradeCreateMaterielID, 0);
        return pResult && pResult->nUpgradeMaterielID == nMaterielUpgradeID;
    });
}

std::string CMaterielConfigLoader::GetSubTypeDesc(eConfigClassSubType eType) const
{
    using enum eConfigClassSubType;
    // Their texts follow one another.
    static constexpr eConfigClassSubType arrayType[] = {
        JinZhan,          Yuancheng,         DanYao,         XianJing,        Zhuangbei_Maozi, Zhuangbei_YiFu,
        Zhuangbei_WaiTao, Zhuangbei_ShouTao, Zhuangbei_KuZi, Zhuangbei_XieZi, ShiWu,           YaoPin,
        JianZhuCaiLiao,   ShengWuCaiLiao,    ShengJiCaiLiao, JiaoYi,          RenWu,
    };
    const auto found = std::find(std::begin(arrayType), std::end(arrayType), eType);
    return found == std::end(arrayType) ? "" : Source().texts.GetString(4001 + int32_t(found - std::begin(arrayType)));
}

CWeaponConfigLoader::CWeaponConfigLoader()
    : CConfigLoaderBase(TYPE, {.szName = "Goods_Weapon.csv", .szRowError = "物资-武器表配置错误，id = "})
{
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID, eGameConfigType::Materiel);
    column("Character", "integer", [](R&, CCell& cell) { // it chose the row
        int32_t nCharacterID = 0;
        return cell.Read(nCharacterID, eGameConfigType::Character);
    });
    column("AmmoList", &R::listEquipAmmo, eGameConfigType::Materiel);
    column("Strength_NotFull", &R::eStrength_NotFull);
    column("Strength_Full", &R::eStrength_Full);
    column("AttackValue", &R::nAttackValueType);
    column("Energy_Reduce", &R::nReduceEnergy);
    column("AttackPower_Min", &R::nAttackPowerMin);
    column("AttackPower_Max", &R::nAttackPowerMax);
    column("Sunder_Armor", &R::nSunderArmor);
    column("AttackRange", &R::nAttackRange);
    column("AttackAngle_Start", &R::nAttackAngleStart);
    column("AttackAngle_End", &R::nAttackAngleEnd);
    column("ChargeTime", &R::nChargeTime);
    column("AttackDoTime", &R::nAttackDoTime);
    column("TemplateName", &R::szTemplateName, eContent::Template);
    column("FlySpeed", &R::nFlySpeed);
    column("AmmoNum", &R::nAmmoNum);
    column("AmmoAngleType", &R::eAmmoAngle);
    column.Map("AttackBuff", &R::dicAttackBuff, '+', eGameConfigType::Buff);
    column("TrapKeepType", &R::eTrapType);
    column("TrapKeepValue", &R::fPlaceObjKeepValue);
    column("TrapKeepGap", &R::fPlaceObjKeepGap);
}

void* CWeaponConfigLoader::NewRow(const BaseCore::CCSVNode& table, int nRow, int32_t nKey)
{
    int32_t nCharacterID = 0;
    ParseNumber(table.GetValue(nRow, "Character"), nCharacterID);
    return Source().dataCenter.Get<CMaterielConfigLoader>()->FindConfig(nKey, nCharacterID);
}

static const RegisteredLoader<CMaterielConfigLoader> s_materiel;
static const RegisteredLoader<CWeaponConfigLoader> s_weapon;
