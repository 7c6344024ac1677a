#include "entity/entity_base.h"

#include "core/client_global.h"
#include "data/fields/base.h"
#include "data/save_records.h"
#include "engine/app/log.h"
#include "engine/app/posted.h"
#include "entity/entity_system.h"

#include <limits>

// --- Properties

int32_t CPropValue::GetValue(eValueType eType) const
{
    switch (eType) {
    case Original: return m_nOriginalValue;
    case Gain: return m_nGainValue;
    case Percent: return m_nPercentValue;
    case AfterCul: break;
    }
    const float fFactor = float(m_nPercentValue.GetNum()) / 100 + 1;
    if (fFactor <= 0)
        return 0;
    using Limits = std::numeric_limits<int32_t>;
    const float fValue = float((m_nOriginalValue + m_nGainValue).GetNum()) * fFactor;
    return int32_t(std::clamp<double>(fValue, Limits::min(), Limits::max()));
}

void CPropValue::SetValue(eValueType eType, int32_t nValue)
{
    switch (eType) {
    case Original: m_nOriginalValue = nValue; break;
    case Gain: m_nGainValue = nValue; break;
    case Percent: m_nPercentValue = nValue; break;
    case AfterCul: engine::log::Error("不能对AfterCul直接赋值"); break;
    }
}

int32_t CEntityBase::GetConfigID() const
{
    return GetPropNum(CPropValue::Original, EntityBaseField_ConfigID);
}

int32_t CEntityBase::GetPropNum(CPropValue::eValueType eType, int32_t nSlot) const
{
    return size_t(nSlot) < m_arrayProps.size() ? m_arrayProps[size_t(nSlot)].GetValue(eType) : 0;
}

bool CEntityBase::SetPropNum(CPropValue::eValueType eType, int32_t nSlot, int32_t nValue)
{
    if (size_t(nSlot) >= m_arrayProps.size())
        return false;
    m_arrayProps[size_t(nSlot)].SetValue(eType, nValue);
    return true;
}

bool CEntityBase::AddPropNum(CPropValue::eValueType eType, int32_t nSlot, int32_t nDelta)
{
    return SetPropNum(eType, nSlot, inte(GetPropNum(eType, nSlot)) + nDelta);
}

// --- Life

bool CEntityBase::Create(const sEntityBaseBuild& build)
{
    m_Uid = EntitySystem().GenerrateUID();
    EntitySystem().AddEntity(*this);
    m_arrayProps.resize(size_t(m_nValueSize));
    m_arrayEntityPart.resize(size_t(m_nPartMaxSize));
    SetPropNum(CPropValue::Original, EntityBaseField_ConfigID, build.nConfigID);
    m_bSaveToDB = build.bSaveToDB;
    return OnCreate(build);
}

// Often it is released from inside one of its own parts, so all of it stays in memory until the next frame.
void CEntityBase::Release()
{
    if (!IsGone() && m_bIsActive)
        DisActive();
    if (IsGone()) // also by what its end has led to
        return;
    DropRefs();
    OnRelease();
    m_arrayProps.clear();
    for (auto& pPart : m_arrayEntityPart) {
        if (pPart) {
            pPart->Release();
            m_listReleasedPart.push_back(std::move(pPart));
        }
    }
    m_arrayEntityPart.clear();
    EntitySystem().RemoveEntity(*this);
    if (m_pSelf)
        engine::Post([pSelf = std::exchange(m_pSelf, nullptr)] {});
}

bool CEntityBase::Active()
{
    m_bIsActive = true;
    SetPropNum(CPropValue::Original, EntityBaseField_FirstLogin, 1);
    return AllParts([](CEntityPartBase& part) { return part.Active(); });
}

void CEntityBase::DisActive()
{
    m_bIsActive = false;
    AllParts([](CEntityPartBase& part) { return part.DisActive(), true; });
}

// --- Parts

bool CEntityPartBase::Create(CEntityBase* pEntity)
{
    m_pEntity = pEntity;
    return pEntity && OnCreate();
}

void CEntityPartBase::Release()
{
    OnRelease();
    m_pEntity = nullptr;
    DropRefs();
}

std::map<std::pair<eEntityType, int32_t>, CEntityBase::PartMaker>& CEntityBase::PartMakers()
{
    static std::map<std::pair<eEntityType, int32_t>, PartMaker> makers;
    return makers;
}

void CEntityBase::BindPart(int32_t nSlot)
{
    const auto found = PartMakers().find({m_eEntityType, nSlot});
    if (found == PartMakers().end())
        return;
    std::unique_ptr<CEntityPartBase> pPart = found->second();
    pPart->Create(this);
    AddPart(std::move(pPart));
}

bool CEntityBase::AddPart(std::unique_ptr<CEntityPartBase> pPart)
{
    const size_t nSlot = pPart ? size_t(pPart->GetPartType()) : m_arrayEntityPart.size();
    if (nSlot >= m_arrayEntityPart.size() || m_arrayEntityPart[nSlot])
        return false;
    m_arrayEntityPart[nSlot] = std::move(pPart);
    return true;
}

CEntityPartBase* CEntityBase::GetPart(int32_t nSlot) const
{
    return size_t(nSlot) < m_arrayEntityPart.size() ? m_arrayEntityPart[size_t(nSlot)].get() : nullptr;
}

// Until one answers false, or releases the entity.
template <class Call>
bool CEntityBase::AllParts(Call call)
{
    for (size_t i = 0; i < m_arrayEntityPart.size(); ++i) {
        if (m_arrayEntityPart[i] && !call(*m_arrayEntityPart[i]))
            return false;
    }
    return true;
}

// --- Saving

void CEntityBase::EnterSave()
{
    IWorldSave* pWorldSave = CEntitySystem::GetWorldSave();
    if (!m_bSaveToDB || !pWorldSave)
        return;
    if (GetPropNum(CPropValue::Original, EntityBaseField_DBID) == 0)
        SetPropNum(CPropValue::Original, EntityBaseField_DBID, pWorldSave->GetDBID());
    EntitySystem().AddEntityMgr(CEntitySystem::DBID, uint32_t(GetPropNum(CPropValue::Original, EntityBaseField_DBID)),
                                *this);
}

void CEntityBase::ReadFields(const sFieldLevel& level, const sDBEntityBase& record)
{
    for (const auto& [nSlot, szName] : level.listSaved) {
        if (const int32_t* pValue = record.PropTable.Find(szName))
            SetPropNum(CPropValue::Original, nSlot, *pValue);
    }
}

void CEntityBase::WriteFields(const sFieldLevel& level, sDBEntityBase& record) const
{
    for (const auto& [nSlot, szName] : level.listSaved)
        record.PropTable[szName] = GetPropNum(CPropValue::Original, nSlot);
}

bool CEntityBase::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    if (!pRecord)
        return false;
    ReadFields(FieldsOf(eEntityBaseField()), *pRecord);
    return AllParts([&](CEntityPartBase& part) { return part.OnSetDataFromDB(*pRecord); });
}

bool CEntityBase::OnExportDataToDB(sDBEntityBase* pRecord)
{
    if (!pRecord)
        return false;
    WriteFields(FieldsOf(eEntityBaseField()), *pRecord);
    return AllParts([&](CEntityPartBase& part) { return part.OnExportDataToDB(*pRecord); });
}
