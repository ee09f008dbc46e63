#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/scene/Ref.h"

namespace engine
{

// Keeps a handler on its event; the handler leaves when this dies or is released.
class [[nodiscard]] Subscription
{
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> release) : m_Release(std::move(release)) { ++s_Count; }
    Subscription(Subscription&& other) noexcept : m_Release(std::exchange(other.m_Release, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept
    {
        Release();
        m_Release = std::exchange(other.m_Release, nullptr);
        return *this;
    }
    ~Subscription() { Release(); }

    void Release()
    {
        if (const auto release = std::exchange(m_Release, nullptr)) {
            --s_Count;
            release();
        }
    }

    // How many there are, for the tests of restarts.
    static size_t Count() { return s_Count; }

private:
    std::function<void()> m_Release;
    static inline size_t s_Count = 0;
};

// The subscriptions of one listener: `m_Events += GameManager::OnLevelStart.Subscribe(this, &Bar::Show);`
class Subscriptions
{
public:
    void operator+=(Subscription subscription) { m_List.push_back(std::move(subscription)); }
    void Release() { m_List.clear(); }

private:
    std::vector<Subscription> m_List;
};

// Calls its handlers in the order in which they subscribed, inside the raise. A handler that is removed meanwhile, or
// whose owner is destroyed, is skipped; one that is added meanwhile waits for the next raise.
template <class... Args>
class Event
{
public:
    Subscription Subscribe(std::function<void(Args...)> handler) { return Add({std::move(handler), nullptr, false}); }

    template <class Owner, class Base>
    Subscription Subscribe(Owner* owner, void (Base::*handler)(Args...))
    {
        static_assert(std::is_base_of_v<Referable, Owner>, "an owner must be able to die visibly");
        return Add({[owner, handler](Args... args) { (owner->*handler)(args...); }, Ref<Referable>(owner), true});
    }

    void Raise(Args... args) const
    {
        const std::shared_ptr<Handlers> handlers = m_Handlers;
        ++handlers->raising;
        const Done done{*handlers};
        for (size_t i = 0, count = handlers->list.size(); i < count; ++i) {
            const Handler& handler = handlers->list[i];
            if (!handler.removed && (!handler.owned || handler.owner))
                handler.call(args...);
        }
    }

    // How many listen, for tests.
    size_t Count() const
    {
        size_t count = 0;
        for (const Handler& handler : m_Handlers->list)
            count += !handler.removed;
        return count;
    }

private:
    struct Handler
    {
        std::function<void(Args...)> call;
        Ref<Referable> owner;
        bool owned;
        bool removed = false;
        uint64_t id = 0;
    };

    // Shared with the subscriptions, which may outlive the event.
    struct Handlers
    {
        std::deque<Handler> list; // a handler that adds another must not be moved while it runs
        uint64_t lastId = 0;
        int raising = 0;
        bool untidy = false;

        void Remove(uint64_t id)
        {
            for (Handler& handler : list)
                if (handler.id == id)
                    handler.removed = true;
            untidy = true;
            Tidy();
        }

        void Tidy()
        {
            if (raising || !untidy)
                return;
            untidy = false;
            std::deque<Handler> gone; // destroyed last: a handler's captures may unsubscribe others
            for (auto it = list.begin(); it != list.end();) {
                if (it->removed) {
                    gone.push_back(std::move(*it));
                    it = list.erase(it);
                }
                else
                    ++it;
            }
        }
    };

    struct Done
    {
        Handlers& handlers;
        ~Done()
        {
            --handlers.raising;
            handlers.Tidy();
        }
    };

    Subscription Add(Handler handler)
    {
        const uint64_t id = handler.id = ++m_Handlers->lastId;
        m_Handlers->list.push_back(std::move(handler));
        return Subscription([handlers = std::weak_ptr(m_Handlers), id] {
            if (const auto alive = handlers.lock())
                alive->Remove(id);
        });
    }

    std::shared_ptr<Handlers> m_Handlers = std::make_shared<Handlers>();
};

} // namespace engine
