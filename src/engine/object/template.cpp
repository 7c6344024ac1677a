/*
 * Turns markup into a flat, depth-first list of nodes and clones objects from it. Compile() works
 * in two steps: AddNode() and AddPart() lay down nodes and parts and note in a shared list whose
 * fields are still unread, then these are read, as their references may point to nodes that come
 * later. What is wrong goes into the faults, and reading goes on with the rest. Instantiate()
 * builds the tree in three passes: objects with their components, field values, activation.
 */
#include "engine/object/template.h"

#include "engine/app/log.h"
#include "engine/object/world.h"

namespace engine {

namespace {

struct Anchor {
    std::string_view word;
    glm::vec2 min;
    glm::vec2 max;
};
// Both corners are parts of the width and the height, with y growing upwards: "top" is 1. Where
// min and max differ, the rect stretches along that axis.
constexpr Anchor ANCHORS[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}}, {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},        {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},       {"top-left", {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}},          {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},       {"fill", {0, 0}, {1, 1}},
    {"fill-x", {0, 0.5f}, {1, 0.5f}},       {"fill-y", {0.5f, 0}, {0.5f, 1}},
    {"fill-top", {0, 1}, {1, 1}},           {"fill-bottom", {0, 0}, {1, 0}},
    {"fill-left", {0, 0}, {0, 1}},          {"fill-right", {1, 0}, {1, 1}},
};

// Reads an attribute if it is there; what doesn't parse is a fault.
template <class V>
bool ReadAttribute(const Element& element, std::string_view name, V& value, Faults& faults)
{
    const std::string* text = element.Attribute(name);
    if (!text)
        return false;
    if (!ReadValue(std::string_view(*text), value))
        faults.push_back(element.Wrong(fmt::format("{}=\"{}\" isn't {}", name, *text, Written<V>())));
    // True tells that the attribute is there, even if its text was a fault.
    return true;
}

// Moves the sides of a stretched axis inwards; on any other axis `stretched` is 0 and the margin
// has no effect. With 10 at the least side, 20 at the most and a pivot of 0.5, extra shrinks by 30
// and position moves by 10 * 0.5 - 20 * 0.5 = -5.
void ReadMargin(const Element& element, glm::vec2 stretched, Rect::Start& start, Faults& faults)
{
    Sides margin;
    if (!ReadAttribute(element, "margin", margin, faults))
        return;
    start.extra -= (margin.least + margin.most) * stretched;
    start.position += (margin.least * (glm::vec2(1) - start.pivot) - margin.most * start.pivot) * stretched;
}

std::optional<Rect::Start> ReadRect(const Element& element, Faults& faults)
{
    const std::string* at = element.Attribute("at");
    if (!at && !element.Attribute("size"))
        return std::nullopt;
    const std::string_view word = at ? std::string_view(*at) : "center";
    const auto* anchor =
        std::find_if(std::begin(ANCHORS), std::end(ANCHORS), [&](const Anchor& one) { return one.word == word; });
    Anchor point;
    if (ReadValue(word, point.min)) { // parts of the width and the height
        point.max = point.min;
        anchor = &point;
    }
    if (anchor == std::end(ANCHORS)) {
        std::string known;
        for (const Anchor& one : ANCHORS)
            known += fmt::format(" {}", one.word);
        faults.push_back(element.Wrong(fmt::format("there is no place called at=\"{}\", but:{}", word, known)));
        // Still a rect, so that AddPart() doesn't add a second fault about a missing one.
        return Rect::Start{};
    }
    // Unless told otherwise, the pivot is the middle of the anchors: "top-left" gives (0, 1), so
    // the rect hangs inside that corner, and "fill" gives (0.5, 0.5).
    Rect::Start start{anchor->min, anchor->max, (anchor->min + anchor->max) * 0.5f};
    const glm::vec2 stretched = anchor->max - anchor->min;
    ReadAttribute(element, "pivot", start.pivot, faults);
    ReadAttribute(element, "pos", start.position, faults);
    ReadAttribute(element, "size", start.extra, faults);
    // A size counts only where nothing stretches: "fill-x" with size="360 24" leaves (0, 24). This
    // must come before the margin, which writes to the stretched axes.
    start.extra *= glm::vec2(1) - stretched;
    ReadMargin(element, stretched, start, faults);
    return start;
}

} // namespace

std::unique_ptr<Template> Template::Load(std::string_view name, std::string text)
{
    Faults faults;
    const Element element = ReadMarkup(text, std::string(name), faults);
    auto made = Compile(element, faults);
    for (const Fault& fault : faults)
        log::Write(log::Level::Error, fault.Text());
    return made;
}

std::unique_ptr<Template> Template::Compile(const Element& element, Faults& faults,
                                            std::vector<Reading::WantedAsset>* wanted)
{
    auto made = std::make_unique<Template>();
    std::vector<Unread> unread;
    for (const Element& child : element.children)
        made->AddNode(child, -1, faults, unread);
    if (made->m_nodes.empty()) {
        faults.push_back(element.Wrong("there is no object in it"));
        return nullptr;
    }
    for (const auto& [node, index, text] : unread) {
        const auto find = [&, from = int(node)](std::string_view path) { return made->FindNode(from, path); };
        const auto has = [&](int target, const Reading::Fits& fits) { return made->HasPart(target, fits); };
        Reading reading(faults, find, has, wanted);
        Part& part = made->m_nodes[node].parts[index];
        part.values = ReadFields(reading, text, part.type->Fields(), "enabled");
    }
    return made;
}

void Template::AddNode(const Element& element, int parent, Faults& faults, std::vector<Unread>& unread)
{
    if (element.name != "o") {
        faults.push_back(element.Wrong(fmt::format("<{}> is no object", element.name)));
        return;
    }
    for (const auto& [attribute, value] : element.attributes) {
        if (!IsObjectAttribute(attribute)) {
            const std::string known = fmt::format("{}", fmt::join(OBJECT_ATTRIBUTES, ", "));
            faults.push_back(element.Wrong(fmt::format("an object has no \"{}\", but: {}", attribute, known)));
        }
    }

    Node node;
    node.name = SharedName(element.Attribute("name", ""));
    node.parent = parent;
    node.rect = ReadRect(element, faults);
    if (!node.rect)
        ReadAttribute(element, "pos", node.position, faults);
    ReadAttribute(element, "active", node.active, faults);
    ReadAttribute(element, "rotation", node.rotation, faults);
    float both = 1;
    // One number scales both axes; only if the text doesn't parse as one is it read as a vector.
    if (const std::string* scale = element.Attribute("scale"); scale && ReadValue(std::string_view(*scale), both))
        node.scale = glm::vec2(both);
    else
        ReadAttribute(element, "scale", node.scale, faults);

    // An index and no reference, because adding the children may move m_nodes.
    const size_t index = m_nodes.size();
    m_nodes.push_back(std::move(node));
    for (const Element& child : element.children) {
        if (IsComponent(child))
            AddPart(child, index, faults, unread);
        else
            AddNode(child, int(index), faults, unread);
    }
    // Everything below has been added by now. For a root with children A and B, and C below B, the
    // ends are 4, 2, 4 and 4.
    m_nodes[index].end = int(m_nodes.size());
}

void Template::AddPart(const Element& element, size_t node, Faults& faults, std::vector<Unread>& unread)
{
    const Class* type = Class::Find(element.name);
    // Make() is tried once here, so that a class which yields no component is refused before
    // Instantiate() relies on it.
    if (!type || !type->Make()) {
        faults.push_back(
            element.Wrong(fmt::format("there is no component class {} (see engine::Registered)", element.name)));
        return;
    }
    // The object gets a rect in any case, at the position read for it; only for a Canvas is that
    // no fault.
    if (type->Has(HookRect) && !m_nodes[node].rect) {
        if (element.name != "Canvas")
            faults.push_back(element.Wrong(fmt::format("{} needs an object with \"at\" or \"size\"", element.name)));
        m_nodes[node].rect.emplace().position = m_nodes[node].position;
    }
    Part part{type};
    ReadAttribute(element, "enabled", part.enabled, faults);
    unread.push_back({node, m_nodes[node].parts.size(), element});
    m_nodes[node].parts.push_back(std::move(part));
}

bool Template::HasPart(int node, const Reading::Fits& fits) const
{
    const std::vector<Part>& parts = m_nodes[size_t(node)].parts;
    return std::any_of(parts.begin(), parts.end(), [&](const Part& part) { return fits(*part.type); });
}

// Each name is looked for at any depth below the last node. The first match in depth-first order
// wins, with no way back: "A/B" gives -1 if the first A has no B, even if a later A has one. With
// Panel 0, Slider 1 and Fill 2, each below the one before, "../Fill" from 1 goes up to 0 and finds
// 2. An empty path gives `from`.
int Template::FindNode(int from, std::string_view path) const
{
    if (path == ".")
        return from;
    int node = from;
    if (path.starts_with('/')) {
        node = 0;
        path.remove_prefix(1);
    }
    while (path.starts_with("..")) {
        node = m_nodes[size_t(node)].parent;
        path.remove_prefix(std::min<size_t>(3, path.size()));
        if (node < 0)
            return -1;
    }
    while (!path.empty()) {
        const size_t end = std::min(path.find('/'), path.size());
        const std::string_view name = path.substr(0, end);
        int found = node + 1;
        while (found < m_nodes[size_t(node)].end && m_nodes[size_t(found)].name.Text() != name)
            ++found;
        if (found == m_nodes[size_t(node)].end)
            return -1;
        node = found;
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return node;
}

Object& Template::Instantiate(Object* parent) const
{
    std::vector<Object*> objects;
    objects.reserve(m_nodes.size());
    for (const Node& node : m_nodes) {
        Object& object = *std::make_unique<Object>().release(); // owned by the tree, freed by World::EndFrame
        objects.push_back(&object);
        object.m_name = node.name;
        object.m_active = node.active;
        object.m_position = node.position;
        object.m_rotation = node.rotation;
        object.m_scale = node.scale;
        // Parents stand before their children in m_nodes, so the parent's object already exists.
        object.Link(node.parent < 0 ? parent : objects[size_t(node.parent)], nullptr);
        object.m_components.reserve(node.parts.size() + 1);
        if (node.rect)
            object.Attach(std::make_unique<Rect>(), Class::Of<Rect>());
        for (const Part& part : node.parts) {
            object.Attach(part.type->Make(), *part.type);
            object.m_components.back()->m_enabled = part.enabled;
        }
    }
    for (size_t i = 0; i < m_nodes.size(); ++i) {
        if (m_nodes[i].rect)
            objects[i]->m_rect->Begin(*m_nodes[i].rect);
        // The Rect, if there is one, was attached in front and has no Part, so it is skipped to
        // keep components and parts in step.
        auto component = objects[i]->m_components.begin() + (m_nodes[i].rect ? 1 : 0);
        for (const Part& part : m_nodes[i].parts) {
            for (const auto& [field, value] : part.values)
                field->Write(component->get(), value.get(), objects);
            ++component;
        }
    }
    for (size_t i = 0; i < m_nodes.size(); ++i) {
        if (m_nodes[i].parent < 0)
            objects[i]->RefreshActive();
    }
    // Compile() returns no template without nodes, so there is a first one.
    return *objects.front();
}

} // namespace engine
