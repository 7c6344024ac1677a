#include "engine/app/dump.h"

#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/object/world.h"

namespace engine {

namespace {

// What the component's field called "text" holds: that is how widgets name what they show.
std::string TextOf(const Component& component)
{
    const Field* field = component.GetClass().FindField("text");
    return field ? field->Show(&component) : std::string();
}

void Dump(const Object& object, int depth, std::string& out)
{
    out += fmt::format("{:{}}{}", "", depth * 2, object.Name().empty() ? "-" : object.Name());
    if (!object.IsActive())
        out += " (off)";
    const glm::vec2 position = object.Position();
    out += fmt::format(" at {:.0f} {:.0f}", position.x, position.y);
    if (const Rect* rect = object.GetRect())
        out += fmt::format(" size {:.0f} {:.0f}", rect->Width(), rect->Height());
    for (const auto& component : object.Components()) {
        if (component.get() == object.GetRect() || component->IsGone())
            continue;
        out += ' ' + component->GetClass().Name();
        if (const std::string text = TextOf(*component); !text.empty())
            out += " \"" + text + '"';
    }
    out += '\n';
    for (Object& child : object.Children())
        Dump(child, depth + 1, out);
}

// The best match of a path among objects and what is below them: the first that can be seen, else the first.
Object* FindIn(Object::ChildRange objects, std::string_view path)
{
    const size_t slash = path.find('/');
    const std::string_view step = path.substr(0, slash);
    const size_t colon = step.find(':');
    int left = 1;
    const bool counts = colon != std::string_view::npos && ReadValue(step.substr(colon + 1), left);
    Object* hidden = nullptr;
    for (Object& object : objects) {
        Object* found = nullptr;
        if (object.Name() == step.substr(0, colon) && (!counts || --left == 0))
            found = slash == std::string_view::npos ? &object : FindIn(object.Children(), path.substr(slash + 1));
        if (!found)
            found = FindIn(object.Children(), path);
        if (found && found->IsActiveInTree())
            return found;
        if (!hidden)
            hidden = found;
    }
    return hidden;
}

} // namespace

std::string DumpWorld()
{
    std::string out;
    for (Object& root : World::Get().Roots())
        Dump(root, 0, out);
    return out;
}

std::string ShownText(const Object& object)
{
    for (const auto& component : object.Components()) {
        if (const std::string text = TextOf(*component); !text.empty())
            return text;
    }
    for (Object& child : object.Children()) {
        if (!child.IsActive())
            continue;
        if (const std::string text = ShownText(child); !text.empty())
            return text;
    }
    return {};
}

Object* FindShown(std::string_view path)
{
    return FindIn(World::Get().Roots(), path);
}

Object* FindSeen(std::string_view path)
{
    Object* found = FindShown(path);
    return found && found->IsActiveInTree() ? found : nullptr;
}

} // namespace engine
