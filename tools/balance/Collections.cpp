/*
 * Simulates many players day by day to learn what their collections are worth in battle. Travel
 * runs one Collector for each seed and notes his state every evening. How fast he passes stages is
 * not fought out but read from a fixed timetable by StagesPassed; stages, experience and daily
 * sources then fill his purse, and Spend turns it into cards, skills, runes and items. Their worth
 * is computed afresh from the copies whenever a source pays, so income that depends on strength
 * follows what he has drawn so far.
 */
#include "Collections.h"

#include "cards/CardBO.h"
#include "cards/CardBuyLevelManager.h"
#include "cards/CardBuyManager.h"
#include "cards/CardUpgradeManager.h"
#include "collection/TotalBoosts.h"
#include "heroes/equipment/EquipmentRules.h"
#include "heroes/equipment/HeroDraw.h"
#include "skills/SkillBoost.h"
#include "skills/SkillBuyManager.h"
#include "skills/SkillDraw.h"
#include "skills/SkillUpgradeManager.h"
#include "state/SystemOpenId.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <future>
#include <map>
#include <optional>
#include <random>

namespace balance
{

using namespace Corvane;

namespace
{

constexpr int StagesInChapter = Tables::StagesInChapter;
constexpr int BattlesInAVisit = 5; // of the campaign; two defeats at a new stage end it

// "Card202" is a card with this number, "BlueBottle" no card at all.
int NumberAfter(std::string_view stem, std::string_view kind)
{
    // Stays 0 when the stem doesn't match or no digits follow it, and callers take 0 for "not of
    // this kind". So no real id may be 0.
    int number = 0;
    if (kind.starts_with(stem))
        std::from_chars(kind.data() + stem.size(), kind.data() + kind.size(), number);
    return number;
}

// One player with his purse and collections. Everything he gets passes through Receive, which only
// books it; buying waits for Spend, which runs after each win and at the end of each visit.
class Collector
{
public:
    Collector(const Tables& tables, const std::vector<Source>& sources, const std::vector<MedalTier>& medalTrack,
              Habits habits, uint32_t seed)
        : m_Tables(tables), m_Sources(sources), m_MedalTrack(medalTrack), m_Habits(habits), m_Random(seed)
    {
        // The catalogue has to be complete before MeetStage pays the first prizes, since the worth
        // of a card is looked up in m_CardsById by at(), which throws for an unknown id.
        for (const DRCardHero& row : tables.cards.Rows())
            if (const auto card = CardDO::Read(row)) {
                m_Catalogue[static_cast<size_t>(card->Color)].push_back(row.Id);
                m_CardsById.emplace(row.Id, *card);
            }
        MeetStage(1);
    }

    // Twenty minutes in the morning and in the evening.
    void PlayDay(int day)
    {
        // The day's income comes before the visits, so the first of them can already spend it.
        for (const Source& source : m_Sources)
            if (source.comes == Source::Comes::Daily && IsOpen(source.feature))
                Receive(source);
        for (const double hour : {0.0, 0.5})
            Visit(day + hour);
    }

    int Stage() const { return m_Stage; }
    double Diamonds() const { return m_AllDiamonds; }
    double Cards() const { return CopiesOfCards(); }
    const std::map<std::string, Goods>& From() const { return m_From; }
    Totals Worth() const
    {
        // The enum and the name in each pair must mean the same attribute: cards are asked by the
        // enum, while skills, runes and items are matched by the name in their tables.
        return {Total(CardAttribute::damage, "damage"), Total(CardAttribute::health, "health"),
                Total(CardAttribute::food, "food")};
    }

private:
    void Visit(double time)
    {
        // m_Stage is the next stage to beat, so a timetable at 7.5 lets a player at stage 6 win 6
        // and 7 and stop at 8. Whatever five battles don't cover is left for the next visit.
        const double stages = StagesPassed(m_Habits.shopper, time);
        int battles = 0;
        for (; battles < BattlesInAVisit && m_Stage <= stages; ++battles) {
            // Taken before MeetStage, because the experience belongs to the stage just won and not
            // to the next one.
            const int exp = ExpOfWin();
            MeetStage(m_Stage + 1);
            Receive({"Kingexp", exp}, "battles");
            Spend();
        }
        constexpr int patience = 2, share = 2; // he has felled half of them
        // After two wins, two defeats fit in and pay half a win each; after four wins only one
        // does, and after five none. Multiplying before the division keeps two halves a whole even
        // when the experience is odd.
        Receive({"Kingexp", std::min(patience, BattlesInAVisit - battles) * ExpOfWin() / share}, "battles");
        Spend();
    }

    // Both offers that multiply coins do the same with the king's experience.
    int ExpOfWin() const
    {
        const bool hasBoth = m_Habits.shopper == Shopper::Always && IsOpen(SystemOpenId::BuyCoin);
        return Tables::ExpOfWin(m_Stage) * (hasBoth ? 6 : 1);
    }

    void MeetStage(int number)
    {
        // Set first, as IsOpen, Place and the moment given to the sources all read it. A feature
        // that opens with this very stage thus pays at once.
        m_Stage = number;
        if (number > Ages * StagesInChapter) // the roast is found
            return;
        for (const Source& source : m_Sources)
            if (source.comes == Source::Comes::WithEachStage && IsOpen(source.feature))
                Receive(source);
        const DRBuilding& house = Tables::Get(m_Tables.buildings, 40000 + Place());
        Receive({"BlueBottle", house.BottomRewards}, "evolution");
        Receive({"RedBottle", house.RedBottomRewards}, "evolution");
    }

    // Chapter times 100 plus the stage within it, both from 1: the first stage of all is 101 and
    // the first of the second chapter 201. With 40000 added it is the id of a building.
    int Place() const { return ((m_Stage - 1) / StagesInChapter + 1) * 100 + (m_Stage - 1) % StagesInChapter + 1; }

    // Features of this purse wait for a house of the player, for battles of the first hour, or for nothing.
    bool IsOpen(SystemOpenId feature) const
    {
        if (feature == SystemOpenId::None)
            return true;
        const DRSystemOpen& gate = Tables::Get(m_Tables.gates, static_cast<int>(feature));
        // Type 0 is open only if it asks for nothing, and type 4 waits for a place in the story.
        // All other types count as open from the start.
        if (gate.OpenType == 0)
            return gate.TypeNeed == 0;
        return gate.OpenType != 4 || Place() >= gate.TypeNeed;
    }

    void Receive(const Source& source)
    {
        // The counter starts at 0 and rises only when the source pays, and callers skip closed
        // ones. For a daily source the time is therefore days since it opened, not days of the
        // journey. It is kept by name, so names must be unique.
        const Moment now{m_Times[source.name]++, (m_Stage - 1) / StagesInChapter + 1,
                         (m_Stage - 1) % StagesInChapter + 1, Worth().Worth(), m_Chance};
        for (const Prize& prize : source.pays(now))
            Receive(prize, source.name);
    }

    void OpenMedalTiers()
    {
        for (; IsOpen(SystemOpenId::PayMore) && m_MedalTiers < m_MedalTrack.size() &&
               m_Medals >= m_MedalTrack[m_MedalTiers].medals;
             ++m_MedalTiers)
            for (const Prize& prize : m_MedalTrack[m_MedalTiers].prizes)
                Receive(prize, "medal track");
    }

    // Coins, keys, ad cards and what buys heroes are worth nothing here.
    void Receive(const Prize& prize, const std::string& from)
    {
        if (prize.count == 0)
            return;
        // Cuts the kind at its first digit, so "Card202" and "Card7" are both booked as "Card",
        // while a name without digits stays whole. Kinds that no branch below uses are booked too.
        m_From[from][prize.kind.substr(0, prize.kind.find_first_of("0123456789"))] += prize.count;
        if (prize.kind == "Diamond")
            AddDiamonds(prize.count);
        else if (prize.kind == "BlueBottle")
            m_BlueBottles += prize.count;
        else if (prize.kind == "RedBottle")
            m_RedBottles += prize.count;
        else if (prize.kind == "Kingexp")
            RaiseKing(prize.count);
        else if (prize.kind == "PayMoreMedal")
            m_Medals += prize.count;
        else if (const int card = NumberAfter("Card", prize.kind))
            m_Cards[card] += prize.count;
        else if (const int skill = NumberAfter("Skill", prize.kind))
            AddSkill(skill, prize.count);
        else if (const int item = NumberAfter("HeroEquipment", prize.kind))
            m_Items[item] += prize.count;
        else if (prize.kind == "CommonEquipment")
            for (int i = 0; i < prize.count; ++i)
                TakeItem(DrawItemRarity::N);
    }

    void AddDiamonds(int amount)
    {
        // The first is the purse that Spend empties; the second never falls and is what an evening
        // reports.
        m_Diamonds += amount;
        m_AllDiamonds += amount;
    }

    void RaiseKing(double exp)
    {
        // The row of the level he is about to reach. Past the end of the table the last row
        // repeats, so the king goes on rising at its price and pay.
        const auto next = [this] {
            return m_Tables.kingLevels.Find(std::min(m_KingLevel + 1, m_Tables.kingLevels.Count()));
        };
        // If the next two levels ask for 100 and 150, a king with 250 rises twice and keeps 0. The
        // level rises only after the body, so price and diamonds come from the same row. Every row
        // must ask for more than 0, or the loop wouldn't end.
        for (m_Exp += exp; m_Exp >= next()->Exp; ++m_KingLevel) {
            m_Exp -= next()->Exp;
            Receive({"Diamond", next()->Diamonds}, "levels of the king");
        }
    }

    // --- spending ---------------------------------------------------------------------------------------------------

    void Spend()
    {
        // Heroes and cards share the diamonds, once there are both.
        while (IsOpen(SystemOpenId::Card) && m_Diamonds >= CardBuyManager::buy1) {
            const int count = m_Diamonds >= CardBuyManager::buy10 ? 10 : 1;
            m_Diamonds -= CardBuyManager::PriceOf(count);
            // Only cards bought since heroes opened count for the split. With half for heroes, ten
            // cards come first, as 0 < 0 fails; then 0 < 5 gives ten hero draws, 10 < 10 fails,
            // and so they take turns.
            const int cards = m_PaidCards - m_CardsBeforeHeroes;
            if (IsOpen(SystemOpenId::Hero) && m_HeroDraws < m_Habits.forHeroes * (m_HeroDraws + cards)) {
                DrawHeroes(count);
                continue;
            }
            DrawCards(count);
            m_PaidCards += count;
            // Moves the starting point along while heroes are closed. Otherwise all earlier cards
            // would count, and he would buy nothing but heroes until they had caught up.
            if (!IsOpen(SystemOpenId::Hero))
                m_CardsBeforeHeroes = m_PaidCards;
        }
        for (; IsOpen(SystemOpenId::Skill) && m_BlueBottles >= SkillBuyManager::buy1;
             m_BlueBottles -= SkillBuyManager::buy1)
            DrawOneSkill();
        for (; IsOpen(SystemOpenId::Rune) && m_RedBottles > 0; --m_RedBottles)
            RaiseRune();
    }

    int CopiesOfCards() const
    {
        int copies = 0;
        for (const auto& [id, count] : m_Cards)
            copies += count;
        return copies;
    }

    void DrawCards(int count)
    {
        // Taken once for the whole batch: the ten cards of one purchase are all drawn against the
        // collection as it was before them.
        CardsBefore before{CopiesOfCards(), {}};
        for (const auto& [id, copies] : m_Cards)
            before.Owned[static_cast<size_t>(m_CardsById.at(id).Color)].push_back(id);
        // The odds follow the cards paid for, not the gifts. Spend adds this batch only
        // afterwards, so it is drawn at the level reached before it.
        const DRCardBuyLevel& row = Tables::Get(m_Tables.cardOdds, CardBuyLevelManager::GetBuyLevel(m_PaidCards));
        while (count-- > 0)
            ++m_Cards[DrawCard(m_Catalogue, before, {row.Id, row.Gray, row.Blue, row.Purple, row.Orange}, m_Chance)];
    }

    void DrawOneSkill()
    {
        SkillsBefore before{{}, m_Skills[1].ascensions > 0};
        for (const DRSkillInfo& row : m_Tables.skills.Rows()) {
            const Skill& skill = m_Skills[row.Id];
            // An ascension sets the copies back to 0, so copies alone would make an ascended skill
            // look as if he didn't own it.
            before.All.push_back({row.Id, skill.copies, skill.copies > 0 || skill.ascensions > 0});
        }
        if (const int id = DrawSkill(before, m_Chance))
            AddSkill(id, 1);
    }

    void AddSkill(int id, int copies)
    {
        Skill& skill = m_Skills[id];
        // Reaching the limit trades all copies for one ascension, and any surplus of a larger gift
        // lapses. After the last ascension the copies just go on growing.
        if ((skill.copies += copies) >= MostSkillCopies && skill.ascensions < SkillUpgradeManager::MostAscensions)
            skill = {0, skill.ascensions + 1};
    }

    // From the top of the table down, as the tree allows.
    void RaiseRune()
    {
        // Fills one rune before it touches the next: with limits of 3 and 5, four bottles make
        // levels 3 and 1. When all are full nothing changes, though Spend still uses up the
        // bottle.
        for (const DRRune& row : m_Tables.runes.Rows())
            if (int& level = m_Runes[row.Id]; level < row.MaxLevel) {
                ++level;
                return;
            }
    }

    // The few heroes among the prizes are left out.
    void DrawHeroes(int count)
    {
        // Counts every draw, even one that yields no item, because the split of the diamonds in
        // Spend goes by draws. The pity is a member and so lasts from one batch to the next.
        m_HeroDraws += count;
        while (count-- > 0) {
            const DRHeroDrawItems& prize = DrawHeroRow(m_Tables.heroPrizes.Rows(), m_HeroPity, m_Chance);
            TakeItem(DrawItemRarityOf(prize.ItemRarity));
        }
    }

    void TakeItem(DrawItemRarity rarity)
    {
        std::vector<int> items;
        for (const DRHeroEquipmentInfo& row : m_Tables.equipment.Rows())
            if (RarityOf(row) == rarity)
                items.push_back(row.Id);
        // Each item of the rarity is equally likely. A rarity without items gives nothing, and
        // OneOf never gets an empty list.
        if (!items.empty())
            ++m_Items[m_Chance.OneOf(items)];
    }

    static DrawItemRarity RarityOf(const DRHeroEquipmentInfo& row)
    {
        const auto quality = HeroEquipmentQualityHelper::TryGetQuality(row.Rarity);
        return quality ? DrawItemRarityOf(HeroEquipmentQualityHelper::GetName(*quality)) : DrawItemRarity::N;
    }

    // --- worth ------------------------------------------------------------------------------------------------------

    // He raises whatever he can, so the levels follow from the copies.
    double Total(CardAttribute attribute, std::string_view name) const
    {
        float cards = 1, skills = 1, runes = 1, items = 1;
        for (const auto& [id, copies] : m_Cards)
            cards = MultiplyBoost(cards,
                                  m_CardsById.at(id).BoostAt(attribute, CardUpgradeManager::GetCurrentLevel(copies)));
        for (const auto& [id, skill] : m_Skills)
            if (m_Tables.skills.Find(id)->Ascend == name)
                skills = MultiplyBoost(
                    skills, SkillBoost(false, skill.ascensions, SkillUpgradeManager::GetCurrentLevel(skill.copies)));
        for (const auto& [id, level] : m_Runes)
            if (const DRRune& row = *m_Tables.runes.Find(id); row.Type == name)
                runes *= row.GetLevel(level);
        for (const auto& [id, copies] : m_Items)
            if (const DRHeroEquipmentInfo& row = *m_Tables.equipment.Find(id); row.CardAttrubute == name)
                items = MultiplyBoost(items, EquipmentBoost(*HeroEquipmentQualityHelper::TryGetQuality(row.Rarity),
                                                            EquipmentLevel(copies)));
        // Each group is multiplied up in full before it is rounded, and the runes go in unrounded.
        return TotalBoost(RoundBoost(cards, 2), RoundBoost(skills, 3), runes, RoundBoost(items, 3));
    }

    struct Skill
    {
        int copies = 0, ascensions = 0;
    };

    const Tables& m_Tables;
    // A copy of his own, since the sources remember progress such as the level in a dungeon.
    // Players who shared them would climb together, and from several threads at once.
    const std::vector<Source> m_Sources;
    const std::vector<MedalTier>& m_MedalTrack;
    const Habits m_Habits;
    std::mt19937 m_Random;
    // Both lambdas reach m_Random through this object, so a Collector must stay where it was
    // built. The first needs a count of at least 1.
    const Chance m_Chance{
        [this](int count) { return std::uniform_int_distribution(0, count - 1)(m_Random); },
        [this] { return std::uniform_real_distribution(0.0f, 100.0f)(m_Random); },
    };

    CardsByColor m_Catalogue;
    std::map<int, CardDO> m_CardsById;

    int m_Stage = 0, m_KingLevel = 0;
    double m_Exp = 0;
    int m_Diamonds = 0, m_AllDiamonds = 0, m_BlueBottles = 0, m_RedBottles = 0;
    int m_Medals = 0;
    size_t m_MedalTiers = 0;
    std::map<std::string, int> m_Times; // by source
    std::map<std::string, Goods> m_From;
    int m_PaidCards = 0, m_CardsBeforeHeroes = 0, m_HeroDraws = 0;
    HeroDrawPity m_HeroPity;
    std::map<int, int> m_Cards, m_Runes, m_Items; // copies or levels by id
    std::map<int, Skill> m_Skills;
};

} // namespace

double StagesPassed(Shopper shopper, double day)
{
    const AgeEnds& ends = shopper == Shopper::Always ? WithOffers : WithoutOffers;
    // The first end after this day belongs to the age in progress, and its index is the number of
    // ages done. Without offers, day 3 lies between 2 and 5: two ages are done and a third of the
    // next. On day 2 exactly the second age is already over.
    const auto end = std::ranges::upper_bound(ends, day);
    const double passed = static_cast<double>(end - ends.begin()) * StagesInChapter;
    if (end == ends.end())
        return passed;
    const double begun = end == ends.begin() ? 0 : end[-1];
    return passed + (day - begun) / (*end - begun) * StagesInChapter;
}

std::vector<Traveller> Travel(const Tables& tables, Habits habits, int days, uint32_t players)
{
    const std::vector<Source> sources = ReadSources(tables.content, habits.shopper);
    const std::vector<MedalTier> medalTrack = ReadMedalTrack(tables.content);
    // Declared after the sources and the medal track, which the tasks use by reference: should
    // get() throw, the futures are destroyed first and wait for running tasks.
    std::vector<std::future<Traveller>> journeys;
    for (uint32_t seed = 1; seed <= players; ++seed)
        journeys.push_back(std::async([&, seed] {
            Collector player(tables, sources, medalTrack, habits, seed);
            std::vector<Evening> evenings;
            for (int day = 0; day < days; ++day) {
                player.PlayDay(day);
                evenings.push_back({player.Stage(), player.Diamonds(), player.Cards(), player.Worth()});
            }
            return Traveller{std::move(evenings), player.From()};
        }));
    std::vector<Traveller> travellers;
    // Collected in the order of the seeds, whichever finishes first, so the same arguments give
    // the same list.
    for (auto& journey : journeys)
        travellers.push_back(journey.get());
    return travellers;
}

double Share(std::vector<double> values, double share)
{
    // Of 200 values a share of 0.5 takes index 99 (99.5 cut down), the hundredth smallest. It
    // needs at least one value and a share from 0 to 1. The values are a copy because nth_element
    // reorders them.
    const auto place = values.begin() + static_cast<int>(share * static_cast<double>(values.size() - 1));
    std::ranges::nth_element(values, place);
    return *place;
}

} // namespace balance
