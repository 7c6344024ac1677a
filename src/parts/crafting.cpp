#include "parts/crafting.h"

#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "data/fields/materiel.h"
#include "data/produce_config.h"
#include "data/table.h"
#include "entity/entity_system.h"
#include "entity/furniture.h"
#include "entity/played.h"
#include "parts/drawing_part.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "script/condition_group.h"

namespace {

enum eText : int32_t { NoRoom = 1083, NothingToRepair = 1086, WrongPart = 1124, NoPart = 1784, NeedsDrawing = 5012 };

const sMaterielConfig* Row(int32_t nID)
{
    return Table<CMaterielConfigLoader>().GetConfig(nID);
}

bool No(std::string& szReason, int32_t nTextID)
{
    szReason = TextOf(nTextID);
    return false;
}

} // namespace

bool Craft::CanPay(int32_t nDrawingID, int32_t nConditionID, std::string& szReason, float fCount)
{
    const sMaterielConfig* pDrawing = Row(nDrawingID);
    if (!pDrawing || Played::DirectorPart<CDrawingPart>()->HasDrawing(nDrawingID))
        return CConditionGroup::Judge(nConditionID, szReason, fCount);
    szReason = TextOf(NeedsDrawing, pDrawing->szStringName);
    return false;
}

// --- Made

bool Craft::CanMake(const sProduceConfig& produce, int32_t nCount, std::string& szReason)
{
    const sMaterielConfig* pProduct = Row(produce.nProductID);
    if (!pProduct || !CanPay(0, pProduct->nCreateCondition, szReason, float(nCount)))
        return false;
    return GetDirectorPack()->GetCanAddNum(ePackType::Auto, pProduct->nID) >= nCount * produce.nProductNum ||
           No(szReason, NoRoom);
}

bool Craft::Make(const sProduceConfig& produce, int32_t nCount, std::string& szReason)
{
    const sMaterielConfig* pProduct = Row(produce.nProductID);
    if (!pProduct || !CanPay(0, pProduct->nCreateCondition, szReason, float(nCount)))
        return false;
    const int32_t nNum = nCount * produce.nProductNum;
    GetDirectorPack()->AddMateriel(ePackType::Auto, pProduct->nID, nNum, 100, true);
    CConditionGroup::Execute(pProduct->nCreateCondition, float(nCount));
    Fire<eMSG::Game_Character_CreateMateriel>({pProduct->nID, nNum});
    return true;
}

// --- Fitted

bool Craft::IsFitted(const CFurniture& table, int32_t nPartID)
{
    return nPartID == 0 || table.GetPart<CEquipmentPart_Furniture>()->GetEquipNum(nPartID) > 0;
}

bool Craft::CanFit(const CFurniture& table, int32_t nPartID, std::string& szReason)
{
    if (GetDirectorPack()->GetMaterielNum(ePackType::Auto, nPartID) < 1)
        return No(szReason, NoPart);
    return table.GetPart<CEquipmentPart>()->CanEquip(nPartID) || No(szReason, WrongPart);
}

void Craft::Fit(const CFurniture& table, int32_t nPartID)
{
    CContainer& pack = GetDirectorPack()->GetCurrentPack();
    if (const CMateriel* pTaken = pack.TakeOut(pack.FindMateriel(nPartID), 1))
        table.GetPart<CEquipmentPart>()->Equip(pTaken->GetUID());
}

// --- Mended

bool Craft::CanRepair(uint64_t uUID, std::string& szReason)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel)
        return false;
    if (pMateriel->GetEndurancePercent() >= 100)
        return No(szReason, NothingToRepair);
    return CanPay(pMateriel->GetConfig().nDrawingID, pMateriel->GetConfig().nRepairCondition, szReason);
}

bool Craft::Repair(uint64_t uUID, std::string& szReason, const engine::Callback<void()>& onDone)
{
    auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel || !CanPay(0, pMateriel->GetConfig().nRepairCondition, szReason))
        return false;
    const sMaterielConfig& config = pMateriel->GetConfig();
    CConditionGroup::Execute(config.nRepairCondition);
    CContainer& pack = GetDirectorPack()->GetCurrentPack();
    CMateriel* pTaken = pack.TakeOut(uUID, 1);
    (pTaken ? pTaken : pMateriel)->SetPropNum(CPropValue::Original, MaterielField_Endurance, config.nEndurance);
    if (pTaken)
        pack.AddMateriel(pTaken->GetUID());
    onDone();
    Fire<eMSG::Game_Character_EquipmentChange>();
    Fire<eMSG::Game_Character_RepairMateriel>({config.nID});
    return true;
}

// --- Made better

const sMaterielConfig* Craft::GetUpgraded(uint64_t uUID)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    return pMateriel ? Row(pMateriel->GetConfig().nUpgradeCreateMaterielID) : nullptr;
}

bool Craft::CanUpgrade(uint64_t uUID, std::string& szReason)
{
    const sMaterielConfig* pTarget = GetUpgraded(uUID);
    return pTarget && CanPay(pTarget->nDrawingID, pTarget->nUpgradeCondition, szReason);
}

uint64_t Craft::Upgrade(uint64_t uUID, std::string& szReason, const engine::Callback<void(uint64_t)>& onPre)
{
    if (!CanUpgrade(uUID, szReason))
        return 0;
    onPre(uUID);
    const sMaterielConfig* pTarget = GetUpgraded(uUID);
    CContainer& pack = GetDirectorPack()->GetCurrentPack();
    CMateriel* pOld = pTarget ? pack.TakeOut(uUID, 1) : nullptr;
    if (!pOld)
        return 0;
    const int32_t nPercent = std::max(pOld->GetEndurancePercent(), pOld->IsBroken() ? 0 : 1);
    pOld->Release();
    CConditionGroup::Execute(pTarget->nUpgradeCondition);
    CMateriel* pNew = CMateriel::create(sEntityMaterielBuild(pTarget->nID));
    pNew->SetPropNum(CPropValue::Original, MaterielField_Num, 1);
    pNew->SetPropNum(CPropValue::Original, MaterielField_Endurance, pTarget->nEndurance * nPercent / 100);
    pack.AddMaterielWithoutRefresh(pNew->GetUID());
    return pNew->GetUID();
}
