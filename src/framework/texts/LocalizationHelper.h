#pragma once

#include "engine/scene/Component.h"
#include "framework/run/UserData.h"

#include <string>

namespace framework
{

class LocalizationComponent;

// Sits beside the LocalizationComponent and reads the game's form of dictionaries into it.
class LocalizationHelper : public engine::Component
{
public:
    // Answers whether all strings of the current language could be added.
    virtual bool ParseData(LocalizationComponent& dictionary, const std::string& text, const UserData& userData) = 0;
};

} // namespace framework
