#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// A fault in a content file, told so that an editor can jump to it.
struct Fault {
    std::string file;
    int line = 0;
    std::string message;

    std::string Text() const;
};
using Faults = std::vector<Fault>;

// One element of a content file, with the line that it stands on.
struct Element {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<Element> children;
    std::string file;
    int line = 0;
    std::string fragment; // the place in a fragment that it was taken from; its file and line are those of the <use>

    const std::string* Attribute(std::string_view key) const;
    std::string Attribute(std::string_view key, std::string_view otherwise) const;
    void SetAttribute(std::string_view key, std::string_view value);

    Fault Wrong(std::string message) const;
};

// Reads an XML file. A text that isn't XML gives an element without a name and a fault.
Element ReadMarkup(std::string_view text, const std::string& file, Faults& faults);
std::string WriteMarkup(const Element& element);

} // namespace engine
