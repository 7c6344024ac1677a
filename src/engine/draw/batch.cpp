#include "engine/draw/batch.h"

#include "engine/draw/device.h"

#include <epoxy/gl.h>
#include <glm/common.hpp>
#include <glm/gtc/constants.hpp>

#include <map>
#include <stdexcept>

namespace engine {

namespace {

const char* const VERTEX_SHADER = R"(#version 300 es
uniform vec2 screen;
uniform float softness;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec3 least;
layout(location = 4) in uint mixing;
out highp vec2 at;
out vec4 tint;
flat out uint picture;
out highp vec2 atLight;
flat out vec3 dimmest;
flat out float brightest;
flat out float soft;
void main()
{
    atLight = position / screen;
    gl_Position = vec4(atLight * 2.0 - 1.0, 0.0, 1.0);
    at = uv;
    bool glows = mixing >= 128u; // adds colour, and covers nothing
    tint = vec4(color.rgb * color.a, glows ? 0.0 : color.a);
    picture = mixing & 127u;
    dimmest = least;
    brightest = least == vec3(1.0) ? 1.0 : 2.0; // what shines by itself gets no brighter
    soft = least == vec3(0.0) ? softness : 0.0; // its darkest lines become so bright ...
    tint.rgb *= 1.0 - 1.6 * soft;               // ... and all else as much darker
})";

// How a call takes the light of the place: as it falls, or held between what each thing allows.
enum class Lit { No, AsItFalls, Held };

// `textures` is how many it chooses from. Without a graphics card every one that a shader names is looked into, for every
// pixel, so there is a shader for each count.
std::string FragmentShader(size_t textures, Lit lit)
{
    std::string shader = "#version 300 es\nprecision mediump float;\n";
    shader += fmt::format("uniform sampler2D pictures[{}];\nuniform sampler2D light;\n", textures + 1);
    shader += R"(in highp vec2 at;
in vec4 tint;
flat in uint picture;
in highp vec2 atLight;
flat in vec3 dimmest;
flat in float brightest;
flat in float soft;
out vec4 color;
void main()
{
)";
    shader += "    color = tint;\n"; // plain, if it names none of them
    for (size_t i = 0; i < textures; ++i)
        shader += fmt::format("    if (picture == {0}u) color *= texture(pictures[{0}], at);\n", i);
    if (lit != Lit::No)
        shader += fmt::format("    color.rgb += soft * color.a;\n    vec3 lit = texture(light, atLight).rgb * {};\n",
                              Batch::BRIGHTEST);
    if (lit == Lit::Held)
        shader += "    lit = clamp(lit, dimmest, vec3(brightest));\n";
    return shader + (lit == Lit::No ? "}" : "    color.rgb *= lit;\n}");
}

const char* const LIGHT_VERTEX_SHADER = R"(#version 300 es
uniform vec2 screen;
uniform mat3x2 toLight;
uniform vec3 sight; // a pixel, and how far one sees there
out highp vec2 atLight;
out highp vec2 fromSight;
void main()
{
    vec2 corner = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0); // one triangle covers all
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
    atLight = toLight * vec3(corner * screen, 1.0);
    fromSight = (corner * screen - sight.xy) / sight.z;
})";

std::string LightFragmentShader()
{
    return fmt::format(R"(#version 300 es
precision mediump float;
uniform sampler2D light;
uniform float sightBrightness;
in highp vec2 atLight;
in highp vec2 fromSight;
out vec4 color;
void main()
{{
    vec3 lit = texture(light, atLight).rgb * {0};
    float near = sightBrightness * (1.0 - dot(fromSight, fromSight));
    lit *= max(near / max(max(lit.r, lit.g), max(lit.b, 0.01)), 1.0);
    color = vec4(lit / {0}, 1.0);
}})",
                       Batch::BRIGHTEST);
}

GLuint Compile(GLenum kind, const std::string& text)
{
    const GLuint shader = glCreateShader(kind);
    const char* const source = text.c_str();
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

GLuint Link(const std::string& vertex, const std::string& fragment)
{
    const GLuint program = glCreateProgram();
    glAttachShader(program, Compile(GL_VERTEX_SHADER, vertex));
    glAttachShader(program, Compile(GL_FRAGMENT_SHADER, fragment));
    glLinkProgram(program);
    glUseProgram(program);
    return program;
}

struct Program {
    GLuint name;
    GLint screen;
    GLint softness;

    Program(size_t textures, Lit lit) : name(Link(VERTEX_SHADER, FragmentShader(textures, lit)))
    {
        for (size_t i = 0; i < textures; ++i)
            glUniform1i(glGetUniformLocation(name, fmt::format("pictures[{}]", i).c_str()), GLint(i));
        glUniform1i(glGetUniformLocation(name, "light"), GLint(textures));
        screen = glGetUniformLocation(name, "screen");
        softness = glGetUniformLocation(name, "softness");
    }
};

// The light on the screen, worked out once for all that it falls on. It changes little from pixel to pixel, so a quarter of
// the screen's size is enough.
class LightOnScreen {
public:
    void Draw(const Batch::Light& light, glm::ivec2 screen)
    {
        const glm::ivec2 size = (screen + 3) / 4;
        if (size != m_size)
            Make(size);
        GLint shown = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &shown);
        glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
        glViewport(0, 0, size.x, size.y);
        glDisable(GL_SCISSOR_TEST);
        glDisable(GL_BLEND);
        glUseProgram(m_program);
        const auto& [x, y, origin] = light.place;
        const std::array<float, 6> columns{x.x, x.y, y.x, y.y, origin.x, origin.y};
        glUniformMatrix3x2fv(m_toLight, 1, GL_FALSE, columns.data());
        glUniform2f(m_screen, float(screen.x), float(screen.y));
        glUniform3f(m_sight, light.sight.pixel.x, light.sight.pixel.y, light.sight.radius);
        glUniform1f(m_sightBrightness, light.sight.brightness);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, light.picture->Use());
        glDrawArrays(GL_TRIANGLES, 0, 3);
        glEnable(GL_BLEND);
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(shown));
        glViewport(0, 0, screen.x, screen.y);
    }
    GLuint Picture() const { return m_picture; }

private:
    void Make(glm::ivec2 size)
    {
        m_size = size;
        if (m_picture)
            glDeleteTextures(1, &m_picture);
        else
            glGenFramebuffers(1, &m_frame);
        glGenTextures(1, &m_picture);
        glBindTexture(GL_TEXTURE_2D, m_picture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, direction, GL_CLAMP_TO_EDGE);
        GLint shown = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &shown);
        glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_picture, 0);
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(shown));
    }

    const GLuint m_program = Link(LIGHT_VERTEX_SHADER, LightFragmentShader());
    const GLint m_screen = glGetUniformLocation(m_program, "screen");
    const GLint m_toLight = glGetUniformLocation(m_program, "toLight");
    const GLint m_sight = glGetUniformLocation(m_program, "sight");
    const GLint m_sightBrightness = glGetUniformLocation(m_program, "sightBrightness");
    glm::ivec2 m_size{0, 0};
    GLuint m_picture = 0;
    GLuint m_frame = 0;
};

// What the graphics library keeps for us, made with the first frame of a device.
struct Pipeline {
    GLuint vertices = 0;
    GLuint indices = 0;
    std::map<std::pair<size_t, Lit>, Program> programs;
    LightOnScreen light;

    Pipeline()
    {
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
        glVertexAttribPointer(3, 3, GL_UNSIGNED_BYTE, GL_TRUE, stride, offset(offsetof(Batch::Vertex, shading)));
        glVertexAttribIPointer(4, 1, GL_UNSIGNED_BYTE, stride, offset(offsetof(Batch::Vertex, shading) + 3));
        for (const GLuint attribute : {0u, 1u, 2u, 3u, 4u})
            glEnableVertexAttribArray(attribute);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); // colours come multiplied by their alpha
    }

    const Program& Use(size_t textures, Lit lit)
    {
        const Program& program = programs.try_emplace({textures, lit}, textures, lit).first->second;
        glUseProgram(program.name);
        return program;
    }
};

Pipeline& UsePipeline()
{
    static std::optional<Pipeline> pipeline;
    static int context = 0;
    if (context != Device::Context()) {
        pipeline.emplace();
        context = Device::Context();
    }
    return *pipeline;
}

// It may have to be uploaded first, and that takes this unit too.
void Bind(size_t unit, Texture& texture)
{
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));
    glBindTexture(GL_TEXTURE_2D, texture.Use());
}

constexpr uint32_t WHITE = ~0u;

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

uint32_t Mixed(uint32_t one, uint32_t other)
{
    if (one == WHITE)
        return other;
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8)
        mixed |= ((one >> shift & 0xFF) * (other >> shift & 0xFF) / 255) << shift;
    return mixed;
}

uint32_t Faded(uint32_t color, float alpha)
{
    return alpha >= 1 ? color : (color & 0xFFFFFF) | uint32_t(float(color >> 24) * alpha) << 24;
}

} // namespace

uint32_t Batch::Pack(Color color)
{
    const auto byte = [](float part) { return uint32_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

size_t Batch::Call::TextureCount() const
{
    return size_t(std::find(textures.begin(), textures.end(), nullptr) - textures.begin());
}

void Batch::SetClip(std::optional<Box> pixels)
{
    if (pixels == m_clip)
        return;
    m_clip = pixels;
    m_texture = nullptr;
}

void Batch::SetLight(const Light& light)
{
    m_light = light;
    m_texture = nullptr;
}

void Batch::SetLeast(Color least, bool glows)
{
    m_shading = (Pack(least) & 0xFFFFFF) | (glows ? GLOWS : 0);
}

// Makes room for more triangles of this texture. Answers what their vertices have to say of it.
uint32_t Batch::Open(Texture& texture, size_t indexCount)
{
    if (m_texture != &texture)
        Choose(texture);
    m_calls.back().indexCount += indexCount;
    m_calls.back().holdsLight |= (m_shading & SHINES) != 0;
    return m_shading | m_place << 24;
}

// Finds a place for a texture in the last call, or begins another one.
void Batch::Choose(Texture& texture)
{
    m_texture = &texture;
    if (m_calls.empty() || m_calls.back().clip != m_clip || m_calls.back().light != m_light)
        m_calls.push_back({{}, m_clip, m_light, m_indices.size()});
    m_place = PLAIN;
    if (&texture == &Texture::White())
        return;
    const auto isHere = [&](const Texture* one) { return !one || one == &texture; };
    const auto& known = m_calls.back().textures;
    m_place = uint32_t(std::find_if(known.begin(), known.end(), isHere) - known.begin());
    const bool isNew = m_place == TEXTURES || !known[m_place];
    const bool standsAlone = known[0] && (texture.HoldsOnePicture() || known[0]->HoldsOnePicture());
    if (m_place == TEXTURES || (isNew && standsAlone)) {
        m_calls.push_back({{}, m_clip, m_light, m_indices.size()});
        m_place = 0;
    }
    m_calls.back().textures[m_place] = &texture;
}

std::array<Batch::Vertex, 4> Batch::Corners(const Matrix& place, const Box& box, const Box& uv, Color color)
{
    const uint32_t packed = Pack(color);
    const glm::vec2 corner = place.Point(box.min);
    const glm::vec2 right = place.x * (box.max.x - box.min.x);
    const glm::vec2 up = place.y * (box.max.y - box.min.y);
    return {{{corner, uv.min, packed},
             {corner + right, {uv.max.x, uv.min.y}, packed},
             {corner + right + up, uv.max, packed},
             {corner + up, {uv.min.x, uv.max.y}, packed}}};
}

void Batch::Quad(Texture& texture, const Matrix& place, const Box& box, const Box& uv, Color color)
{
    const uint32_t shading = Open(texture, 6);
    Vertex* vertex = m_vertices.Grow(4);
    for (const Vertex& corner : Corners(place, box, uv, color))
        *vertex++ = {corner.position, corner.uv, corner.color, shading};
    JoinQuads(1);
}

void Batch::Quads(Texture& texture, std::span<const Vertex> corners, const Matrix& place, float alpha)
{
    const uint32_t shading = Open(texture, corners.size() / 4 * 6);
    Vertex* vertex = m_vertices.Grow(corners.size());
    for (const Vertex& corner : corners)
        *vertex++ = {place.Point(corner.position), corner.uv, Faded(corner.color, alpha), shading};
    JoinQuads(corners.size() / 4);
}

// Makes two triangles of every four vertices that came last.
void Batch::JoinQuads(size_t count)
{
    uint32_t first = uint32_t(m_vertices.size() - count * 4);
    uint32_t* index = m_indices.Grow(count * 6);
    for (; count > 0; --count, first += 4, index += 6)
        std::ranges::copy(std::array{first, first + 1, first + 2, first, first + 2, first + 3}, index);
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
    const uint32_t shading = Open(texture, triangles.size());
    const uint32_t first = uint32_t(m_vertices.size());
    const uint32_t packed = Pack(color);
    Vertex* to = m_vertices.Grow(vertices.size());
    for (const Vertex& vertex : vertices)
        *to++ = {place.Point(vertex.position), vertex.uv, Mixed(vertex.color, packed), shading};
    uint32_t* index = m_indices.Grow(triangles.size());
    for (const int32_t corner : triangles)
        *index++ = first + uint32_t(corner);
}

void Batch::Add(const Batch& other, float alpha)
{
    const uint32_t firstVertex = uint32_t(m_vertices.size());
    const size_t firstIndex = m_indices.size();
    Vertex* vertex = m_vertices.Grow(other.m_vertices.size());
    for (const Vertex& one : other.Vertices()) {
        *vertex = one;
        vertex++->color = Faded(one.color, alpha);
    }
    uint32_t* index = m_indices.Grow(other.m_indices.size());
    for (size_t i = 0; i < other.m_indices.size(); ++i)
        *index++ = firstVertex + other.m_indices.begin()[i];
    for (Call call : other.m_calls) {
        call.firstIndex += firstIndex;
        m_calls.push_back(call);
    }
    m_texture = nullptr;
}

std::vector<Texture*> Batch::Textures() const
{
    std::vector<Texture*> all;
    for (const Call& call : m_calls)
        all.insert(all.end(), call.textures.begin(), call.textures.begin() + ptrdiff_t(call.TextureCount()));
    return all;
}

void Batch::ForEachTriangle(
    const std::function<void(const Texture&, const Vertex&, const Vertex&, const Vertex&)>& function) const
{
    for (const Call& call : m_calls) {
        for (size_t i = call.firstIndex; i < call.firstIndex + call.indexCount; i += 3) {
            const auto corner = [&](size_t at) -> const Vertex& { return m_vertices.begin()[m_indices.begin()[at]]; };
            const uint32_t place = corner(i).shading >> 24 & PLAIN;
            function(place == PLAIN ? Texture::White() : *call.textures[place], corner(i), corner(i + 1),
                     corner(i + 2));
        }
    }
}

int Batch::Flush(glm::ivec2 screen)
{
    Pipeline& pipeline = UsePipeline();
    const int calls = Calls();
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_vertices.size() * sizeof(Vertex)), m_vertices.begin(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(m_indices.size() * 4), m_indices.begin(), GL_STREAM_DRAW);
    const Light* light = nullptr; // on the screen now
    for (const Call& call : m_calls) {
        if (call.light.picture && (!light || *light != call.light)) {
            light = &call.light;
            pipeline.light.Draw(*light, screen);
        }
        if (call.clip) {
            const glm::ivec2 min(glm::floor(call.clip->min));
            const glm::ivec2 size = glm::max(glm::ivec2(glm::ceil(call.clip->max)) - min, glm::ivec2(0));
            glEnable(GL_SCISSOR_TEST);
            glScissor(min.x, min.y, size.x, size.y);
        } else {
            glDisable(GL_SCISSOR_TEST);
        }
        const size_t textures = call.TextureCount();
        const Lit lit = !call.light.picture ? Lit::No : call.holdsLight ? Lit::Held : Lit::AsItFalls;
        const Program& program = pipeline.Use(textures, lit);
        glUniform2f(program.screen, float(screen.x), float(screen.y));
        glUniform1f(program.softness, call.light.softness);
        for (size_t i = 0; i < textures; ++i)
            Bind(i, *call.textures[i]);
        if (lit != Lit::No) {
            glActiveTexture(GL_TEXTURE0 + GLenum(textures));
            glBindTexture(GL_TEXTURE_2D, pipeline.light.Picture());
        }
        glDrawElements(GL_TRIANGLES, GLsizei(call.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(call.firstIndex * 4));
    }
    glDisable(GL_SCISSOR_TEST);
    Clear();
    return calls;
}

void Batch::Clear()
{
    m_vertices.Clear();
    m_indices.Clear();
    m_calls.clear();
    m_clip.reset();
    m_light = {};
    m_shading = SHINES;
    m_texture = nullptr;
}

} // namespace engine
