/*
 * Reads XML text into a tree of Elements with pugixml and writes such a tree back. The Elements
 * copy what they need, so they outlive the parsed document. Each keeps its file and line, from
 * which Wrong makes faults. Only elements and their attributes are carried over: text and comments
 * are dropped on reading, and places aren't written.
 */
#include "engine/object/markup.h"

#include <pugixml.hpp>

#include <sstream>

namespace engine {

namespace {

Element Convert(const pugi::xml_node& node, const std::vector<size_t>& lineEnds, const std::string& file)
{
    Element element;
    element.name = node.name();
    element.file = file;
    const auto line = std::lower_bound(lineEnds.begin(), lineEnds.end(), size_t(node.offset_debug()));
    element.line = int(line - lineEnds.begin()) + 1;
    for (const pugi::xml_attribute& attribute : node.attributes())
        element.attributes.emplace_back(attribute.name(), attribute.value());
    for (const pugi::xml_node& child : node.children()) {
        if (child.type() == pugi::node_element)
            element.children.push_back(Convert(child, lineEnds, file));
    }
    return element;
}

void Append(pugi::xml_node parent, const Element& element)
{
    pugi::xml_node node = parent.append_child(element.name.c_str());
    for (const auto& [key, value] : element.attributes)
        node.append_attribute(key.c_str()) = value.c_str();
    for (const Element& child : element.children)
        Append(node, child);
}

} // namespace

std::string Fault::Text() const
{
    return fmt::format("{}:{}: {}", file, line, message);
}

Fault Element::Wrong(std::string message) const
{
    // An element from a fragment tells both places: the user's file and line in front, the
    // fragment's in brackets.
    return {file, line, fragment.empty() ? std::move(message) : fmt::format("{} (in {})", message, fragment)};
}

const std::string* Element::Attribute(std::string_view key) const
{
    // The first of several equal keys counts, here and in SetAttribute. The pointer holds until
    // the attributes change.
    for (const auto& [name, value] : attributes) {
        if (name == key)
            return &value;
    }
    return nullptr;
}

std::string Element::Attribute(std::string_view key, std::string_view otherwise) const
{
    const std::string* value = Attribute(key);
    return value ? *value : std::string(otherwise);
}

void Element::SetAttribute(std::string_view key, std::string_view value)
{
    for (auto& [name, old] : attributes) {
        if (name == key) {
            old = value;
            return;
        }
    }
    attributes.emplace_back(key, value);
}

Element ReadMarkup(std::string_view text, const std::string& file, Faults& faults)
{
    // Collected in rising order, as the binary searches need them.
    std::vector<size_t> lineEnds;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n')
            lineEnds.push_back(i);
    }
    pugi::xml_document document;
    // This parses a copy, so the text stays untouched and needs no closing null.
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) {
        const auto line = std::lower_bound(lineEnds.begin(), lineEnds.end(), size_t(result.offset));
        faults.push_back({file, int(line - lineEnds.begin()) + 1, result.description()});
        return {};
    }
    return Convert(document.document_element(), lineEnds, file);
}

std::string WriteMarkup(const Element& element)
{
    pugi::xml_document document;
    Append(document, element);
    std::ostringstream out;
    document.save(out, "", pugi::format_raw | pugi::format_no_declaration);
    return out.str();
}

} // namespace engine
