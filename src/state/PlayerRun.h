#pragma once

#include "engine/base/Event.h"
#include "framework/Framework.h"

#include <functional>
#include <type_traits>

namespace Corvane
{

// One player in one run of the game. What features keep in statics of his saves and of the run's tables holds no longer
// than that: they keep it as PerPlayer. Whoever has more to end does it here.
class PlayerRun
{
public:
    static inline engine::Event<> OnOtherPlayer; // the saves were wiped or replaced while the run goes on

    static engine::Subscriptions AtEnd(const std::function<void()>& forget)
    {
        engine::Subscriptions both;
        both += framework::Framework::OnShutdown.Subscribe(forget);
        both += OnOtherPlayer.Subscribe(forget);
        return both;
    }
};

// Numbers and such, as something that can be derived from.
template <class T>
struct PlainValue
{
    PlainValue(T first = {}) : value(first) {}
    operator T&() { return value; }
    operator const T&() const { return value; }

    T value;
};

// A static that the next player, and the next run, find as it was at first:
//
//     PerPlayer<std::map<int, CardBO>> s_Cards;
//     PerPlayer<int> s_Place{-1};
template <class T>
class PerPlayer : public std::conditional_t<std::is_class_v<T>, T, PlainValue<T>>
{
    using Value = std::conditional_t<std::is_class_v<T>, T, PlainValue<T>>;

public:
    PerPlayer() : PerPlayer(Value()) {}
    explicit PerPlayer(const Value& first) : Value(first), m_First(first) {}
    PerPlayer(const PerPlayer&) = delete;
    PerPlayer& operator=(const PerPlayer&) = delete;
    using Value::operator=;

private:
    const Value m_First;
    const engine::Subscriptions m_End = PlayerRun::AtEnd([this] { Value::operator=(Value(m_First)); });
};

} // namespace Corvane
