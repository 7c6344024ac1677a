/*
 * Keeps one Class for each registered component type and finds it by type or by name. Class::Entry
 * calls Known once for a type, and Known fills both maps; the type map owns the classes, while the
 * name map only points to them. Fields and operations are looked up by a linear search.
 */
#include "engine/object/class.h"

#include "engine/object/register.h"

namespace engine {

namespace {

struct Registry {
    std::unordered_map<std::type_index, std::unique_ptr<Class>> byType;
    std::map<std::string, Class*, std::less<>> byName;
};

Registry& Classes()
{
    // Built on first use, so static initialisers in other files may register classes in whatever
    // order they run.
    static Registry registry;
    return registry;
}

template <class Items>
auto FindNamed(const Items& items, auto name) -> decltype(&*items.begin())
{
    const auto found = std::find_if(items.begin(), items.end(), name);
    // The pointer leads into the container itself, so an Operation found this way is valid only
    // until its vector grows.
    return found == items.end() ? nullptr : &*found;
}

} // namespace

Class::Class(std::string name, uint32_t hooks, RunningList* list, std::unique_ptr<Component> (*make)())
    : m_name(std::move(name)), m_index(uint32_t(Classes().byType.size())), m_hooks(hooks), m_list(list), m_make(make)
{}

Class::~Class() = default;

const Field* Class::FindField(std::string_view name) const
{
    const auto* found = FindNamed(m_fields, [&](const auto& field) { return field->name == name; });
    return found ? found->get() : nullptr;
}

const Operation* Class::FindOperation(std::string_view name) const
{
    return FindNamed(m_operations, [&](const Operation& operation) { return operation.name == name; });
}

const Class* Class::Find(std::string_view name)
{
    const auto found = Classes().byName.find(name);
    return found == Classes().byName.end() ? nullptr : found->second;
}

Class& Class::Known(std::type_index type, std::string name, uint32_t hooks, RunningList* list,
                    std::unique_ptr<Component> (*make)())
{
    Registry& registry = Classes();
    // The slot is inserted before the Class is made, and the constructor takes the map's size as
    // its index: the first class gets 1, not 0.
    std::unique_ptr<Class>& known = registry.byType[type];
    if (!known) {
        known = std::make_unique<Class>(name, hooks, list, make);
        // emplace keeps an existing entry, so of two classes with the same unqualified name, Find
        // returns the one registered first.
        registry.byName.emplace(std::move(name), known.get());
    }
    return *known;
}

std::string Class::Unqualified(std::string_view prettyFunction)
{
    // "static std::string engine::Class::NameOf() [with T = shell::CPanel; std::string = ...]"
    std::string_view name = prettyFunction.substr(prettyFunction.find("T = ") + 4);
    // GCC goes on after the type with ";", Clang closes with "]". From "shell::CPanel" the last
    // "::" then leaves "CPanel".
    name = name.substr(0, name.find_first_of(";]"));
    const size_t qualifier = name.rfind("::");
    return std::string(qualifier == std::string_view::npos ? name : name.substr(qualifier + 2));
}

} // namespace engine
