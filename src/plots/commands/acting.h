#pragma once

#include "character/character_animation.h"
#include "character/character_states.h"
#include "character/monster_animation.h"
#include "core/space/wayfen_agent.h"
#include "plots/actors.h"

// How people, beasts and the player move in a plot. See CPlotCommand for what the functions are.

using eMoveType = WayfenAgent::sAgentData::eMoveType;

// --- Turning

template <class Who, class Whom>
struct CPlotCommand_Rotate {
    Who who;
    Whom whom;
    void OnTrigger() const { Turn(FigureOf(who), PlaceOf(whom)); }
};
using CPlotCommand_Rotate_Monster2Point = CPlotCommand_Rotate<Monster, Point>;
using CPlotCommand_Rotate_NPC2Point = CPlotCommand_Rotate<Npc, Point>;
using CPlotCommand_Rotate_NPC2SceneObj = CPlotCommand_Rotate<Npc, SceneObj>;
using CPlotCommand_Rotate_Npc2Npc = CPlotCommand_Rotate<Npc, Npc>;

template <class Whom>
struct CPlotCommand_Rotate_Player {
    Whom whom;
    void OnTrigger() const { Turn(FigureOf(Player()), PlaceOf(whom)); }
};
using CPlotCommand_Rotate_Player2Point = CPlotCommand_Rotate_Player<Point>;
using CPlotCommand_Rotate_Player2Sceneobj = CPlotCommand_Rotate_Player<SceneObj>;

// These follow whoever they look at.
template <class Who>
struct CPlotCommand_Rotate_2Player_Keep {
    float fTimeLength;
    Who who;
    void OnUpdate(float) const { Turn(FigureOf(who), PlaceOf(Player())); }
};
using CPlotCommand_Rotate_Monster2Player_Keep = CPlotCommand_Rotate_2Player_Keep<Monster>;
using CPlotCommand_Rotate_NPC2Player_Keep = CPlotCommand_Rotate_2Player_Keep<Npc>;

struct CPlotCommand_Rotate_Player2NPC {
    float fTimeLength;
    Npc whom;
    void OnUpdate(float) const { Turn(FigureOf(Player()), PlaceOf(whom)); }
};

// --- Being somewhere else

struct CPlotCommand_Character_SetPosition_SceneObj {
    SceneObj where;
    void OnTrigger() const;
};
struct CPlotCommand_SetPosition_NPC2SceneObj {
    Npc who;
    SceneObj where;
    void OnTrigger() const;
};
// So far from somebody, where they see each other and one gets to.
struct CPlotCommand_SetPosition_Npc2NpcGap {
    Npc who;
    Npc whom;
    float fStoppingDist;
    void OnTrigger() const;
};
struct CPlotCommand_SetPosition_Player2NpcGap {
    Npc whom;
    float fStoppingDist;
    void OnTrigger() const;
};

// --- Walking: the whole way takes the time of the row

struct CPlotCommand_WayfenAgent_NPC {
    float fTimeLength;
    Npc who;
    eMoveType eType;
    Point where;
    float fStopDist;
    void OnTrigger() const;
};
struct CPlotCommand_WayfenAgent_NPC2Player {
    float fTimeLength;
    Npc who;
    eMoveType eType;
    float fStopDist;
    void OnTrigger() const;
};
struct CPlotCommand_WayfenAgent_NPC2SceneObj {
    float fTimeLength;
    Npc who;
    SceneObj where;
    eMoveType eType;
    float fStopDist;
    void OnTrigger() const;
};
struct CPlotCommand_WayfenAgent_Player {
    float fTimeLength;
    eMoveType eType;
    Point where;
    void OnTrigger() const;
};
struct CPlotCommand_WayfenAgent_Player2SceneObj {
    float fTimeLength;
    eMoveType eType;
    SceneObj where;
    float fStoppingDist = 0;
    bool bBlockRotation = false;
    void OnTrigger() const;
};

// In a straight line, through everything.
template <class Who>
struct CPlotCommand_Move_GO {
    float fTimeLength;
    Who who;
    Point where;
    glm::vec2 v2Speed{0, 0};

    void OnTrigger()
    {
        const auto v2Place = PlaceOf(who);
        if (v2Place && fTimeLength > 0)
            v2Speed = (where - *v2Place) / fTimeLength;
        Turn(FigureOf(who), where);
    }
    void OnUpdate(float fDt) const
    {
        if (engine::Object* pFigure = FigureOf(who))
            pFigure->SetPosition(pFigure->Position() + v2Speed * fDt);
    }
};
using CPlotCommand_Move_NPC = CPlotCommand_Move_GO<Npc>;
struct CPlotCommand_Move_Player : CPlotCommand_Move_GO<Player> {
    CPlotCommand_Move_Player(float fTimeLength, Point where) : CPlotCommand_Move_GO{fTimeLength, {}, where} {}
};

// --- What one sees them do. Each frame anew: nothing else begins meanwhile.

template <class Who>
struct CPlotCommand_PlayAnim {
    float fTimeLength;
    Who who;
    float fAnimSpeed;
    eMonsterAnimationState eAnimState;
    void OnUpdate(float) const;
};
using CPlotCommand_PlayAnim_Monster = CPlotCommand_PlayAnim<Monster>;
using CPlotCommand_PlayAnim_NPC = CPlotCommand_PlayAnim<Npc>;

struct CPlotCommand_PlayAnim_Player {
    float fTimeLength;
    float fAnimSpeed; // of the rest that follows
    eCharaterAnimationState eAnimState;
    bool bEndedIdle;
    void OnUpdate(float) const;
    void OnEnd() const;
};

// --- The player's character

struct CPlotCommand_Character_SetState {
    eCharacterState eState;
    void OnTrigger() const;
};
struct CPlotCommand_Character_SetTalkState {
    Npc whom;
    void OnTrigger() const;
};
struct CPlotCommand_Character_AddHPToMax {
    void OnTrigger() const;
};
struct CPlotCommand_Character_ChangeDefaultWeapon {
    void OnTrigger() const;
};
struct CPlotCommand_Character_ResetInput {
    void OnTrigger() const;
};
