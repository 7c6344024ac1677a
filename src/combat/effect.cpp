#include "combat/effect.h"

#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "data/fields/character.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "entity/played.h"

#include <charconv>

namespace {

// The properties behind the operations, from the third on; the first two go through the owner's parts.
constexpr int32_t s_arrayProp[] = {
    UnitField_MoveSpeed_Slow,
    UnitField_MoveSpeed_Fast,
    CharacterField_ViewRange,
    CharacterField_Energy_Add,
    CharacterField_Energy_Max,
    CharacterField_Fight_AttackAngle_Start,
    CharacterField_Fight_AttackAngle_End,
    CharacterField_Fight_AttackPower_Min,
    CharacterField_Fight_AttackPower_Max,
    CharacterField_Fight_AttackChargeTime,
};

bool ReadNumber(std::string_view szText, int32_t& nNumber)
{
    const auto [end, error] = std::from_chars(szText.data(), szText.data() + szText.size(), nNumber);
    return error == std::errc() && end == szText.data() + szText.size();
}

} // namespace

std::unique_ptr<CEffect> CEffect::create(int32_t nID, CEntityUnit& own)
{
    const sEffectConfig* pConfig = Table<CEffectConfigLoader>().GetConfig(nID);
    const bool bIsKnown = pConfig && pConfig->nOperation >= int32_t(OpType::HP_Cur) &&
                          pConfig->nOperation <= int32_t(OpType::AttackChargeTime);
    return bIsKnown ? std::make_unique<CEffect>(*pConfig, own) : nullptr;
}

CEffect::CEffect(const sEffectConfig& config, CEntityUnit& own)
    : m_config(config),
      m_own(own),
      m_arrayChange{ReadChange(config.szActivePrarm, config.nID), ReadChange(config.szCyclePrarm, config.nID),
                    ReadChange(config.szShutDownPrarm, config.nID)}
{}

// "kind of value=amount"
CEffect::sChange CEffect::ReadChange(const std::string& szPrarm, int32_t nID)
{
    if (szPrarm.empty())
        return {};
    const size_t nSign = std::min(szPrarm.find('='), szPrarm.size());
    int32_t nType = 0;
    int32_t nValue = 0;
    if (nSign < szPrarm.size() && ReadNumber(std::string_view(szPrarm).substr(0, nSign), nType) &&
        ReadNumber(std::string_view(szPrarm).substr(nSign + 1), nValue))
        return {CPropValue::eValueType(nType), nValue};
    engine::log::Warning("Effect {} can't be understood: \"{}\"", nID, szPrarm);
    return {};
}

void CEffect::Active()
{
    if (m_config.TimeType == sBuffConfig::eTimeType::RealTime)
        m_counting = Every(1, *this, &CEffect::OnSecond);
    else if (m_config.TimeType == sBuffConfig::eTimeType::Cycle) {
        if (auto* pClock = Played::DirectorPart<IClockPart>())
            m_counting = pClock->EachHalfHour(*this, &CEffect::OnClockGap, eClockPriority::Effect);
    }
    Apply(ePhase::Active);
    if (m_config.TimeType == sBuffConfig::eTimeType::Once)
        Apply(ePhase::Cycle);
}

void CEffect::ShutDown()
{
    m_counting.End();
    Apply(ePhase::ShutDown);
}

void CEffect::OnClockGap(int32_t nGapNum)
{
    m_nCycle += nGapNum;
    if (m_config.nCycleTime <= 0 || m_nCycle < m_config.nCycleTime)
        return;
    const int32_t nTimes = m_nCycle / m_config.nCycleTime;
    m_nCycle %= m_config.nCycleTime;
    Apply(ePhase::Cycle, nTimes);
}

void CEffect::Apply(ePhase ePhase, int32_t nTimes)
{
    const sChange change = m_arrayChange[size_t(ePhase)];
    if (change.nValue == 0)
        return;
    switch (OpType(m_config.nOperation)) {
    case OpType::HP_Cur: return ChangeHP(ePhase, change.nValue, nTimes);
    case OpType::Hungry_Cur: return ChangeHungry(change.nValue);
    default:
        m_own.AddPropNum(change.eType, s_arrayProp[m_config.nOperation - int32_t(OpType::MoveSpeed_Slow)],
                         change.nValue);
    }
}

// Of the repetitions that are due at once only the healing ones count each. The dead are neither healed nor hurt.
void CEffect::ChangeHP(ePhase ePhase, int32_t nValue, int32_t nTimes)
{
    auto* pFight = m_own.GetPart<CFightPart>();
    if (!pFight || pFight->IsDead())
        return;
    if (nValue > 0)
        pFight->AddHP(nValue * nTimes);
    else if (ePhase == ePhase::ShutDown)
        pFight->ReduceHP(-nValue);
    else
        pFight->ReduceHPByBuff(-nValue);
}

void CEffect::ChangeHungry(int32_t nValue)
{
    auto* pLife = m_own.GetPart<CLifePart>();
    if (!pLife)
        return;
    if (nValue > 0)
        pLife->AddCurHungry(nValue);
    else
        pLife->ReduceCurHungry(-nValue);
}
