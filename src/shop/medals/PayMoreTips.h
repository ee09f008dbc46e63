#pragma once

#include "engine/ui/Text.h"
#include "shop/Shop.h"

namespace Corvane
{

// The small badge on an offer that tells how many medals it brings. It leads to the medal track.
class PayMoreTips : public engine::Component
{
public:
    void Show(Shop offer, bool visible); // stays away while there are no medals

    void OpenPayMore();

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Text> medalNum;
};

} // namespace Corvane
