#pragma once

#include "engine/draw/color.h"
#include "engine/draw/texture.h"
#include "engine/object/matrix.h"

#include <glm/vec2.hpp>

#include <optional>
#include <span>
#include <vector>

namespace engine {

// Collects what a frame shows, in drawing order, and hands it to the graphics library at once. It takes as many calls as
// the texture or the clip changes, however many things there are. All matrices lead to pixels of the screen, from its
// left bottom corner.
class Batch {
public:
    struct Vertex {
        glm::vec2 position;
        glm::vec2 uv;
        uint32_t color = ~0u; // white; see Pack
    };
    static uint32_t Pack(Color color);

    // Only what lies inside is drawn, until the next call.
    void SetClip(std::optional<Box> pixels) { m_clip = pixels; }

    void Quad(Texture& texture, const Matrix& place, const Box& box, const Box& uv, Color color);
    // The sprite covers the box, whatever its own size is.
    void Plain(const Sprite& sprite, const Matrix& place, const Box& box, Color color);
    // Its borders keep their size, and shrink together where there is no room for them.
    void Sliced(const Sprite& sprite, const Matrix& place, const Box& box, Color color);
    // Repeated at its own size.
    void Tiled(const Sprite& sprite, const Matrix& place, const Box& box, Color color);
    // The part of a circle from the top, clockwise: 0 to 1. A quarter of a circle has its centre in the left bottom corner.
    enum class Fan { Circle, Quarter };
    void Radial(const Sprite& sprite, const Matrix& place, const Box& box, float part, Color color,
                Fan fan = Fan::Circle);
    // Triangles of three indices each. Coordinates outside 0 to 1 go on over a repeating texture.
    void Mesh(Texture& texture, const Matrix& place, std::span<const Vertex> vertices,
              std::span<const int32_t> triangles, Color color = Color::White);
    // All that another one collected, inside the clip of this one. What looks the same as before is kept that way.
    void Add(const Batch& other);

    // Draws all that was collected and begins anew. Answers how many calls it took.
    int Flush(glm::ivec2 screen);
    void Clear();
    int Calls() const { return int(m_calls.size()); }
    const std::vector<Vertex>& Vertices() const { return m_vertices; }

private:
    struct Call {
        Texture* texture;
        std::optional<Box> clip;
        size_t firstIndex;
        size_t indexCount;
    };

    uint32_t Open(Texture& texture, size_t indexCount);

    std::optional<Box> m_clip;
    std::vector<Vertex> m_vertices;
    std::vector<uint32_t> m_indices;
    std::vector<Call> m_calls;
};

} // namespace engine
