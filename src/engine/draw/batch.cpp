#include "engine/draw/batch.h"

#include "engine/draw/device.h"

#include <epoxy/gl.h>
#include <glm/common.hpp>
#include <glm/gtc/constants.hpp>

#include <stdexcept>

namespace engine {

namespace {

const char* const VERTEX_SHADER = R"(#version 300 es
uniform vec2 screen;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec2 at;
out vec4 tint;
void main()
{
    gl_Position = vec4(position / screen * 2.0 - 1.0, 0.0, 1.0);
    at = uv;
    tint = color;
})";

const char* const FRAGMENT_SHADER = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
in vec2 at;
in vec4 tint;
out vec4 color;
void main()
{
    color = texture(picture, at) * vec4(tint.rgb * tint.a, tint.a);
})";

GLuint Compile(GLenum kind, const char* source)
{
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char message[512] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        throw std::runtime_error(message);
    }
    return shader;
}

// What the graphics library keeps for us, made with the first frame of a device.
struct Pipeline {
    GLuint program = glCreateProgram();
    GLuint vertices = 0;
    GLuint indices = 0;
    GLint screen;

    Pipeline()
    {
        glAttachShader(program, Compile(GL_VERTEX_SHADER, VERTEX_SHADER));
        glAttachShader(program, Compile(GL_FRAGMENT_SHADER, FRAGMENT_SHADER));
        glLinkProgram(program);
        screen = glGetUniformLocation(program, "screen");
        GLuint array = 0;
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        constexpr GLsizei stride = sizeof(Batch::Vertex);
        const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, stride, offset(offsetof(Batch::Vertex, position)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, offset(offsetof(Batch::Vertex, uv)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, offset(offsetof(Batch::Vertex, color)));
        for (const GLuint attribute : {0u, 1u, 2u})
            glEnableVertexAttribArray(attribute);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // colours come multiplied by their alpha
    }
};

const Pipeline& UsePipeline()
{
    static std::optional<Pipeline> pipeline;
    static int context = 0;
    if (context != Device::Context()) {
        pipeline.emplace();
        context = Device::Context();
    }
    return *pipeline;
}

Box UvOf(const Sprite& sprite)
{
    return {sprite.UvMin(), sprite.UvMax()};
}

// Where four lines cross a length: its ends, and its borders, which share what room there is.
std::array<float, 4> Lines(float min, float max, float lower, float upper)
{
    const float squeeze = std::min(1.0f, (max - min) / std::max(lower + upper, 0.001f));
    return {min, min + lower * squeeze, max - upper * squeeze, max};
}

} // namespace

uint32_t Batch::Pack(Color color)
{
    const auto byte = [](float part) { return uint32_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

// Makes room for more triangles of this texture and answers the number of their first vertex.
uint32_t Batch::Open(Texture& texture, size_t indexCount)
{
    if (m_calls.empty() || m_calls.back().texture != &texture || m_calls.back().clip != m_clip)
        m_calls.push_back({&texture, m_clip, m_indices.size(), 0});
    m_calls.back().indexCount += indexCount;
    return uint32_t(m_vertices.size());
}

void Batch::Quad(Texture& texture, const Matrix& place, const Box& box, const Box& uv, Color color)
{
    const uint32_t first = Open(texture, 6);
    const uint32_t packed = Pack(color);
    const glm::vec2 corner = place.Point(box.min);
    const glm::vec2 right = place.x * (box.max.x - box.min.x);
    const glm::vec2 up = place.y * (box.max.y - box.min.y);
    m_vertices.insert(m_vertices.end(), {{corner, uv.min, packed},
                                         {corner + right, {uv.max.x, uv.min.y}, packed},
                                         {corner + right + up, uv.max, packed},
                                         {corner + up, {uv.min.x, uv.max.y}, packed}});
    m_indices.insert(m_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Batch::Plain(const Sprite& sprite, const Matrix& place, const Box& box, Color color)
{
    if (Texture* texture = sprite.GetTexture())
        Quad(*texture, place, box, UvOf(sprite), color);
}

void Batch::Sliced(const Sprite& sprite, const Matrix& place, const Box& box, Color color)
{
    if (!sprite.HasBorder() || !sprite.GetTexture())
        return Plain(sprite, place, box, color);
    const std::array<float, 4>& border = sprite.Border();
    const std::array<float, 4> x = Lines(box.min.x, box.max.x, border[0], border[2]);
    const std::array<float, 4> y = Lines(box.min.y, box.max.y, border[1], border[3]);
    const glm::vec2 unit = (sprite.UvMax() - sprite.UvMin()) / sprite.Size();
    const std::array<float, 4> u = Lines(sprite.UvMin().x, sprite.UvMax().x, border[0] * unit.x, border[2] * unit.x);
    const std::array<float, 4> v = Lines(sprite.UvMin().y, sprite.UvMax().y, border[1] * unit.y, border[3] * unit.y);
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            const Box part{{x[column], y[row]}, {x[column + 1], y[row + 1]}};
            if (part.min.x < part.max.x && part.min.y < part.max.y)
                Quad(*sprite.GetTexture(), place, part, {{u[column], v[row]}, {u[column + 1], v[row + 1]}}, color);
        }
    }
}

void Batch::Tiled(const Sprite& sprite, const Matrix& place, const Box& box, Color color)
{
    if (!sprite.GetTexture() || sprite.Size().x <= 0 || sprite.Size().y <= 0)
        return;
    const glm::vec2 uvSize = sprite.UvMax() - sprite.UvMin();
    for (float y = box.min.y; y < box.max.y; y += sprite.Size().y) {
        for (float x = box.min.x; x < box.max.x; x += sprite.Size().x) {
            const glm::vec2 size = glm::min(sprite.Size(), box.max - glm::vec2(x, y));
            Quad(*sprite.GetTexture(), place, {{x, y}, glm::vec2(x, y) + size},
                 {sprite.UvMin(), sprite.UvMin() + uvSize * size / sprite.Size()}, color);
        }
    }
}

void Batch::Radial(const Sprite& sprite, const Matrix& place, const Box& box, float part, Color color, Fan fan)
{
    Texture* texture = sprite.GetTexture();
    if (!texture || part <= 0)
        return;
    if (part >= 1)
        return Plain(sprite, place, box, color);
    // A fan whose rim runs along the edges of the box. Corners stand at odd eighths of a whole turn.
    const float radius = fan == Fan::Circle ? 0.5f : 1;
    const glm::vec2 centre(fan == Fan::Circle ? 0.5f : 0);
    const float end = fan == Fan::Circle ? part : part / 4;
    std::vector<Vertex> vertices;
    std::vector<int32_t> triangles;
    const auto add = [&](glm::vec2 at) { // 0 to 1 in the box
        vertices.push_back(
            {glm::mix(box.min, box.max, at), glm::mix(sprite.UvMin(), sprite.UvMax(), at), Pack(Color::White)});
    };
    const auto rim = [&](float turn) {
        const float angle = turn * glm::two_pi<float>();
        const glm::vec2 direction(std::sin(angle), std::cos(angle));
        return centre + direction * radius / std::max(std::abs(direction.x), std::abs(direction.y));
    };
    add(centre);
    add(rim(0));
    for (float corner = 0.125f; corner < end; corner += 0.25f)
        add(rim(corner));
    add(rim(end));
    for (size_t i = 2; i < vertices.size(); ++i)
        triangles.insert(triangles.end(), {0, int32_t(i) - 1, int32_t(i)});
    Mesh(*texture, place, vertices, triangles, color);
}

void Batch::Mesh(Texture& texture, const Matrix& place, std::span<const Vertex> vertices,
                 std::span<const int32_t> triangles, Color color)
{
    const uint32_t first = Open(texture, triangles.size());
    const uint32_t packed = Pack(color);
    for (const Vertex& vertex : vertices) {
        uint32_t mixed = 0;
        for (int shift = 0; shift < 32; shift += 8)
            mixed |= ((vertex.color >> shift & 0xFF) * (packed >> shift & 0xFF) / 255) << shift;
        m_vertices.push_back({place.Point(vertex.position), vertex.uv, mixed});
    }
    for (const int32_t index : triangles)
        m_indices.push_back(first + uint32_t(index));
}

void Batch::Add(const Batch& other)
{
    const uint32_t first = uint32_t(m_vertices.size());
    for (const Call& call : other.m_calls)
        Open(*call.texture, call.indexCount);
    m_vertices.insert(m_vertices.end(), other.m_vertices.begin(), other.m_vertices.end());
    const size_t firstIndex = m_indices.size();
    m_indices.resize(firstIndex + other.m_indices.size());
    std::transform(other.m_indices.begin(), other.m_indices.end(), m_indices.begin() + std::ptrdiff_t(firstIndex),
                   [first](uint32_t index) { return first + index; });
}

int Batch::Flush(glm::ivec2 screen)
{
    const Pipeline& pipeline = UsePipeline();
    const int calls = Calls();
    glUseProgram(pipeline.program);
    glUniform2f(pipeline.screen, float(screen.x), float(screen.y));
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_vertices.size() * sizeof(Vertex)), m_vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(m_indices.size() * 4), m_indices.data(), GL_STREAM_DRAW);
    for (const Call& call : m_calls) {
        if (call.clip) {
            const glm::ivec2 min(glm::floor(call.clip->min));
            const glm::ivec2 size = glm::max(glm::ivec2(glm::ceil(call.clip->max)) - min, glm::ivec2(0));
            glEnable(GL_SCISSOR_TEST);
            glScissor(min.x, min.y, size.x, size.y);
        } else {
            glDisable(GL_SCISSOR_TEST);
        }
        glBindTexture(GL_TEXTURE_2D, call.texture->Use());
        glDrawElements(GL_TRIANGLES, GLsizei(call.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(call.firstIndex * 4));
    }
    glDisable(GL_SCISSOR_TEST);
    Clear();
    return calls;
}

void Batch::Clear()
{
    m_vertices.clear();
    m_indices.clear();
    m_calls.clear();
    m_clip.reset();
}

} // namespace engine
