#include "engine/draw/camera.h"

#include "engine/draw/screen.h"
#include "engine/object/register.h"

namespace engine {

float Camera::PixelsPerUnit() const
{
    return Screen::Size().y / (2 * std::max(m_size, 0.0001f));
}

glm::vec2 Camera::ToWorld(glm::vec2 pixel) const
{
    return GetObject().WorldMatrix().Point((pixel - Screen::Size() * 0.5f) / PixelsPerUnit());
}

glm::vec2 Camera::ToScreen(glm::vec2 point) const
{
    return GetObject().WorldMatrix().Inverse().Point(point) * PixelsPerUnit() + Screen::Size() * 0.5f;
}

std::vector<Camera*> Camera::InOrder()
{
    std::vector<Camera*> cameras = s_running;
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const Camera* a, const Camera* b) { return a->m_order < b->m_order; });
    return cameras;
}

void Camera::OnEnabled()
{
    s_running.push_back(this);
}

void Camera::OnDisabled()
{
    std::erase(s_running, this);
}

void Register(ClassOf<Camera>& c)
{
    c.Field("size", &Camera::m_size);
    c.Field("far", &Camera::m_far);
    c.Field("order", &Camera::m_order);
}
static const Registered<Camera> s_camera;

} // namespace engine
