#include "engine/physics/Physics.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/physics/Body.h"

namespace engine
{
namespace
{

// In the order in which they appeared, with gaps until the next step.
template <class Item>
struct Row
{
    std::vector<Item*> items;
    bool hasGaps = false;

    void Add(Item& item, int& place)
    {
        place = static_cast<int>(items.size());
        items.push_back(&item);
    }
    void Remove(int& place)
    {
        if (place < 0)
            return;
        items[std::exchange(place, -1)] = nullptr;
        hasGaps = true;
    }
    template <class Renumber>
    void CloseGaps(const Renumber& renumber)
    {
        if (!std::exchange(hasGaps, false))
            return;
        std::erase(items, nullptr);
        for (size_t i = 0; i < items.size(); ++i)
            renumber(*items[i], static_cast<int>(i));
    }
};

Row<Collider> s_Colliders;
Row<Body> s_Bodies;

// How fast overlapping units drift apart: the share of the overlap that a second would close.
constexpr float SeparationRate = 6;

struct Crowd
{
    float x, y, radius;
    Body* body;
};
std::vector<Crowd> s_Crowd;

} // namespace

uint32_t Physics::Layer(std::string_view name)
{
    static std::vector<std::string> names;
    auto found = std::ranges::find(names, name);
    if (found == names.end())
        found = names.insert(names.end(), std::string(name));
    return 1u << (found - names.begin());
}

int Physics::OverlapCircle(Vec2 centre, float radius, uint32_t layerMask, std::span<Collider*> found)
{
    size_t count = 0;
    for (Collider* collider : s_Colliders.items) {
        if (!collider || !(collider->m_LayerMask & layerMask) || !collider->Touches(centre, radius))
            continue;
        if (count == found.size())
            break;
        found[count++] = collider;
    }
    return static_cast<int>(count);
}

void Physics::Step(float seconds)
{
    s_Colliders.CloseGaps([](Collider& collider, int place) { collider.m_Place = place; });
    s_Bodies.CloseGaps([](Body& body, int place) { body.m_Place = place; });
    if (seconds <= 0)
        return;
    for (Body* body : s_Bodies.items)
        if (body->m_Simulated && body->m_Velocity != Vec2())
            body->Object().SetPosition(body->Object().Position() + Vec3(body->m_Velocity * seconds));
    Separate(seconds);
}

// Sorted by x, only neighbours can overlap.
void Physics::Separate(float seconds)
{
    s_Crowd.clear();
    for (Body* body : s_Bodies.items) {
        if (!body->m_Simulated || !body->m_Shape || !body->m_Shape->IsActiveAndEnabled())
            continue;
        const Vec3 at = body->Object().Position();
        s_Crowd.push_back({at.x, at.y, body->m_Shape->Radius(), body});
    }
    std::ranges::stable_sort(s_Crowd, {}, [](const Crowd& one) { return one.x - one.radius; });

    const float share = std::min(SeparationRate * seconds, 1.0f);
    for (size_t i = 0; i < s_Crowd.size(); ++i) {
        Crowd& a = s_Crowd[i];
        for (size_t k = i + 1; k < s_Crowd.size() && s_Crowd[k].x - s_Crowd[k].radius < a.x + a.radius; ++k) {
            Crowd& b = s_Crowd[k];
            const Vec2 way(b.x - a.x, b.y - a.y);
            const float reach = a.radius + b.radius, distance = way.Length();
            if (distance >= reach)
                continue;
            // Two in one place part up and down.
            const Vec2 direction = distance > 1e-4f ? way / distance : Vec2(0, 1);
            const Vec2 push = direction * ((reach - distance) * share);
            const float aShare = b.body->m_Mass / (a.body->m_Mass + b.body->m_Mass);
            a.x -= push.x * aShare;
            a.y -= push.y * aShare;
            b.x += push.x * (1 - aShare);
            b.y += push.y * (1 - aShare);
        }
    }
    for (const Crowd& one : s_Crowd) {
        const Vec3 at = one.body->Object().Position();
        if (at.x != one.x || at.y != one.y)
            one.body->Object().SetPosition({one.x, one.y, at.z});
    }
}

void Physics::Add(Collider& collider)
{
    s_Colliders.Add(collider, collider.m_Place);
}

void Physics::Remove(Collider& collider)
{
    s_Colliders.Remove(collider.m_Place);
}

void Physics::Add(Body& body)
{
    s_Bodies.Add(body, body.m_Place);
}

void Physics::Remove(Body& body)
{
    s_Bodies.Remove(body.m_Place);
}

} // namespace engine
