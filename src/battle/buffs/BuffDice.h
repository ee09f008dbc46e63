#pragma once

#include <cstdint>
#include <random>

namespace Corvane
{

// The choice draws from a source of its own, so that one card more changes nothing else in a battle.
class BuffDice
{
public:
    explicit BuffDice(uint32_t seed) : m_Source(seed) {}

    // 0 to n - 1, each as likely as the others.
    int Below(int n) { return static_cast<int>(uint64_t(m_Source()) * static_cast<uint64_t>(n) >> 32); }

private:
    std::mt19937 m_Source;
};

} // namespace Corvane
