#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Ref.h"

namespace framework
{

// Screens that were closed and entities that were hidden. Each can be used again from the next frame on, never before:
// whoever put it away may still be busy with it.
template <class Logic>
class PutAway
{
public:
    void Add(Logic& instance) { m_List.push_back({&instance, engine::Clock::Frame()}); }

    // Takes out what earlier frames have left.
    std::vector<engine::Ref<Logic>> Take()
    {
        std::vector<engine::Ref<Logic>> taken;
        const auto end = std::ranges::find(m_List, engine::Clock::Frame(), &Entry::frame);
        for (auto entry = m_List.begin(); entry != end; ++entry)
            if (entry->instance)
                taken.push_back(entry->instance);
        m_List.erase(m_List.begin(), end);
        return taken;
    }

private:
    struct Entry
    {
        engine::Ref<Logic> instance;
        uint32_t frame;
    };
    std::vector<Entry> m_List; // oldest first
};

} // namespace framework
