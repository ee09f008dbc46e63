/*
 * Asks SDL for the preferred locales and names the first, with its country if it has one.
 */
#include "engine/text/SystemLanguage.h"

#include <SDL_locale.h>
#include <SDL_stdinc.h>

namespace engine
{

std::string SystemLanguage()
{
    std::string name;
    if (SDL_Locale* preferred = SDL_GetPreferredLocales()) {
        if (preferred->language)
            name = preferred->language;
        if (preferred->language && preferred->country)
            name += std::string("-") + preferred->country;
        // The strings go with the list, so they are copied before.
        SDL_free(preferred);
    }
    return name;
}

} // namespace engine
