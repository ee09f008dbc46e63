#pragma once

#include "boosts/CollectionBoosts.h"
#include "collection/TotalAttributeForm.h"
#include "engine/ui/ScrollView.h"

namespace Corvane
{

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
