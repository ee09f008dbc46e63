/*
 * Turns records into JSON text and back. Reading parses the text, brings its whole numbers into
 * range and then fills the record; a JSON error on the way is logged and gives an empty record
 * instead of reaching the caller.
 */
#include "state/PlayerRecords.h"

#include "core/utils/JsonMembers.h"
#include "engine/base/Json.h"
#include "state/SavedEntry.h"

#include <algorithm>

namespace Corvane
{

using engine::Json;

namespace
{

void Limit(Json& json)
{
    constexpr double most = MostOfAnything;
    // Clamped as a double before the cast, because a number too large for int could not be
    // converted faithfully. Fractions pass unchanged; objects and lists are walked down to their
    // last number.
    if (json.is_number_integer())
        json = static_cast<int>(std::clamp(json.get<double>(), -most, most));
    else if (json.is_structured())
        std::ranges::for_each(json, Limit);
}

} // namespace

template <class T>
std::string RecordText<T>::Write(const T& value)
{
    return engine::JsonText(value);
}

template <class T>
T RecordText<T>::Read(const std::string& text)
{
    if (text.empty())
        return {};
    try {
        Json json = engine::ParseJson(text);
        // Must come before get, which already narrows to the members' types.
        Limit(json);
        return json.get<T>();
    } catch (const Json::exception& error) {
        engine::Log::Warning("A saved record can not be read: {0}", error.what());
        return {};
    }
}

// The bodies live here, so a new record type needs its line or linking fails.
template struct RecordText<SkillSlots>;
template struct RecordText<std::vector<std::string>>;
template struct RecordText<HeroDO>;
template struct RecordText<HeroEquipmentDO>;
template struct RecordText<std::vector<DailyTask>>;
template struct RecordText<DailyBonusDays>;
template struct RecordText<WheelSpinTodayRecord>;
template struct RecordText<std::vector<QuestDO>>;
template struct RecordText<DailyGuideDO>;
template struct RecordText<std::vector<MailData>>;
template struct RecordText<SeasonRewardBO>;
template struct RecordText<SeasonQuestBO>;
template struct RecordText<std::map<std::string, SeasonInfoBO>>;
template struct RecordText<RankingRewardDO>;
template struct RecordText<FundBO>;
template struct RecordText<BuildingPackBoxDO>;
template struct RecordText<std::vector<PayMoreItemDO>>;
template struct RecordText<ShopBuyLimitDO>;

} // namespace Corvane
