/*
 * Walks a tree of template objects and reports shop amounts that are not whole numbers above 0,
 * and offers that may not be on a card. Which fields count is looked up by component. On the way
 * down each object passes on the value said last, so an error points to the nearest place in the
 * sources.
 */
#include "compiler/Goods.h"

#include "compiler/Yaml.h"
#include "engine/base/Json.h"

#include <cstdlib>
#include <fmt/format.h>

namespace content
{
namespace
{

using Json = nlohmann::ordered_json;

// By component: its fields, or the texts below it, that are numbers above 0.
const std::map<std::string_view, std::vector<const char*>> Amounts = {
    {"PayMoreItem", {"medalNum", "count1", "count2", "count3"}},
    {"FundItem", {"freeDiamonds", "payDiamonds"}},
    {"StarterPackItem", {"rewardCount"}},
    {"ShopVideo", {"_diamondsText"}},
    {"ShopExchange", {"_diamondsText", "_buyButton/_moneysText"}},
};
// These could be taken again and again.
constexpr std::string_view Endless[] = {"Smalloffer", "Bigoffer", "Diamond1000", "Diamond3050", "Diamond9500"};

} // namespace

void CheckGoods(Job& job, const Object& object, const Value& parent)
{
    const Value& said = object.layers.empty() ? parent : object.layers.back();
    const auto fail = [&](const std::string& text) { job.Error(*said.file, Line(said.node), text); };
    for (const auto& [type, fields] : object.components.items()) {
        const auto amounts = Amounts.find(type);
        const bool coinsGrow = fields.value("_commodityId", "").starts_with("coin"); // with the player
        for (const char* name : amounts == Amounts.end() ? std::vector<const char*>() : amounts->second) {
            // An amount is either the text of an object below this one or a field of the
            // component; the object goes first.
            const Object* figure = object.Find(name);
            const Json amount =
                figure ? figure->components.value("Text", Json()).value("content", Json()) : fields.value(name, Json());
            const std::string text = amount.is_string() ? amount.get<std::string>() : engine::JsonText(amount);
            // Only digits pass, so '1,000' and '12.5' fail. An empty text has no wrong character,
            // but fails as 0.
            const bool isNumber = text.find_first_not_of("0123456789") == text.npos && std::atoi(text.c_str()) > 0;
            // For coins the first amount in the list may be something else than a number.
            // Comparing the pointers is enough, as the name was taken from that same list.
            if (!isNumber && !(coinsGrow && name == amounts->second.front()))
                fail(fmt::format("'{}' of '{}' should be a number above 0", name, object.name));
        }
        if (const std::string offer = fields.value("_shopIndex", ""); std::ranges::count(Endless, offer))
            fail(fmt::format("'{}' has no limit, so no card may offer it", offer));
    }
    for (const Object& child : object.children)
        CheckGoods(job, child, said);
}

} // namespace content
