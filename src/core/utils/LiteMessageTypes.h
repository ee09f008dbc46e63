#pragma once

namespace Corvane
{

// What a message carries.
struct LiteMessageTypes
{
    static constexpr int NoParameter = 0;
    static constexpr int SceneObject = 1;
};

} // namespace Corvane
