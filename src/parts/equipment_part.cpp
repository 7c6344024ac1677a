#include "parts/equipment_part.h"

#include "core/event/listen.h"
#include "data/fields/base.h"
#include "data/save_records.h"
#include "data/table.h"
#include "entity/furniture.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "parts/pack_part.h"

static const CPartMaker<CEquipmentPart_Character> s_character{eEntityType::Character};
static const CPartMaker<CEquipmentPart_Furniture> s_furniture{eEntityType::Furniture_Create, eEntityType::Furniture_Bed,
                                                              eEntityType::Furniture_Unuseful};

namespace {

using eEquipPart = sMaterielConfig::eEquipPart;

size_t PlaceOf(eEquipPart ePart)
{
    return size_t(ePart) - size_t(eEquipPart::Head);
}

int32_t DBIDOf(const CEquipmentSlot& slot)
{
    const CMateriel* pMateriel = slot.GetMateriel();
    return pMateriel ? pMateriel->GetPropNum(CPropValue::Original, EntityBaseField_DBID) : 0;
}

void AddByDBID(CEquipmentSlot& slot, int32_t nDBID)
{
    if (const auto* pMateriel = EntitySystem().GetEntityMgr<CMateriel>(CEntitySystem::DBID, uint32_t(nDBID)))
        slot.Add(pMateriel->GetUID());
}

} // namespace

bool CEquipmentPart::OnCreate()
{
    m_pContainer = std::make_unique<CContainer>(eContainerType::Equipment, *GetEntity());
    return true;
}

bool CEquipmentPart::OnSetDataFromDB(const sDBEntityBase& record)
{
    m_pContainer->OnSetDataFromDB(static_cast<const sDBWorld&>(record));
    return true;
}

bool CEquipmentPart::OnExportDataToDB(sDBEntityBase& record)
{
    m_pContainer->OnExportDataToDB(static_cast<sDBWorld&>(record));
    return true;
}

// --- A character's places

bool CEquipmentPart_Character::OnCreate()
{
    CEquipmentPart::OnCreate();
    for (size_t i = 0; i < m_arrayEquipment.size(); ++i)
        m_arrayEquipment[i].Create(*this, int32_t(i));
    for (size_t i = 0; i < m_arrayShortcut.size(); ++i)
        m_arrayShortcut[i].Create(*this, int32_t(i));
    m_defaultShortcut.Create(*this, DEFAULT_WEAPON);
    return true;
}

CEquipmentSlot_Equipment* CEquipmentPart_Character::GetEquipmentNode(eEquipPart ePart)
{
    const size_t nIndex = PlaceOf(ePart);
    return nIndex < m_arrayEquipment.size() ? &m_arrayEquipment[nIndex] : nullptr;
}

CEquipmentSlot_ShortCut* CEquipmentPart_Character::GetShortcutNode(int32_t nIndex)
{
    return size_t(nIndex) < m_arrayShortcut.size() ? &m_arrayShortcut[size_t(nIndex)] : nullptr;
}

CEquipmentSlot_Ammo* CEquipmentPart_Character::GetAmmoNode(int32_t nIndex)
{
    CEquipmentSlot_ShortCut* pShortcut = nIndex == DEFAULT_WEAPON ? &m_defaultShortcut : GetShortcutNode(nIndex);
    return pShortcut ? &pShortcut->GetAmmo() : nullptr;
}

std::vector<CEquipmentSlot*> CEquipmentPart_Character::GetSlots()
{
    std::vector<CEquipmentSlot*> listSlot;
    for (auto& slot : m_arrayEquipment)
        listSlot.push_back(&slot);
    for (auto& slot : m_arrayShortcut)
        listSlot.insert(listSlot.end(), {&slot, &slot.GetAmmo()});
    listSlot.insert(listSlot.end(), {&m_defaultShortcut, &m_defaultShortcut.GetAmmo()});
    return listSlot;
}

// --- On and off

bool CEquipmentPart_Character::CanEquip(int32_t nModelID) const
{
    const sMaterielConfig* pConfig = Table<CMaterielConfigLoader>().GetConfig(nModelID);
    if (!pConfig || pConfig->eEquipLocate == eEquipPart::Null)
        return false;
    const std::vector<int32_t>& listWho = pConfig->listCanUseCharater;
    return listWho.empty() || std::ranges::find(listWho, GetEntity()->GetConfigID()) != listWho.end();
}

void CEquipmentPart_Character::Equip(uint64_t uUID)
{
    const CMateriel* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel || !CanEquip(pMateriel->GetConfigID()))
        return;
    CEquipmentSlot* pSlot = GetEquipmentNode(pMateriel->GetConfig().eEquipLocate);
    for (auto& shortcut : m_arrayShortcut) {
        if (!pSlot && shortcut.IsEmpty())
            pSlot = &shortcut;
    }
    if (pSlot)
        pSlot->Add(uUID);
    Fire<eMSG::Game_Character_EquipmentChange>();
}

void CEquipmentPart_Character::UnEquip(uint64_t uUID)
{
    for (CEquipmentSlot* pSlot : GetSlots()) {
        if (uUID != 0 && pSlot->GetUID() == uUID && pSlot != &m_defaultShortcut)
            pSlot->Remove();
    }
    Fire<eMSG::Game_Character_EquipmentChange>();
}

void CEquipmentPart_Character::EquipAmmo(uint64_t uUID, int32_t nIndex, CContainer& from)
{
    CEquipmentSlot_ShortCut* pShortcut = GetShortcutNode(nIndex);
    const CMateriel* pWeapon = pShortcut ? pShortcut->GetMateriel() : nullptr;
    const auto* pAmmo = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pWeapon || !pAmmo)
        return;
    const sMaterielConfig& config = pAmmo->GetConfig();
    const std::vector<int32_t>& listAmmo = pWeapon->GetConfig().listEquipAmmo;
    if (std::ranges::find(listAmmo, config.nID) == listAmmo.end())
        return;
    CEquipmentSlot_Ammo& loaded = pShortcut->GetAmmo();
    if (!loaded.IsEmpty() && loaded.GetMateriel()->GetConfigID() == config.nID) {
        loaded.Remove();
        from.RefreshContainer();
        uUID = from.FindMateriel(config.nID);
    }
    if (const CMateriel* pTaken = from.TakeOut(uUID, config.nCoverNum))
        loaded.Add(pTaken->GetUID());
    from.RefreshContainer();
    Fire<eMSG::Game_Character_EquipmentChange>();
}

// --- In the hand

void CEquipmentPart_Character::SetCurrentShortcut(int32_t nIndex)
{
    CEquipmentSlot_ShortCut* pNew = nIndex == DEFAULT_WEAPON ? &m_defaultShortcut : GetShortcutNode(nIndex);
    if (!pNew)
        return;
    if (m_curShortcut)
        m_curShortcut->Shutdown();
    m_curShortcut = pNew;
    pNew->Active();
    if (auto* pView = GetEntity()->GetPart<IViewPart>())
        pView->UpdateAnimation();
    Fire<eMSG::Game_Character_EquipmentChange>();
}

CMateriel* CEquipmentPart_Character::GetInHand() const
{
    return m_curShortcut ? m_curShortcut->GetMateriel() : nullptr;
}

CMateriel* CEquipmentPart_Character::GetAmmoInHand() const
{
    return m_curShortcut ? m_curShortcut->GetAmmo().GetMateriel() : nullptr;
}

CMateriel* CEquipmentPart_Character::GetWorn(eEquipPart ePart) const
{
    const size_t nIndex = PlaceOf(ePart);
    return nIndex < m_arrayEquipment.size() ? m_arrayEquipment[nIndex].GetMateriel() : nullptr;
}

void CEquipmentPart_Character::UseInHand()
{
    if (m_curShortcut)
        m_curShortcut->Use();
}

void CEquipmentPart_Character::UseAmmoInHand()
{
    if (m_curShortcut)
        m_curShortcut->GetAmmo().Use();
}

// --- Wear

void CEquipmentPart_Character::ReduceEnduranceByHit(int32_t nValue)
{
    for (CEquipmentSlot* pSlot : GetSlots())
        pSlot->ReduceEnduranceByHit(nValue);
    Fire<eMSG::Game_Character_EquipmentChange>();
}

void CEquipmentPart_Character::ReduceEnduranceByTime(int32_t)
{
    for (CEquipmentSlot* pSlot : GetSlots())
        pSlot->ReduceEnduranceByTime();
    Fire<eMSG::Game_Character_EquipmentChange>();
}

// Things wear only on somebody who is in the player's hands.
void CEquipmentPart_Character::OnActiveAsCurrentCharacter()
{
    if (auto* pClock = Played::DirectorPart<CClockPart>()) {
        m_wearing =
            pClock->EachHalfHour(*this, &CEquipmentPart_Character::ReduceEnduranceByTime, eClockPriority::Equipment);
        for (CEquipmentSlot* pSlot : GetSlots())
            pSlot->RecordCheckEnduranceTime(pClock->GetTime().GetSecond());
    }
    GiveBackStrays();
    ChangeToDefaultShortcut();
}

void CEquipmentPart_Character::OnShutdownAsCurrentCharacter()
{
    m_wearing.End();
    ReduceEnduranceByTime(0);
}

// --- Saving

// What a save put where it no longer fits.
void CEquipmentPart_Character::GiveBackStrays()
{
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    for (const uint64_t uUID : std::vector(GetContainer().GetAllMateriel())) {
        if (std::ranges::any_of(GetSlots(), [&](const auto* pSlot) { return pSlot->GetUID() == uUID; }))
            continue;
        GetContainer().RemoveMateriel(uUID);
        pPack->GetCurrentPack().AddMaterielWithoutRefresh(uUID);
    }
}

bool CEquipmentPart_Character::OnSetDataFromDB(const sDBEntityBase& record)
{
    CEquipmentPart::OnSetDataFromDB(record);
    for (const uint64_t uUID : std::vector(GetContainer().GetAllMateriel())) {
        if (CEquipmentSlot* pSlot =
                GetEquipmentNode(EntitySystem().GetEntity<CMateriel>(uUID)->GetConfig().eEquipLocate))
            pSlot->Add(uUID);
    }
    const sDBCharacter_Shortcut& saved = static_cast<const sDBCharacter&>(record).pShortcut;
    for (size_t i = 0; i < m_arrayShortcut.size(); ++i) {
        AddByDBID(m_arrayShortcut[i], saved.arrayShortCut[i]);
        if (!m_arrayShortcut[i].IsEmpty())
            AddByDBID(m_arrayShortcut[i].GetAmmo(), saved.arrayAmmo[i]);
    }
    AddByDBID(m_defaultShortcut, saved.nDefaultShortCut);
    return true;
}

bool CEquipmentPart_Character::OnExportDataToDB(sDBEntityBase& record)
{
    CEquipmentPart::OnExportDataToDB(record);
    sDBCharacter_Shortcut& saved = static_cast<sDBCharacter&>(record).pShortcut;
    for (size_t i = 0; i < m_arrayShortcut.size(); ++i) {
        saved.arrayShortCut[i] = DBIDOf(m_arrayShortcut[i]);
        saved.arrayAmmo[i] = DBIDOf(m_arrayShortcut[i].GetAmmo());
    }
    saved.nDefaultShortCut = DBIDOf(m_defaultShortcut);
    return true;
}

// --- Furniture

bool CEquipmentPart_Furniture::CanEquip(int32_t nModelID) const
{
    const std::vector<int32_t>& listPlace = static_cast<const CFurniture&>(Owner()).GetConfig().listUpgradeItem;
    return GetEquipNum(nModelID) < std::ranges::count(listPlace, nModelID);
}

void CEquipmentPart_Furniture::Equip(uint64_t uUID)
{
    CMateriel* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel || !CanEquip(pMateriel->GetConfigID()) || !GetContainer().AddMateriel(uUID))
        return;
    pMateriel->OnEquip(GetEntity()->GetUID());
}

void CEquipmentPart_Furniture::UnEquip(uint64_t uUID)
{
    if (GetContainer().RemoveMateriel(uUID))
        EntitySystem().GetEntity<CMateriel>(uUID)->OnUnEquip(GetEntity()->GetUID());
}

// What the parts give isn't saved.
bool CEquipmentPart_Furniture::OnSetDataFromDB(const sDBEntityBase& record)
{
    CEquipmentPart::OnSetDataFromDB(record);
    for (const uint64_t uUID : GetContainer().GetAllMateriel())
        EntitySystem().GetEntity<CMateriel>(uUID)->OnEquip(GetEntity()->GetUID());
    return true;
}
