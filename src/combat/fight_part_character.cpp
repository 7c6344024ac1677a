#include "combat/fight_part_character.h"

#include "character/character_states.h"
#include "character/fly_hp.h"
#include "character/view_part.h"
#include "combat/buff_part.h"
#include "combat/figure_place.h"
#include "core/audio/audio_util.h"
#include "core/game_config.h"
#include "core/ui/head_talk.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/fields/player.h"
#include "data/fields/unit.h"
#include "engine/draw/revealed.h"
#include "engine/object/template.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "entity/player.h"

static const CPartMaker<CFightPart_Character> s_maker{eEntityType::Character};

namespace {

constexpr int32_t BUFF_BADLY_HURT = 27;

int32_t ValueFor(const IntMap& dicDefense, int32_t nAttackValueType)
{
    const int32_t* pValue = dicDefense.Find(nAttackValueType);
    return pValue ? *pValue : 0;
}

} // namespace

bool CFightPart_Character::Active()
{
    m_scene += On<eMSG::Game_Character_Exit_Scene>(*this, &CFightPart_Character::LeaveObservers);
    m_scene += On<eMSG::GameWorldInitComplete>(*this, &CFightPart_Character::OnWorldReady);
    return CFightPart::Active();
}

void CFightPart_Character::DisActive()
{
    m_scene.End();
    CFightPart::DisActive();
}

CAudioPart* CFightPart_Character::GetAudio() const
{
    return Owner().GetPart<CAudioPart>();
}

CAudioComponent_Character* CFightPart_Character::GetVoice() const
{
    CAudioPart* pAudio = Character().IsCurrentCharacter() ? GetAudio() : nullptr;
    return pAudio ? pAudio->GetAudioComponent() : nullptr;
}

// --- Blows

void CFightPart_Character::Hit(const sFightData& data)
{
    CFightPart::Hit(data);
    if (IsDead())
        return;
    ReduceHP(CalculateHitReduceHP(data), &data);
    ShakeCamera(data.eStrength);
    if (auto* pScreen = CUIMgr::GetInstance().GetWnd<IScreenEffect>(CUIDefine::UI_Game_ScreenEffect))
        pScreen->ShowBloodEffect(IScreenEffect::eBloodStrength(std::max(1, int32_t(data.eStrength))));
    if (auto* pView = Character().IsCurrentCharacter() ? Owner().GetPart<CViewPart_Character>() : nullptr)
        pView->PlayHurt();
    if (auto* pSounds = IsDead() ? nullptr : GetVoice()) { // the last cry is heard already
        using enum eFightStrength;
        pSounds->Cry(data.eStrength == Heavy    ? pSounds->szAudio_Hit_Heavy
                     : data.eStrength == Normal ? pSounds->szAudio_Hit_Normal
                     : data.eStrength == Slight ? pSounds->szAudio_Hit_Slight
                                                : std::string());
    }
    if (auto* pEquipment = Owner().GetPart<IEquipmentPart>())
        pEquipment->ReduceEnduranceByHit(data.nReduceEndurance);
    if (auto* pStates = Character().IsCurrentCharacter() ? Owner().GetPart<CCharacterStates>() : nullptr)
        pStates->SetCurState(eCharacterState::Hit);
}

// What is worn takes points off, and percents of what is left. Every hit hurts.
int32_t CFightPart_Character::CalculateHitReduceHP(const sFightData& data) const
{
    using enum sMaterielConfig::eEquipPart;
    int32_t nValue = data.nAttackValue;
    int32_t nPercent = 100;
    const auto* pEquipment = Owner().GetPart<IEquipmentPart>();
    for (const auto ePart : {Head, Body, Coat, Hand, Leg, Shoes}) {
        const CMateriel* pWorn = pEquipment ? pEquipment->GetWorn(ePart) : nullptr;
        if (!pWorn)
            continue;
        const sMaterielConfig& config = pWorn->GetConfig();
        const bool bIsBroken = pWorn->IsBroken();
        nValue -=
            ValueFor(bIsBroken ? config.dicDefenseValue_Broke : config.dicDefenseValue_Normal, data.nAttackValueType);
        nPercent -= ValueFor(bIsBroken ? config.dicDefensePercent_Broke : config.dicDefensePercent_Normal,
                             data.nAttackValueType);
    }
    const float fLeft = std::max(float(nPercent) / 100, 0.0f) * float(std::max(nValue, 0));
    return std::max(1, int32_t(std::ceil(fLeft)));
}

// --- Hit points

int32_t CFightPart_Character::GetMaxHP() const
{
    const CPlayer* pPlayer = EntitySystem().GetPlayer();
    const bool bIsUpgraded = pPlayer && pPlayer->GetPropNum(CPropValue::AfterCul, PlayerField_Upper_HP) >= 1;
    return CFightPart::GetMaxHP() + Owner().GetPropNum(CPropValue::AfterCul, UnitField_Hp_MaxUpper) +
           (bIsUpgraded ? DGameConfig::nUpgrade_HP : 0);
}

void CFightPart_Character::AddHP(int32_t nValue)
{
    const int32_t nOld = GetCurHP();
    CFightPart::AddHP(nValue);
    if (Character().IsCurrentCharacter()) {
        if (GetCurHP() > nOld)
            CUIFlyHP::Show({.v2StartPos = Character().GetPlayerPos(),
                            .eDir = CUIFlyHP::eFlyDir::Up,
                            .eView = CUIFlyHP::eViewType::Health,
                            .v2Gap = {0, 0.5f},
                            .szText = fmt::format("+{}", GetCurHP() - nOld)});
        Fire<eMSG::Game_Character_HP_Change>();
    }
    CheckHpBuff();
}

void CFightPart_Character::ReduceHP(int32_t nValue, const sFightData* pData)
{
    LoseHP(nValue, pData, false);
}

void CFightPart_Character::ReduceHPByBuff(int32_t nValue)
{
    LoseHP(nValue, nullptr, true);
}

// The number flies away from whoever struck.
void CFightPart_Character::LoseHP(int32_t nValue, const sFightData* pData, bool bBigText)
{
    const bool bIsPlayed = Character().IsCurrentCharacter(); // whoever dies of it makes room for the next one
    CFightPart::ReduceHP(nValue, pData);
    CheckHpBuff();
    if (!bIsPlayed)
        return;
    Fire<eMSG::Game_Character_HP_Change>();
    CUIFlyHP::Show({.v2StartPos = Character().GetPlayerPos(),
                    .eDir = pData && pData->v2AttackDir.x >= 0 ? CUIFlyHP::eFlyDir::Right : CUIFlyHP::eFlyDir::Left,
                    .szText = std::to_string(nValue),
                    .bBigText = bBigText});
}

void CFightPart_Character::CheckHpBuff()
{
    auto* pBuffPart = Owner().GetPart<CBuffPart>();
    if (!pBuffPart)
        return;
    if (GetCurHP() > DGameConfig::nHpLow)
        pBuffPart->RemoveBuff(BUFF_BADLY_HURT);
    else
        pBuffPart->AddBuff(BUFF_BADLY_HURT);
}

// --- Death

void CFightPart_Character::OnWorldReady()
{
    if (GetCurHP() < 1)
        HandOver();
}

// Not with the clip: that shows, too, who was dead before. Nor from the figure: it may make room for the next one.
void CFightPart_Character::OnDead(const sFightData*)
{
    if (const auto* pSounds = GetVoice())
        CAudioUtil::Instance().PlayEffect(pSounds->szAudio_Dead, nullptr, false);
    if (CUIHeadTalk* pHeadTalk = Character().GetHeadTalk())
        pHeadTalk->FallSilent(); // or whoever takes over would go on with it
    if (Character().IsCurrentCharacter() && !Character().IsMainCharacter())
        LeaveBody();
    HandOver();
}

// Whoever takes over stands where this one falls, and lies until the place is left.
void CFightPart_Character::LeaveBody() const
{
    const CScene* pScene = CGameWorld::ActiveScene();
    const auto pTemplate = engine::FindAsset<engine::Template>(Character().GetConfig().szTemplateName);
    if (!pScene || !pTemplate)
        return;
    engine::Object& body = pTemplate->Instantiate(pScene->GetSceneGameObjRoot());
    body.SetPosition(Character().GetPlayerPos());
    body.SetRotation(Character().GetPlayerDirection());
    Raise(body, -2); // who is played is drawn over all others
    if (auto* pFigure = body.GetBelow<CCharacterAnimation>())
        pFigure->PlayAnimation({}, eCharaterAnimationState::Dead, {}, 1, {}, {});
}

// The first of the team who lives goes on. After the main one, and when nobody is left, the game stops here.
void CFightPart_Character::HandOver()
{
    if (!Character().IsMainCharacter()) {
        if (!Character().IsCurrentCharacter())
            return;
        auto* pTeam = Played::DirectorPart<ITeamPart>();
        for (int32_t nPlace = 0; pTeam && nPlace < ITeamPart::TEAM_SIZE; ++nPlace) {
            const auto* pNext = EntitySystem().GetEntity<CCharacter>(pTeam->GetTeamCharacter(nPlace));
            const auto* pFight = pNext ? pNext->GetPart<CFightPart>() : nullptr;
            if (pFight && !pFight->IsDead())
                return pTeam->SetCurrentCharacter(pNext->GetUID());
        }
    }
    if (auto* pView = Character().IsCurrentCharacter() ? Owner().GetPart<CViewPart_Character>() : nullptr)
        pView->UpdateAnimation();
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Dead);
    LeaveObservers();
    Fire<eMSG::Game_Fight_Pause>();
    Fire<eMSG::Game_Joystick_Move_Reset>();
    Fire<eMSG::Game_Joystick_Attack_Reset>();
}

// --- Who fights it

static void RevealUnderTrees(uint64_t uUID, bool bReveal)
{
    const CEntityUnit* pUnit = FindUnitInScene(uUID);
    if (engine::Object* pTransform = pUnit ? pUnit->GetTransform() : nullptr)
        pTransform->GetOrAdd<engine::Revealed>().Show(bReveal);
}

void CFightPart_Character::AddObserver(uint64_t uUID)
{
    RevealUnderTrees(uUID, true);
    const bool bIsFirst = m_listObserver.empty();
    CFightPart::AddObserver(uUID);
    if (CAudioPart* pAudio = GetAudio())
        pAudio->FightMusic_Begin(uUID, bIsFirst);
}

void CFightPart_Character::RemoveObserver(uint64_t uUID)
{
    RevealUnderTrees(uUID, false);
    const bool bWasFought = !m_listObserver.empty();
    CFightPart::RemoveObserver(uUID);
    if (CAudioPart* pAudio = bWasFought && m_listObserver.empty() ? GetAudio() : nullptr)
        pAudio->FightMusic_End();
}

void CFightPart_Character::LeaveObservers()
{
    const bool bWasFought = !std::exchange(m_listObserver, {}).empty();
    if (CAudioPart* pAudio = bWasFought ? GetAudio() : nullptr)
        pAudio->FightMusic_End();
}
