#include "engine/draw/shape_renderer.h"

#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/register.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

namespace engine {

namespace {

constexpr float ROUGH_STEP = 0.2f;

Points Beside(const Points& way, float distance)
{
    Points side;
    for (size_t i = 0; i < way.size(); ++i)
        side.push_back(way[i] + SideAt(way, false, i) * distance);
    return side;
}

} // namespace

void ShapeRenderer::OnCreated()
{
    const bool isArea = m_width <= 0;
    Points line = m_round ? Rounded(m_points, isArea) : m_points;
    if (line.size() < (isArea ? 3u : 2u))
        return;
    if (m_rough > 0)
        line = Divided(line, isArea, ROUGH_STEP);
    if (isArea && m_grow != 0)
        line = Grown(line, m_grow);
    if (isArea && line.size() < 3)
        return; // it shrank to nothing
    const float width = m_width + 2 * m_grow;
    if (isArea)
        FillArea(line);
    else
        AddWay(m_fill, line, false, width);
    if (!isArea && m_round && !m_along && m_edge == 0) {
        AddEnd(line[0] - line[1], line[0], width);
        AddEnd(line.back() - line[line.size() - 2], line.back(), width);
    }
    if (m_edge > 0 && isArea)
        AddWay(m_line, line, true, m_edge);
    if (m_edge > 0 && !isArea) {
        AddWay(m_line, Beside(line, width / 2), false, m_edge);
        AddWay(m_line, Beside(line, -width / 2), false, m_edge);
    }
    for (Mesh* mesh : {&m_fill, &m_line})
        for (Batch::Vertex& vertex : mesh->vertices)
            vertex.position += StrayAt(vertex.position) * m_rough;
    m_around = {m_fill.vertices[0].position, m_fill.vertices[0].position};
    for (const Mesh* mesh : {&m_fill, &m_line})
        for (const Batch::Vertex& vertex : mesh->vertices)
            m_around = {glm::min(m_around.min, vertex.position), glm::max(m_around.max, vertex.position)};
    if (!m_sprite || !m_sprite->GetTexture())
        return;
    m_sprite->GetTexture()->SetRepeats(true);
    const glm::vec2 size = m_sprite->Size() / PIXELS_PER_UNIT;
    for (Batch::Vertex& vertex : m_fill.vertices)
        vertex.uv = m_along && !isArea ? glm::vec2(vertex.uv.x / size.x, vertex.uv.y) : vertex.position / size;
}

void ShapeRenderer::FillArea(const Points& outline)
{
    for (const glm::vec2 point : outline)
        m_fill.vertices.push_back({point, {}});
    m_fill.triangles = Triangles(outline);
}

// Texture coordinates count the distance along the way, and from its right side, 0, to its left, 1.
void ShapeRenderer::AddWay(Mesh& mesh, const Points& way, bool isClosed, float width)
{
    float distance = 0;
    const size_t corners = way.size() + (isClosed ? 1 : 0);
    for (size_t i = 0; i < corners; ++i) {
        const glm::vec2 point = way[i % way.size()];
        const glm::vec2 side = SideAt(way, isClosed, i % way.size()) * (width / 2);
        distance += i ? glm::distance(way[i - 1], point) : 0;
        const int first = int(mesh.vertices.size());
        mesh.vertices.push_back({point - side, {distance, 0}});
        mesh.vertices.push_back({point + side, {distance, 1}});
        if (i == 0)
            continue;
        mesh.triangles.insert(mesh.triangles.end(), {first - 2, first, first - 1, first - 1, first, first + 1});
    }
}

// Half a disc: a way that was trodden has no edge where it ends.
void ShapeRenderer::AddEnd(glm::vec2 direction, glm::vec2 end, float width)
{
    constexpr int STEPS = 10;
    if (width <= 0 || direction == glm::vec2(0))
        return;
    const glm::vec2 out = glm::normalize(direction) * (width / 2), side(-out.y, out.x);
    const int first = int(m_fill.vertices.size());
    for (int i = 0; i <= STEPS; ++i) {
        const float angle = glm::pi<float>() * float(i) / STEPS;
        m_fill.vertices.push_back({end + side * std::cos(angle) + out * std::sin(angle), {}});
        if (i > 1)
            m_fill.triangles.insert(m_fill.triangles.end(), {first, first + i - 1, first + i});
    }
}

void ShapeRenderer::Draw(Batch& batch, const Matrix& view)
{
    const Matrix place = view * GetObject().WorldMatrix();
    if (!Screen::Shows(place, m_around))
        return;
    Texture* texture = m_sprite ? m_sprite->GetTexture() : nullptr;
    if (!m_fill.triangles.empty() && m_color.a > 0)
        batch.Mesh(texture ? *texture : Texture::White(), place, m_fill.vertices, m_fill.triangles, m_color);
    if (!m_line.triangles.empty())
        batch.Mesh(Texture::White(), place, m_line.vertices, m_line.triangles, m_edgeColor);
}

bool ShapeRenderer::Covers(glm::vec2 place) const
{
    const glm::vec2 here = GetObject().WorldMatrix().Inverse().Point(place);
    const auto corner = [&](size_t i) { return m_fill.vertices[size_t(m_fill.triangles[i])].position; };
    const auto isLeft = [&](glm::vec2 from, glm::vec2 to) {
        return (to.x - from.x) * (here.y - from.y) - (to.y - from.y) * (here.x - from.x) >= 0;
    };
    for (size_t i = 0; i < m_fill.triangles.size(); i += 3) {
        const glm::vec2 a = corner(i), b = corner(i + 1), c = corner(i + 2);
        const bool side = isLeft(a, b);
        if (side == isLeft(b, c) && side == isLeft(c, a))
            return true;
    }
    return false;
}

void Register(ClassOf<ShapeRenderer>& c)
{
    c.Inherits<Renderer>();
    c.Field("sprite", &ShapeRenderer::m_sprite);
    c.Field("color", &ShapeRenderer::m_color);
    c.Field("points", &ShapeRenderer::m_points);
    c.Field("width", &ShapeRenderer::m_width);
    c.Field("round", &ShapeRenderer::m_round);
    c.Field("along", &ShapeRenderer::m_along);
    c.Field("rough", &ShapeRenderer::m_rough);
    c.Field("grow", &ShapeRenderer::m_grow);
    c.Field("edge", &ShapeRenderer::m_edge);
    c.Field("edgeColor", &ShapeRenderer::m_edgeColor);
}
static const Registered<ShapeRenderer> s_registered;

} // namespace engine
