#include "core/space/geometry.h"
#include "engine/draw/camera_control.h"
#include "engine/object/object.h"
#include "engine/object/register.h"

// What is high leans away from the middle of the screen, the more the higher it is:
//
//   <CHighlyObj><prop layer="Chimney" height="0.1"/></CHighlyObj>
class CHighlyObj : public engine::Component {
public:
    struct sProp {
        engine::Ref<engine::Object> pTransform;
        float fHeight = 0;
    };

    void OnLate() override
    {
        constexpr float fK = 0.2f * 1.5f;
        const auto* pControl = engine::CameraControl::Get();
        const engine::Camera* pCamera = pControl ? pControl->GetCamera() : nullptr;
        if (!pCamera)
            return;
        const glm::vec2 v2Way = GetObject().Position() - pCamera->GetObject().Position();
        const glm::vec2 v2Lean = CVectorUtil::RotationMatrix(v2Way, GetObject().Rotation()) * fK;
        for (const sProp& prop : m_arrayProps) {
            if (prop.pTransform)
                prop.pTransform->SetLocalPosition(v2Lean * prop.fHeight);
        }
    }

    std::vector<sProp> m_arrayProps;
};

static void Register(engine::FieldsOf<CHighlyObj::sProp>& fields)
{
    fields.Field("layer", &CHighlyObj::sProp::pTransform);
    fields.Field("height", &CHighlyObj::sProp::fHeight);
}
static const engine::Registered<CHighlyObj> s_registered("prop", &CHighlyObj::m_arrayProps);
