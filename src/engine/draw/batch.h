#pragma once

#include "engine/draw/color.h"
#include "engine/draw/texture.h"
#include "engine/object/matrix.h"

#include <glm/vec2.hpp>

#include <array>
#include <functional>
#include <optional>
#include <span>
#include <vector>

namespace engine {

// Collects what a frame shows, in drawing order, and hands it to the graphics library at once. Each vertex names its
// texture, so pictures and letters may take turns. A new call begins where one would need too many textures, where a large
// picture has one for itself, and where the clip or the light changes. All matrices lead to pixels of the screen, from its
// left bottom corner.
class Batch {
public:
    struct Vertex {
        glm::vec2 position;
        glm::vec2 uv;
        uint32_t color = ~0u;   // white; see Pack
        uint32_t shading = ~0u; // the batch's own: the least light in three bytes, then its texture and how it mixes
    };
    static uint32_t Pack(Color color);

    // Only what lies inside is drawn, until the next call.
    void SetClip(std::optional<Box> pixels);

    // A picture of the light that falls on everything, and what leads from pixels to its coordinates, 0 to 1. Its colours
    // are divided by BRIGHTEST, so that light can also be brighter than white.
    struct Light {
        Texture* picture = nullptr;
        Matrix place;
        // Round this pixel it is at least so bright, in its own hue. That fades towards the radius.
        struct Sight {
            glm::vec2 pixel{0, 0};
            float radius = 1;
            float brightness = 0;
            bool operator==(const Sight&) const = default;
        } sight;
        float softness = 0; // how much contrast is taken from things that may be quite dark: those that nobody uses
        bool operator==(const Light&) const = default;
    };
    static constexpr float BRIGHTEST = 1.35f;
    void SetLight(const Light& light);
    // How the next things take it: never darker than this. What has white, as everything has at first, shines by itself,
    // and no light touches it. What glows is added to what lies below.
    void SetLeast(Color least, bool glows = false);

    void Quad(Texture& texture, const Matrix& place, const Box& box, const Box& uv, Color color);
    // Quads that were worked out before. What leads them to the screen, and how much one sees of them, may change.
    void Quads(Texture& texture, std::span<const Vertex> corners, const Matrix& place = {}, float alpha = 1);
    static std::array<Vertex, 4> Corners(const Matrix& place, const Box& box, const Box& uv, Color color);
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

    // All that another one has collected, fainter.
    void Add(const Batch& other, float alpha);
    std::vector<Texture*> Textures() const;

    // Draws all that was collected and begins anew. Answers how many calls it took.
    int Flush(glm::ivec2 screen);
    void Clear();
    int Calls() const { return int(m_calls.size()); }
    std::span<const Vertex> Vertices() const { return {m_vertices.begin(), m_vertices.size()}; }
    // For who draws without the graphics library: each triangle with its texture.
    void ForEachTriangle(
        const std::function<void(const Texture&, const Vertex&, const Vertex&, const Vertex&)>& function) const;

private:
    // That a call can draw from: enough for things, people and letters.
    static constexpr size_t TEXTURES = 3;

    struct Call {
        std::array<Texture*, TEXTURES> textures{};
        std::optional<Box> clip;
        Light light;
        size_t firstIndex = 0;
        size_t indexCount = 0;
        bool holdsLight = false; // something in it is never quite dark

        size_t TextureCount() const;
    };

    static constexpr uint32_t SHINES = 0xFFFFFF;
    static constexpr uint32_t GLOWS = 1u << 31;
    static constexpr uint32_t PLAIN = 127; // in place of a texture's number

    // A list whose new items nobody sets before they are written: there are a hundred thousand a frame.
    template <class T>
    class Growing {
    public:
        const T* begin() const { return m_room.get(); }
        size_t size() const { return m_size; }
        void Clear() { m_size = 0; }
        // Room for some more, to be filled at once.
        T* Grow(size_t count)
        {
            if (m_size + count > m_capacity)
                MakeRoom(m_size + count);
            return m_room.get() + std::exchange(m_size, m_size + count);
        }

    private:
        void MakeRoom(size_t count)
        {
            m_capacity = std::max(count, m_capacity * 2);
            std::unique_ptr<T[]> larger(new T[m_capacity]);
            std::copy_n(m_room.get(), m_size, larger.get());
            m_room = std::move(larger);
        }

        std::unique_ptr<T[]> m_room;
        size_t m_size = 0;
        size_t m_capacity = 0;
    };

    uint32_t Open(Texture& texture, size_t indexCount);
    void Choose(Texture& texture);
    void JoinQuads(size_t count);

    std::optional<Box> m_clip;
    Light m_light;
    uint32_t m_shading = SHINES;  // of the next vertices, but for their texture
    Texture* m_texture = nullptr; // of the last triangles; none when the call may have to change
    uint32_t m_place = 0;         // its place in the last call
    Growing<Vertex> m_vertices;
    Growing<uint32_t> m_indices;
    std::vector<Call> m_calls;
};

} // namespace engine
