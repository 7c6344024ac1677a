#include "core/space/catmul.h"

#include "engine/app/log.h"

#include <glm/geometric.hpp>

namespace {

// A neighbour farther away than the segment is long would make the curve swing out.
glm::vec2 PulledIn(glm::vec2 neighbour, glm::vec2 end, float length)
{
    const float distance = glm::distance(neighbour, end);
    return distance > length ? end + (neighbour - end) * (length / distance) : neighbour;
}

glm::vec2 Unit(glm::vec2 direction)
{
    const float length = glm::length(direction);
    return length > 0 ? direction / length : direction;
}

} // namespace

bool CCatmul::InitWayPoint(std::span<const glm::vec2> PointWay)
{
    const size_t n = PointWay.size();
    if (n < 2) {
        engine::log::Error("一个点有个毛的路劲，自己查bug去");
        return false;
    }
    m_bLoop = PointWay.front() == PointWay.back();
    m_PointWay.assign(PointWay.begin(), PointWay.end());
    m_PointWay.insert(m_PointWay.begin(), m_bLoop ? PointWay[n - 2] : 2.0f * PointWay[0] - PointWay[1]);
    m_PointWay.push_back(m_bLoop ? PointWay[1] : 2.0f * PointWay[n - 1] - PointWay[n - 2]);

    m_Distance = 0;
    for (size_t i = 1; i < n; ++i)
        m_Distance += glm::distance(PointWay[i - 1], PointWay[i]);
    return true;
}

glm::vec2 CCatmul::PointOf(size_t nSegment, float t) const
{
    const glm::vec2 P1 = m_PointWay[nSegment];
    const glm::vec2 P2 = m_PointWay[nSegment + 1];
    const float length = glm::distance(P1, P2);
    const glm::vec2 P0 = PulledIn(m_PointWay[nSegment - 1], P1, length);
    const glm::vec2 P3 = PulledIn(m_PointWay[nSegment + 2], P2, length);

    const glm::vec2 from = m_fFactor * (P2 - P0); // tangents at both ends
    const glm::vec2 to = m_fFactor * (P3 - P1);
    const glm::vec2 b = 3.0f * (P2 - P1) - to - 2.0f * from;
    const glm::vec2 c = -2.0f * (P2 - P1) + to + from;
    return P1 + from * t + b * (t * t) + c * (t * t * t);
}

bool CCatmul::GetInterpByPrecent(float fPrecent, glm::vec2& pos, glm::vec2& dir) const
{
    pos = dir = {};
    if (m_PointWay.size() < 4)
        return false;

    float left = (m_bLoop ? fPrecent - std::trunc(fPrecent) : std::clamp(fPrecent, 0.0f, 1.0f)) * m_Distance;
    float t = 1;
    size_t segment = 1;
    for (const size_t last = m_PointWay.size() - 3;; ++segment) {
        const float length = glm::distance(m_PointWay[segment], m_PointWay[segment + 1]);
        if (left <= length) {
            t = length > 0 ? left / length : 0;
            break;
        }
        if (segment == last)
            break;
        left -= length;
    }

    pos = PointOf(segment, t);
    dir = t < 0.99f ? Unit(PointOf(segment, t + 0.01f) - pos) : Unit(pos - PointOf(segment, t - 0.01f));
    return true;
}

bool CCatmul::GetInterpByDistance(float fDistance, glm::vec2& pos, glm::vec2& dir) const
{
    return GetInterpByPrecent(m_Distance > 0 ? fDistance / m_Distance : 0, pos, dir);
}
