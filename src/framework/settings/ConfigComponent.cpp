/*
 * Fills a table of whole numbers from a text asset and answers lookups by name. ReadData asks for
 * the text; when it arrives, Parse stores the values and an event tells the outcome along with the
 * caller's user data. A failed load and a malformed line both end in ConfigFailed.
 */
#include "framework/settings/ConfigComponent.h"

#include <charconv>
#include <sstream>
#include <stdexcept>

#include "framework/assets/ResourceComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/events/Events.h"

namespace framework
{

REGISTER_COMPONENT(ConfigComponent);

void ConfigComponent::ReadData(const std::string& asset, UserData userData)
{
    const auto fail = [asset, userData](const std::string& error) {
        Find<EventComponent>()->Fire(ConfigFailed{asset, error, userData});
    };
    Find<ResourceComponent>()->LoadText(
        asset,
        [this, asset, userData, fail](const std::string& text) {
            try {
                Parse(text);
                Find<EventComponent>()->Fire(ConfigLoaded{asset, userData});
            }
            catch (const std::exception& error) {
                fail(error.what());
            }
        },
        fail);
}

void ConfigComponent::Parse(const std::string& text)
{
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line[0] == '#')
            continue;
        const size_t tab = line.find('\t');
        int value = 0;
        const char* end = line.data() + line.size();
        // Reading has to stop exactly at the line's end: after the tabulator, 12 is accepted,
        // while 12x stops at the x and throws.
        if (tab == line.npos || std::from_chars(line.data() + tab + 1, end, value).ptr != end)
            throw std::runtime_error("the line '" + line + "' is no name with a number");
        // A repeated name replaces the earlier value, also across assets. Values from lines before
        // a malformed one stay stored.
        m_Values[line.substr(0, tab)] = value;
    }
}

int ConfigComponent::GetInt(const std::string& name, int otherwise) const
{
    const auto found = m_Values.find(name);
    return found == m_Values.end() ? otherwise : found->second;
}

} // namespace framework
