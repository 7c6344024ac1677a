#pragma once

#include "core/game_config.h"

#include <glm/vec2.hpp>

#include <cstdint>
#include <span>
#include <vector>

// Shape tests of hits and areas. Touching counts.
class CMathUtil {
public:
    static bool IsPointInTriangle(glm::vec2 P, glm::vec2 A, glm::vec2 B, glm::vec2 C);
    static float DistanceBetweenTwoPoints(glm::vec2 A, glm::vec2 B);
    // To the endless line through A and B.
    static float DistanceFromPointToLine(glm::vec2 P, glm::vec2 A, glm::vec2 B);

    // False for a segment without length.
    static bool Circle_Line_Collision(glm::vec2 v2Center, float fR, glm::vec2 A, glm::vec2 B);
    static bool Circle_Circle_Collision(glm::vec2 v2CenterA, float fRA, glm::vec2 v2CenterB, float fRB);
    // The rectangle is told by its centre and the middles of its top and right edges.
    static bool Circle_Rectangle_Collision(glm::vec2 v2Center, float fR, glm::vec2 v2Rect, glm::vec2 v2Top,
                                           glm::vec2 v2Right);
    // The sector opens fAngle degrees, 180 at most, around the line from its tip to v2LookAt, where its arc lies.
    static bool Circle_Sector_Collision(glm::vec2 v2Center, float fR, glm::vec2 v2Tip, glm::vec2 v2LookAt,
                                        float fAngle);
};

// Cuts polygons without holes into triangles.
class CTrianglesUtil {
public:
    // Three indices a triangle. An outline that crosses itself gives what could be cut off before it got stuck.
    static std::vector<int32_t> Points(std::span<const glm::vec2> points);
    // Above 0 when the outline runs counter-clockwise.
    static float Area(std::span<const glm::vec2> points);
};

class CVectorUtil {
public:
    // Degrees counter-clockwise. The same direction is 360 away, not 0.
    static float Angle_360(glm::vec2 from, glm::vec2 to);
    // Clockwise is below 0; the opposite direction and the same one too (-180 and -0).
    static float Angle_180(glm::vec2 from, glm::vec2 to);
    // Turned clockwise.
    static glm::vec2 RotationMatrix(glm::vec2 v, float angle);
};

class CUnitUtil {
public:
    static float TranslateToPixel(float fRealWorldUnit) { return fRealWorldUnit * DGameConfig::fGameUnit; }
    // A length of the tables in units of the world.
    static float TranslateToWorld(float fRealWorldUnit) { return TranslateToPixel(fRealWorldUnit) / 100; }
};
