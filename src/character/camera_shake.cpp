#include "core/event/listen.h"
#include "engine/draw/camera_control.h"
#include "engine/object/register.h"

using ShakeType = eMSG::sCameraShakeData::eCameraShakeType;

// Shakes the game's camera, beside whose control it stands, as hard as the event says.
class CCameraShake : public engine::Component {
public:
    void OnStart() override { On<eMSG::Game_Camera_Shake>(*this, &CCameraShake::ShakeCamera); }

private:
    void ShakeCamera(const eMSG::sCameraShakeData& data);

    engine::CameraControl::Shaking m_shaking; // the last one; an explosion begins on the side that it did
};

void CCameraShake::ShakeCamera(const eMSG::sCameraShakeData& data)
{
    constexpr float fSmoothness = 0.1f;
    switch (data.eType) {
    case ShakeType::Slight: m_shaking = {{0.3f, 0.15f}, 0.3f, 1, 0.2f, fSmoothness, true}; break;
    case ShakeType::Normal: m_shaking = {{0.5f, 0.25f}, 0.4f, 2, 0.2f, fSmoothness, true}; break;
    case ShakeType::Heavy: m_shaking = {{0.6f, 0.3f}, 0.8f, 2, 0.2f, fSmoothness, true}; break;
    case ShakeType::Explode_Shoulei:
        m_shaking = {{0.6f, 0.4f}, 0.5f, 4, 0.25f, fSmoothness, m_shaking.isAnywhere};
        break;
    case ShakeType::Custom:
        m_shaking = {data.v2Strength,  data.fDuration,   data.nVibrato,
                     data.fRandomness, data.fSmoothness, m_shaking.isAnywhere};
        break;
    }
    if (auto* pControl = GetObject().Get<engine::CameraControl>())
        pControl->Shake(m_shaking);
}

static const engine::Registered<CCameraShake> s_cameraShake;

// For templates whose clips shake the ground.
class CEventSource_CameraShake : public engine::Component {
public:
    void FireEvent_CameraShake(int eType) { Fire<eMSG::Game_Camera_Shake>({ShakeType(eType)}); }
};

void Register(engine::ClassOf<CEventSource_CameraShake>& c)
{
    c.Operation("FireEvent_CameraShake", &CEventSource_CameraShake::FireEvent_CameraShake);
}
static const engine::Registered<CEventSource_CameraShake> s_eventSource;
