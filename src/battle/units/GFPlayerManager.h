#pragma once

namespace Corvane
{

// Counts the friendly units in the field.
class GFPlayerManager
{
public:
    static int PlayerCount() { return _playerCount; }
    static void IncreaseCount() { ++_playerCount; }
    static void DecreaseCount() { --_playerCount; }

private:
    static inline int _playerCount = 0;
};

} // namespace Corvane
