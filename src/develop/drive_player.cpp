#include "core/ui/ui_mgr.h"
#include "develop/drive.h"
#include "engine/app/dump.h"
#include "engine/app/hands.h"
#include "engine/app/input.h"
#include "engine/app/script.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/nav/ground.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "sceneobj/scene_obj_root.h"
#include "script/dialog.h"
#include "ui/game/controls_joystick.h"

#include <glm/geometric.hpp>

// How ./drive plays, where it needs no weapon, by keys or "with thumb" by the stick:
//
//   walk X Y               goes there on foot, round what stands in the way, or until a scene begins. Fights who bars it
//   use ID                 goes to a thing or to somebody, settles what begins on the way, and does what the button there does
//   hear ANSWER            hears a conversation out, and gives that answer wherever there is a choice: 0 is the first
//   settle                 sits through whatever scene is on, with the first answer everywhere, until one can walk again
//   until PATH SECONDS     waits until something is to be seen, so long at most
//
// Whoever plays by pictures alone, with a pipe in place of the script and a "try" before each command, points at the last
// picture, from its upper left corner:
//
//   at X Y SECONDS         a click there, or a press so long
//   go X Y                 walks to the ground that is to be seen there
//   wheel X Y NOTCHES      turns the mouse's wheel there; -1 is down

void drive::Wait(float fSeconds)
{
    for (float fTime = 0; fTime < fSeconds; fTime += engine::Script::FrameTime())
        engine::Script::Step(false);
}

// The left thumb pulls the stick that way, and comes back to it when it was taken away.
static void PullStick(glm::vec2 v2Way)
{
    using engine::input::PointerInput;
    constexpr int LEFT_THUMB = engine::input::MOUSE + 2;
    constexpr float PULL = 90; // units of the interface
    static glm::vec2 s_v2Down{0, 0};
    engine::input::BeginByTouch(true); // the script may have pressed a key
    engine::Object* pPanel = engine::FindSeen("Panel_JoystickMove");
    const auto* pStick = pPanel ? pPanel->Get<CUIJoystick>() : nullptr;
    if (!pStick || v2Way == glm::vec2(0))
        return engine::input::Push(PointerInput{PointerInput::Up, LEFT_THUMB, s_v2Down});
    const engine::Canvas& canvas = *engine::Canvas::RootOf(*pPanel);
    if (!pStick->IsHeld()) {
        s_v2Down = canvas.ToScreen(pPanel->Find("Img_Front")->Position());
        engine::input::Push(PointerInput{PointerInput::Down, LEFT_THUMB, s_v2Down});
    }
    const glm::vec2 v2Pull = glm::normalize(v2Way) * PULL * canvas.ScaleFactor();
    engine::input::Push(PointerInput{PointerInput::Move, LEFT_THUMB, s_v2Down + v2Pull});
}

void drive::Steer(glm::vec2 v2Way)
{
    if (engine::Script::Pointer() != engine::input::MOUSE)
        return PullStick(v2Way);
    engine::input::Push(engine::input::SteerInput{v2Way});
}

bool drive::WalkOn(glm::vec2 v2Goal)
{
    constexpr float NEAR = 0.35f;
    const CCharacter* pCharacter = Played::Character();
    const engine::NavMesh* pMesh = engine::Paths::Here();
    if (!pCharacter || !pMesh)
        throw std::runtime_error("there is nobody, or nowhere to walk");
    GetFree(true);
    const glm::vec2 v2Pos = pCharacter->GetPlayerPos();
    const engine::Path path = pMesh->Find(v2Pos, v2Goal);
    const auto next =
        std::ranges::find_if(path.corners, [&](glm::vec2 v2Corner) { return glm::distance(v2Corner, v2Pos) > NEAR; });
    const bool bIsScene = !CUIMgr::GetInstance().IsVisable(CUIDefine::UI_Game_Input) ||
                          CUIMgr::GetInstance().IsVisable(CUIDefine::UI_Common_Dialog);
    const bool bEnds = next == path.corners.end() || glm::distance(v2Goal, v2Pos) < NEAR || bIsScene;
    Steer(bEnds ? glm::vec2(0) : glm::normalize(*next - v2Pos));
    Wait(LOOK_GAP);
    if (bEnds)
        GetFree(true);
    return !bEnds;
}

static constexpr float PATIENCE = 60; // seconds

// The middle of a car is too far from any path: one goes to its side.
static glm::vec2 Beside(glm::vec2 v2Goal)
{
    constexpr float STEP = 0.5f;
    const glm::vec2 v2Pos = Played::Character()->GetPlayerPos();
    const engine::NavMesh* pMesh = engine::Paths::Here();
    while (pMesh && glm::distance(v2Pos, v2Goal) > STEP && pMesh->Find(v2Pos, v2Goal).corners.empty())
        v2Goal += glm::normalize(v2Pos - v2Goal) * STEP;
    return v2Goal;
}

// Whatever scene is on, with the first answer everywhere.
static void SitThrough()
{
    constexpr float PATIENCE = 180, QUIET = 0.5f;
    float fQuiet = 0;
    for (float fTime = 0; fTime < PATIENCE; fTime += drive::LOOK_GAP) {
        const bool bFree = !drive::HearOn(0) && CUIMgr::GetInstance().IsVisable(CUIDefine::UI_Game_Input);
        fQuiet = bFree ? fQuiet + drive::LOOK_GAP : 0;
        if (fQuiet > QUIET)
            return;
        drive::Wait(drive::LOOK_GAP);
    }
    throw std::runtime_error("it never ends");
}

// Whatever else lies about there.
void drive::Use(int nConfigID, bool bIsWary)
{
    GetFree();
    const auto* pThing = CSceneObj::Find(nConfigID);
    const CMonster* pSomebody = CMonster::Find(nConfigID);
    // It may go on the way there.
    const engine::Ref<COperateRoot> pRoot = pThing      ? pThing->GetGameObjRoot()
                                            : pSomebody ? dynamic_cast<COperateRoot*>(pSomebody->GetMonsterRoot())
                                                        : nullptr;
    if (!pRoot)
        throw std::runtime_error("it isn't here");
    const auto canUse = [pRoot] {
        const COperatePointView* pSign = pRoot ? pRoot->GetPointView() : nullptr;
        return pSign && pSign->IsRunning() && pSign->IsCanShow() &&
               pSign->IsInActiveDistance(Played::Character()->GetPlayerPos());
    };
    // Nobody runs into those whom he talks to.
    for (float fTime = 0; fTime < PATIENCE && !(pSomebody && canUse()); fTime += LOOK_GAP) {
        if ((bIsWary || Fidgets()) && IsHunted())
            Fight(true, PATIENCE);
        if (pRoot && WalkOn(Beside(pRoot->GetObject().Position())))
            continue;
        if (!pRoot || !IsPlayerListening())
            break;
        SitThrough();
    }
    drive::Steer({0, 0});
    if (!canUse()) {
        const COperatePointView* pSign = pRoot ? pRoot->GetPointView() : nullptr;
        throw std::runtime_error(pSomebody && pSomebody->IsDead() ? "who should be asked is dead"
                                 : pSign && !pSign->IsCanShow()   ? "there is nothing to be done with it now"
                                                                  : "it can't be used from there");
    }
    pRoot->GetPointView()->OnClick();
    drive::PressOn();
    Wait(0.5f);
}

bool drive::HearOn(size_t nAnswer)
{
    CUIBase* pDialog = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_Dialog);
    if (!pDialog || !pDialog->IsVisable())
        return false;
    std::vector<engine::Button*> listAnswer;
    for (engine::Button* pButton : pDialog->GetNode("Content")->GetAllBelow<engine::Button>()) {
        if (pButton->IsRunning() && pButton->IsInteractable())
            listAnswer.push_back(pButton);
    }
    engine::Object* pClose = pDialog->GetNode("Bt_Close");
    if (listAnswer.empty())
        (pClose->IsActive() ? pClose : pDialog->GetNode("BG_Back"))->Get<engine::Button>()->clicked();
    else
        listAnswer[std::min(nAnswer, listAnswer.size() - 1)]->clicked();
    Wait(0.2f);
    return true;
}

namespace {

using drive::HearOn, drive::LOOK_GAP, drive::Wait, drive::WalkOn;

void Walk(std::istream& rest)
{
    glm::vec2 v2Goal{0, 0};
    rest >> v2Goal.x >> v2Goal.y;
    drive::GetFree();
    constexpr float STUCK = 0.05f;
    glm::vec2 v2Last = v2Goal;
    for (float fTime = 0; fTime < PATIENCE; fTime += LOOK_GAP) {
        if (!WalkOn(v2Goal))
            return drive::GetFree(true); // of what the last key opened
        const glm::vec2 v2Pos = Played::Character()->GetPlayerPos();
        if (glm::distance(v2Pos, v2Last) < STUCK && drive::IsHunted())
            drive::Fight(true, PATIENCE);
        v2Last = v2Pos;
    }
    drive::Steer({0, 0});
    throw std::runtime_error("the way doesn't lead there");
}

void Use(std::istream& rest)
{
    int nConfigID = 0;
    rest >> nConfigID;
    drive::Use(nConfigID);
}

void Hear(std::istream& rest)
{
    constexpr int PATIENCE = 600;
    size_t nAnswer = 0;
    rest >> nAnswer;
    for (int i = 0; i < PATIENCE; ++i) {
        if (!HearOn(nAnswer))
            return;
    }
    throw std::runtime_error("they talk and talk");
}

void Settle(std::istream&)
{
    SitThrough();
}

void Until(std::istream& rest)
{
    std::string path;
    float fSeconds = 0;
    rest >> path >> fSeconds;
    for (float fTime = 0; fTime < fSeconds; fTime += LOOK_GAP) {
        if (engine::FindSeen(path))
            return;
        if (drive::Fidgets())
            drive::GetFree();
        Wait(LOOK_GAP);
    }
    if (!drive::Fidgets()) // or else it has come and gone
        throw std::runtime_error("it doesn't come");
}

glm::vec2 ReadPixel(std::istream& rest)
{
    glm::vec2 v2Pixel(0);
    rest >> v2Pixel.x >> v2Pixel.y;
    return {v2Pixel.x, float(engine::Device::Size().y) - v2Pixel.y};
}

void At(std::istream& rest)
{
    using engine::input::PointerInput;
    const glm::vec2 v2Pixel = ReadPixel(rest);
    float fSeconds = 0;
    rest >> fSeconds;
    engine::input::Push(PointerInput{PointerInput::Down, engine::Script::Pointer(), v2Pixel});
    Wait(fSeconds);
    engine::input::Push(PointerInput{PointerInput::Up, engine::Script::Pointer(), v2Pixel});
    Wait(0);
}

void Go(std::istream& rest)
{
    constexpr int PATIENCE = 300;
    const engine::Camera* pCamera = engine::Camera::OnTop();
    if (!pCamera)
        throw std::runtime_error("there is no ground to be seen");
    const glm::vec2 v2Goal = pCamera->ToWorld(ReadPixel(rest));
    for (int i = 0; i < PATIENCE && drive::WalkOn(v2Goal); ++i)
        ;
    drive::Steer({0, 0});
}

void Wheel(std::istream& rest)
{
    const glm::vec2 v2Pixel = ReadPixel(rest);
    float fNotches = 0;
    rest >> fNotches;
    engine::input::Push(engine::input::WheelInput{v2Pixel, fNotches});
    Wait(0);
}

const engine::Script::Words s_words{
    {"walk", Walk},   {"use", Use}, {"hear", Hear}, {"settle", Settle},
    {"until", Until}, {"at", At},   {"go", Go},     {"wheel", Wheel},
};

} // namespace
