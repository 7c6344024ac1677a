/*
 * Turns the texts of a template into typed values and collects faults instead of stopping at the
 * first. ReadFields matches an element's attributes and children with the declared fields and lets
 * each field that is given read its own; records come back into ReadFields for their inner
 * element. Reading holds the current element and field for the messages, so whoever changes them
 * puts the outer ones back. Handlers are checked while reading and run later, when their event
 * comes.
 */
#include "engine/object/register.h"

#include "engine/object/rect.h"

namespace engine {

namespace {

// The whole text has to be the number: "12px", an empty text, a leading space or a number out of
// range fails. After "12px" the value is 12 all the same, so callers must go by the result.
template <class Number>
bool ReadNumber(std::string_view text, Number& value)
{
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

// Takes off spaces only, not tabs or line breaks. The result is a view into the same text, so it
// lives no longer than that does.
std::string_view Trimmed(std::string_view text)
{
    const size_t first = text.find_first_not_of(' ');
    return first == std::string_view::npos ? "" : text.substr(first, text.find_last_not_of(' ') + 1 - first);
}

// In a list of all that there is, the right word stands out.
template <class Items>
std::string NamesOf(const Items& items)
{
    std::string names;
    for (const auto& one : items)
        names += (names.empty() ? "" : ", ") + one->name;
    return names;
}

} // namespace

Fault Reading::Told(std::string message) const
{
    // Inside a handler the current element is the field's own child element and has its name,
    // which would otherwise be told twice.
    if (!field || field->name == element->name)
        return element->Wrong(std::move(message));
    return element->Wrong(fmt::format("{} {}: {}", element->name, field->name, message));
}

void Reading::NoObject(std::string_view path)
{
    Wrong(fmt::format("there is no object \"{}\" below this one (\"/Name\" looks in the whole template)", path));
}

void Reading::Want(std::string kind, std::string_view name, const char* missing)
{
    // The fault is worded now, while the element and field are still known; it is used only if the
    // asset turns out to be missing.
    if (m_wanted)
        m_wanted->push_back({kind, std::string(name), Told(fmt::format(fmt::runtime(missing), kind, name))});
}

bool ReadValue(std::string_view text, int& value)
{
    return ReadNumber(text, value);
}

bool ReadValue(std::string_view text, float& value)
{
    // from_chars also accepts "inf" and "nan".
    return ReadNumber(text, value) && std::isfinite(value);
}

bool ReadValue(std::string_view text, bool& value)
{
    // An unknown word leaves false here as "no" does; only the result tells them apart.
    value = text == "yes" || text == "true" || text == "1";
    return value || text == "no" || text == "false" || text == "0";
}

bool ReadValue(std::string_view text, std::string& value)
{
    value = text;
    return true;
}

bool ReadValue(std::string_view text, glm::vec2& value)
{
    // The first space divides the two: "10  20" works, while " 10 20" has an empty x and "10 20
    // 30" fails at y.
    const size_t space = text.find(' ');
    return space != std::string_view::npos && ReadValue(text.substr(0, space), value.x) &&
           ReadValue(Trimmed(text.substr(space)), value.y);
}

bool ReadValue(std::string_view text, Sides& value)
{
    std::array<float, 4> numbers{};
    size_t count = 0;
    for (text = Trimmed(text); !text.empty(); ++count) {
        const size_t end = std::min(text.find(' '), text.size());
        // The count is tested first, so a fifth number is refused before it could be written past
        // the array.
        if (count == numbers.size() || !ReadValue(text.substr(0, end), numbers[count]))
            return false;
        text = Trimmed(text.substr(end));
    }
    if (count == 1)
        numbers.fill(numbers[0]);
    value = {{numbers[0], numbers[1]}, {numbers[2], numbers[3]}};
    return count == 1 || count == 4;
}

// Empty parts between commas are kept, but a comma at the end adds none: "a,,b," gives "a", "" and
// "b". An empty text gives an empty list.
std::vector<std::string> detail::SplitList(const std::string& text)
{
    std::vector<std::string> parts;
    for (size_t begin = 0; begin < text.size();) {
        const size_t end = std::min(text.find(',', begin), text.size());
        parts.emplace_back(Trimmed(std::string_view(text).substr(begin, end - begin)));
        begin = end + 1;
    }
    return parts;
}

FieldValues ReadFields(Reading& reading, const Element& element, const std::vector<std::unique_ptr<Field>>& fields,
                       std::string_view skip)
{
    const Element* outer = std::exchange(reading.element, &element);
    const Field* outerField = std::exchange(reading.field, nullptr);
    FieldValues values;
    size_t used = 0;
    for (const auto& field : fields) {
        FieldText text{element.Attribute(field->name), {}};
        for (const Element& child : element.children) {
            if (child.name == field->name)
                text.elements.push_back(&child);
        }
        // A field that isn't mentioned gets no value, so writing the values leaves that member as
        // it was.
        if (!text.text && text.elements.empty())
            continue;
        // Counts what was claimed; the search for unknown names below runs only if something is
        // left over. A skipped attribute is never claimed unless a field has its name, so it is
        // passed over there.
        used += (text.text ? 1 : 0) + text.elements.size();
        reading.field = field.get();
        values.emplace_back(field.get(), field->Read(reading, text));
        reading.field = nullptr;
    }

    const auto check = [&](const std::string& name) {
        if (std::none_of(fields.begin(), fields.end(), [&](const auto& field) { return field->name == name; }))
            reading.Wrong(fmt::format("{} has no field \"{}\", but: {}", element.name, name, NamesOf(fields)));
    };
    if (used < element.attributes.size() + element.children.size()) {
        for (const auto& [name, value] : element.attributes) {
            if (name != skip)
                check(name);
        }
        for (const Element& child : element.children)
            check(child.name);
    }
    reading.element = outer;
    reading.field = outerField;
    return values;
}

// Only handlers without a fault are returned, so EventField::Write can use their node as an index
// without testing for -1.
std::vector<detail::Handler> detail::Handler::Read(Reading& reading, const FieldText& text)
{
    std::vector<Handler> handlers;
    if (text.text)
        reading.Wrong("a handler is an element");
    for (const Element* element : text.elements) {
        const Element* outer = std::exchange(reading.element, element);
        Handler handler;
        handler.node = reading.FindNode(element->Attribute("object", "."));
        handler.call = element->Attribute("call", "");
        if (const std::string* with = element->Attribute("with"))
            handler.with = *with;
        bool active = false;
        if (const std::string* value = element->Attribute("active"); value && ReadValue(*value, active))
            handler.active = active;
        const auto canDoIt = [&](const Class& type) { return type.FindOperation(handler.call) != nullptr; };
        if (handler.node < 0)
            reading.NoObject(element->Attribute("object", "."));
        else if (handler.call.empty() == !handler.active)
            reading.Wrong("a handler has either call=\"Operation\" or active=\"yes\" or \"no\"");
        else if (!handler.active && !reading.HasPart(handler.node, canDoIt))
            reading.Wrong(fmt::format("the object \"{}\" has no operation \"{}\"", element->Attribute("object", "."),
                                      handler.call));
        else
            handlers.push_back(std::move(handler));
        reading.element = outer;
    }
    return handlers;
}

void detail::Handler::Run(Object& target, const std::string& argument) const
{
    // Tests whether active was given, not its value: active="no" switches the target off. In a
    // call, a given `with` replaces the event's own arguments, even when it is empty.
    if (active)
        target.SetActive(*active);
    else
        target.Call(call, with ? *with : argument);
}

} // namespace engine
