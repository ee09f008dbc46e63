#include "journey/Diary.h"

#include "badges/RedPointManager.h"
#include "collection/TotalAttributeManager.h"
#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "engine/base/EnumNames.h"
#include "framework/screens/UIComponent.h"
#include "framework/tables/DataTableComponent.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

CurrencyManager& Store()
{
    return CurrencyManager::Instance();
}

// As the stages' Addition counts it.
double Strength()
{
    const Boosts boosts = TotalAttributeManager::GetBoostsByCard();
    const auto factor = [&boosts](CardAttribute attribute) {
        const auto found = boosts.find(attribute);
        return found == boosts.end() || found->second <= 0 ? 1.0 : found->second;
    };
    return std::sqrt(factor(CardAttribute::damage) * factor(CardAttribute::health)) * factor(CardAttribute::food);
}

std::string Place(int stage)
{
    return fmt::format("{}-{}", stage / 100, stage % 100);
}

} // namespace

void Diary::BeginDay(int day)
{
    m_Day = day;
    m_Won = m_Lost = m_DungeonsWon = m_DungeonsLost = 0;
    m_Diamonds.clear();
}

void Diary::Note(const std::string& what) const
{
    fmt::print("day {:2}  {}\n", m_Day, what);
    std::fflush(stdout);
}

void Diary::Fault(const std::string& what)
{
    Note("FAULT " + what);
    faults.push_back(fmt::format("day {}: {}", m_Day, what));
}

void Diary::Write(const Battle& battle)
{
    ++(battle.won ? m_Won : m_Lost);
    Stage& stage = m_Stages[battle.stage];
    const double strength = Strength();
    if (stage.day == 0 && battle.won) {
        stage.day = m_Day;
        stage.strength = strength;
    } else if (stage.day == 0)
        ++(battle.soldiers == 3 ? stage.lost : stage.lostAlone);
    Note(fmt::format(
        "{} from {} with {} soldiers by {}: {} in {:.0f} s, strength {:.1f}, their house {:.0f} %, {:.3g} coins",
        Place(battle.stage), Place(battle.home), battle.soldiers, battle.rule, battle.won ? "won" : "LOST",
        battle.seconds, strength, battle.theirHouse * 100, Store().GetCoins()));
}

void Diary::LookForNews()
{
    if (!GameEntry::UI || !GameEntry::DataTable)
        return;
    const auto tell = [this](const std::string& news) {
        if (m_Known.insert(news).second)
            Note(news);
    };
    for (const auto& form : GameEntry::UI->GetAllLoadedUIForms())
        if (form)
            tell("sees " + form->AssetName().substr(form->AssetName().rfind('/') + 1));
    if (const auto* gates = GameEntry::DataTable->GetDataTable<DRSystemOpen>())
        for (const DRSystemOpen& gate : gates->Rows())
            if (Store().IsCommonOpen(gate.Id))
                tell(fmt::format(
                    "opens {} {}", gate.Id,
                    engine::EnumNames::OfBlocks<SystemOpenId(1), SystemOpenId(1001)>(SystemOpenId(gate.Id))));
}

void Diary::EndDay(double minutes)
{
    std::string due, diamonds;
    for (int id = 0; id <= static_cast<int>(RedPointId::Mail); ++id)
        if (RedPointManager::IsDue(RedPointId(id)))
            due += fmt::format(" {}", engine::EnumNames::Of(RedPointId(id)));
    for (const auto& [from, amount] : m_Diamonds)
        diamonds += fmt::format(" {} {:.0f}", from, amount);
    CurrencyManager& store = Store();
    Note(fmt::format(
        "EVENING after {:.0f} minutes: won {} of {} battles and {} of {} dungeons, strength {:.1f}, king {}, "
        "{} cards, {:.3g} coins, {} diamonds, bottles {} blue {} red {} yellow, {} tickets\n"
        "        diamonds from{}\n        still due{}",
        minutes, m_Won, m_Won + m_Lost, m_DungeonsWon, m_DungeonsWon + m_DungeonsLost, Strength(), store.kingLev,
        store.GetCardTotalBuyCount(), store.GetCoins(), store.GetDiamonds(), store.GetBottles(), store.GetRedBottles(),
        store.GetYellowBottles(), store.GetAdsCard(), diamonds, due));
}

std::string Diary::Table() const
{
    std::string table =
        "day on which each stage fell, the collections' strength, defeats before + those without all soldiers";
    for (const auto& [place, stage] : m_Stages) {
        if (place % 100 == 1)
            table += fmt::format("\n{:2} ", place / 100);
        table += fmt::format("| {:3} {:5.1f} {:2}+{} ", stage.day, stage.strength, stage.lost, stage.lostAlone);
    }
    return table + "\n";
}

} // namespace Corvane
