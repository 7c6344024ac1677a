#pragma once

#include "engine/app/guard.h"
#include "engine/object/tracked.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// A function that belongs to someone. Once the owner is gone, calling it does nothing: an answer that comes 40 seconds
// after its window was closed is harmless.
//
//   Callback<void(int)> done(*this, [this](int count) { ShowCount(count); });
//   Callback<void(int)> same(*this, &CPanel::ShowCount);
template <class Signature>
class Callback;

template <class... Args>
class Callback<void(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template <class Function>
        requires(std::is_invocable_v<Function&, Args...>)
    Callback(const Tracked& owner, Function function)
        : m_owner(owner), m_ownerType(&typeid(owner)), m_function(std::move(function))
    {}
    template <class Owner, class Class>
        requires(std::is_base_of_v<Class, Owner>)
    Callback(Owner& owner, void (Class::*method)(Args...))
        : m_owner(owner),
          m_ownerType(&typeid(owner)),
          m_function([target = &owner, method](Args... args) { (target->*method)(args...); })
    {}

    void operator()(Args... args) const
    {
        if (!*this)
            return;
        auto function = m_function; // it may replace this very callback
        function(args...);
    }
    explicit operator bool() const { return m_function && m_owner; }
    // The class that it belongs to, for the log.
    std::string OwnerName() const { return m_ownerType ? ReadableName(*m_ownerType) : ""; }

private:
    AnyRef m_owner;
    const std::type_info* m_ownerType = nullptr;
    std::function<void(Args...)> m_function;
};

// One subscription. It ends by itself with its owner; End() is for those who want to stop earlier.
class Token {
public:
    Token() = default;
    explicit Token(Tracked& subscription) : m_subscription(&subscription) {}

    // Harmless when it has already ended, also from inside the subscription's own call.
    void End();
    bool IsActive() const { return bool(m_subscription); }

private:
    Ref<Tracked> m_subscription;
};

// What a thing has to tell, and those who listen. Listeners are called in the order in which they came; one that is
// added during a call hears the next one, and one that ended a moment ago hears nothing more. What one of them throws is
// logged, and the others hear the event all the same.
template <class... Args>
class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    Token Add(Callback<void(Args...)> callback)
    {
        if (m_listeners.size() == m_listeners.capacity())
            DropEnded(); // an event that is never told would keep all who ever listened
        m_listeners.push_back(std::make_shared<Listener>(std::move(callback)));
        return Token(*m_listeners.back());
    }
    template <class Owner, class Function>
    Token Add(Owner& owner, Function function)
    {
        return Add(Callback<void(Args...)>(owner, std::move(function)));
    }

    void operator()(Args... args)
    {
        const auto listeners = m_listeners; // these keep those that are over until the end
        DropEnded();
        for (const auto& listener : listeners) {
            if (listener->IsOn())
                Guard([&] { return "a listener of " + listener->callback.OwnerName(); },
                      [&] { listener->callback(args...); });
        }
    }

    void Clear() { m_listeners.clear(); }
    bool IsEmpty() const
    {
        return std::none_of(m_listeners.begin(), m_listeners.end(), [](const auto& one) { return one->IsOn(); });
    }

private:
    struct Listener : Tracked {
        explicit Listener(Callback<void(Args...)> given) : callback(std::move(given)) {}
        bool IsOn() const { return !IsGone() && callback; }

        Callback<void(Args...)> callback;
    };

    void DropEnded()
    {
        std::erase_if(m_listeners, [](const auto& listener) { return !listener->IsOn(); });
    }

    std::vector<std::shared_ptr<Listener>> m_listeners;
};

} // namespace engine
