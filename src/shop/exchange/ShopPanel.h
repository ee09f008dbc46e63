#pragma once

#include "engine/ui/ScrollView.h"

namespace Corvane
{

// The shop's tab. What belongs to a feature that is still shut stays away, as does what a film would pay for where
// there are none, and the list closes up.
class ShopPanel : public engine::Component
{
public:
    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;

private:
    engine::Ref<engine::SceneObject> heroBuyObject, tripleCoinsObject, m_Film;
    engine::Ref<engine::ScrollView> m_List;
};

} // namespace Corvane
