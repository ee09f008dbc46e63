#pragma once

#include <map>
#include <string>

#include "framework/run/Service.h"
#include "framework/run/UserData.h"

namespace framework
{

// A few fixed numbers by name, one a line: name, tabulator, value.
class ConfigComponent : public Service
{
public:
    // Announces ConfigLoaded or ConfigFailed.
    void ReadData(const std::string& asset, UserData userData);

    int GetInt(const std::string& name, int otherwise = 0) const;

private:
    void Parse(const std::string& text);

    std::map<std::string, int> m_Values;
};

} // namespace framework
