/*
 * Lists the boosts of one hero slot, a row for each HeroAttribute, and hides the whole form when
 * the map is empty.
 */
#include "boosts/HeroBoostsForm.h"

#include "boosts/BoostRow.h"
#include "boosts/BoostText.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroBoostsForm);

void HeroBoostsForm::Describe(engine::Fields& f)
{
    f("heroBoostsTitle", heroBoostsTitle);
    // In the order of HeroAttribute, because Show casts the row index to the enum. The assertion
    // below checks only the number of names, so a swapped pair would show values in the wrong
    // rows.
    static constexpr const char* names[] = {"heroDamage",         "heroHealth",     "heroAttackSpeed",
                                            "heroMoveSpeed",      "heroLifeSteal",  "heroCriticalDamage",
                                            "heroCriticalChance", "heroBlockChance"};
    static_assert(std::size(names) == std::tuple_size_v<decltype(m_Rows)>);
    for (size_t i = 0; i < m_Rows.size(); ++i)
        f(names[i], m_Rows[i]);
}

void HeroBoostsForm::Show(int slot, const HeroBoosts& boosts)
{
    Object().SetActive(!boosts.empty());
    heroBoostsTitle->Fill(std::to_string(slot));
    for (size_t i = 0; i < m_Rows.size(); ++i) {
        const auto found = boosts.find(static_cast<HeroAttribute>(i));
        // An attribute missing from the map counts as 0, and its row is hidden like that of any
        // boost not above 0.
        const double boost = found == boosts.end() ? 0 : found->second;
        ShowBoostRow(*m_Rows[i], boost > 0, PercentText(boost));
    }
}

} // namespace Corvane
