/*
 * Shows the drop chances of the four qualities for one boss level. The title handed over on
 * opening is parsed into a level number, the chances are looked up for it, and each one goes to
 * its own text.
 */
#include "events/rush/BossSummoningForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "heroes/equipment/HeroEquipmentDropManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(BossSummoningForm);

void BossSummoningForm::Describe(engine::Fields& f)
{
    f("common", common);
    f("rare", rare);
    f("epic", epic);
    f("legendary", legendary);
}

void BossSummoningForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Opened without a title, it shows the chances of level 1-1.
    ShowCardSummoing(HeroEquipmentDropManager::BossLevelParse(userData.Or(std::string("1-1"))));
    UISoundManager::PlayButtonClickSound();
}

void BossSummoningForm::ShowCardSummoing(int bossLevel)
{
    const CardBuyLevel odds = HeroEquipmentDropManager::GetDropEquipmentProbs(bossLevel);
    // At most seven significant digits and no trailing zeros: 12.5 stays 12.5, and 30.0 becomes
    // 30.
    const auto fill = [](engine::Text& text, float percent) { text.Fill(fmt::format("{:.7g}", percent)); };
    fill(*common, odds.Gray);
    fill(*rare, odds.Blue);
    fill(*epic, odds.Purple);
    fill(*legendary, odds.Orange);
}

} // namespace Corvane
