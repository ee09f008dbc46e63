#pragma once

#include <map>
#include <stdexcept>
#include <string>

namespace services
{

// What can go wrong elsewhere and never does on this device: tests and plays switch it on.
struct AdTrouble
{
    static inline bool ConsentRefused = false, ConsentFails = false, InitFails = false;
    static inline bool LoadFails = false, LoadHangs = false, CannotOpen = false;
    static inline bool PaidBeforeReward = false, PaidAfterReward = false; // nobody pays for our own films

    static void Begin(const std::string& name)
    {
        static const std::map<std::string, bool*> s_Names = {
            {"ConsentRefused", &ConsentRefused},     {"ConsentFails", &ConsentFails},
            {"InitFails", &InitFails},               {"LoadFails", &LoadFails},
            {"LoadHangs", &LoadHangs},               {"CannotOpen", &CannotOpen},
            {"PaidBeforeReward", &PaidBeforeReward}, {"PaidAfterReward", &PaidAfterReward}};
        const auto found = s_Names.find(name);
        if (found == s_Names.end())
            throw std::runtime_error("ads know no trouble '" + name + "'");
        *found->second = true;
    }
};

} // namespace services
