#pragma once

#include "engine/draw/camera_control.h"
#include "plots/actors.h"

// What a plot does with the camera. See CPlotCommand for what the functions are.

// The camera follows somebody, and nobody else.
void BindCamera(engine::Object* pWhom);
// It stands there, and follows nobody.
void PlaceCamera(glm::vec2 v2Place);
// It goes so far. Whom it has begun to follow meanwhile, as it does in another place, it follows all the same.
void MoveCamera(glm::vec2 v2Way);
std::optional<glm::vec2> CameraPlace();
// Half the height that is seen on a screen of 16 to 9; others see as wide.
void SetCameraSize(float fSize);

struct CPlotCommand_Cinema_BindPlayer {
    void OnTrigger() const { BindCamera(FigureOf(Player())); }
};
struct CPlotCommand_Cinema_BindNPC {
    Npc whom;
    void OnTrigger() const { BindCamera(FigureOf(whom)); }
};
struct CPlotCommand_Cinema_SetPosition {
    Point where;
    void OnTrigger() const { PlaceCamera(where); }
};
struct CPlotCommand_Cinema_SetOrtheSize {
    float fSize;
    void OnTrigger() const { SetCameraSize(fSize); }
};
struct CPlotCommand_Cinema_SetCameraActive {
    bool bActive;
    void OnTrigger() const;
};

struct CPlotCommand_Cinema_FadeIn {
    float fTimeLength;
    float fStartOrthoSize;
    float fEndOrthoSize;
    float fTimeCount = 0;
    void OnUpdate(float fDt);
    void OnEnd() const { SetCameraSize(fEndOrthoSize); }
};

// In a straight line to where somebody is when it begins.
template <class Whom>
struct CPlotCommand_Cinema_Move2 {
    float fTimeLength;
    Whom whom{};
    glm::vec2 v2Speed{0, 0};

    void OnTrigger()
    {
        const auto v2From = CameraPlace(), v2To = PlaceOf(whom, eFirst::OfAll);
        if (!v2From || !v2To)
            return;
        PlaceCamera(*v2From);
        if (fTimeLength > 0)
            v2Speed = (*v2To - *v2From) / fTimeLength;
    }
    void OnUpdate(float fDt) const
    {
        if (v2Speed != glm::vec2(0))
            MoveCamera(v2Speed * fDt);
    }
};
using CPlotCommand_Cinema_Move = CPlotCommand_Cinema_Move2<Point>;
using CPlotCommand_Cinema_MoveMonster = CPlotCommand_Cinema_Move2<Monster>;
using CPlotCommand_Cinema_MoveNPC = CPlotCommand_Cinema_Move2<Npc>;
using CPlotCommand_Cinema_MovePlayer = CPlotCommand_Cinema_Move2<Player>;
using CPlotCommand_Cinema_MoveSceneObj = CPlotCommand_Cinema_Move2<SceneObj>;

// The black bars.
struct CPlotCommand_CinematicMode_Active {
    bool bImediately;
    void OnTrigger() const;
};
struct CPlotCommand_CinematicMode_Shutdown {
    bool bImediately;
    void OnTrigger() const;
};
