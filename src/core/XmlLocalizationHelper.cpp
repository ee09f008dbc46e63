/*
 * Fills the localization component with the strings of its current language from an XML text.
 * Parse errors and missing parts are thrown as exceptions inside ParseData and end there as a
 * warning and false, so the caller sees only the result.
 */
#include "core/XmlLocalizationHelper.h"

#include "engine/base/Log.h"
#include "framework/texts/LocalizationComponent.h"

#include <pugixml.hpp>
#include <stdexcept>

namespace Corvane
{

REGISTER_COMPONENT(XmlLocalizationHelper);

using engine::Log;

namespace
{

// A missing attribute throws, while one that is present but empty is returned as empty text.
std::string Attribute(const pugi::xml_node& element, const char* name)
{
    const pugi::xml_attribute attribute = element.attribute(name);
    if (!attribute)
        throw std::runtime_error(std::string("an element '") + element.name() + "' has no attribute '" + name + "'");
    return attribute.value();
}

} // namespace

bool XmlLocalizationHelper::ParseData(framework::LocalizationComponent& dictionary, const std::string& text,
                                      const framework::UserData&)
{
    try {
        const std::string_view language = framework::LocalizationComponent::NameOf(dictionary.GetLanguage());
        pugi::xml_document document;
        if (const auto result = document.load_buffer(text.data(), text.size()); !result)
            throw std::runtime_error(result.description());
        const pugi::xml_node root = document.child("Dictionaries");
        if (!root)
            throw std::runtime_error("there is no element 'Dictionaries'");

        for (const pugi::xml_node& part : root.children("Dictionary")) {
            // A dictionary without the attribute Language fails the whole text, even if another
            // one matches. If none matches, nothing is added and the result is still true.
            if (Attribute(part, "Language") != language)
                continue;
            for (const pugi::xml_node& string : part.children("String")) {
                const std::string key = Attribute(string, "Key");
                if (dictionary.AddRawString(key, Attribute(string, "Value")))
                    continue;
                Log::Warning("Can not add raw string with key '{0}' which may be invalid or duplicate.", key);
                // The first refused key ends the reading. Strings added before it stay in the
                // dictionary.
                return false;
            }
        }
        return true;
    } catch (const std::exception& error) {
        Log::Warning("Can not parse dictionary data with exception '{0}'.", error.what());
        return false;
    }
}

} // namespace Corvane
