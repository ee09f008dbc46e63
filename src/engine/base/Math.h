/*
 * Small value types for vectors, rotations, transforms, colours and rectangles. Matrix::From
 * combines a position, a Quat and a scale into axes and an origin; matrices are then chained by
 * multiplication and applied with Point or Vector. Nothing here keeps shared state, and operators
 * return new values except for the assigning ones.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine
{

constexpr float Pi = 3.14159265f;

inline float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
// The share is not clamped: Lerp(0, 10, 1.5) gives 15.
inline float Lerp(float from, float to, float share) { return from + (to - from) * share; }

struct Vec2
{
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    // Multiplies part by part; this is no dot product.
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    Vec2 operator-() const { return {-x, -y}; }
    bool operator==(const Vec2&) const = default;

    float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
};

struct Vec3
{
    float x = 0, y = 0, z = 0;

    Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a Vec2 can be passed wherever a Vec3 is expected and lies at depth 0.
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3 operator-() const { return {-x, -y, -z}; }
    bool operator==(const Vec3&) const = default;

    Vec2 XY() const { return {x, y}; }
    float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    // The direction, or zero for a vector too short to have one.
    Vec3 Normalized() const
    {
        const float length = Length();
        // The limit also keeps a zero vector from being divided by 0.
        return length > 1e-5f ? *this / length : Vec3();
    }
};

inline Vec2 Lerp(Vec2 from, Vec2 to, float share) { return from + (to - from) * share; }
inline Vec3 Lerp(Vec3 from, Vec3 to, float share) { return from + (to - from) * share; }

// A rotation. The game turns things about z only; a half turn about y mirrors them.
struct Quat
{
    float x = 0, y = 0, z = 0, w = 1;

    bool operator==(const Quat&) const = default;

    static Quat AboutZ(float degrees)
    {
        // A quaternion holds half the angle, hence 360 and not 180: 90 degrees give Pi / 4, so z
        // and w are both about 0.707.
        const float half = degrees * Pi / 360;
        return {0, 0, std::sin(half), std::cos(half)};
    }

    // Degrees about z, counter-clockwise, 0 to 360.
    float AngleZ() const
    {
        // For that quarter turn this is atan2(1, 0), which is 90 degrees. atan2 covers -180 to
        // 180, so a turn of -90 comes out negative and is returned as 270.
        const float degrees = std::atan2(2 * (w * z + x * y), 1 - 2 * (y * y + z * z)) * 180 / Pi;
        return degrees < 0 ? degrees + 360 : degrees;
    }
};

// Place, rotation and scale in one: maps local points to the space around them.
struct Matrix
{
    // x, y and z are where the unit axes end up, scale included; origin is where the local zero
    // ends up.
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    static Matrix From(Vec3 position, const Quat& q, Vec3 scale)
    {
        // Without a rotation the axes are just the scales, which saves the products below.
        if (q == Quat())
            return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
        const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
        const float xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
        const float wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
        // Expects a quaternion of length 1, as the formula does not normalize. Each axis is
        // rotated and multiplied by its own scale, so a point is scaled first, then rotated, then
        // moved.
        return {Vec3(1 - 2 * (yy + zz), 2 * (xy + wz), 2 * (xz - wy)) * scale.x,
                Vec3(2 * (xy - wz), 1 - 2 * (xx + zz), 2 * (yz + wx)) * scale.y,
                Vec3(2 * (xz + wy), 2 * (yz - wx), 1 - 2 * (xx + yy)) * scale.z, position};
    }

    // Leaves out the origin, so it suits directions and distances, which do not change with
    // position.
    Vec3 Vector(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    Vec3 Point(Vec3 p) const { return origin + Vector(p); }
    // Takes the point at depth 0 and drops the depth of the result.
    Vec2 Point(Vec2 p) const { return {origin.x + x.x * p.x + y.x * p.y, origin.y + x.y * p.x + y.y * p.y}; }
    // The right matrix acts first: (a * b).Point(p) equals a.Point(b.Point(p)), apart from
    // rounding. A parent therefore stands to the left of its child.
    Matrix operator*(const Matrix& inner) const
    {
        return {Vector(inner.x), Vector(inner.y), Vector(inner.z), Point(inner.origin)};
    }
    // A matrix without depth (z scale 0) is undone in the plane; one that is flat there maps all points to the origin.
    Matrix Inverse() const;
};

struct Color
{
    // Opaque white, which changes nothing when multiplied with another colour.
    float r = 1, g = 1, b = 1, a = 1;

    Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    bool operator==(const Color&) const = default;
};

// An axis-aligned rectangle, y up.
struct Rect
{
    Vec2 min, max;

    Vec2 Size() const { return max - min; }
    Vec2 Center() const { return (min + max) * 0.5f; }
    // The lower edges belong to the rectangle and the upper ones do not, so a point on the border
    // between two neighbours lies in one of them only. A rectangle without width or height
    // contains no point.
    bool Contains(Vec2 p) const { return p.x >= min.x && p.x < max.x && p.y >= min.y && p.y < max.y; }
    bool Overlaps(const Rect& o) const
    {
        // Rectangles that merely touch do not overlap: 0 to 10 and 10 to 20 fail at 10 < 10.
        return min.x < o.max.x && o.min.x < max.x && min.y < o.max.y && o.min.y < max.y;
    }
    bool operator==(const Rect&) const = default;
};

} // namespace engine
