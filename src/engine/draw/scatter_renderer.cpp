#include "engine/draw/scatter_renderer.h"

#include "engine/draw/batch.h"
#include "engine/draw/revealed.h"
#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/register.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <random>

namespace engine {

namespace {

// An even spread over a shape.
class Places {
public:
    explicit Places(const Points& outline)
    {
        const std::vector<int> corners = Triangles(outline);
        float area = 0;
        for (size_t i = 0; i < corners.size(); i += 3) {
            const glm::vec2 a = outline[size_t(corners[i])];
            const glm::vec2 b = outline[size_t(corners[i + 1])] - a, c = outline[size_t(corners[i + 2])] - a;
            area += std::abs(b.x * c.y - b.y * c.x) / 2;
            m_parts.push_back({area, a, b, c});
        }
    }

    // Three numbers from 0 to 1 choose it.
    glm::vec2 At(float which, float x, float y) const
    {
        const float area = which * m_parts.back().areaSoFar;
        const auto part =
            std::find_if(m_parts.begin(), m_parts.end() - 1, [area](const Part& one) { return area < one.areaSoFar; });
        const glm::vec2 at = x + y > 1 ? glm::vec2(1 - x, 1 - y) : glm::vec2(x, y);
        return part->corner + part->one * at.x + part->other * at.y;
    }

private:
    struct Part {
        float areaSoFar;
        glm::vec2 corner;
        glm::vec2 one; // sides from there
        glm::vec2 other;
    };
    std::vector<Part> m_parts;
};

// Points that keep a distance. Only those in the cells around can be too near.
class Neighbours {
public:
    Neighbours(const Box& around, float apart)
        : m_apart(apart),
          m_from(around.min - apart),
          m_columns(int((around.max.x - around.min.x) / apart) + 3),
          m_cells(size_t(m_columns) * size_t((around.max.y - around.min.y) / apart + 3))
    {}

    // False when somebody stands too near.
    bool Add(glm::vec2 point)
    {
        const glm::ivec2 cell((point - m_from) / m_apart);
        const auto isNear = [&](glm::vec2 other) { return glm::distance(other, point) < m_apart; };
        for (int i = 0; i < 9; ++i)
            if (std::ranges::any_of(At(cell + glm::ivec2(i % 3 - 1, i / 3 - 1)), isNear))
                return false;
        At(cell).push_back(point);
        return true;
    }

private:
    Points& At(glm::ivec2 cell) { return m_cells[size_t(cell.y * m_columns + cell.x)]; }

    float m_apart;
    glm::vec2 m_from;
    int m_columns;
    std::vector<Points> m_cells;
};

} // namespace

void ScatterRenderer::OnCreated()
{
    if (m_points.size() < 3 || m_sprites.empty())
        return;
    m_around = {m_points[0], m_points[0]};
    std::mt19937 engine{uint32_t(m_seed)};
    const auto random = [&engine] { return float(engine() >> 8) / float(1 << 24); };
    for (const glm::vec2 point : m_apart > 0 ? Apart(random) : Anywhere(random)) {
        const float turn = random() * 2 - 1, size = random();
        const Ref<Sprite> sprite = m_sprites[size_t(random() * float(m_sprites.size()))];
        const float scale = glm::mix(m_small, m_big, size);
        const float reach = sprite ? glm::length(sprite->Size()) / PIXELS_PER_UNIT / 2 * scale : 0;
        m_pieces.push_back({sprite, Matrix::From(point, m_turn * turn, glm::vec2(scale))});
        m_around = {glm::min(m_around.min, point - reach), glm::max(m_around.max, point + reach)};
        m_reach = std::max(m_reach, reach);
    }
}

Points ScatterRenderer::Anywhere(const std::function<float()>& random) const
{
    const Places places(m_points);
    Points found;
    for (int i = 0; i < m_count; ++i) {
        const float which = random(), x = random(), y = random();
        found.push_back(places.At(which, x, y));
    }
    return found;
}

// Those at the edge are chosen first, so that they line it, and the others fill what is left.
Points ScatterRenderer::Apart(const std::function<float()>& random) const
{
    const float step = m_apart / 4;
    Box around{m_points[0], m_points[0]};
    for (const glm::vec2 point : m_points)
        around = {glm::min(around.min, point), glm::max(around.max, point)};
    std::vector<std::pair<int, glm::vec2>> free; // by the row in which they stand, counted from the edge
    for (float y = around.max.y; y > around.min.y; y -= step)
        for (float x = around.min.x; x < around.max.x; x += step) {
            const glm::vec2 point = glm::vec2(x, y) + glm::vec2(random(), random()) * step;
            const float depth = IsInside(m_points, point) ? DistanceTo(m_points, point) - m_inside : -1;
            if (depth >= 0)
                free.emplace_back(int(depth / step), point);
        }
    std::ranges::stable_sort(free, {}, [](const auto& one) { return one.first; });
    Points found;
    Neighbours neighbours(around, m_apart);
    for (const auto& [row, point] : free)
        if (neighbours.Add(point))
            found.push_back(point);
    std::ranges::sort(found, std::greater(), &glm::vec2::y);
    return found;
}

void ScatterRenderer::Draw(Batch& batch, const Matrix& view)
{
    const Matrix whole = view * GetObject().WorldMatrix();
    if (!Screen::Shows(whole, m_around))
        return;
    // Most of a wood stands beside the screen.
    const Matrix back = whole.Inverse();
    const glm::vec2 middle = back.Point(Screen::Size() * 0.5f);
    const glm::vec2 half = (glm::abs(back.x) * Screen::Size().x + glm::abs(back.y) * Screen::Size().y) * 0.5f + m_reach;
    const Box near{middle - half, middle + half};
    for (const Piece& piece : m_pieces) {
        if (!near.Contains(piece.place.origin) || !piece.sprite)
            continue;
        const glm::vec2 corner = piece.sprite->Size() / PIXELS_PER_UNIT / 2.0f;
        const Matrix place = whole * piece.place;
        const Box box{-corner, corner};
        if (!Screen::Shows(place, box))
            continue;
        const float alpha = ShadeLength() > 0 ? Revealed::AlphaOf(GetObject().WorldMatrix() * piece.place, box) : 1;
        batch.Plain(*piece.sprite, place, box, m_color.WithAlpha(m_color.a * alpha));
    }
}

void Register(ClassOf<ScatterRenderer>& c)
{
    c.Inherits<Renderer>();
    c.Field("sprites", &ScatterRenderer::m_sprites);
    c.Field("points", &ScatterRenderer::m_points);
    c.Field("color", &ScatterRenderer::m_color);
    c.Field("count", &ScatterRenderer::m_count);
    c.Field("apart", &ScatterRenderer::m_apart);
    c.Field("inside", &ScatterRenderer::m_inside);
    c.Field("seed", &ScatterRenderer::m_seed);
    c.Field("small", &ScatterRenderer::m_small);
    c.Field("big", &ScatterRenderer::m_big);
    c.Field("turn", &ScatterRenderer::m_turn);
}
static const Registered<ScatterRenderer> s_registered;

} // namespace engine
