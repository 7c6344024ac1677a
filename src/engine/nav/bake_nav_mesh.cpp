#include "engine/nav/bake_nav_mesh.h"

#include "engine/asset/bake_cache.h"
#include "engine/nav/ground.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <fstream>

namespace engine {

namespace {

constexpr const char* VERSION = "2"; // of this file: another one makes all meshes anew
constexpr float CELL = 0.1f;
constexpr float HEIGHT = 2;
constexpr float RADIUS = 0.3f; // of whoever walks there
constexpr int MOST_GATES = RC_WALKABLE_AREA - 1;
constexpr int CORNERS = 6; // of a polygon of the mesh

bool IsNeeded(const Element& component)
{
    const Class* type = Class::Find(component.name);
    const std::unique_ptr<Component> made = type ? type->Make() : nullptr;
    return dynamic_cast<const Collider*>(made.get()) || dynamic_cast<const Body*>(made.get()) ||
           dynamic_cast<const Ground*>(made.get()) || dynamic_cast<const Gate*>(made.get());
}

// The template with nothing in it but what paths depend on.
Element Bare(const Element& element)
{
    Element bare = element;
    bare.children.clear();
    for (const Element& child : element.children) {
        if (!IsComponent(child))
            bare.children.push_back(Bare(child));
        else if (IsNeeded(child))
            bare.children.push_back(child);
    }
    return bare;
}

Points Placed(const Object& object, Points points)
{
    for (glm::vec2& point : points)
        point = object.WorldMatrix().Point(point);
    return points;
}

std::vector<float> Flat(const Points& points)
{
    std::vector<float> flat;
    for (const glm::vec2 point : points)
        flat.insert(flat.end(), {point.x, 0, point.y});
    return flat;
}

// Cells are marked one after another; then the library makes polygons of what is marked alike.
class Floor {
public:
    explicit Floor(const std::vector<Points>& grounds)
    {
        std::vector<float> corners;
        std::vector<int> triangles;
        for (const Points& ground : grounds) {
            const int first = int(corners.size() / 3);
            for (const int corner : Triangles(ground))
                triangles.push_back(first + corner);
            const std::vector<float> flat = Flat(ground);
            corners.insert(corners.end(), flat.begin(), flat.end());
        }
        const std::vector<unsigned char> areas(triangles.size() / 3, RC_WALKABLE_AREA);
        float least[3], most[3];
        int width = 0, depth = 0;
        rcCalcBounds(corners.data(), int(corners.size() / 3), least, most);
        most[1] += HEIGHT;
        rcCalcGridSize(least, most, CELL, &width, &depth);
        rcHeightfield cells;
        rcCreateHeightfield(&m_context, cells, width, depth, least, most, CELL, CELL);
        rcRasterizeTriangles(&m_context, corners.data(), int(corners.size() / 3), triangles.data(), areas.data(),
                             int(areas.size()), cells, 1);
        rcBuildCompactHeightfield(&m_context, int(HEIGHT / CELL), 1, cells, m_cells);
        rcErodeWalkableArea(&m_context, int(std::lround(RADIUS / CELL)), m_cells);
    }

    // As near as one can come to it.
    void Mark(const Points& shape, int area)
    {
        const std::vector<float> corners = Flat(Grown(shape, RADIUS));
        rcMarkConvexPolyArea(&m_context, corners.data(), int(corners.size() / 3), -HEIGHT, HEIGHT,
                             static_cast<unsigned char>(area), m_cells);
    }

    std::string MakeMesh()
    {
        constexpr int LEAST = 16, JOINED = 400; // cells of a region
        constexpr float ERROR = 1.1f;           // in cells
        rcContourSet contours;
        rcPolyMesh mesh;
        rcBuildDistanceField(&m_context, m_cells);
        rcBuildRegions(&m_context, m_cells, 0, LEAST, JOINED);
        rcBuildContours(&m_context, m_cells, ERROR, 0, contours);
        rcBuildPolyMesh(&m_context, contours, CORNERS, mesh);
        for (int i = 0; i < mesh.npolys; ++i) {
            if (mesh.areas[i] == RC_WALKABLE_AREA)
                mesh.areas[i] = 0;
            mesh.flags[i] = 1;
        }

        dtNavMeshCreateParams params{};
        params.verts = mesh.verts;
        params.vertCount = mesh.nverts;
        params.polys = mesh.polys;
        params.polyFlags = mesh.flags;
        params.polyAreas = mesh.areas;
        params.polyCount = mesh.npolys;
        params.nvp = mesh.nvp;
        params.walkableHeight = HEIGHT;
        params.walkableRadius = RADIUS;
        params.walkableClimb = CELL;
        params.cs = mesh.cs;
        params.ch = mesh.ch;
        params.buildBvTree = true;
        std::copy_n(mesh.bmin, 3, params.bmin);
        std::copy_n(mesh.bmax, 3, params.bmax);
        unsigned char* data = nullptr;
        int size = 0;
        if (!dtCreateNavMeshData(&params, &data, &size))
            return {};
        const std::string bytes(reinterpret_cast<const char*>(data), size_t(size));
        dtFree(data);
        return bytes;
    }

private:
    rcContext m_context{false};
    rcCompactHeightfield m_cells;
};

std::string Bake(const Object& place)
{
    std::vector<Points> grounds;
    for (const Ground* ground : place.GetAllBelow<Ground>())
        grounds.push_back(Placed(ground->GetObject(), ground->Outline()));
    Floor floor(grounds);

    const std::vector<Gate*> gates = place.GetAllBelow<Gate>();
    const auto mark = [&](const Collider& collider, int area) {
        if (collider.IsTrigger() || collider.GetObject().GetAbove<Body>())
            return;
        for (const Points& part : collider.Parts())
            floor.Mark(Placed(collider.GetObject(), part), area);
    };
    for (const Collider* collider : place.GetAllBelow<Collider>(Search::ActiveOnly)) {
        if (!collider->GetObject().Get<Gate>() && collider->IsEnabled())
            mark(*collider, RC_NULL_AREA);
    }
    for (size_t i = 0; i < gates.size(); ++i) {
        for (const auto& component : gates[i]->GetObject().Components()) {
            if (const Collider* collider = dynamic_cast<const Collider*>(component.get()))
                mark(*collider, int(i) + 1);
        }
    }
    return floor.MakeMesh();
}

} // namespace

std::string BakeNavMesh(Element& place, const std::filesystem::path& cache, Faults& faults)
{
    const Element bare = Bare(place);
    const std::string text = WriteMarkup(bare);
    if (text.find("<Ground") == std::string::npos)
        return {};
    Element paths = place.children.front();
    paths.name = "Paths";
    paths.attributes = {{"mesh", place.Attribute("name", "")}};
    paths.children.clear();
    place.children.front().children.push_back(paths);

    const std::filesystem::path file = cache / (ContentKey(text, VERSION) + ".mesh");
    if (std::filesystem::exists(file))
        return ReadFile(file);
    const auto compiled = Template::Compile(bare, faults);
    if (!compiled)
        return {};
    // Nothing in it wakes up below an object that is off.
    Object& nowhere = Object::Make("");
    nowhere.SetActive(false);
    Object& made = compiled->Instantiate(&nowhere);
    if (made.GetAllBelow<Gate>().size() > MOST_GATES)
        faults.push_back(place.Wrong(fmt::format("a place can have {} gates at most", MOST_GATES)));
    const std::string mesh = Bake(made);
    nowhere.DestroyNow();
    World::Get().EndFrame(); // frees it
    if (mesh.empty())
        faults.push_back(place.Wrong("nobody can walk anywhere on its Ground"));
    std::filesystem::create_directories(cache);
    MakeFile(file,
             [&](const std::filesystem::path& half) { return bool(std::ofstream(half, std::ios::binary) << mesh); });
    return mesh;
}

} // namespace engine
