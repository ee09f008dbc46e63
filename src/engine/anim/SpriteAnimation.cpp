/*
 * Draws sprites whose place, size, turn and fade follow from the time alone, so no state is kept
 * for the single copies. Describe reads the lines, enabling notes the starting time and a seed,
 * and each Draw hands the seconds since then to the lines. A line evaluates its curves for each
 * copy and varies the result with numbers hashed from the seed, which therefore stay the same from
 * frame to frame.
 */
#include "engine/anim/SpriteAnimation.h"

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>

namespace engine
{

REGISTER_COMPONENT(SpriteAnimation);

namespace
{

// The steepness at a key between two stretches: none at a turning point, else near the gentler one.
float Between(float before, float after)
{
    // This is the harmonic mean: 2 and 6 give 3. It stays below twice the gentler slope, which
    // keeps the curve from overshooting its keys. The test also keeps the sum from being zero.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

Vec2 Between(Vec2 before, Vec2 after)
{
    return {Between(before.x, after.x), Between(before.y, after.y)};
}

// So that the first stretch starts fast and slows down without bending twice.
float Opening(float stretch, float next)
{
    // A stretch of 4 followed by a slope of 2 opens with 6. A stretch of 1 followed by 3 would
    // open with -1, against its own direction, and so opens with 0.
    const float slope = 2 * stretch - next;
    return slope * stretch <= 0 ? 0 : stretch > 0 ? std::min(slope, 3 * stretch) : std::max(slope, 3 * stretch);
}

// One number stands for both, since most pictures grow evenly.
Vec2 Value(const Json& source, size_t from)
{
    const float first = source.at(from);
    return {first, source.size() > from + 1 ? source[from + 1].get<float>() : first};
}

// Chance that needs no memory: -1 to 1, always the same for the same thing.
float Scatter(uint32_t thing, uint32_t aspect)
{
    // The aspect takes the lowest three bits, so aspects 0 to 7 of neighbouring things never share
    // an input. The low 16 bits of the result, 0 to 65535, are then spread over -1 to 1.
    uint32_t bits = (thing * 8 + aspect) * 0x9e3779b1u;
    bits = (bits ^ bits >> 15) * 0x85ebca77u;
    return static_cast<float>((bits ^ bits >> 13) & 0xffff) / 32767.5f - 1;
}

} // namespace

Curve::Curve(const Json& source, bool repeats)
{
    if (source.is_number()) {
        m_Keys = {{0, {source, source}, {}}};
        return;
    }
    // A flat list is a constant, [x, y] or [both]. An empty list throws here, so a curve has at
    // least one key, which At relies on.
    if (!source.at(0).is_array()) {
        m_Keys = {{0, Value(source, 0), {}}};
        return;
    }
    for (const Json& key : source)
        m_Keys.push_back({key.at(0), Value(key, 1), {}});

    const size_t last = m_Keys.size() - 1;
    if (last == 0)
        return;
    const auto stretch = [this](size_t i) {
        // The lower limit keeps two keys at the same time from dividing by zero.
        return (m_Keys[i + 1].value - m_Keys[i].value) / std::max(m_Keys[i + 1].time - m_Keys[i].time, 1e-4f);
    };
    // The last key is left out and keeps its slope of 0, which brings the curve to rest there
    // unless it repeats.
    for (size_t i = 1; i < last; ++i)
        m_Keys[i].slope = Between(stretch(i - 1), stretch(i));
    if (repeats) {
        // Both ends get one slope, made from the last stretch and the first, so the speed does not
        // jump when the time starts over.
        m_Keys[0].slope = m_Keys[last].slope = Between(stretch(last - 1), stretch(0));
        return;
    }
    // This needs the slope of the second key from the loop above. With only two keys that slope is
    // 0, and the curve starts at twice its average speed.
    const Vec2 first = stretch(0), next = m_Keys[1].slope;
    m_Keys[0].slope = {Opening(first.x, next.x), Opening(first.y, next.y)};
}

Vec2 Curve::At(float seconds) const
{
    if (seconds <= m_Keys.front().time)
        return m_Keys.front().value;
    if (seconds >= m_Keys.back().time)
        return m_Keys.back().value;
    // The returns above ensure that there is a key on either side of `seconds`, given that the
    // keys are in order of time. The length is then above 0 too.
    const auto next = std::ranges::upper_bound(m_Keys, seconds, {}, &Key::time);
    const Key &a = next[-1], &b = *next;
    const float length = b.time - a.time, u = (seconds - a.time) / length, v = 1 - u;
    // A cubic through both values with both slopes; these are per second, hence the factor
    // `length`. From 0 to 1 in one second, with slopes 2 and 0, the middle is 0.5 + 0.25 = 0.75.
    return a.value * (v * v * (1 + 2 * u)) + b.value * (u * u * (1 + 2 * v)) +
           (a.slope * v - b.slope * u) * (u * v * length);
}

SpriteAnimation::Line::Line(const Json& source)
{
    size_t known = 0;
    const auto read = [&](const char* name, auto& value) {
        const auto found = source.find(name);
        if (found == source.end())
            return;
        // Counts the entries that were understood; fewer than the source has means an unknown
        // name, which leads to the warning below.
        ++known;
        using Type = std::remove_reference_t<decltype(value)>;
        if constexpr (std::is_same_v<Type, Curve>)
            value = Curve(*found, every > 0);
        else if constexpr (std::is_same_v<Type, Vec2>)
            value = Value(*found, 0);
        else
            found->get_to(value);
    };
    std::string picture, tint;
    read("sprite", picture);
    read("color", tint);
    read("every", every); // before the curves, which depend on it
    read("start", start);
    read("apart", apart);
    read("copies", copies);
    read("spread", spread);
    read("vary", vary);
    read("upright", upright);
    read("from", from);
    read("area", area);
    read("fall", fall);
    read("at", at);
    read("size", size);
    read("turn", turn);
    read("fade", fade);

    sprite = Sprites::Find(picture);
    if (!sprite || known < source.size() || (!tint.empty() && !ParseColor(tint, color)))
        Log::Warning("An animation does not understand all of {0}.", JsonText(source));
}

void SpriteAnimation::Line::Draw(DrawList& list, const Matrix& place, float seconds, uint32_t seed, float alpha) const
{
    // All round leaves no gap between the last copy and the first.
    const float step = 2 * spread / static_cast<float>(std::max(spread < 180 ? copies - 1 : copies, 1));
    // Three copies with a spread of 30 point to -30, 0 and 30 degrees. Four with a spread of 180
    // point to 0, 90, 180 and 270. A single copy points to 0.
    const float first = spread < 180 && copies > 1 ? -spread : 0;
    for (int i = 0; i < copies; ++i) {
        float time = seconds - start - apart * static_cast<float>(i);
        if (time < 0)
            return; // the later copies have not begun either
        uint32_t which = seed + static_cast<uint32_t>(i);
        if (every > 0) {
            // The round has to be counted before the time is wrapped. Steps of 64 keep the numbers
            // of one round apart from those of the next for up to 64 copies.
            which += 64 * static_cast<uint32_t>(time / every); // each time it falls out a little differently
            time = std::fmod(time, every);
        }
        const float solid = fade.At(time).x * alpha;
        if (solid <= 0)
            continue;

        // At a `vary` of 1 a copy strays by up to half a step to either side; with a step of 30
        // and a `vary` of 0.4, by up to 6 degrees.
        const float way = first + step * (static_cast<float>(i) + vary * Scatter(which, 0) * 0.5f);
        const float radians = way * Pi / 180, x = std::cos(radians), y = std::sin(radians);
        const Vec2 reach = at.At(time) * (1 + vary * Scatter(which, 1));
        const Vec2 scale = size.At(time) * (1 + vary * Scatter(which, 2));
        // The reach is turned into the copy's direction, but the fall is not, so all copies sink
        // the same way. A fall of 10 makes 20 units after two seconds.
        const Vec2 spot = from + area * Vec2(Scatter(which, 3), Scatter(which, 4)) +
                          Vec2(reach.x * x - reach.y * y, reach.x * y + reach.y * x - fall * time * time / 2);
        const Quat rotation = Quat::AboutZ(turn.At(time).x + (upright ? 0 : way));
        list.Picture(*sprite, place * Matrix::From(spot, rotation, {scale.x, scale.y, 1}),
                     color.WithAlpha(color.a * solid), 100);
    }
}

void SpriteAnimation::Describe(Fields& f)
{
    DescribeLayer(f);
    Json sprites;
    f("sprites", sprites);
    for (const Json& sprite : sprites)
        m_Lines.emplace_back(sprite);
    // Draw dereferences the sprite of each line, so lines without one must go.
    std::erase_if(m_Lines, [](const Line& line) { return !line.sprite; });
}

void SpriteAnimation::OnEnabled()
{
    Drawable::OnEnabled();
    m_Begun = Clock::GameTime();
    m_Seed = Clock::Frame() * 4096;
}

void SpriteAnimation::Draw(DrawList& list)
{
    // The difference is taken in doubles and only then narrowed, so it stays fine however long the
    // game has run. Once ShowAt was called, its time is used even after the object is enabled
    // again.
    const float seconds = m_ShownAt.value_or(static_cast<float>(Clock::GameTime() - m_Begun));
    for (const Line& line : m_Lines)
        line.Draw(list, Object().WorldMatrix(), seconds, m_Seed, m_Alpha);
}

} // namespace engine
