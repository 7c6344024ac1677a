#include "plots/commands/world.h"

#include "ai/monster_root.h"
#include "character/audio_part.h"
#include "combat/hunted.h"
#include "combat/life_part.h"
#include "combat/monster_shell.h"
#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/fields/materiel.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "plots/alive.h"
#include "sceneobj/scene_obj_root.h"
#include "script/action_group.h"
#include "script/plot.h"

namespace {

// --- Monsters and people

// What they have thrown, too.
std::vector<CFlyObj_MonsterShell*> AllShells()
{
    const CScene* pScene = CGameWorld::ActiveScene();
    const engine::Object* pPlace = pScene ? pScene->GetSceneGameObjRoot() : nullptr;
    return pPlace ? pPlace->GetAllBelow<CFlyObj_MonsterShell>() : std::vector<CFlyObj_MonsterShell*>();
}

template <class Call>
void ForAllInScene(Call call)
{
    const CScene* pScene = CGameWorld::ActiveScene();
    for (const CMonster* pMonster : pScene ? pScene->GetEntities<CMonster>() : std::vector<CMonster*>()) {
        if (auto* pRoot = dynamic_cast<CMonsterRoot*>(pMonster->GetMonsterRoot()))
            call(*pRoot);
    }
}

} // namespace

void CPlotCommand_AI_Stop::OnTrigger() const
{
    ForAllInScene([](CMonsterRoot& root) { root.Pause(CMonsterRoot::eHold::Plot); });
    for (CFlyObj_MonsterShell* pShell : AllShells())
        pShell->Hold();
    if (auto* pAudio = Played::CharacterPart<CAudioPart>())
        pAudio->FightMusic_End();
}

void CPlotCommand_AI_Resume::OnTrigger() const
{
    ForAllInScene([](CMonsterRoot& root) {
        if (root.IsPause())
            root.Resume(CMonsterRoot::eHold::Plot);
    });
    for (CFlyObj_MonsterShell* pShell : AllShells())
        pShell->LetGo();
    if (auto* pAudio = IsPlayerHunted() ? Played::CharacterPart<CAudioPart>() : nullptr)
        pAudio->FightMusic_GoOn();
}

void CPlotCommand_AI_SetAliveState::OnTrigger() const
{
    SetAliveState(nConfigID, eState);
}

void CPlotCommand_NewGuide_SOTMove::OnTrigger() const
{
    Fire<eMSG::Game_NewGuide_SOT_MoveForward>();
}

// --- Things, tasks and places

namespace {

// Things answer to the player's character alone.
CSceneObj* Find(SceneObj what)
{
    return Played::Character() ? CSceneObj::Find(what.nID) : nullptr;
}

} // namespace

void CPlotCommand_SceneObjTrigger::OnTrigger() const
{
    if (CSceneObj* pSceneObj = Find(what))
        pSceneObj->Trigger(Played::Character());
}

void CPlotCommand_SceneObjForceEnd::OnTrigger() const
{
    if (CSceneObj* pSceneObj = Find(what))
        pSceneObj->ForceGoToEndState();
}

void CPlotCommand_SceneObjActive::OnTrigger() const
{
    const CSceneObj* pSceneObj = Find(what);
    if (CSceneObjRoot* pRoot = pSceneObj ? pSceneObj->GetGameObjRoot() : nullptr)
        bActive ? pRoot->Show() : pRoot->Hide();
}

void CPlotCommand_Action::OnTrigger() const
{
    if (const CCharacter* pMain = Played::MainCharacter())
        CActionFactory::ExAction(nActionID, pMain->GetUID());
}

void CPlotCommand_TaskAccept::OnTrigger() const
{
    if (auto* pTasks = Played::DirectorPart<CTaskPart>())
        pTasks->AcceptTask(nTaskID);
}

void CPlotCommand_LoadingScene::OnTrigger() const
{
    CGameWorld* pWorld = CGameWorld::Active();
    if (!pWorld)
        return;
    const auto go = [pWorld, nScene = nSceneID, nPoint = nSpawnPoint] { pWorld->GoToScene(nScene, nPoint); };
    if (bShowLoading)
        ShowWnd(sLoadingData{{*pWorld, go}, bOnlyFadeOut});
    else
        go();
}

// Whoever has fallen wakes somewhere else.
void CPlotCommand_LoadingScene::OnMissed() const
{
    const auto* pFight = Played::CharacterPart<CFightPart>();
    if (pFight && !pFight->IsDead())
        OnTrigger();
}

void CPlotCommand_ShutdownGameWorld::OnTrigger() const
{
    if (CGameWorld* pWorld = CGameWorld::Active())
        ShowWnd(
            sLoadingData{{*pWorld, [] { CClientGlobal::Instance()->GetGameWorldSystem()->ShutDownCurGameWorld(); }}});
}

void SkipFirstMorning()
{
    constexpr int32_t HOME = 1, ARRIVAL = 999, PELL = 10005;
    constexpr int32_t YEAR_AGO[] = {110, 114, 115, 117};
    CGameWorld* pWorld = CGameWorld::Active();
    if (!pWorld)
        return;
    CPlotCommandMgr::Leave();
    CPlotCommand_NewGuide_NeilUnEquip().OnTrigger();
    pWorld->GoToScene(HOME, ARRIVAL);
    CPlotCommandMgr::Leave();
    for (const int32_t nID : YEAR_AGO)
        CPlotCommand_SceneObjTrigger{SceneObj{nID}}.OnTrigger();
    CPlotCommand_SceneObjTrigger{SceneObj{PELL}}.OnTrigger();
    CPlotCommandMgr::Leave();
}

// --- The player

namespace {

void ShowPlayer(bool bShow)
{
    const CDirector* pDirector = Played::Director();
    if (engine::Object* pRoot = pDirector ? pDirector->GetPlayerWorldRoot() : nullptr)
        pRoot->SetActive(bShow);
}

CEquipmentPart_Character* MainEquipment()
{
    const CCharacter* pMain = Played::MainCharacter();
    return pMain ? pMain->GetPart<CEquipmentPart_Character>() : nullptr;
}

CMateriel* Make(int32_t nMaterielID, int32_t nNum)
{
    CMateriel* pMateriel = CMateriel::create(sEntityMaterielBuild(nMaterielID));
    if (pMateriel)
        pMateriel->SetPropNum(CPropValue::Original, MaterielField_Num, nNum);
    return pMateriel;
}

// The rifle and the pistol of the bridge, and what they fire.
struct sGun {
    int32_t nGun;
    int32_t nAmmo;
    int32_t nShortcut;
};
constexpr sGun GUNS[] = {{2401, 5201, 1}, {2431, 5202, 2}};
constexpr int32_t CLOTHES_AND_KNIFE[] = {3911, 3912, 3913, 3914, 3915, 3916, 1122};
constexpr int32_t SPARE_AMMO = 50;

} // namespace

void CPlotCommand_Director_HidePlayer::OnTrigger() const
{
    ShowPlayer(false);
}

void CPlotCommand_Director_ShowPlayer::OnTrigger() const
{
    ShowPlayer(true);
}

void CPlotCommand_NewGuide_NeilAddPropToMax::OnTrigger() const
{
    if (auto* pFight = Played::CharacterPart<CFightPart>())
        pFight->FillHP();
    if (auto* pLife = Played::CharacterPart<CLifePart>())
        pLife->AddCurHungry(pLife->GetMaxHungry());
}

void CPlotCommand_Sleep::OnTrigger() const
{
    if (auto* pClock = Played::DirectorPart<CClockPart>())
        pClock->AddTime(CGameTime(nHours * CGameTime::HOUR));
    if (auto* pFight = Played::CharacterPart<CFightPart>(); pFight && !pFight->IsDead())
        pFight->FillHP();
    CAudioUtil::Instance().PlayEffect("sound_player_sleep.mp3", nullptr, false);
}

void CPlotCommand_NewGuide_NeilEquip::OnTrigger() const
{
    auto* pEquipment = MainEquipment();
    auto* pPack = Played::DirectorPart<CPackPart_Director>();
    if (!pEquipment || !pPack)
        return;
    const auto equip = [&](int32_t nMaterielID) {
        if (const CMateriel* pMateriel = Make(nMaterielID, 1))
            pEquipment->Equip(pMateriel->GetUID());
    };
    for (const int32_t nMaterielID : CLOTHES_AND_KNIFE)
        equip(nMaterielID);
    for (const sGun& gun : GUNS) {
        equip(gun.nGun);
        const auto* pAmmo = Table<CMaterielConfigLoader>().GetConfig(gun.nAmmo);
        if (const CMateriel* pStack = pAmmo ? Make(gun.nAmmo, pAmmo->nCoverNum) : nullptr)
            pEquipment->GetShortcutNode(gun.nShortcut)->GetAmmo().Add(pStack->GetUID());
        pPack->AddMaterielToContainer(eContainerType::Bag, gun.nAmmo, SPARE_AMMO, 100, true);
    }
    pEquipment->SetCurrentShortcut(GUNS[1].nShortcut);
}

// What is taken off goes into the pack first, wherever that is, and has to leave it again.
void CPlotCommand_NewGuide_NeilUnEquip::OnTrigger() const
{
    auto* pEquipment = MainEquipment();
    auto* pPack = Played::DirectorPart<CPackPart_Director>();
    if (!pEquipment || !pPack)
        return;
    const auto destroy = [](CEquipmentSlot& slot) {
        if (!slot.IsEmpty())
            slot.DestroySelf();
    };
    for (CEquipmentSlot& slot : pEquipment->GetEquipmentArray())
        destroy(slot);
    pEquipment->ChangeToDefaultShortcut();
    for (CEquipmentSlot_ShortCut& slot : pEquipment->GetShortcutArray()) {
        destroy(*pEquipment->GetAmmoNode(slot.GetIndex()));
        destroy(slot);
    }
    Fire<eMSG::Game_Character_EquipmentChange>();
    pPack->GetBag().DeleteAllMateriel();
}
