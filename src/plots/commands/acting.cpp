#include "plots/commands/acting.h"

#include "ai/monster_root.h"
#include "character/character_state_base.h"
#include "character/view_part.h"
#include "combat/fight_part.h"
#include "core/event/listen.h"
#include "entity/played.h"
#include "entity/player_root.h"
#include "parts/equipment_part.h"

namespace {

// --- Being somewhere else

void Stop(engine::Object* pFigure)
{
    if (auto* pAgent = pFigure ? pFigure->GetBelow<WayfenAgent>() : nullptr)
        pAgent->Stop();
}

void Put(engine::Object* pFigure, std::optional<glm::vec2> v2Place)
{
    if (!pFigure || !v2Place)
        return;
    if (auto* pPlayer = pFigure->Get<IPlayerRoot>())
        return pPlayer->SetPosition(*v2Place, true);
    pFigure->SetPosition(*v2Place);
    if (auto* pRoot = pFigure->Get<CMonsterRoot>())
        pRoot->ActiveByAliveState(); // who was far away slept, and nobody saw him
}

// Round about somebody, clockwise, from the side on which the figure is. Where nothing fits, it stays.
glm::vec2 FindGap(const engine::Object& figure, glm::vec2 v2Whom, float fDist)
{
    constexpr int TRIES = 18;
    const glm::vec2 v2From = figure.Position();
    const Wayfen2D& wayfen = Wayfen2D::current();
    const glm::vec2 v2Way = v2From - v2Whom;
    const glm::vec2 v2Dir = v2Way == glm::vec2(0) ? v2Way : glm::normalize(v2Way);
    for (int i = 0; i < TRIES; ++i) {
        const float fAngle = -glm::radians(360.0f / TRIES * float(i));
        const float fCos = std::cos(fAngle), fSin = std::sin(fAngle);
        const glm::vec2 v2Turned(v2Dir.x * fCos - v2Dir.y * fSin, v2Dir.x * fSin + v2Dir.y * fCos);
        const glm::vec2 v2Place = v2Whom + v2Turned * fDist;
        if (wayfen.PointIsValid(v2From, v2Place) && wayfen.CheckLOS(v2Whom, v2Place))
            return v2Place;
    }
    return v2From;
}

void PutBeside(engine::Object* pFigure, Npc whom, float fDist)
{
    const auto v2Whom = PlaceOf(whom);
    if (!pFigure || !v2Whom)
        return;
    Stop(pFigure);
    Put(pFigure, FindGap(*pFigure, *v2Whom, fDist));
}

// --- Walking

struct sWalk {
    float fTime;
    eMoveType eType;
    float fStopDist = 0; // 0: the usual one
    bool bBlockRotation = false;
};

void Walk(engine::Object* pFigure, std::optional<glm::vec2> v2Place, const sWalk& walk)
{
    if (!pFigure || !v2Place)
        return;
    if (auto* pAnimation = pFigure->GetBelow<CMonsterAnimation>())
        pAnimation->ResumeAnimation();
    auto* pAgent = pFigure->GetBelow<WayfenAgent>();
    if (!pAgent)
        return;
    WayfenAgent::sAgentData data;
    data.v2TargetPos = *v2Place;
    data.eType = walk.eType;
    data.bBlockRotation = walk.bBlockRotation;
    data.bMoveByTime = true;
    data.fMoveTime = walk.fTime;
    if (walk.fStopDist != 0)
        data.fStoppingDist = walk.fStopDist;
    pAgent->SetDestination(data);
}

} // namespace

void CPlotCommand_Character_SetPosition_SceneObj::OnTrigger() const
{
    Put(FigureOf(Player()), PlaceOf(where, eFirst::OfAll));
}

void CPlotCommand_SetPosition_NPC2SceneObj::OnTrigger() const
{
    Stop(FigureOf(who));
    Put(FigureOf(who), PlaceOf(where));
}

void CPlotCommand_SetPosition_Npc2NpcGap::OnTrigger() const
{
    PutBeside(FigureOf(who), whom, fStoppingDist);
}

void CPlotCommand_SetPosition_Player2NpcGap::OnTrigger() const
{
    PutBeside(FigureOf(Player()), whom, fStoppingDist);
}

void CPlotCommand_WayfenAgent_NPC::OnTrigger() const
{
    Walk(FigureOf(who), where, {fTimeLength, eType, fStopDist});
}

void CPlotCommand_WayfenAgent_NPC2Player::OnTrigger() const
{
    Walk(FigureOf(who), PlaceOf(Player()), {fTimeLength, eType, fStopDist});
}

void CPlotCommand_WayfenAgent_NPC2SceneObj::OnTrigger() const
{
    Walk(FigureOf(who), PlaceOf(where, eFirst::OfAll), {fTimeLength, eType, fStopDist});
}

void CPlotCommand_WayfenAgent_Player::OnTrigger() const
{
    Walk(FigureOf(Player()), where, {fTimeLength, eType});
}

void CPlotCommand_WayfenAgent_Player2SceneObj::OnTrigger() const
{
    Walk(FigureOf(Player()), PlaceOf(where, eFirst::OfAll), {fTimeLength, eType, fStoppingDist, bBlockRotation});
}

// --- What one sees them do

template <class Who>
void CPlotCommand_PlayAnim<Who>::OnUpdate(float) const
{
    const engine::Object* pFigure = FigureOf(who, eFirst::OfAll);
    if (auto* pAnimation = pFigure ? pFigure->GetBelow<CMonsterAnimation>() : nullptr) {
        pAnimation->ResumeAnimation();
        pAnimation->PlayAnim(eAnimState, fAnimSpeed);
    }
}
template struct CPlotCommand_PlayAnim<Monster>;
template struct CPlotCommand_PlayAnim<Npc>;

void CPlotCommand_PlayAnim_Player::OnUpdate(float) const
{
    if (auto* pView = Played::CharacterPart<CViewPart_Character>())
        pView->PlayAnim(eAnimState);
}

void CPlotCommand_PlayAnim_Player::OnEnd() const
{
    auto* pView = bEndedIdle ? Played::CharacterPart<CViewPart_Character>() : nullptr;
    if (!pView)
        return;
    pView->PlayAnim(eCharaterAnimationState::Idle);
    pView->SetAnimationSpeed(fAnimSpeed);
}

// --- The player's character

void CPlotCommand_Character_SetState::OnTrigger() const
{
    if (auto* pStates = Played::CharacterPart<CCharacterStates>())
        pStates->SetCurState(eState, true);
}

void CPlotCommand_Character_SetTalkState::OnTrigger() const
{
    const auto* pNPC = EntitySystem().FindFirst<CEntityBase>(CEntitySystem::NPC, whom.nID);
    if (auto* pStates = pNPC ? Played::CharacterPart<CCharacterStates>() : nullptr)
        pStates->SetCurState(sTalkData{pNPC->GetUID()}, true);
}

void CPlotCommand_Character_AddHPToMax::OnTrigger() const
{
    if (auto* pFight = Played::CharacterPart<CFightPart>())
        pFight->FillHP();
}

void CPlotCommand_Character_ChangeDefaultWeapon::OnTrigger() const
{
    if (auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>())
        pEquipment->ChangeToDefaultShortcut();
}

void CPlotCommand_Character_ResetInput::OnTrigger() const
{
    Fire<eMSG::Game_Joystick_Move_Reset>();
    Fire<eMSG::Game_Joystick_Attack_Reset>();
}
