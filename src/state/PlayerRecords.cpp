#include "state/PlayerRecords.h"

#include "engine/base/Log.h"

#include <nlohmann/json.hpp>

namespace Corvane
{
namespace
{

using Json = nlohmann::ordered_json;

template <class T>
concept Record = requires(T record)
{
    record.Members([](const char*, auto&) {});
};

} // namespace

template <Record T>
void to_json(Json& json, const T& record)
{
    json = Json::object();
    T copy = record;
    copy.Members([&](const char* name, const auto& value) { json[name] = value; });
}

template <Record T>
void from_json(const Json& json, T& record)
{
    record.Members([&](const char* name, auto& value) {
        const auto found = json.find(name);
        if (found == json.end() || found->is_null())
            return;
        try {
            found->get_to(value);
        } catch (const Json::exception& error) {
            engine::Log::Warning("A saved record's member '{0}' does not fit: {1}", name, error.what());
        }
    });
}

template <class T>
std::string RecordText<T>::Write(const T& value)
{
    return Json(value).dump();
}

template <class T>
T RecordText<T>::Read(const std::string& text)
{
    try {
        return Json::parse(text).get<T>();
    } catch (const Json::exception& error) {
        engine::Log::Warning("A saved record can not be read: {0}", error.what());
        return {};
    }
}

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
