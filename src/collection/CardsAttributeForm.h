#pragma once

#include "boosts/HeroBoostsForm.h"
#include "collection/TotalAttributeForm.h"
#include "engine/ui/ScrollView.h"

namespace Corvane
{

// What the screen CardAttributeAllForm is opened with: the boosts of one collection.
struct CollectionBoosts
{
    std::string Title; // text key
    Boosts Values;
    std::array<HeroBoosts, 3> HeroSlots{}; // of the heroes' equipment only; none for a slot without a hero
};

// Lists what one collection gives, and below it all collections together.
class CardsAttributeForm : public TotalAttributeForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    Rows m_Family;
    engine::Ref<engine::ScrollView> scrollRectObject;
    engine::Ref<engine::SceneObject> cardBoosts;
    engine::Ref<engine::Text> cardBoostsTitle;
    std::array<engine::Ref<HeroBoostsForm>, 3> m_Heroes;
};

} // namespace Corvane
