/*
 * Turns the tree of a place's template into the scene data the game reads, and checks that one can
 * get about in it. On construction the tree is flattened into a list of components, each with its
 * placement in the world, and the ways out are drawn from that list. Everything later works from
 * these two lists: Data() writes an entry for each kind of component it knows, and Check() walks
 * the paths between arrivals, ways out and signs. The list holds pointers into the stored
 * template, so that tree must stay as it is once the list is made.
 */
#include "place.h"

#include "core/space/geometry.h"
#include "engine/draw/outline.h"
#include "engine/object/register.h"
#include "engine/object/template.h"

#include <glm/geometric.hpp>

#include <set>
#include <sstream>

namespace {

using engine::Element;
using engine::Points;

constexpr glm::vec2 TASK_GROUND = {4, 3}; // round what a task is about
constexpr float BESIDE = 0.3f;            // so far from where one can walk somebody may stand

// The type of the fallback decides what is read: 0 reads an int, 0.0f a float. A missing attribute
// gives the fallback back.
template <class V>
V Read(const Element& element, std::string_view name, V value)
{
    if (const std::string* text = element.Attribute(name))
        engine::ReadValue(std::string_view(*text), value);
    return value;
}

engine::Matrix PlaceOf(const Element& object)
{
    // The scale is read first as one number for both axes, and that is the fallback when it is
    // then read as a pair.
    const glm::vec2 scale(Read(object, "scale", 1.0f));
    return engine::Matrix::From(Read(object, "pos", glm::vec2(0)), Read(object, "rotation", 0.0f),
                                Read(object, "scale", scale));
}

// In the world. "x y, x y ...", with a width the sides of a way.
Points CornersOf(const Element& shape, const engine::Matrix& place)
{
    Points points;
    std::istringstream text(shape.Attribute("points", ""));
    // ignore() drops the one character after each pair, the comma, so "0 0, 4 0" gives two points.
    // A number left without its partner is dropped.
    for (float x = 0, y = 0; text >> x >> y; text.ignore())
        points.emplace_back(x, y);
    // A way of n points becomes a ring of 2n corners, out along one side and back along the other.
    // The sides are reckoned from a copy, since the points are overwritten meanwhile. This comes
    // before the placing, so the object's scale widens the way too.
    if (const float half = Read(shape, "width", 0.0f) / 2; half > 0) {
        const Points way = points;
        for (size_t i = 0; i < way.size(); ++i)
            points[i] += engine::SideAt(way, false, i) * half;
        for (size_t i = way.size(); i-- > 0;)
            points.push_back(way[i] - engine::SideAt(way, false, i) * half);
    }
    for (glm::vec2& point : points)
        point = place.Point(point);
    return points;
}

Points Rectangle(glm::vec2 size, const engine::Matrix& place)
{
    // The corners go round the edge in order, half the size from the middle: 4 by 3 gives x from
    // -2 to 2 and y from -1.5 to 1.5 before the placing.
    Points corners;
    for (const glm::vec2 corner : {glm::vec2(-1, -1), {1, -1}, {1, 1}, {-1, 1}})
        corners.push_back(place.Point(corner * size / 2.0f));
    return corners;
}

// The middle, and the corners as seen from there.
std::string Outline(const Points& corners)
{
    if (corners.empty())
        return {};
    glm::vec2 least = corners.front(), most = least;
    for (const glm::vec2 corner : corners) {
        least = glm::min(least, corner);
        most = glm::max(most, corner);
    }
    // The middle is that of the bounding box, not the mean of the corners. Corners 0 0, 4 0, 4 2
    // give the middle 2 1 and the points "-2 -1 2 -1 2 1 ".
    const glm::vec2 middle = (least + most) / 2.0f;
    std::string text = fmt::format(R"(v3Pos="{:g} {:g} 0" arrayPoints=")", middle.x, middle.y);
    for (const glm::vec2 corner : corners)
        text += fmt::format("{:g} {:g} ", corner.x - middle.x, corner.y - middle.y);
    return text + '"';
}

bool IsCreature(const Element& component)
{
    return component.name.starts_with("CWorldObjCreater_Monster") || component.name.starts_with("CWorldObjCreater_NPC");
}

// Depth first: a child is tried before what is below it, and that before the next child. The
// object itself is not tried, and the start of a name is enough to match.
const Element* FindBelow(const Element& object, std::string_view start)
{
    for (const Element& child : object.children) {
        if (child.name.starts_with(start))
            return &child;
        if (const Element* found = FindBelow(child, start))
            return found;
    }
    return nullptr;
}

// The places that one can choose between there, as CSceneData has them.
std::string FerryOf(const Element& wayOut)
{
    std::string places;
    // Goals 3 and 7 give listFerry="3+7"; a goal without a number counts as 0. With no root or no
    // goals the attribute is left out altogether.
    const Element* root = FindBelow(wayOut, "CGoOutRoot_Scene");
    for (const Element& goal : root ? root->children : std::vector<Element>())
        places += fmt::format("{}{}", places.empty() ? "" : "+", goal.Attribute("nSceneID", "0"));
    return places.empty() ? "" : fmt::format(R"( listFerry="{}")", places);
}

// From how far one can use what a sign stands over; 0 for all that is none.
float ReachOf(const Element& component)
{
    const bool isSign = component.name.starts_with("COperatePointView");
    return isSign ? CUnitUtil::TranslateToWorld(Read(component, "m_fActiveDistance", 0.0f)) : 0;
}

} // namespace

Place::Place(Element expanded, std::string paths)
    : m_template(std::move(expanded)), m_paths(engine::NavMesh::Load("", std::move(paths)))
{
    // Works on m_template, not on the parameter, which has been moved from by now.
    Collect(m_template, {}, false);
    for (const Part& part : m_parts) {
        if (part.element->name == "CGoOutRoot_Scene")
            AddWaysOut(part);
    }
}

// A component takes the placement of the object that holds it, while an object goes down a level
// with its own placement applied within its parent's. isWall is passed by value, so it holds for
// all below an object called "Walls" but not for that object's siblings.
void Place::Collect(const Element& object, const engine::Matrix& around, bool isWall)
{
    const engine::Matrix place = around * PlaceOf(object);
    isWall |= object.Attribute("name", "") == "Walls";
    for (const Element& child : object.children) {
        if (engine::IsComponent(child))
            m_parts.push_back({&child, &object, place, isWall});
        else
            Collect(child, place, isWall);
    }
}

void Place::AddWaysOut(const Part& part)
{
    const Element* sign = FindBelow(*part.object, "COperatePointView");
    const float reach = sign ? ReachOf(*sign) : 0;
    const auto add = [&](const Element& goal, std::string_view place, std::string_view arrival) {
        m_waysOut.push_back({part.element, part.place.origin, reach, Read(goal, place, 0), Read(goal, arrival, 0)});
    };
    // The root is a way out itself, and so is each of its children, only with other attribute
    // names. All share one spot and one reach: a root with two children gives three ways.
    add(*part.element, "m_nRootID", "m_nSpawnPointID");
    for (const Element& goal : part.element->children)
        add(goal, "nSceneID", "nSpawnPointID");
}

bool Place::HasArrival(int number) const
{
    // An arrival without nID counts as number 0.
    return std::any_of(m_parts.begin(), m_parts.end(), [&](const Part& part) {
        return part.element->name == "CPlayerSpawnPoint" && Read(*part.element, "nID", 0) == number;
    });
}

std::string Place::Data() const
{
    // Entries with the same line keep the order in which they were added, as a multimap promises.
    std::multimap<int, std::string> entries; // by their lines
    for (const Part& part : m_parts) {
        const Element& element = *part.element;
        const glm::vec2 at = part.place.origin;
        const auto id = [&](std::string_view name) { return element.Attribute(name, "0"); };
        const auto add = [&]<class... Values>(fmt::format_string<Values...> entry, Values&&... values) {
            entries.emplace(element.line, fmt::format(entry, std::forward<Values>(values)...));
        };
        if (element.name == "CWorldObjCreater_SceneObj") {
            add(R"(<listSceneobjData nID="{}" v3Pos="{:g} {:g} 0"/>)", id("m_nRootID"), at.x, at.y);
        } else if (IsCreature(element)) {
            add(R"(<listMonsterData nID="{}" v3Pos="{:g} {:g} 0"/>)", id("m_nRootID"), at.x, at.y);
        } else if (element.name == "CPlayerSpawnPoint") {
            // The angle is that of the placement's x axis, so turns of the objects around it count
            // too: an axis of 0 1 gives 90.
            const float angle = glm::degrees(std::atan2(part.place.x.y, part.place.x.x));
            add(R"(<listPlayerSpawnPointData nID="{}" v2Pos="{:g} {:g}" v3EulerAngle="0 0 {:g}"/>)", id("nID"), at.x,
                at.y, angle);
        } else if (element.name == "CMapWayOut") {
            // All attributes are passed on under their own names except fAngle, which goes into
            // v3Rot. The list of goals is added only when the way names no single scene.
            std::string fields; // the others are called as there
            for (const auto& [name, value] : element.attributes)
                fields += name == "fAngle" ? "" : fmt::format(R"( {}="{}")", name, value);
            if (!element.Attribute("nSceneID"))
                fields += FerryOf(*part.object);
            add(R"(<listGoOutPointData{} v2Pos="{:g} {:g}" v3Rot="0 0 {}"/>)", fields, at.x, at.y, id("fAngle"));
        } else if (element.name == "CMapTaskBoard") {
            add(R"(<listTaskBoard v2Pos="{:g} {:g}"/>)", at.x, at.y);
        } else if (element.name == "CMapTask") {
            // Without points of its own a task gets the fixed ground round its spot. Only the
            // origin is handed on there, so the object's turn and scale leave it as it is.
            const Points ground =
                element.Attribute("points") ? CornersOf(element, part.place) : Rectangle(TASK_GROUND, {.origin = at});
            add(R"(<listTaskFinishAreaData nTaskID="{}" {}/>)", id("nTaskID"), Outline(ground));
        } else if (element.name == "CEventArea_Show") {
            if (const Element* ground = FindBelow(*part.object, "Polygon"))
                add(R"(<listEventAreaData nID="{}" {}/>)", id("m_nEventAreaID"),
                    Outline(CornersOf(*ground, part.place)));
        } else if (part.isWall && (element.name == "Polygon" || element.name == "Box")) {
            // Shapes count as colliders only below "Walls". A Box without a size is 1 by 1 before
            // its object's placement is applied.
            const Points wall = element.name == "Polygon" ? CornersOf(element, part.place)
                                                          : Rectangle(Read(element, "size", glm::vec2(1)), part.place);
            add("<listColliderData {}/>", Outline(wall));
        }
    }
    std::string text = "<CSceneData>";
    int line = 1;
    for (const auto& [wanted, entry] : entries) {
        text.append(size_t(std::max(wanted - line, 0)), '\n');
        line = std::max(wanted, line);
        text += entry;
    }
    return text + "</CSceneData>\n";
}

void Place::Check(engine::Faults& faults) const
{
    std::vector<glm::vec2> arrivals;
    // Looks for a walkable spot near the goal, then for a path to it. The end of the path is
    // measured against the goal again, so one that stops too far off does not count.
    const auto isReached = [&](glm::vec2 from, glm::vec2 to, float within) {
        const auto near = m_paths->Nearest(to, within);
        const engine::Path path = near ? m_paths->Find(from, *near) : engine::Path();
        return !path.corners.empty() && glm::distance(path.corners.back(), to) <= within;
    };
    for (const Part& part : m_parts) {
        if (part.element->name != "CPlayerSpawnPoint")
            continue;
        const glm::vec2 at = part.place.origin;
        const auto leadsOn = [&](const WayOut& way) { return isReached(at, way.at, way.reach); };
        // Only arrivals that pass both tests are kept for judging the signs below. A place without
        // ways out needs none to lead on.
        if (!m_paths->Nearest(at, BESIDE))
            faults.push_back(part.element->Wrong("one arrives where nobody can walk"));
        else if (!m_waysOut.empty() && std::none_of(m_waysOut.begin(), m_waysOut.end(), leadsOn))
            faults.push_back(part.element->Wrong("no way leads on from where one arrives"));
        else
            arrivals.push_back(at);
        // Measured straight, not along a path, and for every arrival, even one already at fault.
        // With a reach of 2, an arrival 1.5 away is reported.
        for (const WayOut& way : m_waysOut) {
            if (glm::distance(way.at, at) <= way.reach)
                faults.push_back(part.element->Wrong(
                    fmt::format("one arrives within reach of the way to {}, which is {:.2f}", way.place, way.reach)));
        }
    }
    std::set<std::pair<bool, std::string>> ids; // creatures and things have their own
    for (const Part& part : m_parts) {
        const glm::vec2 at = part.place.origin;
        const std::string* id = part.element->Attribute("m_nRootID");
        // The name is tested first, so numbers of other components are not recorded. A creature 5
        // and a thing 5 may stand together, two creatures 5 may not; the numbers are compared as
        // text.
        if (id && part.element->name.starts_with("CWorldObjCreater") &&
            !ids.emplace(IsCreature(*part.element), *id).second)
            faults.push_back(part.element->Wrong(*id + " stands here twice"));
        if (IsCreature(*part.element) && !m_paths->Nearest(at, BESIDE))
            faults.push_back(part.element->Wrong("nobody can walk where this one stands"));
        const float reach = ReachOf(*part.element);
        // One good arrival from which the sign can be reached is enough. With no good arrival at
        // all, none_of is true and every sign with a reach is reported.
        if (reach > 0 && std::none_of(arrivals.begin(), arrivals.end(),
                                      [&](glm::vec2 arrival) { return isReached(arrival, at, reach); }))
            faults.push_back(part.element->Wrong("nobody can walk to it"));
    }
}
