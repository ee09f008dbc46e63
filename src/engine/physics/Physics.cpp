#include "engine/physics/Physics.h"

#include "engine/physics/Body.h"

#include <algorithm>
#include <string>
#include <tuple>
#include <vector>

namespace engine
{
namespace
{

// Both in the order in which they appeared.
struct Shape
{
    uint32_t layerMask;
    Collider* collider;
};
std::vector<Shape> s_Shapes;
std::vector<Body*> s_Bodies;

// The share of an overlap that closes in a second, as long as nobody presses on.
constexpr float SeparationRate = 6;

struct Neighbour
{
    Vec2 place, velocity;
    float radius, mass;
    size_t body;

    float Left() const { return place.x - radius; }
};
std::vector<Neighbour> s_Crowd; // kept for its memory

// Nobody who walks is held up: what would push him back pushes him aside, to the side where he already is. Otherwise a
// few who stand and shoot would keep all who come after them from the fight.
Vec2 TurnAside(Vec2 push, Vec2 velocity)
{
    const float back = -(push.x * velocity.x + push.y * velocity.y);
    if (back <= 0)
        return push;
    const Vec2 left(-velocity.y, velocity.x);
    const float side = std::copysign(1.0f, push.x * left.x + push.y * left.y);
    return push + (velocity + left * side) * (back / velocity.SquaredLength());
}

// The lighter one gives way more.
void PushApart(Neighbour& a, Neighbour& b, float share)
{
    const Vec2 way = b.place - a.place;
    const float reach = a.radius + b.radius, squared = way.SquaredLength();
    if (squared >= reach * reach)
        return;
    // Two in one place part up and down.
    const float distance = std::sqrt(squared);
    const Vec2 direction = distance > 1e-4f ? way / distance : Vec2(0, 1);
    const Vec2 push = direction * ((reach - distance) * share / (a.mass + b.mass));
    a.place += TurnAside(push * -b.mass, a.velocity);
    b.place += TurnAside(push * a.mass, b.velocity);
}

} // namespace

uint32_t Physics::Layer(std::string_view name)
{
    static std::vector<std::string> names;
    auto found = std::ranges::find(names, name);
    if (found == names.end())
        found = names.insert(names.end(), std::string(name));
    return 1u << (found - names.begin());
}

std::vector<Collider*> Physics::OverlapCircle(Vec2 centre, float radius, uint32_t layerMask)
{
    std::vector<Collider*> found(s_Shapes.size());
    found.resize(OverlapCircle(centre, radius, layerMask, found));
    return found;
}

int Physics::OverlapCircle(Vec2 centre, float radius, uint32_t layerMask, std::span<Collider*> found)
{
    size_t count = 0;
    for (const Shape& shape : s_Shapes) {
        if (!(shape.layerMask & layerMask) || !shape.collider->Touches(centre, radius))
            continue;
        if (count == found.size())
            break;
        found[count++] = shape.collider;
    }
    return static_cast<int>(count);
}

void Physics::Step(float seconds)
{
    if (seconds <= 0)
        return;
    s_Crowd.clear();
    for (size_t i = 0; i < s_Bodies.size(); ++i) {
        const Body& body = *s_Bodies[i];
        if (!body.m_Simulated)
            continue;
        const Vec3 at = body.Object().Position();
        const Vec2 place = at.XY() + body.m_Velocity * seconds;
        if (body.m_Shape)
            s_Crowd.push_back({place, body.m_Velocity, body.m_Shape->Radius(), body.m_Mass, i});
        else if (place != at.XY())
            body.Object().SetPosition({place, at.z});
    }

    // From left to right, only neighbours can overlap.
    std::ranges::sort(s_Crowd, {}, [](const Neighbour& one) { return std::tuple(one.Left(), one.body); });
    const float share = std::min(SeparationRate * seconds, 1.0f);
    for (auto one = s_Crowd.begin(); one != s_Crowd.end(); ++one)
        for (auto other = one + 1; other != s_Crowd.end() && other->Left() < one->place.x + one->radius; ++other)
            PushApart(*one, *other, share);

    for (const Neighbour& one : s_Crowd) {
        SceneObject& object = s_Bodies[one.body]->Object();
        const Vec3 at = object.Position();
        if (one.place != at.XY())
            object.SetPosition({one.place, at.z});
    }
}

void Physics::Add(Collider& collider)
{
    s_Shapes.push_back({collider.LayerMask(), &collider});
}

void Physics::Remove(Collider& collider)
{
    std::erase_if(s_Shapes, [&](const Shape& shape) { return shape.collider == &collider; });
}

void Physics::Add(Body& body)
{
    s_Bodies.push_back(&body);
}

void Physics::Remove(Body& body)
{
    std::erase(s_Bodies, &body);
}

} // namespace engine
