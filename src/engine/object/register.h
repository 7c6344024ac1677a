#pragma once

#include "engine/asset/assets.h"
#include "engine/object/class.h"
#include "engine/object/markup.h"

#include <charconv>

// How a component class shows itself to content. In its header:
//
//   friend void Register(engine::ClassOf<CUITipsGroup>&);
//
// and in its .cpp, the one place that lists what templates may set and call:
//
//   void Register(engine::ClassOf<CUITipsGroup>& c)
//   {
//       c.Field("destroyDistance", &CUITipsGroup::m_fDestroyDistance);
//       c.Operation("Release", &CUITipsGroup::Release);
//   }
//   static const engine::Registered<CUITipsGroup> s_registered;
//
// A field may be an int, float, bool, text, TextId, enumeration, vector, colour, a Ref to an asset, to an object or to a
// component of the same template, a record of these, or a list of any of them. An enumeration lists its words in a
// function:
//
//   inline auto Words(eSide) { return engine::WordsOf<eSide>({{"left", eSide::Left}, {"right", eSide::Right}}); }
//
// A record is registered the same way, with engine::FieldsOf<Record>. In a template, scalars are attributes, and records
// and their lists are child elements named after the field.
namespace engine {

struct Sides;
class Field;

// What a template or a record knows while its texts are turned into values.
class Reading {
public:
    struct WantedAsset {
        std::string kind;
        std::string name;
        Fault missing; // what to say when it isn't there
    };

    using Fits = std::function<bool(const Class& type)>;

    Reading(Faults& faults, std::function<int(std::string_view path)> findNode,
            std::function<bool(int node, const Fits&)> hasPart, std::vector<WantedAsset>* wanted)
        : m_faults(faults), m_findNode(std::move(findNode)), m_hasPart(std::move(hasPart)), m_wanted(wanted)
    {}

    const Element* element = nullptr; // the one being read
    const Field* field = nullptr;     // the one of its fields, if any

    void Wrong(std::string message) { m_faults.push_back(Told(std::move(message))); }
    void NoObject(std::string_view path);
    // The index of the template's node at a path, or -1.
    int FindNode(std::string_view path) const { return m_findNode(path); }
    // Whether a component of that node is the right one.
    bool HasPart(int node, const Fits& fits) const { return m_hasPart(node, fits); }
    void Want(std::string kind, std::string_view name, const char* missing = "there is no {} \"{}\"");

private:
    Fault Told(std::string message) const;

    Faults& m_faults;
    std::function<int(std::string_view)> m_findNode;
    std::function<bool(int, const Fits&)> m_hasPart;
    std::vector<WantedAsset>* m_wanted;
};

// The objects of an instance in the making, in the order of the template's nodes.
using Nodes = std::span<Object* const>;

// A field's value, read once and written into every instance.
using Value = std::shared_ptr<const void>;

// What stands in a template for one field: an attribute's text, or child elements.
struct FieldText {
    const std::string* text = nullptr;
    std::vector<const Element*> elements;
};

class Field {
public:
    explicit Field(std::string_view fieldName) : name(fieldName) {}
    virtual ~Field() = default;

    virtual Value Read(Reading& reading, const FieldText& text) const = 0;
    virtual void Write(void* owner, const void* value, Nodes nodes) const = 0;
    // The present value of a plain field, for people; empty for others.
    virtual std::string Show(const void*) const { return {}; }

    const std::string name;
};

using FieldValues = std::vector<std::pair<const Field*, Value>>;

// Reads the fields that an element gives; what is left over is a fault. `skip` are attributes that mean something else.
FieldValues ReadFields(Reading& reading, const Element& element, const std::vector<std::unique_ptr<Field>>& fields,
                       std::string_view skip = {});

template <class E>
using WordList = std::vector<std::pair<std::string_view, E>>;
template <class E>
WordList<E> WordsOf(std::initializer_list<std::pair<std::string_view, E>> words)
{
    return words;
}

// Texts of plain values. False when the text isn't one.
bool ReadValue(std::string_view text, int& value);
bool ReadValue(std::string_view text, float& value);
bool ReadValue(std::string_view text, bool& value);
bool ReadValue(std::string_view text, std::string& value);
bool ReadValue(std::string_view text, glm::vec2& value);
// One number for all four, or left, bottom, right, top.
bool ReadValue(std::string_view text, Sides& value);

// What such a text has to be, for people. A type of one's own says it with a `static constexpr const char* WRITTEN`.
template <class V>
constexpr const char* Written()
{
    if constexpr (requires { V::WRITTEN; })
        return V::WRITTEN;
    else if constexpr (std::is_same_v<V, int>)
        return "a whole number";
    else if constexpr (std::is_same_v<V, float>)
        return "a number";
    else if constexpr (std::is_same_v<V, bool>)
        return "yes or no";
    else if constexpr (std::is_same_v<V, glm::vec2>)
        return "two numbers";
    else
        return "a value of this kind";
}

namespace detail {

template <class V>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Target = T;
    static constexpr bool ToObject = std::is_same_v<T, Object>;
    static constexpr bool ToComponent = std::is_base_of_v<Component, T>;
};
template <class V>
struct IsList : std::false_type {};
template <class V>
struct IsList<std::vector<V>> : std::true_type {};

template <class V>
concept Plain = requires(V& value)
{
    ReadValue(std::string_view(), value);
};

std::vector<std::string> SplitList(const std::string& text);

} // namespace detail

template <class T>
class FieldsOf;

// How a value of type V is read from text, kept in the template, and made for an instance.
template <class V>
struct Form {
    static_assert(detail::Plain<V>, "no field can have this type");
    using Kept = V;

    static void Read(Reading& reading, const FieldText& text, Kept& kept)
    {
        if (!text.text)
            reading.Wrong("this is an attribute, not an element");
        else if (!ReadValue(std::string_view(*text.text), kept))
            reading.Wrong(fmt::format("\"{}\" isn't {}", *text.text, Written<V>()));
    }
    static const V& Make(const Kept& kept, Nodes) { return kept; }
};

template <class E>
    requires std::is_enum_v<E>
struct Form<E> {
    using Kept = E;

    static void Read(Reading& reading, const FieldText& text, Kept& kept)
    {
        std::string known;
        for (const auto& [word, value] : Words(E())) {
            if (text.text && word == *text.text) {
                kept = value;
                return;
            }
            known += known.empty() ? "" : ", ";
            known += word;
        }
        reading.Wrong(fmt::format("\"{}\" is none of: {}", text.text ? *text.text : "", known));
    }
    static E Make(E kept, Nodes) { return kept; }
};

template <>
struct Form<TextId> {
    using Kept = int;

    static void Read(Reading& reading, const FieldText& text, int& kept)
    {
        Form<int>::Read(reading, text, kept);
        if (kept != 0)
            reading.Want("text", std::to_string(kept), "there is no {} {} in every language");
    }
    static TextId Make(int kept, Nodes) { return TextId(kept); }
};

template <class T>
    requires(detail::IsRef<Ref<T>>::ToObject || detail::IsRef<Ref<T>>::ToComponent)
struct Form<Ref<T>> {
    using Kept = int;

    static void Read(Reading& reading, const FieldText& text, int& node)
    {
        node = text.text ? reading.FindNode(*text.text) : -1;
        if (node < 0)
            reading.NoObject(text.text ? *text.text : "");
        else if constexpr (!std::is_same_v<T, Object>) {
            const auto isOne = [](const Class& type) { return dynamic_cast<const T*>(type.Make().get()) != nullptr; };
            if (!reading.HasPart(node, isOne))
                reading.Wrong(fmt::format("the object \"{}\" has no {}", *text.text, Class::NameOf<T>()));
        }
    }
    static Ref<T> Make(int node, Nodes nodes)
    {
        if (node < 0)
            return nullptr;
        if constexpr (std::is_same_v<T, Object>)
            return nodes[size_t(node)];
        else
            return nodes[size_t(node)]->template Get<T>();
    }
};

template <class T>
    requires(!detail::IsRef<Ref<T>>::ToObject && !detail::IsRef<Ref<T>>::ToComponent)
struct Form<Ref<T>> {
    struct Kept {
        std::string name;
        mutable Ref<T> found;
    };

    static void Read(Reading& reading, const FieldText& text, Kept& kept)
    {
        if (!text.text)
            return reading.Wrong("this is an attribute, not an element");
        kept.name = *text.text;
        if (!kept.name.empty())
            reading.Want(Class::NameOf<T>(), kept.name);
    }
    static Ref<T> Make(const Kept& kept, Nodes)
    {
        if (!kept.found && !kept.name.empty())
            kept.found = FindAsset<T>(kept.name);
        return kept.found;
    }
};

template <class V>
struct Form<std::vector<V>> {
    using Kept = std::vector<typename Form<V>::Kept>;

    static void Read(Reading& reading, const FieldText& text, Kept& kept)
    {
        if (text.text) {
            for (const std::string& one : detail::SplitList(*text.text))
                Form<V>::Read(reading, {&one, {}}, kept.emplace_back());
        }
        for (const Element* element : text.elements)
            Form<V>::Read(reading, {nullptr, {element}}, kept.emplace_back());
    }
    static std::vector<V> Make(const Kept& kept, Nodes nodes)
    {
        std::vector<V> list;
        list.reserve(kept.size());
        for (const auto& one : kept)
            list.push_back(Form<V>::Make(one, nodes));
        return list;
    }
};

// Records: anything with a Register(FieldsOf<V>&).
template <class V>
    requires requires(FieldsOf<V>& fields)
    {
        Register(fields);
    }
struct Form<V> {
    using Kept = FieldValues;

    static void Read(Reading& reading, const FieldText& text, Kept& kept)
    {
        static const FieldsOf<V> fields = FieldsOf<V>::Make();
        if (text.elements.size() != 1)
            return reading.Wrong("this is one element with attributes");
        kept = ReadFields(reading, *text.elements.front(), fields.List());
    }
    static V Make(const Kept& kept, Nodes nodes)
    {
        V record{};
        for (const auto& [field, value] : kept)
            field->Write(&record, value.get(), nodes);
        return record;
    }
};

namespace detail {

// `Owner` is what the untyped owner pointer was made from: the record itself, or Component for components.
template <class T, class Owner, class V>
class MemberField : public Field {
public:
    MemberField(std::string_view fieldName, V T::*member) : Field(fieldName), m_member(member) {}

    Value Read(Reading& reading, const FieldText& text) const override
    {
        auto kept = std::make_shared<typename Form<V>::Kept>();
        Form<V>::Read(reading, text, *kept);
        return kept;
    }
    void Write(void* owner, const void* value, Nodes nodes) const override
    {
        T& target = static_cast<T&>(*static_cast<Owner*>(owner));
        target.*m_member = Form<V>::Make(*static_cast<const typename Form<V>::Kept*>(value), nodes);
    }
    std::string Show(const void* owner) const override
    {
        if constexpr (std::is_arithmetic_v<V> || std::is_same_v<V, std::string>)
            return fmt::format("{}", static_cast<const T&>(*static_cast<const Owner*>(owner)).*m_member);
        else
            return {};
    }

private:
    V T::*m_member;
};

// What content binds to an event: <clicked object="Panel" call="Hide" with="1"/> or <clicked object="Panel" active="no"/>.
struct Handler {
    int node;
    std::string call;
    std::optional<std::string> with;
    std::optional<bool> active;

    static std::vector<Handler> Read(Reading& reading, const FieldText& text);
    void Run(Object& target, const std::string& argument) const;
};

template <class T, class... Args>
class EventField : public Field {
public:
    EventField(std::string_view fieldName, Event<Args...> T::*member) : Field(fieldName), m_member(member) {}

    Value Read(Reading& reading, const FieldText& text) const override
    {
        return std::make_shared<std::vector<Handler>>(Handler::Read(reading, text));
    }
    void Write(void* owner, const void* value, Nodes nodes) const override
    {
        Component& component = *static_cast<Component*>(owner);
        for (const Handler& handler : *static_cast<const std::vector<Handler>*>(value)) {
            Object& target = *nodes[size_t(handler.node)];
            (static_cast<T&>(component).*m_member).Add(target, [&target, handler](Args... args) {
                handler.Run(target, (std::string() + ... + fmt::format("{}", args)));
            });
        }
    }

private:
    Event<Args...> T::*m_member;
};

} // namespace detail

// The fields of a record.
template <class T>
class FieldsOf {
public:
    static FieldsOf Make()
    {
        FieldsOf fields;
        Register(fields);
        return fields;
    }

    template <class V, class Base>
    void Field(std::string_view name, V Base::*member)
    {
        m_fields.push_back(std::make_unique<detail::MemberField<T, T, V>>(name, member));
    }
    const std::vector<std::unique_ptr<engine::Field>>& List() const { return m_fields; }

private:
    std::vector<std::unique_ptr<engine::Field>> m_fields;
};

// The fields, events and operations of a component class.
template <class T>
class ClassOf {
public:
    explicit ClassOf(Class& known) : m_class(known) {}

    template <class V, class Base>
    void Field(std::string_view name, V Base::*member)
    {
        m_class.m_fields.push_back(std::make_unique<detail::MemberField<T, Component, V>>(name, member));
    }
    template <class Base, class... Args>
    void Event(std::string_view name, engine::Event<Args...> Base::*member)
    {
        m_class.m_fields.push_back(std::make_unique<detail::EventField<T, Args...>>(name, member));
    }
    // Also a method that returns something; nobody hears the answer.
    template <class Result, class Base>
    void Operation(std::string_view name, Result (Base::*method)())
    {
        Add(name, [method](T& target, std::string_view) { (target.*method)(); });
    }
    template <class Result, class Base, class Argument>
    void Operation(std::string_view name, Result (Base::*method)(Argument))
    {
        Add(name, [method, text = std::string(name)](T& target, std::string_view argument) {
            std::decay_t<Argument> value{};
            if constexpr (std::is_same_v<std::decay_t<Argument>, std::string_view>)
                value = argument;
            else if (!ReadValue(argument, value))
                throw std::invalid_argument(fmt::format("{} can't take \"{}\"", text, argument));
            (target.*method)(value);
        });
    }
    // All that a base class shows.
    template <class Base>
    void Inherits()
    {
        ClassOf<Base> base(m_class);
        if constexpr (requires { Register(base); })
            Register(base);
    }

private:
    template <class>
    friend class ClassOf;

    template <class Function>
    void Add(std::string_view name, Function function)
    {
        m_class.m_operations.push_back({std::string(name), [function](Component& component, std::string_view argument) {
                                            function(static_cast<T&>(component), argument);
                                        }});
    }

    Class& m_class;
};

// Makes a component class known to content before the program begins, with what its Register shows. One that only carries
// a name, numbers, or what its base shows needs no Register:
//
//   static const Registered<CSpawnMark> s_mark;
//   static const Registered<CWell> s_well("depth", &CWell::depth, "stones", &CWell::stones);
//   static const Registered<CDeepWell, CWell> s_deepWell;
template <class T, class... Bases>
struct Registered {
    template <class... Fields>
    explicit Registered(const Fields&... fields)
    {
        Class& known = Class::Entry<T>();
        if (Class::Find(known.Name()) != &known)
            throw std::logic_error("there are two component classes called " + known.Name());
        ClassOf<T> shown(known);
        (shown.template Inherits<Bases>(), ...);
        if constexpr (requires { Register(shown); })
            Register(shown);
        Show(shown, fields...);
    }

private:
    static void Show(ClassOf<T>&) {}
    template <class Member, class... Fields>
    static void Show(ClassOf<T>& shown, std::string_view name, Member member, const Fields&... fields)
    {
        shown.Field(name, member);
        Show(shown, fields...);
    }
};

} // namespace engine
