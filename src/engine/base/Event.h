#pragma once

#include "engine/base/Ref.h"

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine
{

// Keeps a handler on its event; the handler leaves when this dies or is released.
class [[nodiscard]] Subscription
{
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> release);
    Subscription(Subscription&& other) noexcept;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription();

    void Release();

    // How many there are, for the tests of restarts.
    static size_t Count();

private:
    std::function<void()> m_Release;
};

// The subscriptions of one listener: `m_Events += GameManager::OnLevelStart.Subscribe(this, &Bar::Show);`
class Subscriptions
{
public:
    void operator+=(Subscription subscription);
    void Release();

private:
    std::vector<Subscription> m_List;
};

// The handlers of an event, whatever it tells them. Hundreds of files see some event: as a part of the template, each
// of them would compile this again.
class EventHandlers
{
public:
    using Call = std::function<void(const void* arguments)>;

    constexpr EventHandlers() = default;
    ~EventHandlers();

    Subscription Add(Call call, Referable* owner = nullptr);
    void Raise(const void* arguments) const;
    size_t Count() const;

private:
    struct List;

    // Shared with the subscriptions, which may outlive the event.
    std::shared_ptr<List> m_List;
};

// Calls its handlers in the order in which they subscribed, inside the raise. A handler that is removed meanwhile, or
// whose owner is destroyed, is skipped; one that is added meanwhile waits for the next raise.
template <class... Args>
class Event
{
public:
    template <std::invocable<Args...> Handler>
    Subscription Subscribe(Handler handler)
    {
        return m_Handlers.Add(Unpack(std::move(handler)));
    }

    template <class Owner, class Base>
    Subscription Subscribe(Owner* owner, void (Base::*handler)(Args...))
    {
        static_assert(std::is_base_of_v<Referable, Owner>, "an owner must be able to die visibly");
        return m_Handlers.Add(Unpack([owner, handler](Args... args) { (owner->*handler)(args...); }), owner);
    }

    void Raise(Args... args) const
    {
        const Arguments arguments(args...);
        m_Handlers.Raise(&arguments);
    }

    // How many listen, for tests.
    size_t Count() const { return m_Handlers.Count(); }

private:
    using Arguments = std::tuple<Args&...>;

    template <class Handler>
    static EventHandlers::Call Unpack(Handler handler)
    {
        return [handler = std::move(handler)](const void* arguments) mutable {
            std::apply(handler, *static_cast<const Arguments*>(arguments));
        };
    }

    EventHandlers m_Handlers;
};

} // namespace engine
