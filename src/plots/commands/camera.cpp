#include "plots/commands/camera.h"

#include "core/space/scene_grid_mgr.h"
#include "core/ui/head_talk.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"

using engine::CameraControl;

void BindCamera(engine::Object* pWhom)
{
    CameraControl* pControl = pWhom ? CameraControl::Get() : nullptr;
    if (!pControl)
        return;
    pControl->StopFollowing();
    pControl->Follow({.object = pWhom});
    CSceneGridMgr::Instance().Tick(pWhom->Position());
}

void PlaceCamera(glm::vec2 v2Place)
{
    if (CameraControl* pControl = CameraControl::Get()) {
        pControl->StopFollowing();
        MoveCamera(v2Place - pControl->GetObject().Position());
    }
}

void MoveCamera(glm::vec2 v2Way)
{
    CameraControl* pControl = CameraControl::Get();
    if (!pControl)
        return;
    const glm::vec2 v2Place = pControl->GetObject().Position() + v2Way;
    pControl->GetObject().SetPosition(v2Place);
    CSceneGridMgr::Instance().Tick(v2Place);
}

std::optional<glm::vec2> CameraPlace()
{
    const CameraControl* pControl = CameraControl::Get();
    return pControl ? std::optional(pControl->GetObject().Position()) : std::nullopt;
}

void SetCameraSize(float fSize)
{
    CameraControl* pControl = CameraControl::Get();
    if (engine::Camera* pCamera = pControl ? pControl->GetCamera() : nullptr)
        pCamera->SetSize(fSize);
}

void CPlotCommand_Cinema_SetCameraActive::OnTrigger() const
{
    if (CameraControl* pControl = CameraControl::Get())
        pControl->GetObject().SetActive(bActive);
}

void CPlotCommand_Cinema_FadeIn::OnUpdate(float fDt)
{
    fTimeCount += fDt;
    if (fTimeCount < fTimeLength)
        SetCameraSize(glm::mix(fStartOrthoSize, fEndOrthoSize, fTimeCount / fTimeLength));
}

namespace {

ICinematicBars* Bars()
{
    return CUIMgr::GetInstance().GetWnd<ICinematicBars>(CUIDefine::UI_Common_Cinematic);
}

} // namespace

void CPlotCommand_CinematicMode_Active::OnTrigger() const
{
    CUIHeadTalk::EndMurmurs();
    if (ICinematicBars* pBars = Bars())
        pBars->FadeIn(bImediately);
}

void CPlotCommand_CinematicMode_Shutdown::OnTrigger() const
{
    if (ICinematicBars* pBars = Bars())
        pBars->FadeOut(bImediately);
}
