#pragma once

#include "engine/draw/Drawable.h"
#include "engine/scene/Fields.h"

#include <optional>
#include <vector>

namespace engine
{

// A value over time. It runs smoothly through its keys, never past them, and comes to rest at the last one; of a thing
// that repeats, the end runs on into the beginning.
class Curve
{
public:
    Curve(Vec2 constant) : m_Keys{{0, constant, {}}} {}

    // A constant, or a list of keys [seconds, value] or [seconds, x, y].
    Curve(const Json& source, bool repeats);

    Vec2 At(float seconds) const;

private:
    struct Key
    {
        float time;
        Vec2 value, slope;
    };
    std::vector<Key> m_Keys;
};

// A few pictures that move by little timetables: smoke, sparks, a column of light. It begins anew whenever it is shown.
// content/entities/README.md describes the timetables.
class SpriteAnimation : public Drawable
{
public:
    // From now on it follows whoever says this, and not the game's time.
    void ShowAt(float seconds) { m_ShownAt = seconds; }

    void SetAlpha(float alpha) { m_Alpha = alpha; }

    void Describe(Fields& f) override;
    void OnEnabled() override;

    void Draw(DrawList& list) override;

private:
    struct Line
    {
        explicit Line(const Json& source);
        void Draw(DrawList& list, const Matrix& place, float seconds, uint32_t seed, float alpha) const;

        SpriteRef sprite;
        Color color;
        Vec2 from, area{0, 0};
        Curve at = Vec2(0, 0), size = Vec2(1, 1), turn = Vec2(0, 0), fade = Vec2(1, 1);
        float start = 0, apart = 0, every = 0, fall = 0;
        int copies = 1;
        float spread = 180, vary = 0;
        bool upright = false;
    };

    std::vector<Line> m_Lines;
    double m_Begun = 0;
    std::optional<float> m_ShownAt;
    uint32_t m_Seed = 0;
    float m_Alpha = 1;
};

} // namespace engine
