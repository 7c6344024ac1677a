#include "engine/draw/camera_control.h"

#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/register.h"
#include "engine/tween/ease.h"

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

namespace engine {

namespace {

Ref<CameraControl> s_newest;

} // namespace

CameraControl* CameraControl::Get()
{
    return s_newest.Get();
}

void CameraControl::OnCreated()
{
    s_newest = this;
    m_camera = GetObject().Get<Camera>();
}

void CameraControl::OnDisabled()
{
    StopShaking();
}

void CameraControl::OnLate()
{
    m_held -= time::Delta();
    if (m_held > 0 && m_stops.empty())
        return;
    if (!m_stops.empty())
        GoPastStops();
    else
        GoAfterTargets();
    Swing();
}

// --- Whom it follows

void CameraControl::Follow(const Target& target)
{
    if (!target.object)
        return;
    StopFollowing(*target.object);
    m_followed.push_back({target});
}

bool CameraControl::IsFollowing(const Object& object) const
{
    return std::ranges::any_of(m_followed, [&](const Followed& one) { return one.object == &object; });
}

void CameraControl::SetOffset(const Object& object, glm::vec2 offset)
{
    for (Followed& one : m_followed) {
        if (one.object == &object)
            one.offset = offset;
    }
}

void CameraControl::StopFollowing(const Object& object)
{
    std::erase_if(m_followed, [&](const Followed& one) { return one.object == &object; });
}

void CameraControl::StopFollowing()
{
    m_followed.clear();
}

void CameraControl::GoAfterTargets()
{
    std::erase_if(m_followed, [](const Followed& one) { return !one.object; });
    glm::vec2 sum{0, 0}, weight{0, 0};
    for (Followed& one : m_followed) {
        one.since += time::Delta();
        const glm::vec2 influence = one.influence * (one.since < one.seconds ? one.since / one.seconds : 1);
        sum += influence * (one.object->Position() + one.offset);
        weight += influence;
    }
    const glm::vec2 here = GetObject().Position();
    const glm::vec2 there{weight.x > 0 ? sum.x / weight.x : here.x, weight.y > 0 ? sum.y / weight.y : here.y};
    if (m_followed.empty())
        return;
    // Nobody wants to see half a valley rush by.
    const bool isFar = m_camera && std::hypot(there.x - here.x, there.y - here.y) > 4 * m_camera->Size();
    const float part = isFar || m_late <= 0 ? 1 : 1 - std::exp(-time::Delta() / m_late);
    GetObject().SetPosition(WithinBorders(glm::mix(here, there, part)));
}

// Where there is less to see than the screen shows, the middle of it.
glm::vec2 CameraControl::WithinBorders(glm::vec2 place) const
{
    if (!m_borders || !m_camera)
        return place;
    const glm::vec2 half = Screen::Size() / m_camera->PixelsPerUnit() / 2.0f;
    const glm::vec2 middle = (m_borders->min + m_borders->max) / 2.0f;
    return glm::clamp(place, glm::min(m_borders->min + half, middle), glm::max(m_borders->max - half, middle));
}

// --- Past a row of stops

void CameraControl::Visit(std::vector<Stop> stops, Callback<void()> then)
{
    m_stops = std::move(stops);
    m_sinceLeft = 0;
    std::exchange(m_then, std::move(then))();
}

void CameraControl::GoPastStops()
{
    const Stop& stop = m_stops.front();
    if (m_sinceLeft == 0)
        m_from = GetObject().Position(); // where it has been put since it was sent
    m_sinceLeft += time::Delta();
    if (stop.object) {
        const float part = stop.moveSeconds > 0 ? std::min(m_sinceLeft / stop.moveSeconds, 1.0f) : 1;
        GetObject().SetPosition(WithinBorders(glm::mix(m_from, stop.object->Position(), Eased(Ease::OutCubic, part))));
    }
    if (m_sinceLeft < stop.moveSeconds + stop.holdSeconds)
        return;
    m_stops.erase(m_stops.begin());
    m_sinceLeft = 0;
    if (m_stops.empty())
        std::exchange(m_then, {})();
}

// --- To and fro

void CameraControl::Shake(const Shaking& shaking)
{
    m_shaking = shaking;
    m_sinceShaken = 0;
    m_swings = {{0, 0}};
    float angle = shaking.isAnywhere ? RandomLook(0.0f, 360.0f) : 0;
    const int count = 2 * std::max(shaking.vibrato, 1);
    for (int i = 0; i < count; ++i) {
        const float far = 1 - float(i) / float(count);
        m_swings.push_back(shaking.strength * far *
                           glm::vec2(std::cos(glm::radians(angle)), std::sin(glm::radians(angle))));
        angle += 180 + RandomLook(-90.0f, 90.0f) * shaking.randomness;
    }
    m_swings.push_back({0, 0});
}

void CameraControl::StopShaking()
{
    m_swings.clear();
    if (m_camera)
        m_camera->SetShift({0, 0});
}

void CameraControl::Swing()
{
    if (m_swings.empty())
        return;
    m_sinceShaken += time::Delta();
    if (m_sinceShaken >= m_shaking.seconds || !m_camera)
        return StopShaking();
    // The way to the first place is the shortest: what strikes comes at once.
    const float first = std::clamp(m_shaking.smoothness, 0.0f, 1.0f);
    const float all = first + float(m_swings.size() - 2);
    const float way = all * m_sinceShaken / m_shaking.seconds;
    const float place = way < first ? way / first : 1 + way - first;
    const size_t before = std::min(size_t(place), m_swings.size() - 2);
    const float part = Eased(Ease::InOutSine, place - float(before));
    m_camera->SetShift(glm::mix(m_swings[before], m_swings[before + 1], part));
}

void Register(ClassOf<CameraControl>& c)
{
    c.Field("late", &CameraControl::m_late);
}
static const Registered<CameraControl> s_registered;

} // namespace engine
