#include "online/cloud/ServerDataManager.h"

#include "compression/StringCompressionHelper.h"
#include "core/GameEntry.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Saving.h"
#include "online/cloud/CloudEntry.h"
#include "online/cloud/CloudValue.h"
#include "state/SavedEntries.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace Corvane
{

using engine::Json;
using engine::JsonText;
using engine::Log;
using engine::ParseJson;

namespace
{

constexpr std::array<std::string_view, 9> DotPrefixes = {"Setting.", "ZombieRush.", "RomeRush.", "BossRush.",  "Shop.",
                                                         "Video.",   "Base.",       "NewUser.",  "BattleBuff."};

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

// Its name at home is its own.
constexpr const char* LoginRewardClaimed = "Setting.LoginRewardClaimed";

std::string NameOf(const std::string& key)
{
    return ServerDataManager::RemovePrefixDot(key == Saved::LoginRewardClaimed.key ? LoginRewardClaimed : key);
}

std::string KeyOf(const std::string& name)
{
    const std::string key = ServerDataManager::RestorePrefixDot(name);
    return key == LoginRewardClaimed ? Saved::LoginRewardClaimed.key : key;
}

// One of many that is damaged is left out; without any other the copy would lack too much.
Json Read(const std::string& key)
{
    const CloudEntry& entry = CloudEntry::For(key);
    try {
        return entry.read(key);
    } catch (const std::exception& error) {
        if (entry.failure.empty())
            throw;
        Log::Warning("{0} [{1}]: {2}", entry.failure, key, error.what());
        return {};
    }
}

void Restore(const std::string& key, const Json& value)
{
    const CloudEntry& entry = CloudEntry::For(key);
    try {
        entry.restore(key, value);
        Log::Debug("Restored: {0}", key);
    } catch (const std::exception& error) {
        if (entry.failure.empty())
            Log::Warning("'{0}' is not restored: {1}", key, error.what());
        else
            Log::Warning("{0} [[{1}, {2}]]: {3}", entry.failure, key, CloudValue::Text(value), error.what());
    }
}

// The copy by the keys that its entries have at home, with everything readable.
Json Unpack(const Json& members)
{
    if (!members.is_object())
        throw std::runtime_error("this is no copy");
    Json copy = Json::object();
    for (const auto& [name, value] : members.items()) {
        const std::string key = KeyOf(name);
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
        for (const CloudEntry& entry : CloudEntry::All())
            if (!entry.otherwise.empty())
                copy[NameOf(entry.key)] = entry.otherwise;
        for (const std::string& key : GameEntry::Setting->GetAllSettingNames())
            if (CloudEntry::Travels(key))
                if (const Json value = Read(key); !value.is_null())
                    copy[NameOf(key)] = value;
        Log::Debug("数据序列化成功，原始长度: {0}", JsonText(copy).size());
        for (const std::string& key : PressKeys)
            copy[key] = Compress(key, copy[key].get<std::string>());
        std::string text = JsonText(copy);
        Log::Debug("数据序列化成功，压缩后长度: {0}", text.size());
        return text;
    } catch (const std::exception& error) {
        Log::Error("数据序列化失败: {0}", error.what());
        return {};
    }
}

Json ServerDataManager::GetMembers(const std::set<std::string>& keys)
{
    Json members = Json::object();
    for (const std::string& key : keys) {
        const bool isSaved = GameEntry::Setting->HasSetting(key);
        const Json value = isSaved ? Read(key) : Json();
        if (isSaved && value.is_null())
            continue;
        members[NameOf(key)] = isSaved && IsPressed(key) ? Json(Compress(key, value.get<std::string>()))
                               : value.is_object()       ? Json(JsonText(value))
                                                         : value;
    }
    return members;
}

bool ServerDataManager::RestoreAllDataFromFirebase(const std::string& json, Wipe wipe)
{
    if (json.empty()) {
        Log::Error("JSON数据为空");
        return false;
    }
    Json copy;
    try {
        const Json members = ParseJson(json);
        if (members.is_null()) {
            Log::Error("JSON反序列化失败");
            return false;
        }
        copy = Unpack(members);
    } catch (const std::exception& error) {
        Log::Error("数据恢复失败: {0}", error.what());
        return false;
    }

    for (const std::string& key : GameEntry::Setting->GetAllSettingNames())
        if (wipe == Wipe::Everything || CloudEntry::Travels(key))
            GameEntry::Setting->RemoveSetting(key);
    for (const auto& [key, value] : copy.items())
        if (CloudEntry::Travels(key) && !value.is_null())
            Restore(key, value);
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
