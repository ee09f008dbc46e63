/*
 * Provides one shared Chance on top of engine::Random, built at the first call and then kept.
 */
#include "boosts/Chance.h"

#include "engine/base/Random.h"

namespace Corvane
{

const Chance& GameDice()
{
    static const Chance dice{
        [](int count) { return engine::Random::Range(0, count - 1); },
        [] { return static_cast<float>(engine::Random::Next() >> 8) * (100.0f / (1 << 24)); },
    };
    return dice;
}

} // namespace Corvane
