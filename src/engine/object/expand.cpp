/*
 * Turns the markup of an object template into plain objects by replacing use elements with a copy
 * of the fragment they name. ExpandTemplate starts an Expander, which walks the tree. At a use it
 * copies the fragment's first child, fills in the parameters, lays the user's attributes,
 * components and children over it, and expands the result again, since a fragment may use others.
 * Edits come last, on the expanded result. What goes wrong is added to the caller's list of faults
 * and the walk goes on, so one run can tell several faults.
 */
#include "engine/object/template.h"

namespace engine {

namespace {

// With 32 uses open, one more inside them is refused. This is what ends a fragment that contains
// itself, directly or through others.
constexpr int MOST_NESTED = 32;

class Expander {
public:
    Expander(const Fragments& fragments, Faults& faults) : m_fragments(fragments), m_faults(faults) {}

    Element Expand(const Element& element)
    {
        if (element.name == "use")
            return Use(element, element.Attribute("t", ""));
        Element expanded = element;
        for (Element& child : expanded.children)
            child = Expand(child);
        return expanded;
    }

    // The fragment's object, with the parameters, attributes, components and children that its user gives.
    Element Use(const Element& user, const std::string& name)
    {
        const auto found = m_fragments.find(name);
        // A fragment without children has no object to give, so it counts as missing. The empty
        // object returned here and below spares callers a check for failure.
        if (found == m_fragments.end() || found->second.children.empty()) {
            m_faults.push_back(user.Wrong(fmt::format("there is no fragment \"{}\"", name)));
            return Empty(user);
        }
        if (m_depth == MOST_NESTED) {
            m_faults.push_back(user.Wrong(fmt::format("the fragment \"{}\" uses itself", name)));
            return Empty(user);
        }

        const Element& fragment = found->second;
        // A copy, since the steps below change it and the fragment serves other users too.
        // Children after the first are ignored.
        Element body = fragment.children.front();
        // Parameters go in before anything of the user's is added, so a dollar sign in what the
        // user gives isn't looked up in this fragment.
        Substitute(body, fragment, user);
        for (const auto& [attribute, value] : user.attributes) {
            // Parameters have done their work in Substitute and aren't passed on. The name is
            // passed on even if the fragment has one too: it names the resulting object.
            if (attribute == "t" || attribute == "extends" || (attribute != "name" && fragment.Attribute(attribute)))
                continue;
            // If the body is itself a use, any attribute is handed on, to be judged when that use
            // is expanded.
            if (body.name == "o" && !IsObjectAttribute(attribute))
                TellUnknown(user, name, attribute, fragment);
            else
                body.SetAttribute(attribute, value);
        }
        std::vector<Element> inner;
        for (const Element& child : user.children) {
            if (IsComponent(child))
                Merge(body, child);
            else if (child.name != "edit")
                inner.push_back(child);
        }
        // This comes before the expansion, so slots of nested fragments aren't there yet to be
        // mistaken for this one's. Without a slot, the children go to the end of the body.
        if (!FillSlot(body, inner))
            body.children.insert(body.children.end(), inner.begin(), inner.end());

        ++m_depth;
        Element expanded = Expand(body);
        // Only after the expansion can a path reach objects that nested fragments brought. The
        // depth is still raised, so a use inside an edit counts as nested too.
        for (const Element& child : user.children) {
            if (child.name == "edit")
                Edit(expanded, child);
        }
        --m_depth;
        return expanded;
    }

private:
    void TellUnknown(const Element& user, const std::string& name, const std::string& attribute,
                     const Element& fragment)
    {
        std::string known;
        for (const auto& [parameter, standard] : fragment.attributes)
            known += parameter == "name" ? "" : parameter + ", ";
        m_faults.push_back(user.Wrong(
            fmt::format("the fragment \"{}\" takes no \"{}\", but: {}and what an object has", name, attribute, known)));
    }

    static Element Empty(const Element& user) { return {"o", {}, {}, user.file, user.line}; }

    // An attribute that ends up empty because its parameter is, is left out: the component's own default holds. What is
    // wrong is mostly the user's doing, so faults are told at its line.
    void Substitute(Element& element, const Element& fragment, const Element& user)
    {
        // The value is replaced while erase_if asks about it. An attribute written empty, without
        // a parameter, is kept.
        std::erase_if(element.attributes, [&](auto& attribute) {
            const bool hasParameter = attribute.second.find('$') != std::string::npos;
            if (hasParameter)
                attribute.second = WithParameters(attribute.second, element, fragment, user);
            return hasParameter && attribute.second.empty();
        });
        for (Element& child : element.children)
            Substitute(child, fragment, user);
        // The place changes only after the attributes are done, so a fault about an unknown
        // parameter still names the fragment's own line. With nested uses, the line of the
        // outermost one is carried down.
        element.fragment = fmt::format("{}:{}", element.file, element.line);
        element.file = user.file;
        element.line = user.line;
    }

    std::string WithParameters(std::string_view text, const Element& element, const Element& fragment,
                               const Element& user)
    {
        // With x given as 1, "a$x-b" becomes "a1-b". A parameter's name ends at the first
        // character that is no letter or digit, so "$x_b" asks for x as well. What is put in goes
        // straight to the result and isn't searched for parameters again.
        std::string result;
        while (!text.empty()) {
            const size_t dollar = std::min(text.find('$'), text.size());
            result += text.substr(0, dollar);
            text.remove_prefix(dollar);
            if (text.empty())
                break;
            const auto end =
                std::find_if(text.begin() + 1, text.end(), [](unsigned char c) { return !std::isalnum(c); });
            const std::string parameter(text.begin() + 1, end);
            const std::string* standard = fragment.Attribute(parameter);
            if (!standard || parameter == "name")
                m_faults.push_back(element.Wrong(fmt::format("the fragment has no parameter \"{}\"", parameter)));
            else
                result += user.Attribute(parameter, *standard);
            text.remove_prefix(parameter.size() + 1);
        }
        return result;
    }

    static void Merge(Element& object, const Element& component)
    {
        // The first child of the same name takes over the attributes, its old values giving way,
        // and gets the new children behind its own.
        for (Element& child : object.children) {
            if (child.name != component.name)
                continue;
            for (const auto& [attribute, value] : component.attributes)
                child.SetAttribute(attribute, value);
            child.children.insert(child.children.end(), component.children.begin(), component.children.end());
            return;
        }
        object.children.push_back(component);
    }

    static bool FillSlot(Element& element, const std::vector<Element>& inner)
    {
        // Depth first, and only the first slot is filled. An empty inner still takes the slot out.
        for (size_t i = 0; i < element.children.size(); ++i) {
            if (element.children[i].name == "slot") {
                const auto place = element.children.erase(element.children.begin() + std::ptrdiff_t(i));
                element.children.insert(place, inner.begin(), inner.end());
                return true;
            }
            if (FillSlot(element.children[i], inner))
                return true;
        }
        return false;
    }

    void Edit(Element& object, const Element& edit)
    {
        const std::string path = edit.Attribute("path", "");
        Element* target = &object;
        // Each name is looked for at any depth below the object found before, and the search
        // doesn't go back to try another match. Nothing is changed until the whole path is found.
        for (size_t begin = 0; target && begin < path.size();) {
            const size_t end = std::min(path.find('/', begin), path.size());
            target = FindBelow(*target, path.substr(begin, end - begin));
            begin = end + 1;
        }
        if (!target || path.empty()) {
            m_faults.push_back(edit.Wrong(fmt::format("there is no object \"{}\" to edit", path)));
            return;
        }
        for (const auto& [attribute, value] : edit.attributes) {
            if (attribute != "path")
                target->SetAttribute(attribute, value);
        }
        for (const Element& child : edit.children) {
            if (IsComponent(child))
                Merge(*target, child);
            else
                target->children.push_back(Expand(child));
        }
    }

    static Element* FindBelow(Element& element, const std::string& name)
    {
        // The pointer leads into the tree itself, so it holds only until a list of children on the
        // way to it changes.
        for (Element& child : element.children) {
            if (child.name == "o" && child.Attribute("name", "") == name)
                return &child;
            if (Element* found = FindBelow(child, name))
                return found;
        }
        return nullptr;
    }

    const Fragments& m_fragments;
    Faults& m_faults;
    int m_depth = 0;
};

} // namespace

Element ExpandTemplate(const Element& element, const Fragments& fragments, Faults& faults)
{
    Expander expander(fragments, faults);
    Element expanded{element.name, {}, {}, element.file, element.line};
    const std::string name = element.Attribute("name", "");
    expanded.SetAttribute("name", name);
    if (const std::string* base = element.Attribute("extends")) {
        expanded.children.push_back(expander.Use(element, *base));
    } else {
        for (const Element& child : element.children)
            expanded.children.push_back(expander.Expand(child));
    }
    // A single object without a name of its own is called after the template.
    if (expanded.children.size() == 1 && !expanded.children.front().Attribute("name"))
        expanded.children.front().SetAttribute("name", name);
    return expanded;
}

} // namespace engine
