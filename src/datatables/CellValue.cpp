// Apart from DataTableExtension.cpp, which needs the framework: the content compiler parses cells too.
#include "datatables/CellValue.h"

#include "datatables/DataTableExtension.h"

namespace Corvane
{

namespace
{

// An empty cell is an error and not an empty list, because ForEachPiece still hands over one empty
// piece. Spaces around a number are refused as well.
template <class T>
std::vector<T> ParseList(std::string_view value)
{
    std::vector<T> list;
    ForEachPiece(value, ',', [&](std::string_view piece) { list.push_back(ParseCellNumber<T>(piece)); });
    return list;
}

template <size_t Count, class T = float>
std::array<T, Count> ParseTuple(std::string_view value)
{
    const std::vector<T> list = ParseList<T>(value);
    // Checked before the copy, which would otherwise run past the end of the array or leave zeros
    // in it.
    if (list.size() != Count)
        throw std::runtime_error("'" + std::string(value) + "' should hold " + std::to_string(Count) + " numbers");
    std::array<T, Count> tuple{};
    std::copy(list.begin(), list.end(), tuple.begin());
    return tuple;
}

} // namespace

std::vector<int> DataTableExtension::ParseList_int(std::string_view value)
{
    return ParseList<int>(value);
}
std::vector<float> DataTableExtension::ParseList_float(std::string_view value)
{
    return ParseList<float>(value);
}

// Takes whole numbers on a scale of 255: "255,0,51,255" gives 1, 0, 0.2, 1. A value outside 0 to
// 255 is not clamped.
engine::Color DataTableExtension::ParseColor32(std::string_view value)
{
    const auto [r, g, b, a] = ParseTuple<4, int>(value);
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
}

// The parts are taken as they stand, so 1 is full strength here and not 255.
engine::Color DataTableExtension::ParseColor(std::string_view value)
{
    const auto [r, g, b, a] = ParseTuple<4>(value);
    return {r, g, b, a};
}

engine::Quat DataTableExtension::ParseQuaternion(std::string_view value)
{
    const auto [x, y, z, w] = ParseTuple<4>(value);
    return {x, y, z, w};
}

// The cell holds corner and size, the result two corners: "10,20,30,40" becomes (10, 20) and (40,
// 60).
engine::Rect DataTableExtension::ParseRect(std::string_view value)
{
    const auto [x, y, width, height] = ParseTuple<4>(value);
    return {{x, y}, {x + width, y + height}};
}

engine::Vec2 DataTableExtension::ParseVector2(std::string_view value)
{
    const auto [x, y] = ParseTuple<2>(value);
    return {x, y};
}

engine::Vec3 DataTableExtension::ParseVector3(std::string_view value)
{
    const auto [x, y, z] = ParseTuple<3>(value);
    return {x, y, z};
}

std::array<float, 4> DataTableExtension::ParseVector4(std::string_view value)
{
    return ParseTuple<4>(value);
}

} // namespace Corvane
