#include "engine/asset/bake_light.h"

#include "engine/asset/assets.h"
#include "engine/asset/bake_cache.h"
#include "engine/asset/packed_picture.h"
#include "engine/draw/place_light.h"
#include "engine/draw/screen.h"
#include "engine/object/template.h"
#include "engine/object/world.h"

#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/vec3.hpp>

#include <set>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view VERSION = "2"; // a new one makes every light again
constexpr float PIXELS_PER_UNIT = 25;
constexpr float LARGEST = 2048; // of a side; every graphics card takes that
constexpr int FINE = 3;         // outlines are drawn so much larger, for soft edges
constexpr float INTO_WALLS = 0.13f;
constexpr float LAMP_SIZE = 0.1f; // half of it; the larger, the softer are the edges of what it throws
constexpr int LAMP_POINTS = 12;

// A lamp falls off in three rings: how much is left at which part of its radius.
constexpr std::pair<float, float> RINGS[] = {{0, 1},         {0.15f, 0.914f}, {0.27f, 0.828f}, {0.4f, 0.61f},
                                             {0.5f, 0.524f}, {0.59f, 0.453f}, {0.72f, 0.265f}, {0.8f, 0.2f},
                                             {0.9f, 0.085f}, {1, 0}};

float LeftAt(float part)
{
    if (part >= 1)
        return 0;
    const auto* next =
        std::find_if(std::begin(RINGS) + 1, std::end(RINGS), [&](auto ring) { return part < ring.first; });
    const auto [from, more] = next[-1];
    const auto [to, less] = *next;
    return glm::mix(more, less, (part - from) / (to - from));
}

// Of the components: those of the light, and what says how it stands to it.
bool MattersForLight(const Element& component)
{
    static const std::set<std::string> lights{"PlaceLight", "LightArea", "Lamp"};
    return lights.contains(component.name) || component.Attribute("cutsLight") || component.Attribute("shade");
}

// The place with nothing but that, so that most changes to a place leave its light alone, and nothing of the game runs here.
Element OnlyLight(const Element& object)
{
    Element kept = object;
    kept.children.clear();
    for (const Element& child : object.children) {
        if (IsComponent(child) ? MattersForLight(child) : child.Attribute("active", "") != "no")
            kept.children.push_back(IsComponent(child) ? child : OnlyLight(child));
    }
    std::erase_if(kept.children, [](const Element& child) { return !IsComponent(child) && child.children.empty(); });
    return kept;
}

// What is drawn where, yes or no.
class Stencil {
public:
    explicit Stencil(glm::ivec2 size) : m_size(size), m_marked(size_t(size.x) * size_t(size.y)) {}

    // `view` leads from the world to its pixels.
    void Draw(Renderer& renderer, const Matrix& view, bool mark)
    {
        Batch batch;
        renderer.Draw(batch, view);
        batch.ForEachTriangle(
            [&](const Texture& texture, const auto& a, const auto& b, const auto& c) { Fill(texture, a, b, c, mark); });
    }
    bool Has(glm::ivec2 at) const
    {
        return at.x >= 0 && at.y >= 0 && at.x < m_size.x && at.y < m_size.y && m_marked[Index(at)];
    }
    // The part of a larger pixel that is marked.
    float Part(glm::ivec2 pixel) const
    {
        int marked = 0;
        for (int i = 0; i < FINE * FINE; ++i)
            marked += Has(pixel * FINE + glm::ivec2(i % FINE, i / FINE));
        return float(marked) / (FINE * FINE);
    }

private:
    size_t Index(glm::ivec2 at) const { return size_t(at.y) * size_t(m_size.x) + size_t(at.x); }

    void Fill(const Texture& texture, const Batch::Vertex& a, const Batch::Vertex& b, const Batch::Vertex& c, bool mark)
    {
        if ((a.color >> 24) < 128)
            return;
        const auto cross = [](glm::vec2 u, glm::vec2 v) { return u.x * v.y - u.y * v.x; };
        const glm::vec2 ab = b.position - a.position, ac = c.position - a.position;
        const float area = cross(ab, ac);
        if (area == 0)
            return;
        const glm::vec2 least = glm::min(a.position, glm::min(b.position, c.position));
        const glm::vec2 most = glm::max(a.position, glm::max(b.position, c.position));
        const glm::ivec2 from = glm::max(glm::ivec2(glm::floor(least)), glm::ivec2(0));
        const glm::ivec2 to = glm::min(glm::ivec2(glm::ceil(most)), m_size);
        for (int y = from.y; y < to.y; ++y) {
            for (int x = from.x; x < to.x; ++x) {
                const glm::vec2 way = glm::vec2(x, y) + 0.5f - a.position;
                const float toB = cross(way, ac) / area, toC = cross(ab, way) / area;
                if (toB < 0 || toC < 0 || toB + toC > 1)
                    continue;
                if (texture.AlphaAt(a.uv + (b.uv - a.uv) * toB + (c.uv - a.uv) * toC) >= 128)
                    m_marked[Index({x, y})] = mark;
            }
        }
    }

    glm::ivec2 m_size;
    std::vector<uint8_t> m_marked;
};

// How far a lamp reaches in each direction before a wall stops it.
class Reach {
public:
    Reach(const Stencil& walls, glm::vec2 from, float radius) : m_from(from)
    {
        m_distances.resize(size_t(std::ceil(radius * glm::two_pi<float>())));
        for (size_t i = 0; i < m_distances.size(); ++i) {
            const float angle = (float(i) + 0.5f) / float(m_distances.size()) * glm::two_pi<float>();
            m_distances[i] = Follow(walls, {std::cos(angle), std::sin(angle)}, radius);
        }
    }

    // 1 where it shines, 0 where it doesn't; one pixel lies between them.
    float At(glm::vec2 pixel) const
    {
        const glm::vec2 way = pixel - m_from;
        const float turn = std::atan2(way.y, way.x) / glm::two_pi<float>();
        const size_t direction = size_t((turn < 0 ? turn + 1 : turn) * float(m_distances.size()));
        return std::clamp(m_distances[direction % m_distances.size()] - glm::length(way) + 0.5f, 0.0f, 1.0f);
    }

private:
    // A lamp may hang on a wall: it begins to count when it is out of that.
    float Follow(const Stencil& walls, glm::vec2 direction, float radius) const
    {
        const float deepest = INTO_WALLS * PIXELS_PER_UNIT * FINE;
        float deep = 0;
        bool isOut = false;
        for (float way = 0; way < radius * FINE; ++way) {
            const bool isWall = walls.Has(glm::ivec2(glm::floor(m_from * float(FINE) + direction * way)));
            isOut |= !isWall;
            deep += isOut && isWall;
            if (deep > deepest)
                return way / FINE;
        }
        return radius + 1;
    }

    glm::vec2 m_from;
    std::vector<float> m_distances;
};

// A colour of the light, and the same where the sun doesn't reach.
struct Ambient {
    Points outline; // in pixels; none: everywhere
    float soft = 1;
    glm::vec3 lit;
    glm::vec3 shaded;

    template <class Light>
    Ambient(const Light& light, const Matrix& view, float scale)
        : lit(glm::vec3(light.color.r, light.color.g, light.color.b) * light.strength),
          shaded(light.shade.a > 0 ? glm::vec3(light.shade.r, light.shade.g, light.shade.b) : lit)
    {
        if constexpr (std::is_same_v<Light, LightArea>) {
            soft = std::max(light.soft * scale, soft);
            for (const glm::vec2 point : light.points)
                outline.push_back((view * light.GetObject().WorldMatrix()).Point(point));
        }
    }

    float PartAt(glm::vec2 pixel) const
    {
        if (outline.empty())
            return 1;
        const float distance = DistanceTo(outline, pixel);
        return std::clamp(0.5f + (IsInside(outline, pixel) ? distance : -distance) / soft, 0.0f, 1.0f);
    }
};

// A lamp, and where it reaches from several points of it.
struct Shine {
    glm::vec2 from;
    float radius;
    glm::vec3 color;
    std::vector<Reach> reaches{};

    void Spread(const Stencil& walls)
    {
        for (int i = 0; i < LAMP_POINTS; ++i) {
            const float angle = float(i) * 2.4f; // the golden angle: an even spread over a disc
            const float out = LAMP_SIZE * PIXELS_PER_UNIT * std::sqrt((float(i) + 0.5f) / LAMP_POINTS);
            reaches.emplace_back(walls, from + glm::vec2(std::cos(angle), std::sin(angle)) * out, radius);
        }
    }
    glm::vec3 At(glm::vec2 pixel) const
    {
        const float left = LeftAt(glm::distance(pixel, from) / radius);
        if (left <= 0)
            return glm::vec3(0);
        float seen = 0;
        for (const Reach& reach : reaches)
            seen += reach.At(pixel);
        return color * (left * seen / LAMP_POINTS);
    }
};

// Works in pixels of the picture, row 0 at the bottom.
class LightBaker {
public:
    LightBaker(const Object& place, const PlaceLight& light)
        : m_place(place),
          m_light(light),
          m_scale(std::min(PIXELS_PER_UNIT, LARGEST / std::max(Extent().x, Extent().y))),
          m_size(glm::ceil(Extent() * m_scale)),
          m_view{{m_scale, 0}, {0, m_scale}, -light.from * m_scale}
    {}

    Pixels Bake() const
    {
        const glm::vec2 screen = Screen::Size();
        Screen::SetSize(m_size * FINE); // what lies beyond it isn't drawn
        const std::vector<Ambient> ambients = Ambients();
        const auto [shades, covers] = ShadesAndCovers();
        const std::vector<Shine> shines = Shines();
        Screen::SetSize(screen);

        Pixels picture(m_size);
        InParallel(size_t(m_size.y), [&](size_t row) {
            for (int x = 0; x < m_size.x; ++x) {
                const glm::ivec2 pixel(x, m_size.y - 1 - int(row));
                const glm::vec2 middle = glm::vec2(pixel) + 0.5f;
                const float shaded = IsCovered(covers, pixel) ? 0 : shades.Part(pixel);
                glm::vec3 light(0);
                for (const Ambient& ambient : ambients)
                    light = glm::mix(light, glm::mix(ambient.lit, ambient.shaded, shaded), ambient.PartAt(middle));
                for (const Shine& shine : shines)
                    light += shine.At(middle);
                light /= std::max({light.x, light.y, light.z, Batch::BRIGHTEST}); // all three, to keep its hue
                picture.Row(int(row))[x] = Batch::Pack({light.x, light.y, light.z});
            }
        });
        return picture;
    }

private:
    glm::vec2 Extent() const { return glm::max(m_light.to - m_light.from, glm::vec2(1)); }
    Matrix FineView() const { return Matrix{{FINE, 0}, {0, FINE}, {0, 0}} * m_view; }

    std::vector<Ambient> Ambients() const
    {
        std::vector<Ambient> ambients{{m_light, m_view, m_scale}};
        for (const LightArea* area : m_place.GetAllBelow<LightArea>())
            ambients.emplace_back(*area, m_view, m_scale);
        return ambients;
    }

    std::pair<Stencil, Stencil> ShadesAndCovers() const
    {
        Stencil shades(m_size * FINE), covers(m_size * FINE);
        for (Renderer& renderer : Renderer::Running()) {
            if (renderer.ShadeLength() <= 0)
                continue;
            covers.Draw(renderer, FineView(), true);
            shades.Draw(renderer, FineView() * Matrix{{1, 0}, {0, 1}, m_light.sun * renderer.ShadeLength()}, true);
        }
        return {std::move(shades), std::move(covers)};
    }

    // What throws shade lies in none. Its outermost pixel counts as ground: there the shade fades out below its ink.
    static bool IsCovered(const Stencil& covers, glm::ivec2 pixel)
    {
        for (const glm::ivec2 way : {glm::ivec2(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
            if (!covers.Has((pixel + way) * FINE + FINE / 2))
                return false;
        }
        return true;
    }

    std::vector<Shine> Shines() const
    {
        Stencil walls(m_size * FINE);
        for (Renderer& renderer : Renderer::Running()) {
            if (renderer.CutsLight() || renderer.ShadeLength() <= 0) // light passes below a crown
                walls.Draw(renderer, FineView(), renderer.CutsLight());
        }
        std::vector<Shine> shines;
        for (const Lamp* lamp : m_place.GetAllBelow<Lamp>()) {
            shines.push_back({m_view.Point(lamp->GetObject().Position()), lamp->radius * m_scale,
                              glm::vec3(lamp->color.r, lamp->color.g, lamp->color.b) * lamp->strength});
        }
        InParallel(shines.size(), [&](size_t i) { shines[i].Spread(walls); });
        return shines;
    }

    const Object& m_place;
    const PlaceLight& m_light;
    const float m_scale; // pixels of a unit
    const glm::ivec2 m_size;
    const Matrix m_view;
};

} // namespace

std::optional<fs::path> BakeLight(const Element& place, const BakedPictures& pictures, const fs::path& cache)
{
    const Element kept = OnlyLight(place);
    Faults faults;
    std::vector<Reading::WantedAsset> wanted;
    const auto compiled = Template::Compile(kept, faults, &wanted);
    if (!faults.empty())
        return std::nullopt;

    std::string key = ContentKey(WriteMarkup(kept), VERSION);
    std::vector<const BakedPicture*> needed;
    for (const Reading::WantedAsset& asset : wanted) {
        if (const BakedPicture* picture = pictures.Find(asset.name)) {
            key = ContentKey(picture->key, key);
            needed.push_back(picture);
        }
    }
    const fs::path file = cache / fmt::format("light_{}.png", key);
    if (fs::exists(file))
        return file;

    ArchiveEntries entries;
    for (const BakedPicture* picture : needed) {
        const BakedTexture& texture = pictures.textures[size_t(picture->texture)];
        entries["Sprite/" + picture->name] = pictures.Describe(*picture);
        if (!entries.contains("Texture/" + texture.name))
            AddPicture(entries, texture.name, texture.file);
    }
    const Bundle bundle(std::move(entries));
    Object& object = compiled->Instantiate();
    const PlaceLight* light = object.GetBelow<PlaceLight>();
    const bool done =
        light && MakeFile(file, [&](const fs::path& png) { return WritePng(png, LightBaker(object, *light).Bake()); });
    object.DestroyNow();
    World::Get().EndFrame();
    return done ? std::optional(file) : std::nullopt;
}

} // namespace engine
