#include "engine/draw/revealed.h"

#include "engine/app/time.h"
#include "engine/object/object.h"
#include "engine/object/register.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace engine {

void Revealed::Show(bool show)
{
    m_isShown = show;
    if (show)
        SetEnabled(true);
}

void Revealed::OnLate()
{
    constexpr float SECONDS = 0.3f;
    const float step = time::Delta() / SECONDS;
    m_share = std::clamp(m_share + (m_isShown ? step : -step), 0.0f, 1.0f);
    m_place = GetObject().Position();
    if (m_share == 0)
        SetEnabled(false);
}

float Revealed::AlphaOf(const Matrix& place, const Box& box)
{
    constexpr float THIN = 0.35f, INSIDE = 0.8f; // of its radius
    constexpr float BODY = 0.6f;                 // units, of whoever stands beside it
    const glm::vec2 middle = place.Point((box.min + box.max) * 0.5f);
    const float radius = glm::length(place.x) * (box.max.x - box.min.x) / 2;
    const float outside = radius + BODY;
    float thin = 0;
    for (const Revealed& one : Running()) {
        const glm::vec2 way = one.m_place - middle;
        if (glm::dot(way, way) < outside * outside)
            thin = std::max(thin, one.m_share * (1 - glm::smoothstep(INSIDE * radius, outside, glm::length(way))));
    }
    return glm::mix(1.0f, THIN, thin);
}

static const Registered<Revealed> s_revealed;

} // namespace engine
