#pragma once

#include <functional>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

#include "framework/run/Service.h"

namespace framework
{

// The framework's own news, by the type of the record that carries it (Events.h). What is fired in one frame arrives in
// the next, in the same order.
class EventComponent : public Service
{
public:
    template <class News>
    engine::Event<const News&>& On()
    {
        auto& channel = m_Channels[typeid(News)];
        if (!channel)
            channel = std::make_shared<engine::Event<const News&>>();
        return *static_cast<engine::Event<const News&>*>(channel.get());
    }

    template <class News>
    void Fire(News news)
    {
        m_Queue.push_back([this, news = std::move(news)] { On<News>().Raise(news); });
    }

    void Deliver();

private:
    std::map<std::type_index, std::shared_ptr<void>> m_Channels;
    std::vector<std::function<void()>> m_Queue;
};

} // namespace framework
