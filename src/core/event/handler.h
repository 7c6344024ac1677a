#pragma once

#include "engine/object/callback.h"

#include <array>
#include <cstring>
#include <typeinfo>

namespace BaseCore {

// Whose method it is that waits to be called. The same method of the same owner waits only once.
class CHandlerID {
public:
    template <class Owner, class Method>
    CHandlerID(const Owner& owner, Method method)
        : m_owner(owner), m_pOwner(&owner), m_pOwnerType(&typeid(owner)), m_pMethodType(&typeid(Method))
    {
        static_assert(std::is_member_function_pointer_v<Method> && sizeof(Method) <= sizeof(m_arrayMethod));
        std::memcpy(m_arrayMethod.data(), &method, sizeof(method));
    }

    // False as soon as the owner was destroyed, also while its memory is still there.
    bool IsThere() const { return bool(m_owner); }
    std::string GetOwnerName() const { return engine::ReadableName(*m_pOwnerType); }

    friend bool operator==(const CHandlerID&, const CHandlerID&) = default;
    struct Hash {
        size_t operator()(const CHandlerID& id) const
        {
            return std::hash<const void*>()(id.m_pOwner) ^ std::hash<const void*>()(id.m_pMethodType) ^
                   size_t(std::to_integer<size_t>(id.m_arrayMethod[0])) << 4;
        }
    };

private:
    engine::AnyRef m_owner;
    const void* m_pOwner;
    const std::type_info* m_pOwnerType;
    const std::type_info* m_pMethodType;
    std::array<std::byte, 2 * sizeof(void*)> m_arrayMethod{};
};

// One subscription: its token ends it, and so does its owner's end.
template <class Signature>
struct sHandler : engine::Tracked {
    sHandler(const CHandlerID& given, std::function<Signature> method) : id(given), call(std::move(method)) {}
    bool IsOn() const { return !IsGone() && id.IsThere(); }
    void End() { DropRefs(); }

    const CHandlerID id;
    const std::function<Signature> call;
};

} // namespace BaseCore
