#pragma once

#include <glm/vec2.hpp>

#include <span>
#include <vector>

// A smooth curve through way points. It answers the place and the heading at a part of the way or at a distance along it.
// A path whose last point is its first goes round. Nobody asks for it yet.
class CCatmul {
public:
    // False for less than two points.
    bool InitWayPoint(std::span<const glm::vec2> PointWay);

    // From 0 to 1; a path that goes round takes any number. False, with zeros, while there is no path.
    bool GetInterpByPrecent(float fPrecent, glm::vec2& pos, glm::vec2& dir) const;
    bool GetInterpByDistance(float fDistance, glm::vec2& pos, glm::vec2& dir) const;
    // Of the straight lines between the way points.
    float GetDistance() const { return m_Distance; }

private:
    glm::vec2 PointOf(size_t nSegment, float t) const;

    static constexpr float m_fFactor = 0.8f; // tension
    std::vector<glm::vec2> m_PointWay;       // with one more before the first and one after the last
    float m_Distance = 0;
    bool m_bLoop = false;
};
