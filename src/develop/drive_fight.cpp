// How ./drive fights, with a player's two hands: the keys that walk and the mouse that strikes, or "with thumb" both sticks.
//
//   beat ID REACH SECONDS           goes after somebody and strikes from so near, until he lies or so long
//   hunt IDS…                       goes after each of them in turn, and fights as the careful one does, until he lies
//   fight careful|careless SECONDS  fights whoever is after the player, with what is in hand, until nobody is, the player has
//                                   fallen, or so long. The careless one stands and strikes. The careful one leaves the ground
//                                   that shows a blow, strikes in the pause after it, takes a breath, loads, and heals from the
//                                   list, or by one press when the button comes up; in peace it heals before, and eats. Neither is
//                                   more than a fair player
#include "ai/attack_move_front.h"
#include "ai/monster_root.h"
#include "character/player_root.h"
#include "combat/com_indicator.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/game_config.h"
#include "core/ui/ui_mgr.h"
#include "creatures/trapper.h"
#include "data/fields/unit.h"
#include "develop/drive.h"
#include "engine/app/dump.h"
#include "engine/app/input.h"
#include "engine/app/log.h"
#include "engine/app/random.h"
#include "engine/app/script.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/nav/ground.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "entity/game_world.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "parts/remedy.h"

#include <glm/geometric.hpp>
#include <set>

namespace {

using drive::LOOK_GAP, drive::Steer, drive::Wait;
using engine::input::PointerInput;

// The thumb on the attack's stick, or the mouse beside the figure.
class CFinger {
public:
    ~CFinger() { GiveUp(); }

    // Draws the weapon that way, or turns it there.
    void Draw(glm::vec2 v2Way)
    {
        constexpr float PULL = 60;
        const bool bIsNew = m_fDrawn == 0;
        const engine::Object* pButton = engine::FindSeen(IsMouse() ? "Panel_Aim" : "JoystickBtn");
        const engine::Canvas* pCanvas = pButton ? engine::Canvas::RootOf(*pButton) : nullptr;
        if (!pCanvas)
            return;
        const glm::vec2 v2Pull = glm::normalize(v2Way) * PULL * pCanvas->ScaleFactor();
        if (IsMouse())
            m_v2Down = engine::Camera::OnTop()->ToScreen(Played::Character()->GetPlayerPos() +
                                                         engine::Camera::OnTop()->Shift());
        else if (bIsNew)
            m_v2Down = pCanvas->ToScreen(pButton->Position());
        if (bIsNew)
            Push(PointerInput::Down, IsMouse() ? m_v2Down + v2Pull : m_v2Down);
        Push(PointerInput::Move, m_v2Down + v2Pull);
        m_fDrawn += LOOK_GAP;
    }
    // For so long.
    float GetDrawn() const { return m_fDrawn; }

    void Strike()
    {
        if (std::exchange(m_fDrawn, 0.0f) > 0)
            Push(PointerInput::Up, m_v2Now);
    }
    // Lets go over the cross. A mouse has to wait for it.
    void GiveUp()
    {
        constexpr int PATIENCE = 6;
        for (int i = 0; i < PATIENCE && m_fDrawn > 0 && !engine::FindSeen("Area_Cancel"); ++i)
            Wait(LOOK_GAP);
        if (const engine::Object* pCross = m_fDrawn > 0 ? engine::FindSeen("Area_Cancel") : nullptr)
            Push(PointerInput::Move, engine::Canvas::RootOf(*pCross)->ToScreen(pCross->Position()));
        Strike();
    }

private:
    static bool IsMouse() { return engine::Script::Pointer() == engine::input::MOUSE; }
    void Push(PointerInput::Kind eKind, glm::vec2 v2Pos)
    {
        constexpr int RIGHT_THUMB = engine::input::MOUSE + 3;
        m_v2Now = v2Pos;
        engine::input::Push(PointerInput{eKind, IsMouse() ? engine::input::MOUSE : RIGHT_THUMB, v2Pos});
    }

    glm::vec2 m_v2Down{0, 0};
    glm::vec2 m_v2Now{0, 0};
    float m_fDrawn = 0;
};

// The first thing of a list that is opened for it. Whoever strikes goes on meanwhile. False when there is none.
bool TakeFirst(CUIDefine::eUIWnd eWnd, std::string_view szButton)
{
    constexpr float LOOK = 0.5f;
    CUIMgr::GetInstance().ShowWnd(eWnd);
    Wait(LOOK);
    const engine::Object* pFirst = engine::FindSeen(szButton);
    auto* pButton = pFirst ? pFirst->Get<engine::Button>() : nullptr;
    const bool bIsThere = pButton && pButton->IsRunning() && pButton->IsInteractable();
    if (bIsThere)
        pButton->clicked();
    CUIMgr::GetInstance().HideWnd(eWnd);
    return bIsThere;
}

bool TakeRemedy()
{
    return TakeFirst(CUIDefine::UI_Game_UseMaterielHP, "UI_Game_UseMaterielHP/Bt_Select");
}

bool IsHealing()
{
    const CPlayerRoot* pRoot = CPlayerRoot::Get();
    return pRoot && pRoot->IsUsingMateriel();
}

// By the button of quick healing, or its key. False when it isn't there.
bool Heal()
{
    const engine::Object* pButton = engine::FindSeen("Bt_QuickAddHP");
    if (!pButton)
        return false;
    if (engine::Script::Pointer() == engine::input::MOUSE) {
        engine::input::Push(engine::input::KeyInput{engine::input::Key::Q});
        return true;
    }
    const glm::vec2 v2Pos = engine::Canvas::RootOf(*pButton)->ToScreen(pButton->Position());
    engine::input::Push(PointerInput{PointerInput::Down, engine::Script::Pointer(), v2Pos});
    engine::input::Push(PointerInput{PointerInput::Up, engine::Script::Pointer(), v2Pos});
    return true;
}

// Still on his feet, and in the player's hands.
bool CanFight()
{
    const CCharacter* pCharacter = Played::Character();
    return pCharacter && pCharacter->GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur) > 0 &&
           CUIMgr::GetInstance().IsVisable(CUIDefine::UI_Game_Input);
}

constexpr float HURRY = 0.4f;             // seconds that a player in a fight pulls at a weapon
constexpr float AIM = 0.9f;               // and at one that shoots
constexpr float BLOW = 1.5f, SHOT = 4.5f; // how near one goes with them

// --- Somebody who stands and strikes

// Nothing that one has to walk round.
bool IsInFront(glm::vec2 v2Pos, glm::vec2 v2There)
{
    const engine::NavMesh* pMesh = engine::Paths::Here();
    return !pMesh || pMesh->Find(v2Pos, v2There).corners.size() <= 2;
}

void StandAndStrike(CFinger& finger, glm::vec2 v2There, float fReach)
{
    const glm::vec2 v2Pos = Played::Character()->GetPlayerPos();
    const glm::vec2 v2Way = v2There - v2Pos;
    if (glm::length(v2Way) > fReach || !IsInFront(v2Pos, v2There)) {
        finger.GiveUp();
        drive::WalkOn(v2There);
        return;
    }
    Steer({0, 0});
    if (finger.GetDrawn() < HURRY)
        finger.Draw(v2Way);
    else
        finger.Strike();
    Wait(LOOK_GAP);
}

// Of several, one who stands.
const CMonster* FindHere(int nConfigID)
{
    const std::vector<CMonster*> listHere = CGameWorld::Active()->GetCurScene()->GetEntities<CMonster>();
    const auto found = std::ranges::find_if(listHere, [&](const CMonster* pMonster) {
        return pMonster->GetConfigID() == nConfigID && !pMonster->IsDead() && pMonster->GetTransform();
    });
    return found == listHere.end() ? CMonster::Find(nConfigID) : *found;
}

void Beat(std::istream& rest)
{
    constexpr float PATIENCE = 60;
    int nConfigID = 0;
    float fReach = 0;
    rest >> nConfigID >> fReach;
    float fSeconds = 0;
    const bool bRests = bool(rest >> fSeconds);
    const double fEnd = engine::time::Now() + (bRests ? fSeconds : PATIENCE);
    CFinger finger;
    while (engine::time::Now() < fEnd) {
        drive::GetFree();
        const CMonster* pMonster = FindHere(nConfigID);
        if (!pMonster || !Played::Character())
            throw std::runtime_error("there is nobody");
        if (pMonster->IsDead() || !pMonster->GetTransform())
            return;
        StandAndStrike(finger, pMonster->GetTransform()->Position(), fReach);
    }
    if (!bRests)
        throw std::runtime_error("he doesn't fall");
}

// --- Somebody who looks where he stands

// The nearest of those who are after the player, or of the traps that they threw.
const CMonsterRoot* Nearest(glm::vec2 v2Player, bool bIsTrap)
{
    const std::vector<uint64_t>& listHunter = Played::CharacterPart<CFightPart>()->GetObserverList();
    const CMonsterRoot* pNearest = nullptr;
    float fNearest = 0;
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Monster)) {
        const auto* pRoot = dynamic_cast<CMonsterRoot*>(static_cast<CMonster*>(pEntity)->GetMonsterRoot());
        if (!pRoot || !pRoot->IsActive() || !pRoot->GetFightPart() || pRoot->GetFightPart()->IsDead() ||
            bIsTrap != (pRoot->GetObject().GetAbove<CFlyObj_TrapCarrier>() != nullptr) ||
            (!bIsTrap && std::ranges::find(listHunter, uUID) == listHunter.end()))
            continue;
        const float fDistance = glm::distance(pRoot->GetObject().Position(), v2Player);
        if (!pNearest || fDistance < fNearest) {
            pNearest = pRoot;
            fNearest = fDistance;
        }
    }
    return pNearest;
}

// Somebody is about to strike, and the ground shows where.
const CComIndicatorBase* ShownMark()
{
    for (engine::Renderer& renderer : engine::Renderer::Running()) {
        if (const auto* pMark = dynamic_cast<CComIndicatorBase*>(&renderer))
            return pMark;
    }
    return nullptr;
}

// Away from there, or to a side, wherever nothing stands in the way.
glm::vec2 WayOut(glm::vec2 v2Pos, glm::vec2 v2Away)
{
    constexpr float STEP = 2, NEAR = 0.2f;
    const engine::NavMesh* pMesh = engine::Paths::Here();
    for (const float fTurn : {0.0f, 0.6f, -0.6f, 1.2f, -1.2f, 1.8f, -1.8f}) {
        const glm::vec2 v2Dir{v2Away.x * std::cos(fTurn) - v2Away.y * std::sin(fTurn),
                              v2Away.x * std::sin(fTurn) + v2Away.y * std::cos(fTurn)};
        const engine::Path path = pMesh ? pMesh->Find(v2Pos, v2Pos + v2Dir * STEP) : engine::Path{};
        if (path.corners.size() <= 2 && !path.corners.empty() &&
            glm::distance(path.corners.back(), v2Pos + v2Dir * STEP) < NEAR)
            return v2Dir;
    }
    return v2Away;
}

// Stays out of the marks with the weapon drawn, and comes when the blow has fallen.
class CCareful {
public:
    void Step(CFinger& finger, const CMonsterRoot& hunter, float fReach)
    {
        const glm::vec2 v2To = hunter.GetObject().Position() - Played::Character()->GetPlayerPos();
        const float fDistance = std::max(glm::length(v2To), 0.01f);
        const bool bCharges = dynamic_cast<const CMonsterState_AttackMoveFront*>(hunter.GetCurState());
        WatchTheGround();
        CatchBreath();
        const bool bSprays = !bCharges && IsSprayed();
        const bool bFlees =
            bSprays || (IsWarned() && (bCharges || fDistance < SAFE)) || (m_bRests && fDistance < SAFE * 1.5f);
        if (IsWounded() && !IsWarned()) {
            finger.GiveUp();
            Steer(WayOut(Played::Character()->GetPlayerPos(), -v2To / fDistance));
            m_bHasRemedy = TakeRemedy();
        }
        UseHands(finger, bFlees, v2To, fReach);
        UseFeet(bFlees, bSprays || (bCharges && fDistance > SAFE), v2To / fDistance, fDistance, fReach);
        Wait(LOOK_GAP);
    }

    // Nobody is left, but the ground still warns: of who goes off when he is dead.
    void Leave()
    {
        WatchTheGround();
        const CComIndicatorBase* pMark = ShownMark();
        const glm::vec2 v2Pos = Played::Character()->GetPlayerPos();
        const glm::vec2 v2Away = pMark ? v2Pos - pMark->GetObject().Position() : glm::vec2(0);
        Steer(IsWarned() && v2Away != glm::vec2(0) ? WayOut(v2Pos, glm::normalize(v2Away)) : glm::vec2(0));
    }

private:
    static constexpr float SAFE = 3.2f; // no blow but a charge reaches so far

    bool IsWarned() const
    {
        constexpr float REACTION = 0.3f;
        return m_bSees && m_fWarned > REACTION;
    }
    // Too far to run away from; and who has overlooked it notices at the first hit.
    bool IsSprayed() const
    {
        constexpr float FIRST_HIT = 0.9f;
        const CComIndicatorBase* pMark = ShownMark();
        return pMark && pMark->GetLength() > SAFE * 1.5f && (IsWarned() || m_fWarned > FIRST_HIT);
    }
    // Not badly: then one press helps.
    bool IsWounded() const
    {
        const auto& fight = *Played::CharacterPart<CFightPart>();
        return m_bHasRemedy && !IsHealing() && fight.GetCurHP() > DGameConfig::nHpLow &&
               fight.GetCurHP() * 2 < fight.GetMaxHP();
    }
    void WatchTheGround()
    {
        const bool bIsShown = ShownMark();
        if (bIsShown && m_fWarned == 0)
            m_bSees = engine::Random(0, 2) == 0;
        m_fWarned = bIsShown ? m_fWarned + LOOK_GAP : 0;
    }
    void CatchBreath()
    {
        constexpr int32_t LOW = 100, ENOUGH = 450;
        m_bRests = Played::CharacterPart<CLifePart>()->GetCurEnergy() < (m_bRests ? ENOUGH : LOW);
    }
    void UseHands(CFinger& finger, bool bFlees, glm::vec2 v2To, float fReach) const
    {
        const float fDistance = glm::length(v2To);
        const bool bBandages = Heal(); // which takes free hands
        if (bFlees || m_bRests || bBandages)
            finger.GiveUp();
        else if (fDistance < fReach * 3)
            finger.Draw(v2To);
        if (finger.GetDrawn() >= (fReach > BLOW ? AIM : HURRY) && fDistance < fReach)
            finger.Strike();
    }
    void UseFeet(bool bFlees, bool bToTheSide, glm::vec2 v2Dir, float fDistance, float fReach) const
    {
        constexpr float TRAP = 1.2f;
        const glm::vec2 v2Pos = Played::Character()->GetPlayerPos();
        const CMonsterRoot* pTrap = Nearest(v2Pos, true);
        const glm::vec2 v2FromTrap = pTrap ? v2Pos - pTrap->GetObject().Position() : glm::vec2(SAFE);
        if (glm::length(v2FromTrap) < TRAP) // and not into his arms
            Steer(WayOut(v2Pos, glm::normalize(v2FromTrap - v2Dir * 1.01f)));
        else if (bFlees)
            Steer(WayOut(v2Pos, bToTheSide ? glm::vec2(-v2Dir.y, v2Dir.x) : -v2Dir));
        else
            Steer(fDistance > fReach * 0.9f && !m_bRests && !IsWarned() ? v2Dir : glm::vec2(0));
    }

    float m_fWarned = 0;  // since a mark lies on the ground
    bool m_bSees = false; // that mark: half of them are overlooked
    bool m_bRests = false;
    bool m_bHasRemedy = true; // as far as one knows
};

// In peace, before somebody comes.
void Mend()
{
    const auto* pFight = Played::CharacterPart<CFightPart>();
    while (pFight && pFight->GetCurHP() * 3 < pFight->GetMaxHP() * 2 && TakeRemedy()) {
        while (IsHealing())
            Wait(LOOK_GAP);
    }
    constexpr float TIME = 1.5f;
    constexpr int32_t STEW = 6103, PASTY = 6107, PEACHES = 6101, HONEY = 6106, MUSHROOMS = 6104;
    const auto* pLife = Played::CharacterPart<CLifePart>();
    const auto eat = [](int32_t nFood) { return UseRemedy(nFood); };
    while (pLife && pLife->GetCurHungry() * 2 < pLife->GetMaxHungry() &&
           std::ranges::any_of(std::array{STEW, PASTY, PEACHES, HONEY, MUSHROOMS}, eat))
        Wait(TIME);
}

void TakeUpBest(CEquipmentPart_Character& equipment)
{
    int32_t nBest = CEquipmentPart_Character::DEFAULT_WEAPON, nPower = 0;
    for (const auto& shortcut : equipment.GetShortcutArray()) {
        const CMateriel* pOther = shortcut.GetMateriel();
        if (pOther && pOther->GetConfig().eClass == sMaterielConfig::eMaterielClass::eWeapon &&
            pOther->GetConfig().listEquipAmmo.empty() && pOther->GetConfig().nAttackPowerMax > nPower) {
            nBest = shortcut.GetIndex();
            nPower = pOther->GetConfig().nAttackPowerMax;
        }
    }
    if (nBest != equipment.GetCurrentShortcut()->GetIndex())
        equipment.SetCurrentShortcut(nBest);
}

// How near one goes with what is in the hand. Who has no shot left loads, and whoever can't, or has bare hands, takes up something
// else.
float ReachInHand()
{
    auto& equipment = *Played::CharacterPart<CEquipmentPart_Character>();
    const CMateriel* pInHand = equipment.GetInHand();
    const bool bShoots = pInHand && !pInHand->GetConfig().listEquipAmmo.empty();
    if (bShoots && !equipment.GetAmmoInHand())
        TakeFirst(CUIDefine::UI_Game_Input_ChangeAmmo, "UI_Game_Input_ChangeAmmo/Bt_Equip");
    if (bShoots && equipment.GetAmmoInHand())
        return SHOT;
    if (bShoots || equipment.GetCurrentShortcut()->GetIndex() == CEquipmentPart_Character::DEFAULT_WEAPON)
        TakeUpBest(equipment);
    return BLOW;
}

} // namespace

bool drive::IsHunted()
{
    return Nearest(Played::Character()->GetPlayerPos(), false);
}

void drive::Fight(bool bCareful, float fPatience)
{
    constexpr float QUIET = 2;
    if (!Played::Character())
        throw std::runtime_error("there is nobody who could");
    CFinger finger;
    CCareful careful;
    if (bCareful && CanFight() && !IsHunted())
        Mend();
    std::set<int32_t> setHunter;
    const double fStart = engine::time::Now();
    double fLast = fStart;
    while (engine::time::Now() < std::min(fLast + QUIET, fStart + fPatience) && CanFight()) {
        drive::GetFree();
        const CMonsterRoot* pHunter = Nearest(Played::Character()->GetPlayerPos(), false);
        if (!pHunter) {
            finger.GiveUp();
            if (bCareful)
                careful.Leave();
            else
                Steer({0, 0});
            Wait(LOOK_GAP);
            continue;
        }
        fLast = engine::time::Now();
        setHunter.insert(pHunter->GetConfigID());
        const glm::vec2 v2There = pHunter->GetObject().Position();
        if (bCareful)
            careful.Step(finger, *pHunter,
                         IsInFront(Played::Character()->GetPlayerPos(), v2There) ? ReachInHand() : BLOW);
        else
            StandAndStrike(finger, v2There, BLOW);
    }
    Steer({0, 0});
    drive::GetFree();
    const CCharacter* pCharacter = Played::Character();
    engine::log::Info("fight: {} health left after {:.0f} seconds with {}",
                      pCharacter ? pCharacter->GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur) : 0, fLast - fStart,
                      fmt::join(setHunter, " "));
}

static void Hunt(std::istream& rest)
{
    constexpr double LONGEST = 180;
    for (int nConfigID = 0; rest >> nConfigID;) {
        const double fEnd = engine::time::Now() + LONGEST;
        if (CanFight() && !drive::IsHunted())
            Mend();
        CFinger finger;
        while (engine::time::Now() < fEnd && CanFight()) {
            const CMonster* pMonster = FindHere(nConfigID);
            if (!pMonster || pMonster->IsDead() || !pMonster->GetTransform())
                break;
            if (drive::IsHunted()) {
                finger.GiveUp();
                drive::Fight(true, LONGEST);
            } else {
                StandAndStrike(finger, pMonster->GetTransform()->Position(), ReachInHand());
            }
        }
        Steer({0, 0});
    }
}

static void Fight(std::istream& rest)
{
    std::string szHow;
    float fPatience = 180;
    rest >> szHow >> fPatience;
    drive::Fight(szHow == "careful", fPatience);
}

static const engine::Script::Words s_words{{"beat", Beat}, {"hunt", Hunt}, {"fight", Fight}};
