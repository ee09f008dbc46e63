/*
 * Fills a list of boost rows when the form opens and fits the frame to it. OnInit first notes the
 * frame's authored height, OnOpen then walks the totals of PlayerAttributeManager and sets one row
 * for each attribute below battleReset, and SetHeight resizes the frame within the noted limit.
 */
#include "collection/TotalAttributeForm.h"

#include "boosts/BoostRow.h"
#include "boosts/BoostText.h"
#include "collection/PlayerAttributeManager.h"
#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Layout.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(TotalAttributeForm);

void TotalAttributeForm::Describe(engine::Fields& f)
{
    // The order must be that of CardAttribute, because OnOpen uses the attribute's value as the
    // index of its row.
    static constexpr const char* names[] = {"damage",
                                            "health",
                                            "food",
                                            "coin",
                                            "house",
                                            "adBoostMultiplier",
                                            "criticalDamage",
                                            "criticalChance",
                                            "blockChance",
                                            "foodDropChance",
                                            "doubleCoinsDropChance"};
    // Catches a missing or surplus name, but not two that are swapped.
    static_assert(std::size(names) == std::tuple_size_v<Rows>);
    for (size_t i = 0; i < m_Total.size(); ++i)
        f(names[i], m_Total[i]);
    f("Frame", m_Frame);
}

void TotalAttributeForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Read before SetHeight first changes the frame; taken later, a shrunken height would become
    // the limit.
    m_Highest = m_Frame->Rect()->Size().y;
}

void TotalAttributeForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    for (const auto& [attribute, boost] : PlayerAttributeManager::GetBoosts()) {
        // The map is sorted by attribute, so nothing after this one can have a row, and its value
        // would index past the end of m_Total.
        if (attribute >= CardAttribute::battleReset)
            break; // switches are not listed
        // Damage and health are always told, so that the list is never empty.
        const bool isRaised = boost > NeutralBoost(attribute);
        const bool isMain = attribute == CardAttribute::damage || attribute == CardAttribute::health;
        ShowBoostRow(*m_Total[static_cast<size_t>(attribute)], isRaised || (isMain && boost == 1),
                     BoostText(attribute, boost));
    }
    constexpr float ribbonAndEdges = 250;
    // Measured after the loop, when the rows are settled. A content of 400 asks for a frame of
    // 650, which SetHeight cuts to m_Highest if that is less.
    SetHeight(m_Total[0]->Parent()->Get<engine::Layout>()->ContentLength() + ribbonAndEdges);
    UISoundManager::PlayButtonClickSound();
}

void TotalAttributeForm::SetHeight(float height)
{
    engine::RectTransform& frame = *m_Frame->Rect();
    frame.SetSize({frame.Size().x, std::min(height, m_Highest)});
}

} // namespace Corvane
