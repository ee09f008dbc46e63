#pragma once

#include <random>
#include <string>

// What a bad line or a bad peer makes of a message: some bytes lost, changed or added.
inline void Damage(std::string& text, std::mt19937& chance)
{
    for (unsigned damages = 1 + chance() % 3; damages > 0; --damages) {
        const size_t at = chance() % (text.size() + 1);
        if (chance() % 3 == 0)
            text.erase(at, chance() % 8);
        else if (chance() % 2 == 0 || at == text.size())
            text.insert(at, 1, static_cast<char>(chance()));
        else
            text[at] = static_cast<char>(chance());
    }
}
