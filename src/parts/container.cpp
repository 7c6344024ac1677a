#include "parts/container.h"

#include "core/client_global.h"
#include "core/enum_name.h"
#include "core/text/language_mgr.h"
#include "data/fields/materiel.h"
#include "data/save_records.h"
#include "data/table.h"
#include "entity/director.h"
#include "entity/entity_system.h"
#include "parts/drawing_part.h"
#include "parts/pack_part.h"

namespace {

constexpr std::string_view OLD_WAREHOUSE = "Begin"; // its name in saves of old
constexpr int32_t NO_END = std::numeric_limits<int32_t>::max();

struct sKind {
    bool bLimitCover;
    bool bMerges = true;
    int32_t nGridSize = CContainer::UNLIMITED;
};
// By eContainerType.
constexpr sKind KINDS[] = {
    {.bLimitCover = false},                   // Warehouse
    {.bLimitCover = true},                    // Bag
    {.bLimitCover = true},                    // SceneObj
    {.bLimitCover = false, .bMerges = false}, // Working
    {.bLimitCover = false, .bMerges = false}, // Equipment
    {.bLimitCover = false},                   // Sale
    {.bLimitCover = true, .nGridSize = 9},    // Exchange
    {.bLimitCover = true},                    // Drop
    {.bLimitCover = true},                    // Reward
    {.bLimitCover = false},                   // Drawing
};
static_assert(std::size(KINDS) == size_t(eContainerType::End));

std::string_view TypeName(eContainerType eType)
{
    return EnumNames<eContainerType, size_t(eContainerType::End)>[size_t(eType)];
}

CMateriel* Materiel(uint64_t uUID)
{
    return EntitySystem().GetEntityMgr<CMateriel>(CEntitySystem::Materiel, uUID);
}

void SetNum(CMateriel& materiel, int32_t nNum)
{
    materiel.SetPropNum(CPropValue::Original, MaterielField_Num, nNum);
}

bool IsLikeNew(const CMateriel& materiel)
{
    return materiel.GetPropNum(CPropValue::Original, MaterielField_Endurance) == materiel.GetConfig().nEndurance;
}

bool IsRecipe(const sMaterielConfig& config)
{
    using eClass = sMaterielConfig::eMaterielClass;
    return config.eClass == eClass::eDrawing || config.eClass == eClass::eBlueprint;
}

void PlayTips(eCommonTipType eType, int32_t nID, int32_t nNum)
{
    if (CClientGlobal* pGlobal = CClientGlobal::Instance())
        pGlobal->GetTipsSystem().PlayCommonTips(eType, nID, nNum);
}

// Once for each stack, wherever it goes later.
void TellImportant(CMateriel& materiel)
{
    if (!materiel.GetConfig().bIsImportant ||
        materiel.GetPropNum(CPropValue::Original, MaterielField_ShowImportantTips) == 1)
        return;
    PlayTips(eCommonTipType::Materiel, materiel.GetConfigID(), materiel.GetNum());
    materiel.SetPropNum(CPropValue::Original, MaterielField_ShowImportantTips, 1);
}

} // namespace

CContainer::CContainer(eContainerType eType, CEntityBase& master)
    : m_eType(eType), m_master(master), m_nGridSize(KINDS[size_t(eType)].nGridSize)
{}

bool CContainer::Has(uint64_t uUID) const
{
    return std::ranges::find(m_listUIDs, uUID) != m_listUIDs.end();
}

bool CContainer::IsLimitCover() const
{
    return KINDS[size_t(m_eType)].bLimitCover;
}

int32_t CContainer::GetGridLeft() const
{
    return m_nGridSize == UNLIMITED ? NO_END : m_nGridSize - int32_t(m_listUIDs.size());
}

// --- In and out

bool CContainer::AddMaterielWithoutRefresh(uint64_t uUID)
{
    CMateriel* pMateriel = Materiel(uUID);
    if (!pMateriel || Has(uUID))
        return false;
    if (pMateriel->GetNum() == 0) {
        pMateriel->Release();
        return false;
    }
    m_listUIDs.push_back(uUID);
    return true;
}

bool CContainer::AddMateriel(uint64_t uUID)
{
    CMateriel* pMateriel = Materiel(uUID);
    if (pMateriel && IsDirectors() && pMateriel->GetNum() != 0 && !Has(uUID)) {
        if (IsRecipe(pMateriel->GetConfig()))
            return LearnDrawing(*pMateriel);
        const auto* pPack = m_master.GetPart<CPackPart>();
        if (m_eType == eContainerType::Bag && pMateriel->GetConfig().eSubType == eConfigClassSubType::RenWu && pPack)
            return pPack->GetContainer(eContainerType::Warehouse)->AddMateriel(uUID);
        TellImportant(*pMateriel);
    }
    // What is learned once is known.
    if (pMateriel && m_eType == eContainerType::Drawing && GetMaterielNum(pMateriel->GetConfigID()) != 0) {
        pMateriel->Release();
        return false;
    }
    if (!AddMaterielWithoutRefresh(uUID))
        return false;
    RefreshContainer();
    return true;
}

bool CContainer::LearnDrawing(CMateriel& materiel)
{
    const auto* pDrawing = m_master.GetPart<CDrawingPart>();
    const auto* pPack = m_master.GetPart<CPackPart>();
    if (!pDrawing || !pPack || pDrawing->HasDrawing(materiel.GetConfigID())) {
        constexpr int32_t KNOWN_ALREADY = 5344;
        if (CClientGlobal* client = CClientGlobal::Instance())
            client->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType::Normal,
                                                 TextOf(KNOWN_ALREADY, materiel.GetConfig().szStringName));
        materiel.Release();
        return true;
    }
    pPack->GetContainer(eContainerType::Drawing)->AddMateriel(materiel.GetUID());
    PlayTips(eCommonTipType::LearnBlueprint, materiel.GetConfigID(), 1);
    return true;
}

bool CContainer::RemoveMateriel(uint64_t uUID, bool bRefresh)
{
    if (std::erase(m_listUIDs, uUID) == 0)
        return false;
    if (bRefresh)
        RefreshContainer();
    return true;
}

void CContainer::DeleteAllMateriel()
{
    for (const uint64_t uUID : std::exchange(m_listUIDs, {})) {
        if (CMateriel* pMateriel = Materiel(uUID))
            pMateriel->Release();
    }
}

// --- Growing together

void CContainer::RefreshContainer()
{
    if (!KINDS[size_t(m_eType)].bMerges)
        return;
    for (size_t i = 0; i < m_listUIDs.size(); ++i) {
        CMateriel* pMateriel = Materiel(m_listUIDs[i]);
        if (!pMateriel || pMateriel->GetNum() < 1 || !IsLikeNew(*pMateriel))
            continue;
        const int32_t nCover = pMateriel->GetConfig().nCoverNum;
        if (pMateriel->GetNum() < nCover)
            Merge(*pMateriel, i + 1, nCover);
        else if (!IsLimitCover())
            Merge(*pMateriel, i + 1, NO_END);
    }
    std::erase_if(m_listUIDs, [](uint64_t uUID) {
        const CMateriel* pMateriel = Materiel(uUID);
        return !pMateriel || pMateriel->GetNum() < 1;
    });
}

void CContainer::Merge(CMateriel& into, size_t nFrom, int32_t nMost)
{
    for (size_t i = nFrom; i < m_listUIDs.size() && into.GetNum() < nMost; ++i) {
        CMateriel* pOther = Materiel(m_listUIDs[i]);
        if (!pOther || pOther->GetNum() < 1 || pOther->GetConfigID() != into.GetConfigID() || !IsLikeNew(*pOther))
            continue;
        const int32_t nMoved = std::min(nMost - into.GetNum(), pOther->GetNum());
        SetNum(into, into.GetNum() + nMoved);
        SetNum(*pOther, pOther->GetNum() - nMoved);
        if (pOther->GetNum() == 0)
            pOther->Release();
    }
}

// --- Counting

int32_t CContainer::GetMaterielNum(int32_t nModelID) const
{
    int32_t nNum = 0;
    for (const uint64_t uUID : m_listUIDs) {
        const CMateriel* pMateriel = Materiel(uUID);
        if (pMateriel && pMateriel->GetConfigID() == nModelID)
            nNum += pMateriel->GetNum();
    }
    return nNum;
}

uint64_t CContainer::FindMateriel(int32_t nModelID) const
{
    const auto found = std::ranges::find_if(m_listUIDs, [&](uint64_t uUID) {
        const CMateriel* pMateriel = Materiel(uUID);
        return pMateriel && pMateriel->GetConfigID() == nModelID;
    });
    return found == m_listUIDs.end() ? 0 : *found;
}

// Worn stacks count as room too, though nothing grows into them: a bag can end a cell too full.
int32_t CContainer::GetCanAddNum(int32_t nModelID) const
{
    const sMaterielConfig* pConfig = Table<CMaterielConfigLoader>().GetConfig(nModelID);
    if (!pConfig)
        return 0;
    // Recipes are learned, and keepsakes go home.
    const bool bNeedsNoRoom = IsRecipe(*pConfig) || pConfig->eSubType == eConfigClassSubType::RenWu;
    if (m_nGridSize == UNLIMITED || (IsDirectors() && bNeedsNoRoom))
        return NO_END;
    int32_t nRoom = pConfig->nCoverNum * std::max(GetGridLeft(), 0);
    for (const uint64_t uUID : m_listUIDs) {
        const CMateriel* pMateriel = Materiel(uUID);
        if (pMateriel && pMateriel->GetConfigID() == nModelID)
            nRoom += std::max(pConfig->nCoverNum - pMateriel->GetNum(), 0);
    }
    return nRoom;
}

int32_t CContainer::TakeMateriel(int32_t nModelID, int32_t nNum)
{
    int32_t nLeft = nNum;
    for (const uint64_t uUID : m_listUIDs) {
        CMateriel* pMateriel = Materiel(uUID);
        if (!pMateriel || pMateriel->GetConfigID() != nModelID)
            continue;
        const int32_t nTaken = std::min(nLeft, pMateriel->GetNum());
        SetNum(*pMateriel, pMateriel->GetNum() - nTaken);
        nLeft -= nTaken;
    }
    RefreshContainer();
    return nNum - nLeft;
}

CMateriel* CContainer::TakeOut(uint64_t uUID, int32_t nNum)
{
    CMateriel* pMateriel = Has(uUID) && nNum > 0 ? Materiel(uUID) : nullptr;
    if (!pMateriel)
        return nullptr;
    if (nNum >= pMateriel->GetNum()) {
        RemoveMateriel(uUID);
        return pMateriel;
    }
    CMateriel* pSplit = CMateriel::create(sEntityMaterielBuild(pMateriel->GetConfigID()));
    for (const int32_t nSlot :
         {MaterielField_Endurance, MaterielField_CheckEnduranceTime, MaterielField_ShowImportantTips})
        pSplit->SetPropNum(CPropValue::Original, nSlot, pMateriel->GetPropNum(CPropValue::Original, nSlot));
    SetNum(*pSplit, nNum);
    SetNum(*pMateriel, pMateriel->GetNum() - nNum);
    return pSplit;
}

int32_t CContainer::MoveMateriel(uint64_t uUID, int32_t nNum, CContainer& to, bool bForce)
{
    const CMateriel* pMateriel = Has(uUID) ? Materiel(uUID) : nullptr;
    if (!pMateriel || &to == this)
        return 0;
    const int32_t nMoved =
        std::max(std::min({nNum, pMateriel->GetNum(), bForce ? NO_END : to.GetCanAddNum(pMateriel->GetConfigID())}), 0);
    const int32_t nStack = to.IsLimitCover() ? std::max(pMateriel->GetConfig().nCoverNum, 1) : NO_END;
    for (int32_t nLeft = nMoved; nLeft > 0; nLeft -= nStack) {
        if (const CMateriel* pTaken = TakeOut(uUID, std::min(nLeft, nStack)))
            to.AddMateriel(pTaken->GetUID());
    }
    if (Has(uUID)) // what is left closes up with the rest
        RefreshContainer();
    return nMoved;
}

// --- Saving

void CContainer::OnSetDataFromDB(const sDBWorld& record)
{
    for (const sDBWorldNode_Container& saved : record.listDB_Container) {
        if (saved.szContainerType != TypeName(m_eType) &&
            (m_eType != eContainerType::Warehouse || saved.szContainerType != OLD_WAREHOUSE))
            continue;
        for (const int32_t nDBID : saved.listMaterielDBID) {
            if (const auto* pMateriel = EntitySystem().GetEntityMgr<CMateriel>(CEntitySystem::DBID, uint32_t(nDBID)))
                AddMaterielWithoutRefresh(pMateriel->GetUID());
        }
    }
    RefreshContainer();
}

void CContainer::OnExportDataToDB(sDBWorld& record) const
{
    if (m_listUIDs.empty())
        return;
    sDBWorldNode_Container& saved = record.listDB_Container.emplace_back();
    saved.nDBID = m_master.GetPropNum(CPropValue::Original, EntityBaseField_DBID);
    saved.szContainerType = TypeName(m_eType);
    for (const uint64_t uUID : m_listUIDs) {
        if (const CMateriel* pMateriel = Materiel(uUID))
            saved.listMaterielDBID.push_back(pMateriel->GetPropNum(CPropValue::Original, EntityBaseField_DBID));
    }
}
