/*
 * Holds a table of setting keys with their starting values and writes those that the settings do
 * not have yet. Each value's type in the table selects the setter that stores it. Entries that
 * exist are left alone, so running it again changes nothing.
 */
#include "core/start/GameExtension.h"

#include <string>
#include <variant>

namespace Corvane
{
namespace
{

struct FirstRunEntry
{
    // A renamed key no longer matches the stored entry: HasSetting misses it and the starting
    // value is written under the new name.
    const char* key; // spelled as in every saved state, slips included
    std::variant<int, bool, std::string> value;
};

// Wide numbers are kept as text.
const FirstRunEntry FirstRunEntries[] = {
    {"Setting.PlayerChapter", 1},
    {"Setting.PlayerBuilding", 1},
    {"Setting.Player2Enabled", false},
    {"Setting.Player3Enabled", false},
    {"Setting.EnemyChapter", 1},
    {"Setting.EnemyBuilding", 1},
    {"Setting.LastPassed", 0},
    {"Setting.BattleCoins", std::string("0")},
    {"Setting.Coins", std::string("10")},
    {"Setting.BattleDiamonds", std::string("0")},
    {"Setting.Diamonds", std::string("1000")},
    {"Setting.BattleRedBottles", std::string("0")},
    {"Setting.FoodPrice", std::string("8")},
    {"Setting.FoodAmount", 0},
    {"Setting.HealthAmount", 0},
    {"Setting.BattleIn", 0},
    {"Setting.BattleWin", 0},
    {"Setting.BattleFail", 0},
    {"Setting.DailTaskTimes", 0},
    {"Setting.PlayerBtn_1", 0},
    {"Setting.Upgradle", 0},
    {"Setting.UpgradleFood", 0},
    {"Setting.UpgradleChapter", 0},
    {"Setting.Card", 0},
    {"Setting.CardTen", 0},
    {"Setting.SignIn", 0},
    {"Setting.WheelSpin", 0},
    {"Setting.Fund", 0},
    {"Setting.Season", 0},
    {"Setting.DailyTaskAward", 0},
    {"Setting.BuyCoin", 0},
    {"Setting.BuyCard", 0},
    {"Setting.Skill", 0},
    {"Setting.SkillTen", 0},
    {"Setting.Sun", 0},
    {"Setting.Quest", 0},
    {"ZombieRush.Level", 1},
    {"ZombieRush.Kyes", 0},
    {"ZombieRush.Video", 2},
    {"RomeRush.Level", 1},
    {"RomeRush.Kyes", 0},
    {"RomeRush.Video", 2},
    {"BossRush.Level", 1},
    {"BossRush.Kyes", 0},
    {"BossRush.Video", 2},
    {"BossRush.BattleEqBox", 0},
    {"Shop.BattleCoinMultiply2", 1},
    {"Shop.BattleCoinMultiply3", 1},
    {"Shop.PassVip", 0},
};

} // namespace

void GameExtension::GameSettingInit(framework::SettingComponent& setting)
{
    for (const auto& [key, value] : FirstRunEntries) {
        // Because existing entries win, a changed value in the table reaches only states that lack
        // the key.
        if (setting.HasSetting(key))
            continue;
        // get_if gives null unless the variant holds that type. "ZombieRush.Video" with 2 goes to
        // SetInt, "Setting.Player2Enabled" with false to SetBool, and "Setting.Coins" with "10"
        // falls through to SetString. A fourth type would need its own branch, since std::get
        // throws on anything but a string.
        if (const int* number = std::get_if<int>(&value))
            setting.SetInt(key, *number);
        else if (const bool* flag = std::get_if<bool>(&value))
            setting.SetBool(key, *flag);
        else
            setting.SetString(key, std::get<std::string>(value));
    }
}

} // namespace Corvane
