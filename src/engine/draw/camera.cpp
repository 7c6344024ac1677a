#include "engine/draw/camera.h"

#include "engine/draw/screen.h"
#include "engine/object/register.h"

namespace engine {

float Camera::PixelsPerUnit() const
{
    const float height = m_keepsWidth ? Screen::Size().x * 9 / 16 : Screen::Size().y;
    return height / (2 * std::max(Size(), 0.0001f));
}

Matrix Camera::View() const
{
    const float scale = PixelsPerUnit();
    return Matrix{{scale, 0}, {0, scale}, Screen::Size() * 0.5f - m_shift * scale} *
           GetObject().WorldMatrix().Inverse();
}

glm::vec2 Camera::ToWorld(glm::vec2 pixel) const
{
    return View().Inverse().Point(pixel);
}

glm::vec2 Camera::ToScreen(glm::vec2 point) const
{
    return View().Point(point);
}

Camera* Camera::OnTop()
{
    Camera* top = nullptr;
    for (Camera& camera : Running()) {
        if (!top || camera.Far() > 0)
            top = &camera;
    }
    return top;
}

void Register(ClassOf<Camera>& c)
{
    c.Field("size", &Camera::m_size);
    c.Field("keepsWidth", &Camera::m_keepsWidth);
    c.Field("far", &Camera::m_far);
    c.Field("order", &Camera::m_order);
}
static const Registered<Camera> s_camera;

} // namespace engine
