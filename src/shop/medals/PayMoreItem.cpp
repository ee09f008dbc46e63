/*
 * Runs one tier of the medal track. Describe binds the values and the claim callback by name, Show
 * sets the button and the claimed mark for a medal count, and CliamReward gives the rewards and
 * records the claim. The item doesn't redraw itself: it raises OnGetRewardUpgrade, and the
 * listening screen and menu entry refresh.
 */
#include "shop/medals/PayMoreItem.h"

#include "badges/RedPointManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/visual/ColorUtils.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "shop/medals/PayMoreManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(PayMoreItem);

namespace
{

constexpr std::string_view Kinds[] = {"Diamond", "BlueBottle", "Key", "YellowBottle", "Kingexp", "HeroEquipment", "Hero"};
constexpr PackRewards Rewards{Kinds};

} // namespace

void PayMoreItem::Describe(engine::Fields& f)
{
    static constexpr const char *types[] = {"packRewardType1", "packRewardType2", "packRewardType3"},
                                *counts[] = {"count1", "count2", "count3"};
    // The red point goes by PayMoreManager::Thresholds, so id and medalNum must match a tier
    // there: id 3 needs 500.
    f("id", id);
    f("medalNum", medalNum);
    for (size_t i = 0; i < m_Slots.size(); ++i) {
        f(types[i], m_Slots[i].type);
        f(counts[i], m_Slots[i].count);
    }
    f("cliamButton", cliamButton);
    f("cliamStatus", cliamStatus);
    f("CliamReward", &PayMoreItem::CliamReward);
}

void PayMoreItem::Show(int medals)
{
    const bool isClaimed = PayMoreManager::IsClaimed(id);
    const bool canClaim = medals >= medalNum && !isClaimed;
    cliamButton->SetInteractable(canClaim);
    ColorUtils::SetButtonColorState(*cliamButton, canClaim);
    cliamStatus->SetActive(isClaimed);
}

void PayMoreItem::CliamReward()
{
    // Medals are compared but not spent: with 250 of them both the 100 and the 200 tier can be
    // claimed, each once.
    if (PayMoreManager::IsClaimed(id) || PayMoreManager::Medals < medalNum)
        return;
    {
        const framework::HoldSaves together;
        for (const Slot& slot : m_Slots) {
            if (const auto type = engine::EnumNames::Find<PackRewardType>(slot.type))
                Rewards.Give(*type, slot.count, cliamButton->Object());
            else
                engine::Log::Error("There is no reward '{0}'.", slot.type);
            SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::PayMore, SysLogEnum::ActionType::Claim});
        }
        // Recorded under the same hold as the rewards, and before the event, since its listeners
        // ask IsClaimed.
        CurrencyManager::Instance().addOrUpdatePayMoreItems(id);
    }
    RedPointManager::SetRedPointVisible(RedPointId::PayMore, false);
    OnGetRewardUpgrade.Raise();
}

} // namespace Corvane
