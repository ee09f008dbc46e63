#pragma once

#include "engine/base/Ref.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine
{

// Who is told when a widget is used:
//
//   m_StartButton->OnClick.Add(this, &StartForm::OnStart);
//   m_StartButton->OnClick.Add(this, [this] { Buy(3); });
//
// They are called in the order in which they were added. One that is removed meanwhile, or whose owner is destroyed, is
// skipped; one that is added meanwhile waits for the next time.
template <class... Args>
class Listeners
{
public:
    // Answers with a number by which the listener can be removed.
    template <std::derived_from<Referable> Owner, class Call>
    int Add(Owner* owner, Call call)
    {
        auto listener = std::make_shared<Listener>();
        listener->id = ++m_LastId;
        listener->owner = owner;
        if constexpr (std::is_member_function_pointer_v<Call>) {
            listener->method = std::make_shared<MethodOf<Call>>(call);
            listener->call = [owner, call](Args... args) { (owner->*call)(args...); };
        } else
            listener->call = std::move(call);
        m_List.push_back(std::move(listener));
        return m_LastId;
    }

    void Remove(int id)
    {
        RemoveIf([id](const Listener& listener) { return listener.id == id; });
    }
    template <std::derived_from<Referable> Owner, class Method>
    requires std::is_member_function_pointer_v<Method>
    void Remove(Owner* owner, Method method)
    {
        RemoveIf([&](const Listener& listener) {
            const auto* known = dynamic_cast<const MethodOf<Method>*>(listener.method.get());
            return listener.owner == owner && known && known->method == method;
        });
    }
    void Clear()
    {
        RemoveIf([](const Listener&) { return true; });
    }

    size_t Count() const { return m_List.size(); }

    void Call(Args... args) const
    {
        const auto snapshot = m_List;
        for (const auto& listener : snapshot)
            if (!listener->removed && listener->owner)
                listener->call(args...);
    }

private:
    struct AnyMethod
    {
        virtual ~AnyMethod() = default;
    };
    template <class Method>
    struct MethodOf : AnyMethod
    {
        explicit MethodOf(Method method) : method(method) {}
        Method method;
    };
    struct Listener
    {
        int id = 0;
        bool removed = false;
        Ref<Referable> owner;
        std::shared_ptr<const AnyMethod> method;
        std::function<void(Args...)> call;
    };

    template <class Test>
    void RemoveIf(const Test& test)
    {
        std::erase_if(m_List, [&](const std::shared_ptr<Listener>& listener) {
            return test(*listener) && (listener->removed = true);
        });
    }

    std::vector<std::shared_ptr<Listener>> m_List;
    int m_LastId = 0;
};

} // namespace engine
