#include "combat/life_part.h"

#include "character/character_states.h"
#include "combat/buff_part.h"
#include "core/audio/audio_util.h"
#include "core/game_config.h"
#include "data/fields/character.h"
#include "data/fields/player.h"
#include "entity/entity_system.h"
#include "entity/played.h"
#include "entity/player.h"

static const CPartMaker<CLifePart> s_maker{eEntityType::Character};

namespace {

constexpr int32_t BUFF_HUNGRY = 6;
constexpr int32_t BUFF_WELL_FED = 8;

} // namespace

bool CLifePart::Active()
{
    m_living += EachFrame(*this, &CLifePart::OnFrameCallback);
    m_fGapTimeCount = 0;
    auto* pClock = Played::DirectorPart<IClockPart>();
    if (!pClock)
        return false;
    m_living += pClock->EachHalfHour(*this, &CLifePart::OnClockGap);
    return true;
}

// --- Breath

int32_t CLifePart::GetCurEnergy() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Energy_Cur);
}

int32_t CLifePart::GetMaxEnergy() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Energy_Max) +
           Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Energy_MaxUpper);
}

int32_t CLifePart::GetEnergyReduceValue() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Energy_ReduceByAttack);
}

int32_t CLifePart::GetEnergyGap() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Energy_Gap) / 1000;
}

void CLifePart::AddCurEnergy(int32_t nValue)
{
    const int32_t nNew = std::clamp(GetCurEnergy() + nValue, 0, GetMaxEnergy());
    Owner().SetPropNum(CPropValue::Original, CharacterField_Energy_Cur, nNew);
}

void CLifePart::ReduceCurEnergy(int32_t nValue)
{
    const int32_t nNew = std::max(GetCurEnergy() - nValue, 0);
    Owner().SetPropNum(CPropValue::Original, CharacterField_Energy_Cur, nNew);
    ResetAddEnergyGap();
    if (nNew > 0)
        return;
    constexpr float FADE = 0.3f; // panting ends with the rest
    const float fDelay = std::max(float(GetEnergyGap()) - FADE, 0.f);
    CAudioUtil::Instance().PlayEffect("sound_player_wutili.mp3", nullptr, false, FADE, fDelay);
}

// Nobody gets their breath back at work, or with a weapon drawn.
bool CLifePart::IsAtEase() const
{
    const auto* pStates = Owner().GetPart<CCharacterStates>();
    const auto eState = pStates ? pStates->GetCurState() : std::nullopt;
    return eState == eCharacterState::Idle || eState == eCharacterState::Run;
}

void CLifePart::OnFrameCallback(float fDt)
{
    m_fGapTimeCount += fDt;
    if (m_fGapTimeCount < float(GetEnergyGap()) || !IsAtEase())
        return;
    // However ill somebody is, rest takes no breath away.
    m_fBreath += float(std::max(Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Energy_Add), 0)) * fDt;
    const auto nWhole = int32_t(m_fBreath);
    m_fBreath -= float(nWhole);
    AddCurEnergy(nWhole);
}

// --- Hunger

int32_t CLifePart::GetCurHungry() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Hungry_Cur);
}

int32_t CLifePart::GetMaxHungry() const
{
    const CPlayer* pPlayer = EntitySystem().GetPlayer();
    const bool bIsUpgraded = pPlayer && pPlayer->GetPropNum(CPropValue::AfterCul, PlayerField_Upper_Hungry) >= 1;
    return Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Hungry_Max) +
           Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Hungry_MaxUpper) +
           (bIsUpgraded ? DGameConfig::nUpgrade_Hungry : 0);
}

// Who has more than fits, because a bonus ended, keeps it.
void CLifePart::AddCurHungry(int32_t nValue)
{
    SetCurHungry(std::max(GetCurHungry(), std::min(GetCurHungry() + nValue, GetMaxHungry())));
}

void CLifePart::ReduceCurHungry(int32_t nValue)
{
    SetCurHungry(std::max(GetCurHungry() - nValue, 0));
}

void CLifePart::SetCurHungry(int32_t nValue)
{
    Owner().SetPropNum(CPropValue::Original, CharacterField_Hungry_Cur, nValue);
    CheckHungryBuff();
    Fire<eMSG::Game_Character_Hungry_Change>();
}

void CLifePart::CheckHungryBuff()
{
    auto* pBuffPart = Owner().GetPart<CBuffPart>();
    if (!pBuffPart)
        return;
    const int32_t nHungry = GetCurHungry();
    const auto keep = [&](int32_t nBuffID, bool bHas) {
        if (bHas)
            pBuffPart->AddBuff(nBuffID);
        else
            pBuffPart->RemoveBuff(nBuffID);
    };
    keep(BUFF_HUNGRY, nHungry <= DGameConfig::nHungryLow);
    keep(BUFF_WELL_FED, nHungry >= DGameConfig::nHungryHigh);
}

void CLifePart::OnClockGap(int32_t nGapNum)
{
    const int32_t nLoss = Owner().GetPropNum(CPropValue::AfterCul, CharacterField_Hungry_Reduce);
    for (int32_t i = 0; i < nGapNum; ++i)
        ReduceCurHungry(nLoss);
}
