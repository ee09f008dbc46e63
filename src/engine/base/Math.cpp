/*
 * Inverts a matrix by the cross products of its axes, divided by the determinant.
 */
#include "engine/base/Math.h"

namespace engine
{

Matrix Matrix::Inverse() const
{
    // A zero z axis would make the determinant 0, so a unit one takes its place.
    if (z == Vec3()) {
        Matrix deep = *this;
        deep.z = {0, 0, 1};
        return deep.Inverse();
    }
    const Vec3 yz(y.y * z.z - y.z * z.y, y.z * z.x - y.x * z.z, y.x * z.y - y.y * z.x);
    const float determinant = x.x * yz.x + x.y * yz.y + x.z * yz.z;
    if (std::abs(determinant) < 1e-20f)
        return {{}, {}, {}, {}};

    const float f = 1 / determinant;
    const Vec3 zx(z.y * x.z - z.z * x.y, z.z * x.x - z.x * x.z, z.x * x.y - z.y * x.x);
    const Vec3 xy(x.y * y.z - x.z * y.y, x.z * y.x - x.x * y.z, x.x * y.y - x.y * y.x);
    Matrix inverse{Vec3(yz.x, zx.x, xy.x) * f, Vec3(yz.y, zx.y, xy.y) * f, Vec3(yz.z, zx.z, xy.z) * f, {}};
    // Needs the finished axes: the old origin, taken through them, must land on zero.
    inverse.origin = -inverse.Vector(origin);
    return inverse;
}

} // namespace engine
