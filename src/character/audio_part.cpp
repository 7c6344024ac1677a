#include "character/audio_part.h"

#include "core/audio/audio_util.h"
#include "core/audio/sys_audio_volume.h"
#include "core/files/asset_mgr.h"
#include "engine/app/log.h"
#include "entity/game_world.h"
#include "entity/played.h"

static const CPartMaker<CAudioPart> s_maker{eEntityType::Character};

namespace {

constexpr int32_t SCENE_FIRST_MORNING = 1001; // has music of its own
constexpr float FIGHT_MUSIC_FADE = 3;         // seconds

} // namespace

engine::Object* CAudioPart::GetPlayer() const
{
    const CDirector* pDirector = Played::Director();
    engine::Object* pRoot = pDirector ? pDirector->GetPlayerWorldRoot() : nullptr;
    return pRoot ? pRoot->Find("Player", engine::Need::Optional) : nullptr;
}

CAudioComponent_Character* CAudioPart::GetAudioComponent()
{
    const engine::Object* pPlayer = m_pAudioComponent ? nullptr : GetPlayer();
    if (pPlayer)
        m_pAudioComponent = pPlayer->GetBelow<CAudioComponent_Character>();
    if (!m_pAudioComponent)
        engine::log::Error("CCharacter m_pAudioComponent = null");
    return m_pAudioComponent.Get();
}

void CAudioPart::PlayWeaponAudio(eWeaponAudio eType)
{
    CAudioComponent_Character* pOwn = GetAudioComponent();
    if (!pOwn)
        return;
    const auto choose = [eType](const std::string& szMiss, const std::string& szNormal, const std::string& szWeak) {
        return eType == eWeaponAudio::Miss ? szMiss : eType == eWeaponAudio::Normal ? szNormal : szWeak;
    };
    if (const auto* pWeapon = GetPlayer()->GetBelow<CAudioComponent_Weapon>())
        return pOwn->ExPlayAudio(
            choose(pWeapon->szAudio_Attack_Miss, pWeapon->szAudio_Attack_Normal, pWeapon->szAudio_Attack_Weak));
    pOwn->ExPlayAudio(
        choose(pOwn->szAudio_Attack_Fist_Miss, pOwn->szAudio_Attack_Fist_Normal, pOwn->szAudio_Attack_Fist_Weak));
}

// --- In the player's hands

void CAudioPart::OnActiveAsCurrentCharacter()
{
    m_enterScene = On<eMSG::Game_Character_Enter_Scene>(*this, &CAudioPart::FightMusic_FadeOut);
    CreateFightMusic();
}

// Who fights this one soon turns to whoever takes over, and the music of the fight begins anew. If nobody does, that of the place
// comes back.
void CAudioPart::OnShutdownAsCurrentCharacter()
{
    constexpr float NOTICED = 4; // seconds
    m_enterScene.End();
    m_pAudioComponent = nullptr;
    if (!m_pFightMusicComponent)
        return;
    if (std::exchange(m_bIsFightHeard, false)) // else that is coming back already
        CAudioUtil::Instance().FadeInMusic(FIGHT_MUSIC_FADE, NOTICED);
    m_pFightMusicComponent->GetObject().Destroy();
}

// --- The music of a fight

void CAudioPart::CreateFightMusic()
{
    engine::Object* pPlayer = GetPlayer();
    auto* pMusic = pPlayer ? CAssetMgr::Load<engine::Sound>("music_fight.wav") : nullptr;
    if (!pMusic)
        return;
    engine::Object& object = engine::Object::Make("Sound_FightMusic", pPlayer);
    m_pFightMusicComponent = object.Add<engine::AudioSource>();
    m_pFightMusicComponent->SetEnabled(false);
    m_pFightMusicComponent->SetLoop(true);
    m_pFightMusicComponent->SetClip(pMusic);
    object.Add<CSysAudioVolume>().SetType(eAudioType::Effect);
}

void CAudioPart::FightMusic_Begin(uint64_t uFoeUID, bool bIsFirst)
{
    const auto* pFoe = EntitySystem().GetEntity<CEntityUnit>(uFoeUID);
    const engine::Object* pBody = pFoe ? pFoe->GetTransform() : nullptr;
    const auto* pVoice = pBody ? pBody->GetBelow<CAudioComponent_Monster>() : nullptr;
    const bool bHasOwn = pVoice && !pVoice->szMusic.empty();
    if (!m_pFightMusicComponent || (!bIsFirst && !bHasOwn))
        return;
    auto* pMusic = CAssetMgr::Load<engine::Sound>(bHasOwn ? pVoice->szMusic : "music_fight.wav");
    if (!bIsFirst && pMusic == m_pFightMusicComponent->Clip().Get())
        return;
    m_pFightMusicComponent->SetClip(pMusic);
    FightMusic_FadeIn();
}

void CAudioPart::FightMusic_FadeIn()
{
    const CScene* pScene = CGameWorld::ActiveScene();
    if (!m_pFightMusicComponent || !pScene || pScene->GetConfigID() == SCENE_FIRST_MORNING)
        return;
    m_bIsFightHeard = true;
    m_pFightMusicComponent->SetEnabled(true);
    CAudioUtil::Instance().FadeInAudio(m_pFightMusicComponent.Get(), FIGHT_MUSIC_FADE, 0);
    CAudioUtil::Instance().FadeOutMusic(FIGHT_MUSIC_FADE, 0, false); // that of the place
}

void CAudioPart::FightMusic_End()
{
    if (m_bIsFightHeard)
        FightMusic_FadeOut();
}

void CAudioPart::FightMusic_GoOn()
{
    if (!m_bIsFightHeard)
        FightMusic_FadeIn();
}

void CAudioPart::FightMusic_FadeOut()
{
    if (!m_pFightMusicComponent || !m_pFightMusicComponent->IsEnabled())
        return;
    m_bIsFightHeard = false;
    CAudioUtil::Instance().FadeOutAudio(m_pFightMusicComponent.Get(), FIGHT_MUSIC_FADE, 0, false);
    CAudioUtil::Instance().FadeInMusic(FIGHT_MUSIC_FADE, 0);
}
