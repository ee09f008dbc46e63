#pragma once

#include <string>

namespace engine
{

// What the device is set to, as "pt-BR" or "ja"; empty when it does not say.
std::string SystemLanguage();

} // namespace engine
