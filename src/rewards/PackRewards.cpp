/*
 * Gives out the rewards of packs and answers what they are called, look like and are reported as.
 * Each of these starts with Kind, which splits an enumerator's name into stem and number; the stem
 * finds a row in the Rewards table, and the number picks the card, skill, hero or item. Give
 * credits through the row's function and then lets icons fly. A new kind thus needs a row here,
 * and its stem in the list of each pack that may hold it.
 */
#include "rewards/PackRewards.h"

#include "cards/CardBuyManager.h"
#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "engine/base/EnumNames.h"
#include "heroes/HeroManager.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "rewards/RewardEffectManager.h"
#include "skills/SkillBuyManager.h"
#include "skills/SkillShop.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

// "HeroEquipment118" is 118 of the kind "HeroEquipment".
struct Kind
{
    explicit Kind(PackRewardType type) : Kind(engine::EnumNames::Of(type)) {}
    explicit Kind(std::string_view name) : stem(name)
    {
        // "Card303" has its last non-digit at 3, so end is 4 and the number 303. "Key" leaves no
        // digits to read and the number stays 0, as it does when the digits don't fit an int. The
        // number must be read before the stem is cut.
        const size_t end = stem.find_last_not_of("0123456789") + 1;
        std::from_chars(stem.data() + end, stem.data() + stem.size(), number);
        stem = stem.substr(0, end);
    }

    // A view into the name, so a Kind must not outlive the text it was made from.
    std::string_view stem;
    int number = 0;
};

struct Reward
{
    std::string_view stem;
    SysLogEnum::GainType gain;
    void (*credit)(int number, int count, bool tellAtOnce);
    FlyType icon;
    const char* name; // its text key; the number of a card, hero or item follows
    std::string_view picture = {};
};

using Gain = SysLogEnum::GainType;
// The order matters: from "Card" on the rows need a number, and those above must have none. Kinds
// without a row, such as DoubleCoins or Medal, are reported as NoConfig and have no name.
const Reward Rewards[] = {
    {"Diamond", Gain::Diamond, [](int, int count, bool tell) { Store().AddDiamonds(count, tell); }, FlyType::DiamondsUi,
     "ItemName.2", "diamond"},
    {"Coin", Gain::Coin, [](int, int count, bool tell) { Store().AddCoins(count, tell); }, FlyType::CoinUi,
     "ItemName.1", "Store-coins"},
    {"BlueBottle", Gain::BlueBottle, [](int, int count, bool) { Store().AddBottles(count); }, FlyType::SkillUi,
     "ItemName.7", "Blue-Bottle"},
    {"RedBottle", Gain::RedBottle, [](int, int count, bool) { Store().AddRedBottles(count, true); }, FlyType::RuneUi,
     "ItemName.8", "medicine"},
    {"YellowBottle", Gain::YellowBottle, [](int, int count, bool) { Store().AddYellowBottles(count, true); },
     FlyType::YellowBottleUi, "ItemName.9", "Yellow_Potion"},
    {"Key", Gain::Key1, [](int, int count, bool) { Store().AddZombieRushKeys(count); }, FlyType::KeyUi, "ItemName.4",
     "Key"},
    {"AdsCard", Gain::AdsCard, [](int, int count, bool) { Store().AddAdsCard(count); }, FlyType::AdsCardUi,
     "King.Tickets"},
    {"Kingexp", Gain::Exp,
     [](int, int count, bool) {
         Store().SetExpUpgradeEvent(count);
         Store().AddExp(count, false);
     },
     FlyType::ExpUi, "ItemName.10"},
    {"Card", Gain::Card, [](int card, int count, bool) { CardBuyManager::GetFreeCardById(card, count); },
     FlyType::Card101Ui, "Card."},
    {"Skill", Gain::Skill, [](int skill, int count, bool) { SkillBuyManager::GetSkillFree(skill, count); },
     FlyType::Skill1Ui, ""},
    {"Hero", Gain::Hero, [](int hero, int count, bool) { HeroManager::HandleNewHero(hero, true, false, count); },
     FlyType::Hero1, "HeroName"},
    {"HeroEquipment", Gain::HeroEquipment,
     [](int item, int count, bool) { HeroEquipmentManager::GetHeroEquipmentFree(item, count); }, FlyType::HeroEquip101,
     "ItemName."},
};

const Reward* const FirstWithNumber = std::ranges::find(Rewards, "Card", &Reward::stem);

// For numbered kinds the row holds the first icon of a run and the number counts steps from there,
// so FlyType must keep these runs in order and without gaps. Skill3 is 2 steps after Skill1Ui,
// item 118 is 17 after HeroEquip101.
FlyType IconOf(const Reward& reward, int number)
{
    const auto after = [&](int steps) { return static_cast<FlyType>(static_cast<int>(reward.icon) + steps); };
    switch (reward.icon) {
    case FlyType::Skill1Ui:
    case FlyType::Hero1:
        return after(number - 1);
    case FlyType::HeroEquip101:
        return after(number - 101);
    case FlyType::Card101Ui: {
        // Cards have icons in two rows.
        constexpr int first[] = {101, 151, 201, 301, 401}, second[] = {202, 352, 353, 354, 454, 455, 456, 457, 458};
        // 201 is third in the first row, so 2 steps after Card101Ui; 354 is fourth in the second,
        // so 3 after Card202Ui.
        if (const auto* card = std::ranges::find(first, number); card != std::end(first))
            return after(static_cast<int>(card - first));
        const auto place = static_cast<int>(std::ranges::find(second, number) - second);
        return static_cast<FlyType>(static_cast<int>(FlyType::Card202Ui) + place);
    }
    default:
        return reward.icon;
    }
}

} // namespace

void PackRewards::Give(PackRewardType type, int count, engine::SceneObject& from) const
{
    const Kind kind(type);
    const auto* reward = std::ranges::find(Rewards, kind.stem, &Reward::stem);
    const bool needsNumber = reward >= FirstWithNumber;
    // The plain kind Card has a row but no number, so it is refused even where "Card" is held:
    // nothing says which card to give.
    const bool isHeld = std::ranges::find(m_Kinds, kind.stem) != m_Kinds.end() && needsNumber == (kind.number > 0);
    if (!isHeld || reward == std::end(Rewards))
        return Fly(from, count, FlyType::CoinUi);
    reward->credit(kind.number, count, m_TellAtOnce);
    Fly(from, count, IconOf(*reward, kind.number));
}

PackRewards::Reported PackRewards::ReportOf(PackRewardType type)
{
    const Kind kind(type);
    const auto* reward = std::ranges::find(Rewards, kind.stem, &Reward::stem);
    return {reward == std::end(Rewards) ? Gain::NoConfig : reward->gain, kind.number};
}

std::string PackRewards::PictureOf(PackRewardType type)
{
    const Kind kind(type);
    if (kind.stem == "Card")
        return AssetUtility::GetUiUpgradeAsset("ca" + std::to_string(kind.number));
    if (kind.stem == "Skill")
        return AssetUtility::GetSkillAttributeAsset(fmt::format("skill{:02}", kind.number));
    const auto* reward = std::ranges::find(Rewards, kind.stem, &Reward::stem);
    return AssetUtility::GetCardAttributeAsset(std::string(reward == std::end(Rewards) ? "" : reward->picture));
}

std::string PackRewards::NameOf(PackRewardType type)
{
    return NameOf(engine::EnumNames::Of(type));
}

std::string PackRewards::NameOf(std::string_view name)
{
    const Kind kind(name);
    const auto* reward = std::ranges::find(Rewards, kind.stem, &Reward::stem);
    // "Card" alone and "Diamond5" both get no name. "Card303" passes though the enum lacks it,
    // because only the stem and the presence of a number are checked.
    if (reward == std::end(Rewards) || (reward >= FirstWithNumber) != (kind.number > 0))
        return {};
    const auto& texts = *GameEntry::Localization;
    // The row of skills has no text key, because a skill's name is found through its own config.
    if (kind.stem == "Skill") {
        const SkillDO* skill = SkillShop::GetSkillDO(kind.number);
        return skill ? texts.GetString("Prize.Skill", texts.GetString(skill->Name)) : "";
    }
    // Hero3 looks up "HeroName3" and Diamond "ItemName.2"; Card303 looks up "Card.303" and hands
    // the result on to "Prize.Card".
    const std::string own = texts.GetString(reward->name + (kind.number > 0 ? std::to_string(kind.number) : ""));
    return kind.stem == "Card" ? texts.GetString("Prize.Card", own) : own;
}

void PackRewards::Fly(engine::SceneObject& from, int count, FlyType icon)
{
    RewardEffectManager::Instance()->AddCoinsEffect(&from, count, static_cast<int>(icon));
}

} // namespace Corvane
