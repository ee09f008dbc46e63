/*
 * Lists the boosts of one collection, handed over as CollectionBoosts, on top of what
 * TotalAttributeForm does when it opens. A row belongs to an attribute by its index alone. Once
 * the rows and the hero blocks are filled, the sections are measured, and the form and its scroll
 * area take their height from that.
 */
#include "collection/CardsAttributeForm.h"

#include "boosts/BoostRow.h"
#include "boosts/BoostText.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Layout.h"

namespace Corvane
{

REGISTER_COMPONENT(CardsAttributeForm);

void CardsAttributeForm::Describe(engine::Fields& f)
{
    TotalAttributeForm::Describe(f);
    static constexpr const char* names[] = {"cardDamage",
                                            "cardHealth",
                                            "cardFood",
                                            "cardCoin",
                                            "cardHouse",
                                            "cardAdBoostMultiplier",
                                            "cardCriticalDamage",
                                            "cardCriticalChance",
                                            "cardBlockChance",
                                            "cardFoodDropChance",
                                            "cardDoubleCoinsDropChance"};
    // This guards the number of names but not their order, which must follow CardAttribute: OnOpen
    // casts the index to that enum.
    static_assert(std::size(names) == std::tuple_size_v<Rows>);
    for (size_t i = 0; i < m_Family.size(); ++i)
        f(names[i], m_Family[i]);
    f("scrollRectObject", scrollRectObject);
    f("cardBoosts", cardBoosts);
    f("cardBoostsTitle", cardBoostsTitle);
    f("hero1BoostsForm", m_Heroes[0]);
    f("hero2BoostsForm", m_Heroes[1]);
    f("hero3BoostsForm", m_Heroes[2]);
}

void CardsAttributeForm::OnOpen(const framework::UserData& userData)
{
    TotalAttributeForm::OnOpen(userData);
    const auto collection = userData.Or(CollectionBoosts());
    cardBoostsTitle->SetKey(collection.Title);
    bool hasAny = false;
    for (size_t i = 0; i < m_Family.size(); ++i) {
        const auto attribute = static_cast<CardAttribute>(i);
        const auto found = collection.Values.find(attribute);
        const float boost = found == collection.Values.end() ? 0 : found->second;
        // An attribute missing from the collection counts as 0. One that merely equals its neutral
        // boost isn't raised, and if none is, the whole section is hidden below.
        const bool isRaised = boost > NeutralBoost(attribute);
        ShowBoostRow(*m_Family[i], isRaised, BoostText(attribute, boost));
        hasAny = hasAny || isRaised;
    }
    cardBoosts->SetActive(hasAny);
    // Slots count from 1, the array from 0.
    for (int slot = 1; const auto& hero : m_Heroes) {
        hero->Show(slot, collection.HeroSlots[slot - 1]);
        ++slot;
    }

    // Each section is as high as what it shows.
    engine::SceneObject& list = *cardBoosts->Parent();
    // This has to follow the filling above, since the height comes from the content. Each child of
    // the list needs a Layout.
    for (const auto& section : list.Children())
        section->Rect()->SetSize({section->Rect()->Size().x, section->Get<engine::Layout>()->ContentLength()});
    // Measured after the sections have their new sizes. A length of 600 makes the form 808 high.
    const float length = list.Get<engine::Layout>()->ContentLength();
    constexpr float ribbonAndEdges = 208;
    SetHeight(length + ribbonAndEdges);
    scrollRectObject->SetContentHeight(length);
    scrollRectObject->SetPosition(1);
}

} // namespace Corvane
