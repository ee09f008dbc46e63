#pragma once

#include <algorithm>
#include <deque>
#include <utility>

namespace Corvane
{

// Collected things by their number, in the order in which they came. They stay where they are, so screens may refer to
// them until the player or the run changes.
template <class Item>
class ByArrival
{
public:
    using Entry = std::pair<const int, Item>;

    auto begin() { return m_Entries.begin(); }
    auto end() { return m_Entries.end(); }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }
    bool empty() const { return m_Entries.empty(); }
    size_t size() const { return m_Entries.size(); }

    auto find(int id) { return std::ranges::find(m_Entries, id, &Entry::first); }
    auto find(int id) const { return std::ranges::find(m_Entries, id, &Entry::first); }
    bool contains(int id) const { return find(id) != end(); }

    Item* Find(int id)
    {
        const auto found = find(id);
        return found == end() ? nullptr : &found->second;
    }
    const Item* Find(int id) const { return const_cast<ByArrival*>(this)->Find(id); }

    // Takes the place of an older one with this number.
    Item& Put(int id, Item item)
    {
        if (Item* known = Find(id))
            return *known = std::move(item);
        return m_Entries.emplace_back(id, std::move(item)).second;
    }
    void clear() { m_Entries.clear(); }

private:
    std::deque<Entry> m_Entries;
};

} // namespace Corvane
