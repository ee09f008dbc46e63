#pragma once

namespace Corvane
{

// The medals of weekly contests. Nobody can win one yet.
class MedalManager
{
public:
    static void ObtainMedal(int /*medalId*/, int /*count*/) {}
};

} // namespace Corvane
