#pragma once

#include "engine/base/Math.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace framework
{
class DataTableComponent;
class UserData;
} // namespace framework

namespace Corvane
{

class DataTableExtension
{
public:
    // Loads a table for the row type that its name begins with: "Shop" is the table of DRShop, "Shop_Extra" another one
    // of the same type, called "Extra".
    static void LoadDataTable(framework::DataTableComponent& component, const std::string& dataTableName,
                              const std::string& assetName, framework::UserData userData);

    // What separates the cells of a line, and what is taken off their ends.
    static constexpr char DataSplitSeparators = '\t';
    static constexpr char DataTrimSeparators = '"';

    // Values made of numbers with commas between them. They throw when a number does not read or the count is wrong.
    static std::vector<int> ParseList_int(std::string_view value);
    static std::vector<float> ParseList_float(std::string_view value);
    static engine::Color ParseColor32(std::string_view value); // r, g, b, a from 0 to 255
    static engine::Color ParseColor(std::string_view value);
    static engine::Quat ParseQuaternion(std::string_view value);
    static engine::Rect ParseRect(std::string_view value); // x, y, width, height
    static engine::Vec2 ParseVector2(std::string_view value);
    static engine::Vec3 ParseVector3(std::string_view value);
    static std::array<float, 4> ParseVector4(std::string_view value);
};

} // namespace Corvane
