#include "online/cloud/ServerDataManager.h"

#include "compression/StringCompressionHelper.h"
#include "core/GameEntry.h"
#include "engine/base/Log.h"
#include "engine/platform/Saving.h"
#include "online/cloud/CloudEntries.h"
#include "online/cloud/CloudValue.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>
#include <string_view>

namespace Corvane
{

using engine::Log;

namespace
{

using Json = ServerDataManager::Json;

constexpr std::array<std::string_view, 8> DotPrefixes = {"Setting.", "ZombieRush.", "RomeRush.", "BossRush.",
                                                         "Shop.",    "Video.",      "Base.",     "NewUser."};

// The largest ones, which have the same name in the copy as at home.
const std::string PressKeys[] = {Saved::DailyBonus30Days.key, Saved::DailyBonus7Days.key, Saved::DailyTasks.key,
                                 Saved::WheelSpinToday.key};

bool IsPressed(const std::string& key)
{
    return std::ranges::find(PressKeys, key) != std::end(PressKeys);
}

std::string Compress(const std::string& key, const std::string& text)
{
    const std::string pressed = StringCompressionHelper::CompressStringFast(text);
    if (pressed.empty() && !text.empty())
        throw std::runtime_error("'" + key + "' can not be compressed");
    Log::Debug("Key '{0}' has large value ({1} new: {2})", key, text.size(), pressed.size());
    return pressed;
}

std::string Expand(const std::string& pressed)
{
    Log::Debug("被解压缩的字符串：{0}", pressed);
    return StringCompressionHelper::DecompressStringFast(pressed);
}

// What features keep until the frame ends belongs to the player already.
void TakeNewestValues()
{
    const framework::HoldSaves together;
    engine::Saving::OnBegin.Raise();
}

void ReadEntries(const std::vector<CloudEntry>& entries, Json& copy)
{
    for (const CloudEntry& entry : entries)
        if (entry.saved.empty() || GameEntry::Setting->HasSetting(entry.saved))
            copy[ServerDataManager::RemovePrefixDot(entry.key)] = entry.read();
}

void ReadDictionaryData(Json& copy)
{
    for (const std::string& key : GameEntry::Setting->GetAllSettingNames())
        for (const CloudStem& stem : CloudEntries::DictionaryData()) {
            if (!key.starts_with(stem.stem))
                continue;
            try {
                if (const std::optional<Json> value = stem.read(key))
                    copy[ServerDataManager::RemovePrefixDot(key)] = *value;
            } catch (const std::exception& error) {
                Log::Warning("{0} [{1}]: {2}", stem.failure, key, error.what());
            }
        }
}

void RestoreEntries(const std::vector<CloudEntry>& entries, const Json& copy)
{
    for (const CloudEntry& entry : entries) {
        const auto value = copy.find(entry.key);
        if (value == copy.end())
            continue;
        try {
            entry.restore(CurrencyManager::Instance(), *value);
        } catch (const std::exception& error) {
            Log::Warning("'{0}' is not restored: {1}", entry.key, error.what());
        }
    }
}

void RestoreDictionaryData(const Json& copy)
{
    for (const auto& [key, value] : copy.items())
        for (const CloudStem& stem : CloudEntries::DictionaryData()) {
            if (!key.starts_with(stem.stem))
                continue;
            try {
                stem.restore(CurrencyManager::Instance(), key, value);
            } catch (const std::exception& error) {
                Log::Warning("{0} [[{1}, {2}]]: {3}", stem.failure, key, CloudValue::Text(value), error.what());
            }
        }
}

// The copy by the keys that its entries have at home, with everything readable.
Json Unpack(const Json& members)
{
    if (!members.is_object())
        throw std::runtime_error("this is no copy");
    Json copy = Json::object();
    for (const auto& [name, value] : members.items()) {
        const std::string key = ServerDataManager::RestorePrefixDot(name);
        copy[key] = IsPressed(key) ? Json(Expand(CloudValue::Text(value))) : value;
    }
    return copy;
}

} // namespace

std::optional<std::string> ServerDataManager::GetAllDataAsJson()
{
    try {
        TakeNewestValues();
        Json copy = Json::object();
        ReadEntries(CloudEntries::BasicData(), copy);
        ReadEntries(CloudEntries::ComplexObjects(), copy);
        ReadDictionaryData(copy);
        ReadEntries(CloudEntries::GuideStates(), copy);
        ReadEntries(CloudEntries::LaterStates(), copy);
        Log::Debug("数据序列化成功，原始长度: {0}", copy.dump().size());
        for (const std::string& key : PressKeys)
            copy[key] = Compress(key, copy[key].get<std::string>());
        std::string text = copy.dump();
        Log::Debug("数据序列化成功，压缩后长度: {0}", text.size());
        return text;
    } catch (const std::exception& error) {
        Log::Error("数据序列化失败: {0}", error.what());
        return {};
    }
}

Json ServerDataManager::GetValueAsMember(const std::string& key, const Json& value)
{
    const std::vector<CloudEntry>& objects = CloudEntries::ComplexObjects();
    const auto object = std::ranges::find(objects, key, &CloudEntry::key);
    if (object == objects.end())
        return value;
    TakeNewestValues();
    const Json text = object->read();
    return IsPressed(key) ? Json(Compress(key, text.get<std::string>())) : text;
}

bool ServerDataManager::RestoreAllDataFromFirebase(const std::string& json)
{
    if (json.empty()) {
        Log::Error("JSON数据为空");
        return false;
    }
    Json copy;
    try {
        const Json members = Json::parse(json);
        if (members.is_null()) {
            Log::Error("JSON反序列化失败");
            return false;
        }
        copy = Unpack(members);
    } catch (const std::exception& error) {
        Log::Error("数据恢复失败: {0}", error.what());
        return false;
    }

    GameEntry::Setting->RemoveAllSettings();
    RestoreEntries(CloudEntries::BasicData(), copy);
    RestoreEntries(CloudEntries::ComplexObjects(), copy);
    RestoreDictionaryData(copy);
    RestoreEntries(CloudEntries::GuideStates(), copy);
    RestoreEntries(CloudEntries::LaterStates(), copy);
    Log::Info("数据恢复成功");
    return true;
}

std::string ServerDataManager::RemovePrefixDot(const std::string& key)
{
    for (const std::string_view prefix : DotPrefixes)
        if (key.starts_with(prefix))
            return std::string(key).erase(prefix.size() - 1, 1);
    return key;
}

std::string ServerDataManager::RestorePrefixDot(const std::string& name)
{
    for (const std::string_view prefix : DotPrefixes)
        if (name.starts_with(prefix.substr(0, prefix.size() - 1)))
            return std::string(name).insert(prefix.size() - 1, 1, '.');
    return name;
}

} // namespace Corvane
