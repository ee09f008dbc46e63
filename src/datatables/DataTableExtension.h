#pragma once

#include "framework/DataTableComponent.h"

#include <string>

namespace Corvane
{

class DataTableExtension
{
public:
    // Loads a table for the row type that its name begins with: "Shop" is the table of DRShop, "Shop_Extra" another one
    // of the same type, called "Extra".
    static void LoadDataTable(framework::DataTableComponent& component, const std::string& dataTableName,
                              const std::string& assetName, framework::UserData userData);
};

} // namespace Corvane
