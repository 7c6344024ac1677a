#include "combat/buff_part.h"

#include "combat/fight_part.h"
#include "core/audio/audio_util.h"
#include "data/fields/base.h"
#include "data/save_records.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "entity/played.h"
#include "script/action_group.h"

static const CPartMaker<CBuffPart> s_maker{eEntityType::Character, eEntityType::Monster, eEntityType::NPC,
                                           eEntityType::Director};

using eTimeType = sBuffConfig::eTimeType;

namespace {

// One hears what whoever is played feels. A foe who begins to bleed cries out himself.
void PlayAudio(const std::string& szAudio, const CEntityUnit& own)
{
    if (!szAudio.empty() && Played::Character() == &own)
        CAudioUtil::Instance().PlayEffect(szAudio, nullptr, false);
}

void DoActions(const std::vector<int32_t>& listGroup, const CEntityUnit& own)
{
    for (const int32_t nGroupID : listGroup)
        CActionFactory::ExAction(nGroupID, own.GetUID());
}

} // namespace

CBuff::CBuff(const sBuffConfig& config, CEntityUnit& own) : m_config(config), m_own(own)
{
    for (const int32_t nEffectID : config.vecEffect) {
        if (auto pEffect = CEffect::create(nEffectID, own))
            m_vecEffect.push_back(std::move(pEffect));
    }
}

CBuff::~CBuff()
{
    StopKeepAudio();
}

CBuffPart& CBuff::Part() const
{
    return *m_own.GetPart<CBuffPart>();
}

void CBuff::Acitve()
{
    if (std::exchange(m_bIsActive, true))
        return;
    auto* pClock = Played::DirectorPart<IClockPart>();
    if (m_config.TimeType == eTimeType::RealTime)
        m_listening += Every(1, *this, &CBuff::OnSecond);
    else if (m_config.TimeType != eTimeType::Once && pClock)
        m_listening += pClock->EachHalfHour(*this, &CBuff::OnClockGap, eClockPriority::BUFF);
    for (const auto& pEffect : m_vecEffect)
        pEffect->Active();
    if (m_config.nSolveGoodID != 0)
        m_listening += On<eMSG::Game_Character_UseMateriel>(*this, &CBuff::OnUseMateriel, int32_t(m_own.GetUID()));
    if (m_config.TimeType != eTimeType::Once && !m_config.szAudio_Keep.empty()) {
        m_listening += On<eMSG::Game_Character_ChangeCurCharacter>(*this, &CBuff::UpdateKeepAudio);
        m_listening += On<eMSG::Game_Character_HP_Change>(*this, &CBuff::UpdateKeepAudio);
        UpdateKeepAudio();
    }
}

void CBuff::ShutDown()
{
    if (!std::exchange(m_bIsActive, false))
        return;
    m_listening.End();
    StopKeepAudio();
    for (const auto& pEffect : m_vecEffect)
        pEffect->ShutDown();
}

// One hears only the heart of whoever is played, as long as it beats.
void CBuff::UpdateKeepAudio()
{
    const auto* pFight = m_own.GetPart<CFightPart>();
    if (Played::Character() != &m_own || (pFight && pFight->IsDead()))
        StopKeepAudio();
    else if (!m_pAudioSourceKeep)
        m_pAudioSourceKeep = CAudioUtil::Instance().PlayEffectLoop(m_config.szAudio_Keep, nullptr);
}

void CBuff::StopKeepAudio()
{
    if (m_pAudioSourceKeep)
        m_pAudioSourceKeep->GetObject().Destroy();
}

void CBuff::SetDBData(int32_t nAllCycle, int32_t nCurCycle)
{
    m_nAllCycle = nAllCycle;
    m_nCurCycle = nCurCycle;
}

bool CBuff::EndsByItself() const
{
    return m_config.TimeType == eTimeType::Cycle || m_config.TimeType == eTimeType::RealTime;
}

float CBuff::GetProgress() const
{
    if (!EndsByItself())
        return -1;
    if (m_config.nKeepCycle > 0)
        return float(m_nCurCycle) / float(m_config.nKeepCycle);
    engine::log::Error("GetConfig().nKeepCycle 非法");
    return -1;
}

// The buff that it brings after a time may be its end; so may be its count.
void CBuff::OnClockGap(int32_t nGapNum)
{
    const auto pKeep = shared_from_this();
    const int32_t nOld = m_nAllCycle;
    m_nAllCycle += nGapNum;
    const bool bIsTime = nOld <= m_config.nTimeBuffCycle && m_config.nTimeBuffCycle < m_nAllCycle;
    if (bIsTime && m_config.nTimeBuffID != 0)
        Part().AddBuff(m_config.nTimeBuffID);
    if (!m_bIsActive)
        return;
    m_nCurCycle += nGapNum;
    CheckEnd();
}

void CBuff::CheckEnd()
{
    if (EndsByItself() && m_nCurCycle >= m_config.nKeepCycle)
        Part().ReqEndBuff(m_config.nID, m_config.nNextBuffID);
}

void CBuff::Reset()
{
    if (m_config.ResetType == sBuffConfig::eResetType::Updata)
        m_nCurCycle = 0;
    if (m_config.ResetType != sBuffConfig::eResetType::Add)
        return;
    m_nCurCycle += m_config.nResetValue;
    CheckEnd();
}

// The source is only a part of the character's number.
void CBuff::OnUseMateriel(const eMSG::sUseMateriel& use)
{
    if (use.uCharacterUID == m_own.GetUID() && use.nMaterielID == m_config.nSolveGoodID)
        Part().ReqEndBuff(m_config.nID, m_config.nSolveBuffID);
}

// --- All of a unit

bool CBuffPart::CanAddBuff(int32_t nBuffID) const
{
    return std::ranges::none_of(m_dicBuffMgr,
                                [&](const auto& entry) { return entry.second->GetConfig().CanHinder(nBuffID); });
}

bool CBuffPart::AddBuff(int32_t nBuffID)
{
    if (nBuffID == 0 || m_setChanging.contains(nBuffID) || !CanAddBuff(nBuffID))
        return false;
    const sBuffConfig* pConfig = Table<CBuffConfigLoader>().GetConfig(nBuffID);
    if (!pConfig) {
        engine::log::Error("AddBuff 非法的 ID = {}", nBuffID);
        return false;
    }
    for (const int32_t nCoverID : pConfig->vecCoverBuffID)
        RemoveBuff(nCoverID);
    if (CBuff* pBuff = GetBuff(nBuffID)) {
        pBuff->Reset();
        return true;
    }

    const auto pBuff = std::make_shared<CBuff>(*pConfig, Owner());
    m_setChanging.insert(nBuffID);
    pBuff->Acitve();
    m_setChanging.erase(nBuffID);
    if (pConfig->TimeType == eTimeType::Once)
        pBuff->ShutDown();
    else {
        m_dicBuffMgr[nBuffID] = pBuff;
        Fire<eMSG::Game_Unit_AddBuff>({Owner().GetUID(), nBuffID});
    }
    DoActions(pConfig->listStartAction, Owner());
    PlayAudio(pConfig->szAudio_Add, Owner());
    return true;
}

void CBuffPart::RemoveBuff(int32_t nBuffID)
{
    const auto found = m_dicBuffMgr.find(nBuffID);
    if (found == m_dicBuffMgr.end() || !m_setChanging.insert(nBuffID).second)
        return;
    const auto pBuff = found->second;
    pBuff->ShutDown();
    m_dicBuffMgr.erase(nBuffID);
    m_setChanging.erase(nBuffID);
    Fire<eMSG::Game_Unit_RemoveBuff>({Owner().GetUID(), nBuffID});
    DoActions(pBuff->GetConfig().listEndAction, Owner());
    PlayAudio(pBuff->GetConfig().szAudio_Remove, Owner());
}

void CBuffPart::ReqEndBuff(int32_t nBuffID, int32_t nNextBuffID)
{
    RemoveBuff(nBuffID);
    AddBuff(nNextBuffID);
}

// What a buff does may bring or end others.
template <class Call>
void CBuffPart::Each(Call call)
{
    for (const auto& [nBuffID, pBuff] : BuffMap(m_dicBuffMgr)) {
        if (GetBuff(nBuffID) == pBuff.get())
            call(*pBuff);
    }
}

void CBuffPart::EndWounds()
{
    Each([this](const CBuff& buff) {
        if (buff.GetConfig().TimeType == eTimeType::RealTime)
            RemoveBuff(buff.GetConfig().nID);
    });
}

void CBuffPart::Clear()
{
    DisActive();
    m_dicBuffMgr.clear();
}

CBuff* CBuffPart::GetBuff(int32_t nBuffID) const
{
    const auto found = m_dicBuffMgr.find(nBuffID);
    return found == m_dicBuffMgr.end() ? nullptr : found->second.get();
}

std::vector<CBuff*> CBuffPart::GetAllBuff(bool bOnlyShow) const
{
    std::vector<CBuff*> listBuff;
    for (const auto& [nBuffID, pBuff] : m_dicBuffMgr) {
        if (pBuff->GetConfig().bShow || !bOnlyShow)
            listBuff.push_back(pBuff.get());
    }
    return listBuff;
}

bool CBuffPart::Active()
{
    Each([](CBuff& buff) { buff.Acitve(); });
    for (const int32_t nBuffID : std::exchange(m_listLoaded, {})) {
        if (const CBuff* pBuff = GetBuff(nBuffID))
            DoActions(pBuff->GetConfig().listLoginAction, Owner());
    }
    return true;
}

void CBuffPart::DisActive()
{
    Each([](CBuff& buff) { buff.ShutDown(); });
}

// --- Saving

bool CBuffPart::OnSetDataFromDB(const sDBEntityBase& record)
{
    for (const sDBUnitNode_Buff& node : static_cast<const sDBUnit&>(record).listDB_Buff) {
        const sBuffConfig* pConfig = Table<CBuffConfigLoader>().GetConfig(node.nID);
        if (!pConfig)
            continue;
        const auto pBuff = std::make_shared<CBuff>(*pConfig, Owner());
        pBuff->SetDBData(node.nAllCycle, node.nCurCycle);
        m_dicBuffMgr[node.nID] = pBuff;
        m_listLoaded.push_back(node.nID);
    }
    return true;
}

bool CBuffPart::OnExportDataToDB(sDBEntityBase& record)
{
    const int32_t nDBID = Owner().GetPropNum(CPropValue::Original, EntityBaseField_DBID);
    for (const auto& [nBuffID, pBuff] : m_dicBuffMgr)
        static_cast<sDBUnit&>(record).listDB_Buff.push_back(
            {nDBID, nBuffID, pBuff->GetCurCycle(), pBuff->GetAllCycle()});
    return true;
}
