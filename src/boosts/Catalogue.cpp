/*
 * Repairs copy counts out of saves and translates text keys for the collections.
 */
#include "boosts/Catalogue.h"

#include "core/LocalStringUtils.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace Corvane
{

int SoundCopiesLeft(std::string_view collection, int id, int obtained, int left)
{
    // With 5 obtained, 8 left becomes 5 and -2 becomes 0. The inner max keeps the upper bound from
    // falling below 0, where std::clamp would be undefined.
    const int sound = std::clamp(left, 0, std::max(obtained, 0));
    if (sound != left)
        engine::Log::Warning("The save names {0} unspent copies of {1} {2}, of which {3} were obtained. It is {4} now.",
                             left, collection, id, obtained, sound);
    return sound;
}

std::string Translated(const std::string& key)
{
    if (key.empty())
        return key;
    const std::string text = LocalStringUtils::TrimSpacesAndHtmlTags(GameEntry::Localization->GetString(key));
    return LocalStringUtils::UpdateTextWithReplacement(key, text);
}

} // namespace Corvane
