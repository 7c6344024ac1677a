#include "parts/equipment_slot.h"

#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "data/fields/materiel.h"
#include "data/table.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"

namespace {

constexpr int32_t TEXT_BROKEN = 5006;
constexpr float HALF_HOUR = 1800; // what wear by time is counted in

void TellBroken(const sMaterielConfig& config)
{
    const std::string szText = TextOf(TEXT_BROKEN, config.szStringName);
    CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType::Warning, szText);
}

} // namespace

void CEquipmentSlot::Create(CEquipmentPart_Character& master, int32_t nIndex)
{
    m_pMaster = &master;
    m_nIndex = nIndex;
}

CMateriel* CEquipmentSlot::GetMateriel() const
{
    return EntitySystem().GetEntity<CMateriel>(m_UID);
}

const sMaterielConfig& CEquipmentSlot::GetConfig(const CMateriel& materiel) const
{
    const int32_t nCharacter = m_pMaster->GetEntity()->GetConfigID();
    return *Table<CMaterielConfigLoader>().GetConfig(materiel.GetConfigID(), nCharacter);
}

// --- In and out

void CEquipmentSlot::Add(uint64_t uUID)
{
    if (uUID == m_UID)
        return;
    Remove();
    m_pMaster->GetContainer().AddMateriel(uUID);
    if (!m_pMaster->GetContainer().Has(uUID))
        return;
    m_UID = uUID;
    OnAdd();
}

void CEquipmentSlot::TakeOut()
{
    Shutdown();
    m_pMaster->GetContainer().RemoveMateriel(std::exchange(m_UID, 0));
}

void CEquipmentSlot::Remove()
{
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    if (IsEmpty() || !pPack)
        return;
    const uint64_t uUID = m_UID;
    TakeOut();
    pPack->GetCurrentPack().AddMaterielWithoutRefresh(uUID);
    OnEmptied();
}

void CEquipmentSlot::DestroySelf()
{
    if (IsEmpty())
        return;
    CMateriel* pMateriel = GetMateriel();
    TakeOut();
    if (pMateriel)
        pMateriel->Release();
    OnEmptied();
}

void CEquipmentSlot::TakeOne(CMateriel& materiel)
{
    if (materiel.GetNum() > 1)
        materiel.AddPropNum(CPropValue::Original, MaterielField_Num, -1);
    else
        DestroySelf();
}

// --- In effect

void CEquipmentSlot::Active()
{
    CMateriel* pMateriel = m_bIsActive ? nullptr : GetMateriel();
    if (!pMateriel)
        return;
    m_bIsActive = true;
    pMateriel->OnEquip(m_pMaster->GetEntity()->GetUID());
    if (const auto* pClock = Played::DirectorPart<CClockPart>())
        RecordCheckEnduranceTime(pClock->GetTime().GetSecond());
    OnActive();
}

void CEquipmentSlot::Shutdown()
{
    if (!std::exchange(m_bIsActive, false))
        return;
    OnShutdown();
    if (CMateriel* pMateriel = GetMateriel())
        pMateriel->OnUnEquip(m_pMaster->GetEntity()->GetUID());
}

// --- Wear

bool CEquipmentSlot::Wear(CMateriel& materiel, int32_t nValue)
{
    const int32_t nOld = materiel.GetPropNum(CPropValue::Original, MaterielField_Endurance);
    if (nOld < 1)
        return false;
    const int32_t nNew = std::max(nOld - nValue, 0);
    materiel.SetPropNum(CPropValue::Original, MaterielField_Endurance, nNew);
    return nNew == 0;
}

void CEquipmentSlot::ReduceEnduranceByHit(int32_t nValue)
{
    CMateriel* pMateriel = m_bIsActive ? GetMateriel() : nullptr;
    if (pMateriel && GetConfig(*pMateriel).bEnduranceOnHit && Wear(*pMateriel, nValue))
        OnBroken(GetConfig(*pMateriel));
}

// A part of a point counts as a whole one.
void CEquipmentSlot::ReduceEnduranceByTime()
{
    const auto* pClock = Played::DirectorPart<CClockPart>();
    CMateriel* pMateriel = m_bIsActive && pClock ? GetMateriel() : nullptr;
    if (!pMateriel)
        return;
    const sMaterielConfig& config = GetConfig(*pMateriel);
    const int32_t* pRate = config.dicEndurance.Find(sMaterielConfig::eEnduranceReduceType::Equip);
    if (!pRate)
        return;
    const int32_t nNow = pClock->GetTime().GetSecond();
    const int32_t nSince = pMateriel->GetPropNum(CPropValue::Original, MaterielField_CheckEnduranceTime);
    RecordCheckEnduranceTime(nNow);
    if (Wear(*pMateriel, int32_t(std::ceil(float(nNow - nSince) / HALF_HOUR * float(*pRate)))))
        OnBroken(config);
}

void CEquipmentSlot::RecordCheckEnduranceTime(int32_t nTime)
{
    if (CMateriel* pMateriel = GetMateriel())
        pMateriel->SetPropNum(CPropValue::Original, MaterielField_CheckEnduranceTime, nTime);
}

void CEquipmentSlot::OnBroken(const sMaterielConfig& config)
{
    Fire<eMSG::Game_Character_EquipmentBroken>({config.nID});
    if (config.bKeepWhenBroke)
        return;
    if (!config.bUseDestroy)
        return Remove();
    DestroySelf();
    TellBroken(config);
}

// --- Weapons and what is at hand

void CEquipmentSlot_Ammo::OnAdd()
{
    if (m_parent.IsActive())
        Active();
}

void CEquipmentSlot_Ammo::Use()
{
    if (CMateriel* pMateriel = GetMateriel())
        TakeOne(*pMateriel);
}

void CEquipmentSlot_ShortCut::Create(CEquipmentPart_Character& master, int32_t nIndex)
{
    CEquipmentSlot::Create(master, nIndex);
    m_ammo.Create(master, nIndex);
}

void CEquipmentSlot_ShortCut::OnEmptied()
{
    m_ammo.Remove();
    m_pMaster->ChangeToDefaultShortcut();
}

void CEquipmentSlot_ShortCut::Use()
{
    using eClass = sMaterielConfig::eMaterielClass;
    CMateriel* pMateriel = IsActive() ? GetMateriel() : nullptr;
    if (!pMateriel)
        return;
    const sMaterielConfig& config = GetConfig(*pMateriel);
    switch (config.eClass) {
    case eClass::eMedicament: Use_Medicament(*pMateriel); break;
    case eClass::eWeapon: Use_Weapon(*pMateriel, config); break;
    case eClass::eTrap:
    case eClass::eThrow: TakeOne(*pMateriel); break;
    default: break;
    }
    Fire<eMSG::Game_Character_EquipmentChange>();
}

void CEquipmentSlot_ShortCut::Use_Medicament(CMateriel& materiel)
{
    materiel.OnUse(m_pMaster->GetEntity()->GetUID());
    if (GetMateriel() == &materiel && materiel.GetNum() < 1)
        DestroySelf();
}

// One that breaks in the hand leaves it, even if it could be kept broken.
void CEquipmentSlot_ShortCut::Use_Weapon(CMateriel& materiel, const sMaterielConfig& config)
{
    const int32_t* pWear = config.dicEndurance.Find(sMaterielConfig::eEnduranceReduceType::Use);
    if (!pWear)
        return;
    if (Wear(materiel, *pWear))
        Fire<eMSG::Game_Character_EquipmentBroken>({config.nID});
    if (!materiel.IsBroken())
        return;
    if (config.bUseDestroy)
        DestroySelf();
    else
        Remove();
    TellBroken(config);
    CAudioUtil::Instance().PlayEffect("sound_player_wuqisunhuai.mp3", nullptr, false);
}
