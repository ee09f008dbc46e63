/*
 * Stores the handlers of an event and lets them come and go even while it is being raised. Add
 * returns a Subscription whose release marks the handler as removed; marked handlers are erased by
 * Tidy once no raise is running. Raise walks the list by index, and the list is shared so that it
 * survives the event during a raise.
 */
#include "engine/base/Event.h"

#include <algorithm>
#include <cstdint>
#include <deque>

namespace engine
{

namespace
{

// Moving a subscription hands over its release function and leaves this number alone; only a
// release that finds a function lowers it.
size_t s_Subscriptions = 0;

} // namespace

Subscription::Subscription(std::function<void()> release) : m_Release(std::move(release))
{
    ++s_Subscriptions;
}

Subscription::Subscription(Subscription&& other) noexcept : m_Release(std::exchange(other.m_Release, nullptr)) {}

Subscription& Subscription::operator=(Subscription&& other) noexcept
{
    Release();
    m_Release = std::exchange(other.m_Release, nullptr);
    return *this;
}

Subscription::~Subscription()
{
    Release();
}

void Subscription::Release()
{
    // The member is emptied first, so a release that comes back here through the function finds
    // nothing to do.
    if (const auto release = std::exchange(m_Release, nullptr)) {
        --s_Subscriptions;
        release();
    }
}

size_t Subscription::Count()
{
    return s_Subscriptions;
}

void Subscriptions::operator+=(Subscription subscription)
{
    m_List.push_back(std::move(subscription));
}

void Subscriptions::Release()
{
    m_List.clear();
}

struct EventHandlers::List
{
    struct Handler
    {
        Call call;
        Ref<Referable> owner;
        // Tells a handler that never had an owner from one whose owner is gone, as the reference
        // is empty in both cases.
        bool owned;
        uint64_t id;
        bool removed = false;
    };

    std::deque<Handler> handlers; // a handler that adds another must not be moved while it runs
    uint64_t lastId = 0;
    // The depth of raises, since a handler may raise the same event again.
    int raising = 0;
    bool untidy = false;

    void Remove(uint64_t id)
    {
        for (Handler& handler : handlers)
            if (handler.id == id)
                handler.removed = true;
        untidy = true;
        Tidy();
    }

    void Tidy()
    {
        // Erasing during a raise would shift the indices it walks by and could destroy the
        // function that is running. The outermost raise tidies when it ends.
        if (raising || !untidy)
            return;
        untidy = false;
        std::deque<Handler> gone; // destroyed last: a handler's captures may unsubscribe others
        for (auto it = handlers.begin(); it != handlers.end();) {
            if (it->removed) {
                gone.push_back(std::move(*it));
                it = handlers.erase(it);
            } else
                ++it;
        }
    }
};

EventHandlers::~EventHandlers() = default;

Subscription EventHandlers::Add(Call call, Referable* owner)
{
    if (!m_List)
        m_List = std::make_shared<List>();
    const uint64_t id = ++m_List->lastId;
    m_List->handlers.push_back({std::move(call), owner, owner != nullptr, id});
    // The weak pointer makes a release after the death of the event do nothing, and keeps
    // subscriptions from holding the list alive.
    return Subscription([list = std::weak_ptr(m_List), id] {
        if (const auto alive = list.lock())
            alive->Remove(id);
    });
}

void EventHandlers::Raise(const void* arguments) const
{
    const std::shared_ptr<List> list = m_List; // a handler may destroy the event
    if (!list)
        return;

    // A destructor lowers the depth, so a handler that throws does not leave the list untidied for
    // good.
    struct Raising
    {
        List& list;
        explicit Raising(List& raised) : list(raised) { ++list.raising; }
        ~Raising()
        {
            --list.raising;
            list.Tidy();
        }
    };
    const Raising raising(*list);
    // The count is taken once, so handlers added during the raise are not reached. Nothing is
    // erased meanwhile, so the indices stay valid.
    for (size_t i = 0, count = list->handlers.size(); i < count; ++i) {
        const List::Handler& handler = list->handlers[i];
        if (!handler.removed && (!handler.owned || handler.owner))
            handler.call(arguments);
    }
}

size_t EventHandlers::Count() const
{
    return m_List ? std::ranges::count(m_List->handlers, false, &List::Handler::removed) : 0;
}

} // namespace engine
