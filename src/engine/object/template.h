#pragma once

#include "engine/object/rect.h"
#include "engine/object/register.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Objects with their components, as an XML file tells them; parsed once and cloned. The form:
//
//   <template name="UI_PickNumber">                       its objects; a single one gets the template's name
//    <use t="second_window" size="560 380">               a fragment: shared look, with parameters
//     <o name="Slider" at="center" size="360 24">         an object; see Rect::Start, and active, rotation, scale
//      <Slider min="1" fill="Fill"/>                      a component; references are paths, see FindNode
//      <o name="Fill" at="fill"><Image sprite="ui_bar"/></o>
//     </o>
//     <edit path="Title"><Text size="20"/></edit>         changes an object that the fragment brought along
//    </use>
//   </template>
//
// Fragments and variants are worked out by ExpandTemplate when content is packed.
class Template : public Tracked {
public:
    // For the assets: the text of one expanded file.
    static std::unique_ptr<Template> Load(std::string_view name, std::string text);
    // What it can't make sense of is added to the faults. `wanted` hears which assets it names.
    static std::unique_ptr<Template> Compile(const Element& element, Faults& faults,
                                             std::vector<Reading::WantedAsset>* wanted = nullptr);

    // A new instance, active, its hooks done. Of a template with several objects (a scene) it is the first.
    Object& Instantiate(Object* parent = nullptr) const;

private:
    struct Part {
        const Class* type;
        bool enabled = true;
        FieldValues values{};
    };
    struct Node {
        SharedName name;
        int parent;
        int end; // the first node that is no longer below this one
        glm::vec2 position{0, 0};
        glm::vec2 scale{1, 1};
        float rotation = 0;
        bool active = true;
        std::optional<Rect::Start> rect;
        std::vector<Part> parts;
    };

    // The objects and their components come first, then the fields, which may refer to any of them.
    struct Unread {
        size_t node;
        size_t part;
        const Element& element;
    };
    void AddNode(const Element& element, int parent, Faults& faults, std::vector<Unread>& unread);
    void AddPart(const Element& element, size_t node, Faults& faults, std::vector<Unread>& unread);
    // "." is the object itself, "../Name" begins at its parent, "/Name" at the template's root; then each name is looked
    // for below the one before.
    int FindNode(int from, std::string_view path) const;
    bool HasPart(int node, const Reading::Fits& fits) const;

    std::vector<Node> m_nodes; // depth first
};

// The fragments and templates that others build on, by name.
using Fragments = std::map<std::string, Element, std::less<>>;

// Capitals begin components, everything else is an object or says something of one.
inline bool IsComponent(const Element& element)
{
    return !element.name.empty() && std::isupper(static_cast<unsigned char>(element.name[0]));
}

// What an <o> may say; the rest is said by its components.
inline constexpr std::string_view OBJECT_ATTRIBUTES[] = {"name", "active", "pos",   "rotation", "scale",
                                                         "at",   "size",   "pivot", "margin"};
inline bool IsObjectAttribute(std::string_view name)
{
    return std::find(std::begin(OBJECT_ATTRIBUTES), std::end(OBJECT_ATTRIBUTES), name) != std::end(OBJECT_ATTRIBUTES);
}

// Puts fragments in the place of <use> and carries out extends="..." and <edit>.
Element ExpandTemplate(const Element& element, const Fragments& fragments, Faults& faults);

} // namespace engine
